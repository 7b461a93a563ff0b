#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/cost.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// What opening a box cost and brought.
struct BuyBoxResultVo {
    bool free = false;
    std::vector<CostItemResult> costs;
    std::vector<RewardResult> rewards;
    REFLECT(BuyBoxResultVo, free, costs, rewards)
};

} // namespace TQ::NetProto
