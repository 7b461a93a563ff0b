/*
 * Shows the gifts after the first payment and lets the player draw the one that is due.
 * UpdateState derives the whole view from FirstChargeModule; it runs on showing, on each
 * UpdateFirstChargeInfo event and when the countdown reaches a due gift.
 */
#include "panels/welfare/first_charge_panel.h"

#include "config/records/content/charge.h"
#include "modules/charge/first_charge_module.h"
#include "panels/time_left.h"
#include "panels/widgets/rewards.h"

namespace TQ::UI {

void FirstChargeRewardItemComponent::SetData(const Any& reward)
{
    HOTFIX(SetData, reward);
    icon->SetData(iconOfReward(reward));
}

void FirstChargePanel::OnInit()
{
    HOTFIX(OnInit);
    for (auto& list : rewardLists)
        list->Init();
    onClick(getRewardBtn, [] { FirstChargeModule::instance->SendDrawReward(); });
}

void FirstChargePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::UpdateFirstChargeInfo, [self = Ref(this)] { self->UpdateState(); });
    UpdateState();
    // The config rows count their days from 1; a day without a row leaves its list as it is.
    for (int32_t day = 1; auto& list : rewardLists)
        if (auto row = Config::FirstChargeConfigLO::TryGetValue(day++))
            list->SetDatas(row->rewards);
}

void FirstChargePanel::UpdateState()
{
    HOTFIX(UpdateState);
    auto& gifts = *FirstChargeModule::instance;
    // Marks count from 0, so with getCount at 2 the first two are shown and the third is hidden.
    for (int32_t day = 0; auto& mark : obj_HasDraw)
        setShown(mark, day++ < gifts.getCount);
    // Stopped before any new start, so that repeated updates never leave two countdowns running.
    stop(countDown);
    timeText->setText("");
    if (!gifts.HasFirstCharged)
        return void(stateRoot->SetState(0));
    bool isDue = gifts.HasGetCount() && gifts.CanGetReward();
    stateRoot->SetState(isDue ? 1 : 2);
    if (!isDue && gifts.HasGetCount() && gifts.FirstChargeTime != 0)
        countDown = start(repeated(1, [self = Ref(this)] { return self->TimeEnumerator(); }));
}

bool FirstChargePanel::TimeEnumerator()
{
    HOTFIX(TimeEnumerator);
    auto& gifts = *FirstChargeModule::instance;
    bool isDue = gifts.CanGetReward();
    // Moves the panel to state 1, which starts no new countdown; the false returned below ends
    // this one.
    if (isDue)
        UpdateState();
    else
        timeText->setText(
            TimeLeft(gifts.NextRewardTime()).in("{0:D2}:{1:D2}:{2:D2}后可再次领取奖励"));
    return !isDue;
}

} // namespace TQ::UI
