#include "modules/skill/skill_data.h"

#include "config/lang.h"
#include "config/records/content/sect.h"
#include "engine/reflection/hotfix.h"
#include "modules/rows.h"

namespace TQ {

SkillData::SkillData(int32_t skillId, int32_t skillLv)
    : IconDataBase(NetProto::RCVEnum::EMPTY, skillId, 1),
      skillConfig(rowOrEmpty(Config::SkillConfigLO::Get(skillId))),
      skillLevelConfig(rowOrEmpty(Config::SkillLevelConfigLO::Find(skillId, skillLv)))
{
    HOTFIX_CTOR(skillId, skillLv);
}

std::string SkillData::GetIcon() const
{
    HOTFIX(GetIcon);
    return skillConfig->icon;
}

std::string SkillData::GetIconBG() const
{
    HOTFIX(GetIconBG);
    return iconBackground(skillConfig->quality);
}

std::string SkillData::GetTipsBG() const
{
    HOTFIX(GetTipsBG);
    return tipsBackground(skillConfig->quality);
}

std::string SkillData::GetName() const
{
    HOTFIX(GetName);
    return skillConfig->name;
}

std::string SkillData::GetDesc() const
{
    HOTFIX(GetDesc);
    return skillConfig->describe;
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
    return job ? Lang::To("要求：{0}", job->name) : "";
}

} // namespace TQ

DESCRIBE(TQ::SkillData);
