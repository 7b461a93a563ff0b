#pragma once
#include "engine/ui/slider.h"
#include "panels/widgets/common_icon.h"

namespace TQ {
struct SignDayData;
}

namespace TQ::UI {

/// The row of a day's SignDayData.
class SignCompontent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> commonIcon;
    Ref<StateRoot> stateRoot; // the SignDayType
    Ref<Button> button;
    REFLECT_DERIVED(SignCompontent, ItemComponentBase, commonIcon, stateRoot, button)
};

/// A milestone on the bar of the login days.
class ContinuousSignData : public Component {
public:
    void SetData(const SignDayData& milestone);

    Ref<Text> txt_Day, txt_Index;
    Ref<StateRoot> stateRoot; // the SignDayType
    Ref<Button> button;
    REFLECT_DERIVED(ContinuousSignData, Component, txt_Day, txt_Index, stateRoot, button)
};

/// The rewards for the days on which the player has come.
class SignPanel : public UIPanelBase {
public:
    void OnRefreshData();

    Ref<Text> txt_ContinuousSign;
    Ref<ItemTileView> sign_TileView;
    std::vector<Ref<ContinuousSignData>> continuousSignDatas;
    Ref<Slider> slider;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(SignPanel, UIPanelBase, txt_ContinuousSign, sign_TileView, continuousSignDatas,
                    slider, OnRefreshData)
};

} // namespace TQ::UI
