/*
 * Shows the running activities as tabs, with the banner, rewards and remaining time of the
 * selected one. Each refresh builds new tab records and passes one of them, or null, to
 * OnTabSelected, which swaps the rewards and restarts the countdown. When the countdown runs out,
 * it removes the activity and refreshes, which selects another tab.
 */
#include "panels/activity/activity_main_panel.h"

#include "modules/activity/activity_common.h"
#include "modules/means.h"
#include "modules/system/server_time.h"
#include "panels/activity/activity_rewards.h"
#include "panels/time_left.h"

namespace TQ::UI {

using Config::ActivityCommon;

void ActivityTypeBtnItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto tab = recordOf<ActivityTypeBtnItem>(item);
    if (!tab || !tab->vo)
        return;
    Data = tab;
    btnTxt->setText(ActivityCommon::GetActivityTypeName(*tab->vo));
    btnState->SetState(tab->selected);
    // The handler holds the tab record itself, so a click reports the tab that this row was last
    // filled with.
    onClick(btn, [tab] {
        if (tab->onClick)
            tab->onClick(tab);
    });
}

void ActivityMainPanel::OnInit()
{
    HOTFIX(OnInit);
    tabList->Init();
    rewardList->Init();
}

void ActivityMainPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // Updates sent in the middle of a refresh are skipped, since a partly filled list could move
    // the selection to another tab.
    Event.Subscribe(EventID::UpdateActivities, [self = Ref(this)] {
        if (!ActivityModule::instance->isRefreshing)
            self->OnRefresh({});
    });
    onMeansChange(Event, [list = rewardList] { list->updateItems(); });
    OnRefresh(args);
}

void ActivityMainPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    std::vector<ActivityTypeBtnItem::Pointer> tabs;
    for (auto& activity : ActivityModule::instance->CurrentActivities)
        if (ActivityCommon::ShowInActivityMain(*activity) && ticksUntil(activity->endTime) > 0)
            tabs.push_back(std::make_shared<ActivityTypeBtnItem>(
                activity, false, [self = Ref(this)](auto& tab) { self->OnTabSelected(tab); }));
    tabList->SetDatas(tabs);
    // Tab records are new on each refresh, so the selection is found again by activity id. If that
    // activity is gone, the first tab takes its place.
    auto chosen =
        std::ranges::find_if(tabs, [&](auto& tab) { return tab->vo->id == currentActivityId; });
    if (chosen == tabs.end())
        chosen = tabs.begin();
    OnTabSelected(tabs.empty() ? nullptr : *chosen);
}

void ActivityMainPanel::OnTabSelected(const ActivityTypeBtnItem::Pointer& tab)
{
    HOTFIX(OnTabSelected, tab);
    // The running countdown belongs to the previous activity and would go on writing its time. It
    // also has to stop when no tab is left.
    stopAll("CountDown");
    if (currentTab)
        currentTab->selected = false;
    currentTab = tab;
    UpdateActivityRewards(tab ? tab->vo : nullptr);
    if (!tab)
        return timeTxt->setText("");
    tab->selected = true;
    currentActivityId = tab->vo->id;
    tabList->updateItems();
    tabList->reveal(tabList->GetIndex(tab));
    start(CountDown(), "CountDown");
}

void ActivityMainPanel::UpdateActivityRewards(const ActivityPtr& activity)
{
    HOTFIX(UpdateActivityRewards, activity);
    setSprite(bannerImg, activity ? ActivityCommon::GetActvivtyBanner(*activity) : "");
    setShown(infoBtn, activity && !ActivityCommon::GetActivityDescription(*activity).empty());
    std::vector<ActivityTypeRewardItem> rows;
    if (activity)
        for (auto& row : ActivityCommon::GetActivityRewards(*activity))
            rows.push_back({activity, row});
    rewardList->SetDatas(rows);
}

Routine ActivityMainPanel::CountDown()
{
    HOTFIX(CountDown);
    // The activity is captured at the start, so the routine does not depend on later changes of
    // currentTab. CountDown itself needs a non-null currentTab.
    return repeated(
        1, [self = Ref(this), activity = currentTab->vo] { return self->ShowTimeLeft(*activity); });
}

bool ActivityMainPanel::ShowTimeLeft(const NetProto::ActivityVo& activity)
{
    HOTFIX(ShowTimeLeft, activity);
    TimeLeft left(ticksUntil(activity.endTime));
    if (left.isOver) {
        ActivityModule::instance->Remove(activity.id);
        // The refresh starts a countdown for the next tab; returning false ends this one.
        OnRefresh({});
        return false;
    }
    timeTxt->setText(Lang::To("剩余活动天数：{0}天{1}时{2}分{3}秒", left.days, left.hours,
                              left.minutes, left.seconds));
    return true;
}

} // namespace TQ::UI
