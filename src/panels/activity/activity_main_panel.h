#pragma once
#include "modules/activity/activity_module.h"
#include "panels/screen.h"

namespace TQ::UI {

/// The tab of an activity.
struct ActivityTypeBtnItem {
    using Pointer = Shared<ActivityTypeBtnItem>;

    ActivityPtr vo;
    bool selected = false;
    std::function<void(const Pointer& tab)> onClick;
    REFLECT(ActivityTypeBtnItem, vo, selected, onClick)
};

/// The row of an ActivityTypeBtnItem.
class ActivityTypeBtnItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<StateRoot> btnState;
    Ref<Button> btn;
    Ref<Text> btnTxt;
    ActivityTypeBtnItem::Pointer Data;
    REFLECT_DERIVED(ActivityTypeBtnItemComponent, ItemComponentBase, btnState, btn, btnTxt, Data)
};

/// The running activities but the lottery, each with its time and its rewards.
class ActivityMainPanel : public UIPanelBase {
public:
    /// Null where no activity runs.
    void OnTabSelected(const ActivityTypeBtnItem::Pointer& tab);
    void UpdateActivityRewards(const ActivityPtr& activity);
    /// To the end of the selected activity.
    Routine CountDown();

    Ref<ItemTileView> tabList, rewardList;
    Ref<Image> bannerImg;
    Ref<Text> timeTxt;
    Ref<Button> infoBtn;
    std::string currentActivityId;
    ActivityTypeBtnItem::Pointer currentTab;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    /// False once it has ended; the next one is shown then.
    bool ShowTimeLeft(const NetProto::ActivityVo& activity);

    REFLECT_DERIVED(ActivityMainPanel, UIPanelBase, tabList, rewardList, bannerImg, timeTxt,
                    infoBtn, currentActivityId, currentTab, OnTabSelected, UpdateActivityRewards)
};

} // namespace TQ::UI
