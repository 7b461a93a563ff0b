#pragma once
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// The row of a RewardSO.
class FirstChargeRewardItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& reward) override;

    Ref<CommonIcon> icon;
    REFLECT_DERIVED(FirstChargeRewardItemComponent, ItemComponentBase, icon)
};

/// The three gifts that follow the first payment, one a day.
class FirstChargePanel : public UIPanelBase {
public:
    void UpdateState();

    // One of each for a day:
    std::vector<Ref<ItemTileView>> rewardLists;
    std::vector<Ref<SceneObject>> obj_HasDraw;
    Ref<Button> getRewardBtn;
    Ref<Text> timeText;
    Ref<StateRoot> stateRoot; // 0 never paid, 1 a gift is due, 2 none is

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    bool TimeEnumerator();

    RoutineId countDown{};

    REFLECT_DERIVED(FirstChargePanel, UIPanelBase, rewardLists, obj_HasDraw, getRewardBtn, timeText,
                    stateRoot, UpdateState)
};

} // namespace TQ::UI
