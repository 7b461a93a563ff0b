#pragma once
#include "engine/any.h"
#include "foundation/netenums.h"
#include "net/messages/reward.h"
#include "net/messages/vitality.h"

namespace TQ::NetProto {

/// The outcome of a travel.
struct VitalityTravelResultVo {
    Shared<VitalityVo> vitalityVo;
    std::vector<RewardResult> rewardResults;
    REFLECT(VitalityTravelResultVo, vitalityVo, rewardResults)
};

} // namespace TQ::NetProto
