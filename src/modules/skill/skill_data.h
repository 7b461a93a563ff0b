#pragma once
#include "config/records/combat/skill.h"
#include "modules/icon/row_data.h"

namespace TQ {

/// A skill at one of its levels, as an icon shows it.
class SkillData final : public RowData {
public:
    SkillData(int32_t skillId, int32_t skillLv);

    std::string GetInfo1() const override;
    std::string GetInfo2() const override;
    UI::IconType GetIconType() const override;

    // Never null:
    Ptr<const Config::SkillConfigLO> skillConfig;
    Ptr<const Config::SkillLevelConfigLO> skillLevelConfig;

private:
    Look look() const override { return lookOf(*skillConfig); }

    REFLECT_DERIVED(SkillData, RowData, skillConfig, skillLevelConfig)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::SkillData);
