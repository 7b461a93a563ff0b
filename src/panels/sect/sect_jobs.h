#pragma once
#include "app/markers/badge_manager.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// The jobs of the player's sect, which it rises through one by one.
class SectJobTips : public UIPanelBase {
public:
    void RefreshData();

    Ref<Text> txt_Job;
    Ref<CommonCost> commonCost;
    Ref<Button> btn_CommonCost;
    Ref<ItemTileView> Job_TileView;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(SectJobTips, UIPanelBase, txt_Job, commonCost, btn_CommonCost, Job_TileView,
                    RefreshData)
};

/// The row of a job.
class SectJobCompontent : public ItemComponentBase {
public:
    enum Reach : int32_t { Later, Next, Reached };

    void SetData(const Any& item) override;

    Ref<Text> txt_Job, txt_Condition;
    Ref<CommonCost> commonCost; // its parent holds all that tells of the price
    Ref<Button> btn_CommonCost, btn_Upgrade;
    Ref<StateRoot> btn_State; // a Reach
    REFLECT_DERIVED(SectJobCompontent, ItemComponentBase, txt_Job, txt_Condition, commonCost,
                    btn_CommonCost, btn_Upgrade, btn_State)
};

/// Tells of a promotion. It is shown with the new job.
class SectJobUpgradeTips : public UIPanelBase {
public:
    Ref<Text> txt_CurrentJob, txt_NextJob;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(SectJobUpgradeTips, UIPanelBase, txt_CurrentJob, txt_NextJob)
};

/// The skills that the player's sect teaches.
class SectSkillTips : public UIPanelBase {
public:
    void RefreshData();

    Ref<UI::ItemTileView> ItemTileView;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(SectSkillTips, UIPanelBase, ItemTileView, RefreshData)
};

/// The row of such a skill.
class SectSkillCompontent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> commonIcon;
    Ref<Text> txt_Name, txt_Type, txt_Job;
    Ref<StateRoot> state_Skill; // 1: learnt
    Ref<Button> btn_Learn;
    Ref<BadgeComponent> badge;
    REFLECT_DERIVED(SectSkillCompontent, ItemComponentBase, commonIcon, txt_Name, txt_Type, txt_Job,
                    state_Skill, btn_Learn, badge)
};

} // namespace TQ::UI
