#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/cost.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// One pet.
struct PetVo {
    int64_t id = 0;
    int32_t baseId = 0;
    int32_t level = 0;
    int32_t qualityId = 0;
    PetPosition position{};
    int32_t qualityExp = 0;
    int32_t fight = 0;
    REFLECT(PetVo, id, baseId, level, qualityId, position, qualityExp, fight)
};

/// The player's pets as they stand at login.
struct PetLoginInfoVo {
    std::vector<Shared<PetVo>> petVos;
    OrderedMap<PetPosition, Shared<PetVo>> petMap;
    REFLECT(PetLoginInfoVo, petVos, petMap)
};

/// The outcome of resetting a pet.
struct PetResetVo {
    std::vector<RewardResult> rewardResults;
    Shared<PetVo> petVo;
    REFLECT(PetResetVo, rewardResults, petVo)
};

/// The outcome of raising a pet's level.
struct UpgradeLevelVo {
    Shared<PetVo> petVo;
    std::vector<CostItemResult> costItemResults;
    REFLECT(UpgradeLevelVo, petVo, costItemResults)
};

/// The outcome of raising a pet's quality.
struct UpgradeQualityVo {
    Shared<PetVo> petVo;
    std::vector<CostItemResult> costItemResults;
    std::vector<RewardResult> rewardResults;
    REFLECT(UpgradeQualityVo, petVo, costItemResults, rewardResults)
};

} // namespace TQ::NetProto
