/*
 * Declares the panel that joins the armour's model with three pages, of which the state of tabs
 * lets one be active at a time.
 */
#pragma once
#include "battle/models/rt_model.h"
#include "panels/player/armor_pages.h"

namespace TQ::UI {

/// The armour that fights beside the hero, above the three pages on which it grows.
class ArmorPanel : public UIPanelBase {
public:
    Ref<RTModel> role;
    Ref<Text> nameTxt, fightTxt;
    Ref<StateRoot> tabs;
    Ref<Button> levelUpTabBtn, enhanceTabBtn, upStarTabBtn;
    Ref<ArmorLevelUpPage> levelUpPage;
    Ref<ArmorEnhancePage> enhancePage;
    Ref<ArmorUpStarPage> upStarPage;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    // Counts from 1, the first state that OnInit gives to bindTabs; the order must match that of
    // the buttons passed there.
    enum Tab : int32_t { LevelUp = 1, Enhance, UpStar };

    void ShowPage();
    void ShowModel(const NetProto::ArmorInfo& armor);

    REFLECT_DERIVED(ArmorPanel, UIPanelBase, role, nameTxt, fightTxt, tabs, levelUpTabBtn,
                    enhanceTabBtn, upStarTabBtn, levelUpPage, enhancePage, upStarPage)
};

} // namespace TQ::UI
