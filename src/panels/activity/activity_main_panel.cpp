#include "panels/activity/activity_main_panel.h"

#include "modules/activity/activity_common.h"
#include "modules/system/server_time.h"
#include "panels/activity/activity_rewards.h"
#include "panels/time_left.h"

namespace TQ::UI {

using Config::ActivityCommon;

void ActivityTypeBtnItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto tab = item.as<ActivityTypeBtnItem>();
    if (!tab)
        return;
    btnTxt->setText(ActivityCommon::GetActivityTypeName(*tab->vo));
    btnState->SetState(tab->selected);
    onClick(btn, tab->onClick);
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
    Event.Subscribe(EventID::UpdateActivities, [this] { OnRefresh({}); });
    OnRefresh(args);
}

void ActivityMainPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    OnTabSelected(currentActivityId);
}

void ActivityMainPanel::OnTabSelected(const std::string& activityId)
{
    HOTFIX(OnTabSelected, activityId);
    stop(countDown);
    std::vector<ActivityTypeBtnItem> tabs;
    size_t chosen = 0;
    for (auto& activity : ActivityModule::instance->CurrentActivities) {
        if (!ActivityCommon::ShowInActivityMain(*activity))
            continue;
        if (activity->id == activityId)
            chosen = tabs.size();
        tabs.push_back(
            {activity, false, [self = Ref(this), id = activity->id] { self->OnTabSelected(id); }});
    }
    ActivityPtr activity = tabs.empty() ? nullptr : tabs[chosen].vo;
    if (activity)
        tabs[chosen].selected = true;
    tabList->SetDatas(tabs);
    UpdateActivityRewards(activity);
    if (!activity)
        return timeTxt->setText("");
    tabList->reveal(int32_t(chosen));
    currentActivityId = activity->id;
    auto pass = [self = Ref(this), end = activity->endTime] { return self->CountDown(end); };
    if (pass()) // else another tab has begun its own
        countDown = start(repeated(1, pass));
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

bool ActivityMainPanel::CountDown(DateTime end)
{
    HOTFIX(CountDown, end);
    TimeLeft left(ticksUntil(end));
    if (left.isOver) {
        ActivityModule::instance->Remove(currentActivityId);
        OnRefresh({});
        return false;
    }
    timeTxt->setText(Lang::To("剩余活动天数：{0}天{1}时{2}分{3}秒", left.days, left.hours,
                              left.minutes, left.seconds));
    return true;
}

} // namespace TQ::UI
