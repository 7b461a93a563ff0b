#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/chat.h"
#include "net/messages/cost.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// The barrack's cards as they stand at login.
struct BarrackLoginInfo {
    OrderedMap<int32_t, int32_t> cards;
    std::vector<int32_t> activeCardSuit;
    OrderedMap<std::string, int64_t> freeLottery;
    std::vector<Shared<PostVo>> post;
    REFLECT(BarrackLoginInfo, cards, activeCardSuit, freeLottery, post)
};

/// The outcome of a recruitment in the barrack.
struct BarrackLotteryVo {
    std::vector<CostItemResult> costItemResults;
    std::vector<RewardResult> rewardResults;
    int64_t nextFreeTime = 0;
    REFLECT(BarrackLotteryVo, costItemResults, rewardResults, nextFreeTime)
};

} // namespace TQ::NetProto
