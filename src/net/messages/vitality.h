#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"

namespace TQ::NetProto {

/// The player's vitality and its reserve.
struct VitalityVo {
    int32_t vitality = 0;
    int32_t vitalityPool = 0;
    int64_t lastRecoveryTime = 0;
    REFLECT(VitalityVo, vitality, vitalityPool, lastRecoveryTime)
};

/// The player's vitality as it stands at login.
struct VitalityModuleVo {
    Shared<VitalityVo> vo;
    int32_t boughtCount = 0;
    REFLECT(VitalityModuleVo, vo, boughtCount)
};

} // namespace TQ::NetProto
