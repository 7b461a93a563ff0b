#pragma once
#include "config/records/combat/skill.h"
#include "modules/icon/icon_data.h"

namespace TQ {

/// A skill at one of its levels, as an icon shows it.
class SkillData final : public IconDataBase {
public:
    SkillData(int32_t skillId, int32_t skillLv);

    std::string GetIcon() const override;
    std::string GetIconBG() const override;
    std::string GetTipsBG() const override;
    std::string GetName() const override;
    std::string GetDesc() const override;
    std::string GetInfo1() const override;
    std::string GetInfo2() const override;
    UI::IconType GetIconType() const override;

    // Never null:
    Ptr<const Config::SkillConfigLO> skillConfig;
    Ptr<const Config::SkillLevelConfigLO> skillLevelConfig;
    REFLECT_DERIVED(SkillData, IconDataBase, skillConfig, skillLevelConfig)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::SkillData);
