#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"

namespace TQ::NetProto {

/// The player's sign-ins as the server counts them.
struct SignLoginInfo {
    int32_t accumulativeLoginDays = 0;
    int32_t signType = 0;
    std::vector<int32_t> continuousRewardDraw;
    std::vector<int32_t> signRewardDraw;
    REFLECT(SignLoginInfo, accumulativeLoginDays, signType, continuousRewardDraw, signRewardDraw)
};

} // namespace TQ::NetProto
