/*
 * Looks up the rows of a skill and one of its levels and supplies the icon's type and lines of
 * text. Missing rows become empty ones, so the methods read them without a null check.
 */
#include "modules/skill/skill_data.h"

#include "config/lang.h"
#include "config/records/content/sect.h"
#include "engine/reflection/hotfix.h"
#include "modules/rows.h"
#include "modules/skill/skill_module.h"

namespace TQ {

// Needs SkillModule::instance, which finds the level's row.
SkillData::SkillData(int32_t skillId, int32_t skillLv)
    : RowData(NetProto::RCVEnum::EMPTY, skillId, 1),
      skillConfig(rowOrEmpty(Config::SkillConfigLO::Get(skillId))),
      skillLevelConfig(rowOrEmpty(SkillModule::instance->GetSkillLevelConfigLO(skillId, skillLv)))
{
    HOTFIX_CTOR(skillId, skillLv);
}

UI::IconType SkillData::GetIconType() const
{
    HOTFIX(GetIconType);
    return UI::IconType::Skill;
}

std::string SkillData::GetInfo1() const
{
    HOTFIX(GetInfo1);
    return Lang::To("类型：军械");
}

std::string SkillData::GetInfo2() const
{
    HOTFIX(GetInfo2);
    auto job = Config::SectJobConfigLO::TryGetValue(skillConfig->jobSort);
    // Without a job row the line stays empty.
    return job ? Lang::To("要求：{0}", job->name) : "";
}

} // namespace TQ

DESCRIBE(TQ::SkillData);
