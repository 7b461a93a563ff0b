#include "config/records/combat/skill.h"

#include "config/needs.h"
#include "engine/reflection/hotfix.h"

namespace Config {

Ptr<const SkillLevelConfigLO> SkillLevelConfigLO::Find(int32_t skillId, int32_t level)
{
    for (auto& [id, row] : Alls)
        if (row->skillId == skillId && row->level == level)
            return row;
    return nullptr;
}

bool SkillLevelConfigLO::GetSkillLevelLO(int32_t skillId, Ptr<const SkillLevelConfigLO>& row)
{
    HOTFIX_STATIC(GetSkillLevelLO, skillId, row);
    auto level = needs::learntLevel(skillId);
    row = level ? Find(skillId, *level) : nullptr;
    return row;
}

} // namespace Config
