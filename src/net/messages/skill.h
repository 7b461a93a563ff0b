#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/cost.h"

namespace TQ::NetProto {

/// The player's skills as they stand at login.
struct SkillInfoVo {
    OrderedMap<int32_t, int32_t> skillInfoMap;
    OrderedMap<int32_t, SkillWearPosition> wearSkillMap;
    REFLECT(SkillInfoVo, skillInfoMap, wearSkillMap)
};

/// The outcome of upgrading a skill.
struct SkillUpgradeVo {
    int32_t skillId = 0;
    int32_t level = 0;
    std::vector<CostItemResult> costItemResults;
    REFLECT(SkillUpgradeVo, skillId, level, costItemResults)
};

/// The skills that the player has chosen.
struct SkillWearVo {
    OrderedMap<int32_t, SkillWearPosition> wearSkillMap;
    REFLECT(SkillWearVo, wearSkillMap)
};

} // namespace TQ::NetProto
