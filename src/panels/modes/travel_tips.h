#pragma once
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"
#include "ui/widgets/grey_object.h"

namespace TQ::UI {

/// What a minute of travel brings of one thing.
class TravelReward : public Component {
public:
    void SetData(const Config::RewardSO& reward);

    Ref<Image> img_Icon;
    Ref<Text> txt_Value;
    REFLECT_DERIVED(TravelReward, Component, img_Icon, txt_Value, SetData)
};

/// The row of such a reward: what has come together since the last draw.
class TravelRewardCompontent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> commonIcon;
    Ref<Text> txt_Amount;
    REFLECT_DERIVED(TravelRewardCompontent, ItemComponentBase, commonIcon, txt_Amount)
};

/// What the hero has gathered in the furthest easy chapter while the player was away.
class TravelTips : public UIPanelBase {
public:
    void Hide(bool isPlayAnim) override;

    Ref<TravelReward> travelReward0, travelReward1;
    Ref<Text> txt_TravelTime, txt_TravelIntervalTime;
    Ref<ItemTileView> reward_TileView;
    Ref<CommonCost> commonCost; // the pool of vitality
    Ref<Button> btn_travel, btn_Draw;
    Ref<GreyObject> grey_Travel, grey_Draw;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void RefreshData();
    void TravelTime();
    void ShowGathered();

    std::vector<Config::RewardSO> rates;
    int64_t shownMinutes = 0;
    bool isClosedByPlayer = false;

    REFLECT_DERIVED(TravelTips, UIPanelBase, travelReward0, travelReward1, txt_TravelTime,
                    txt_TravelIntervalTime, reward_TileView, commonCost, btn_travel, btn_Draw,
                    grey_Travel, grey_Draw)
};

} // namespace TQ::UI
