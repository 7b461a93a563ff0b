/*
 * Stores what needs::learntSkill finds in the caller's pointer, overwriting it even when there is
 * no row.
 */
#include "config/records/combat/skill.h"

#include "config/needs.h"
#include "engine/reflection/hotfix.h"

namespace Config {

bool SkillLevelConfigLO::GetSkillLevelLO(int32_t skillId, Ptr<const SkillLevelConfigLO>& row)
{
    HOTFIX_STATIC(GetSkillLevelLO, skillId, row);
    row = needs::learntSkill(skillId);
    return row;
}

} // namespace Config
