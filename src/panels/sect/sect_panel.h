/*
 * Declares the sect page and two smaller pieces of it: the row for a sect that can be joined and
 * the dialog for the daily wage. The page has two faces, one for a player without a sect and one
 * for a member, and HasSect tells them apart. Each type names its controls a second time in
 * REFLECT_DERIVED, which makes them known to reflection.
 */
#pragma once
#include "config/records/content/sect.h"
#include "panels/sect/sect_partners.h"
#include "panels/widgets/common_cost.h"
#include "ui/panels/sub_panel.h"
#include "ui/widgets/grey_object.h"

namespace TQ::UI {

/// The page of the main screen on which the player chooses a sect, and then lives in it.
class SectPanel : public SubPanel {
public:
    // NoHasSect is 0 and HasSect is 1 by their order here, so a new value belongs at the end.
    enum class HasSect : int32_t { NoHasSect, HasSect };

    // The overload without an argument reads the state and the one with an argument sets it.
    HasSect hasSect() const;
    void hasSect(HasSect state);
    void RefreshData();

    Ref<StateRoot> hasSect_State;
    Ref<Text> txt_Title, txt_Describe;
    Ref<ItemTileView> sect_TileView, chat_TileView;
    Ref<CommonCost> commonCost;
    std::vector<Ref<SectPartner>> sectPartners;
    Ref<Button> btn_commonCost, btn_Donation, btn_Task, btn_DrawWage, btn_Exercise, btn_Exit;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void ShowChoice();
    void ShowOwnSect();
    void OnDrawWageClick();
    void OnExitClick();

    // The click handlers and the two private Show methods are not in this list, while RefreshData
    // is.
    REFLECT_DERIVED(SectPanel, SubPanel, hasSect_State, txt_Title, txt_Describe, sect_TileView,
                    chat_TileView, commonCost, sectPartners, btn_commonCost, btn_Donation, btn_Task,
                    btn_DrawWage, btn_Exercise, btn_Exit, RefreshData)
};

/// The row of a sect that may be chosen.
class SectComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Image> img_BG;
    Ref<Text> txt_Name, txt_JoinTitle;
    Ref<GreyObject> grey_SectCompontent;
    Ref<Button> btn_Join;
    Ref<StateRoot> state_SkillHasLearn; // 1: it has nothing more to teach
    REFLECT_DERIVED(SectComponent, ItemComponentBase, img_BG, txt_Name, txt_JoinTitle,
                    grey_SectCompontent, btn_Join, state_SkillHasLearn)
};

/// The wage of the day.
class SectDrawWageTips : public UIPanelBase {
public:
    Ref<Text> txt_Job;
    Ref<CommonCost> commonCost0, commonCost1;
    Ref<Button> btn_Cancel, btn_Confirm;
    Ptr<const Config::SectJobConfigLO> LO;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void OnConfirmClick();

    REFLECT_DERIVED(SectDrawWageTips, UIPanelBase, txt_Job, commonCost0, commonCost1, btn_Cancel,
                    btn_Confirm, LO)
};

} // namespace TQ::UI
