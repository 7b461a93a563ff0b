#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/cost.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// The outcome of using an item.
struct ItemUseVo {
    std::vector<CostItemResult> costResults;
    std::vector<RewardResult> rewardResults;
    REFLECT(ItemUseVo, costResults, rewardResults)
};

/// A stack of items in the bag.
struct ItemVo {
    int64_t id = 0;
    int32_t baseId = 0;
    int32_t amount = 0;
    REFLECT(ItemVo, id, baseId, amount)
};

} // namespace TQ::NetProto
