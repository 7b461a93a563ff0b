#pragma once
#include "config/records/combat/skill.h"
#include "panels/widgets/attributes.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"
#include "ui/panels/sub_panel.h"

namespace TQ::UI {

/// What the rows of a learnt skill have in common.
class SkillRow : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> commonIcon;
    Ref<Text> txt_Name, txt_Sect, txt_Des;

protected:
    virtual void ShowSkill(const SkillData& skill) = 0;

    REFLECT_DERIVED(SkillRow, ItemComponentBase, commonIcon, txt_Name, txt_Sect, txt_Des)
};

/// A skill with what it does, and the price of its next level.
class SkillCompontent : public SkillRow {
public:
    enum Upgrade : int32_t { Possible, PlayerTooLow, Highest }; // of state_Btn

    Ref<Text> txt_Attribute, txt_ActiveCost, txt_LevelLimit;
    Ref<StateRoot> state_Skill; // by SkillType
    Ref<StateRoot> state_Btn;
    Ref<Button> btn_Update;
    Ref<CommonCost> commonCost_Upgrade;

private:
    void ShowSkill(const SkillData& skill) override;
    void ShowUpgrade(const Config::SkillLevelConfigLO& level);

    REFLECT_DERIVED(SkillCompontent, SkillRow, txt_Attribute, txt_ActiveCost, txt_LevelLimit,
                    state_Skill, state_Btn, btn_Update, commonCost_Upgrade)
};

/// One of the two slots for the skills of a battle.
class SkillWearEx : public Component {
public:
    void SetData();

    NetProto::SkillWearPosition skillWearPosition{};
    Ref<StateRoot> stateRoot; // 1: a skill is worn
    Ref<Button> button;
    Ref<CommonIcon> commonIcon;
    REFLECT_DERIVED(SkillWearEx, Component, skillWearPosition, stateRoot, button, commonIcon,
                    SetData)
};

/// The main screen's page of the learnt skills, with a tab for each type.
class SkillPanel : public SubPanel {
public:
    void RefreshData();
    SkillType skillType() const; // that of the tab
    void setSkillType(SkillType type);

    Ref<StateRoot> state_Panel;    // by SkillType
    Ref<StateRoot> state_HasSkill; // 1: the tab has none
    Ref<Button> btn_GongFa, btn_ZhaoShi, btn_JueXue;
    Ref<ItemTileView> panel_TileView;
    Ref<AttributePanel> attributePanel;
    std::vector<Ref<SkillWearEx>> skillWearExs;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

    REFLECT_DERIVED(SkillPanel, SubPanel, state_Panel, state_HasSkill, btn_GongFa, btn_ZhaoShi,
                    btn_JueXue, panel_TileView, attributePanel, skillWearExs, RefreshData,
                    skillType, setSkillType)
};

/// An active skill that may be worn.
class SkillActiveTipsCompontent : public SkillRow {
public:
    Ref<CommonCost> commonCost;
    Ref<StateRoot> stateRoot; // 1: it is worn

private:
    void ShowSkill(const SkillData& skill) override;

    REFLECT_DERIVED(SkillActiveTipsCompontent, SkillRow, commonCost, stateRoot)
};

/// Puts a skill into the slot that it is shown with, or takes it out.
class SkillActiveTips : public UIPanelBase {
public:
    void RefreshData();

    Ref<ItemTileView> skill_TileView;
    Ref<StateRoot> state_Btn; // 1: the selected one is in the slot
    Ref<Button> btn_PutOn, btn_PutOff;
    NetProto::SkillWearPosition skillWearPosition{};
    Ptr<const Config::SkillConfigLO> skillConfigLO; // selected

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void OnSelect(int32_t index);
    void Wear(bool wear);

    REFLECT_DERIVED(SkillActiveTips, UIPanelBase, skill_TileView, state_Btn, btn_PutOn, btn_PutOff,
                    skillWearPosition, skillConfigLO, RefreshData)
};

/// Explains the types of skills; all of it stands in its template.
class SkillTips : public UIPanelBase {
protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(SkillTips, UIPanelBase)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::SkillCompontent);
DESCRIBED_ONCE(TQ::UI::SkillPanel);
DESCRIBED_ONCE(TQ::UI::SkillActiveTipsCompontent);
DESCRIBED_ONCE(TQ::UI::SkillActiveTips);
