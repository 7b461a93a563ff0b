#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// One thing that the player has spent.
struct CostItemResult {
    CostType type{};
    int32_t code = 0;
    int32_t amount = 0;
    Any contents;
    REFLECT(CostItemResult, type, code, amount, contents)
};

/// What something cost and brought.
struct CostAndRewardVo {
    std::vector<CostItemResult> costs;
    std::vector<RewardResult> rewards;
    REFLECT(CostAndRewardVo, costs, rewards)
};

} // namespace TQ::NetProto

DESCRIBED_ONCE(TQ::NetProto::CostItemResult);
DESCRIBED_ONCE(TQ::NetProto::CostAndRewardVo);
