#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/cost.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// One piece of equipment.
struct EquipVo {
    int64_t id = 0;
    int64_t owner = 0;
    bool wear = false;
    int32_t baseId = 0;
    int32_t originalBaseAttrsId = 0;
    int32_t baseAttrsId = 0;
    std::vector<int32_t> additionAttrs;
    OrderedMap<int32_t, int32_t> gems;
    bool equipLock = false;
    REFLECT(EquipVo, id, owner, wear, baseId, originalBaseAttrsId, baseAttrsId, additionAttrs, gems,
            equipLock)
};

/// The outcome of taking gems out.
struct DismountVo {
    std::vector<RewardResult> rewardResults;
    Shared<EquipVo> equipVo;
    REFLECT(DismountVo, rewardResults, equipVo)
};

/// The outcome of taking equipment apart.
struct EquipDecompositionVo {
    std::vector<CostItemResult> costResults;
    std::vector<RewardResult> rewardResults;
    int32_t decompositionAmount = 0;
    REFLECT(EquipDecompositionVo, costResults, rewardResults, decompositionAmount)
};

/// The outcome of enhancing a body part's equipment.
struct EquipEnhanceVo {
    std::vector<CostItemResult> costResult;
    PartType partType{};
    int32_t currentLevel = 0;
    REFLECT(EquipEnhanceVo, costResult, partType, currentLevel)
};

/// The worn equipment as it stands at login.
struct EquipLoginInfo {
    OrderedMap<PartType, int32_t> partEnhanceLv;
    OrderedMap<PartType, Shared<EquipVo>> partEquip;
    int32_t decompositionAmount = 0;
    REFLECT(EquipLoginInfo, partEnhanceLv, partEquip, decompositionAmount)
};

/// The outcome of recasting a piece of equipment.
struct EquipRecastVo {
    std::vector<CostItemResult> costResults;
    Shared<EquipVo> equipVo;
    REFLECT(EquipRecastVo, costResults, equipVo)
};

/// The outcome of taking equipment off.
struct TakeOffEquipVo {
    std::vector<RewardResult> rewardResults;
    Shared<EquipVo> equipVo;
    REFLECT(TakeOffEquipVo, rewardResults, equipVo)
};

/// The outcome of putting equipment on.
struct WearEquipVo {
    std::vector<RewardResult> rewardResults;
    Shared<EquipVo> equipVo;
    REFLECT(WearEquipVo, rewardResults, equipVo)
};

} // namespace TQ::NetProto

DESCRIBED_ONCE(TQ::NetProto::EquipVo);
