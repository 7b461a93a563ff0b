/*
 * Carries the player's vitality after a travel together with the rewards it brought; REFLECT makes
 * both fields known to reflection.
 */
#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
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
