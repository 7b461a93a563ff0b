#pragma once
#include "modules/activity/activity_module.h"
#include "panels/screen.h"

namespace TQ::UI {

/// The tab of an activity.
struct ActivityTypeBtnItem {
    ActivityPtr vo;
    bool selected = false;
    Action onClick;
    REFLECT(ActivityTypeBtnItem, vo, selected, onClick)
};

/// The row of an ActivityTypeBtnItem.
class ActivityTypeBtnItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<StateRoot> btnState;
    Ref<Button> btn;
    Ref<Text> btnTxt;
    REFLECT_DERIVED(ActivityTypeBtnItemComponent, ItemComponentBase, btnState, btn, btnTxt)
};

/// The running activities but the lottery, each with its time and its rewards.
class ActivityMainPanel : public UIPanelBase {
public:
    /// The first one if that does not run.
    void OnTabSelected(const std::string& activityId);
    void UpdateActivityRewards(const ActivityPtr& activity);

    Ref<ItemTileView> tabList, rewardList;
    Ref<Image> bannerImg;
    Ref<Text> timeTxt;
    Ref<Button> infoBtn;
    std::string currentActivityId;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    /// One pass; false once the activity has ended.
    bool CountDown(DateTime end);

    RoutineId countDown{};

    REFLECT_DERIVED(ActivityMainPanel, UIPanelBase, tabList, rewardList, bannerImg, timeTxt,
                    infoBtn, currentActivityId, OnTabSelected, UpdateActivityRewards)
};

} // namespace TQ::UI
