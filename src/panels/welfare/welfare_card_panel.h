#pragma once
#include "engine/ui/slider.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// The row of a WelfareCardItemData: a level with its two rewards.
class WelfareCardCompontent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> commonIcon_Normal, commonIcon_Extra;
    Ref<StateRoot> state_Normal, state_Extra;
    Ref<Text> txt_Level;
    Ref<Button> btn_Normal, btn_Extra;
    REFLECT_DERIVED(WelfareCardCompontent, ItemComponentBase, commonIcon_Normal, commonIcon_Extra,
                    state_Normal, state_Extra, txt_Level, btn_Normal, btn_Extra)
};

/// The levels of the welfare card, and how long a bought one lasts.
class WelfareCardPanel : public UIPanelBase {
public:
    /// Asks the server first.
    void RefreshData();

    Ref<ItemTileView> welfare_TileView;
    Ref<Slider> slider;
    Ref<Text> txt_Exp, txt_Level, txt_Time;
    Ref<SceneObject> obj_Lock;
    Ref<CommonCost> commonCost;
    Ref<Button> btn_CommonCost, btn_Privilege, btn_Draw;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void ShowCard();
    bool RestTime();

    RoutineId countDown{};

    REFLECT_DERIVED(WelfareCardPanel, UIPanelBase, welfare_TileView, slider, txt_Exp, txt_Level,
                    txt_Time, obj_Lock, commonCost, btn_CommonCost, btn_Privilege, btn_Draw,
                    RefreshData)
};

/// The row of a WelfareCardAttributeData.
class WelfareCardPrivilegeCompontent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Image> img_Icon;
    Ref<Text> txt_Content;
    REFLECT_DERIVED(WelfareCardPrivilegeCompontent, ItemComponentBase, img_Icon, txt_Content)
};

/// Tells what the card brings, and sells it.
class WelfareCardPrivilegeTips : public UIPanelBase {
public:
    void RefreshData();

    Ref<StateRoot> state_Privilege; // 1: the player has the card
    Ref<ItemTileView> Privilege_TileView;
    Ref<Text> txt_Cost;
    Ref<Button> btn_Buy;
    std::string chargeId;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(WelfareCardPrivilegeTips, UIPanelBase, state_Privilege, Privilege_TileView,
                    txt_Cost, btn_Buy, chargeId, RefreshData)
};

} // namespace TQ::UI
