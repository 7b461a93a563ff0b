/*
 * Runs the prize wheel of the lottery and the boxes that its keys open. A refresh takes the
 * current activity into Data, fills the icons and boxes from its rows and starts the countdown to
 * its end. A draw is sent to the activity module, whose answer comes back in OnDrawn: the rewards
 * wait in prizes while the spin routine moves the marker, and ShowPrizes hands them over and
 * empties the list. Hiding the panel cuts the spin short, so it has to settle the waiting prizes
 * itself.
 */
#include "panels/activity/activity_lottery_panel.h"

#include "engine/time/clock.h"
#include "modules/activity/activity_common.h"
#include "modules/common/common_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/system/server_time.h"
#include "panels/time_left.h"
#include "panels/widgets/cells.h"
#include "ui/input/input_module.h"

namespace TQ::UI {

using Config::ActivityCommon;
using Config::HappyLotteryConfigLO;

void ActivityLotteryPanel::OnInit()
{
    HOTFIX(OnInit);
    logList->Init();
    skipBtnState->SetState(skipAnimation);
    onClick(skipBtn, this, [](auto& self) {
        self.skipAnimation = !self.skipAnimation;
        self.skipBtnState->SetState(self.skipAnimation);
    });
    onClick(onceBtn, this, [](auto& self) { self.Draw(1); });
    onClick(fiveBtn, this, [](auto& self) { self.Draw(5); });
}

void ActivityLotteryPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::UpdateLotteryLog, [self = Ref(this)] { self->UpdateLog(); });
    // The activities can change while the panel is open. If the lottery has gone, TakeLottery has
    // already hidden the panel, and the rest must not run.
    Event.Subscribe(EventID::UpdateActivities, [self = Ref(this)] {
        if (!self->TakeLottery())
            return;
        self->UpdateIntegralInfo();
        self->UpdateBtns();
    });
    UpdateLog();
    OnRefresh(args);
}

/// What clears the screen, for a new login say, hides panels without an animation.
void ActivityLotteryPanel::Hide(bool isPlayAnim)
{
    HOTFIX(Hide, isPlayAnim);
    UIPanelBase::Hide(isPlayAnim);
    // The spin ends by showing the prizes, so it is stopped before they are shown or dropped here.
    stop(spinning);
    if (isPlayAnim)
        ShowPrizes();
    // ShowPrizes has already emptied the list on the animated path. This line matters for the
    // silent one, where old prizes would otherwise appear with the next draw.
    prizes.clear();
}

bool ActivityLotteryPanel::TakeLottery()
{
    HOTFIX(TakeLottery);
    auto& activities = *ActivityModule::instance;
    // During a refresh the lottery may be missing from the list for a while. The previous Data is
    // then kept, so that the panel does not close under the player.
    if (auto lottery = activities.GetActivityByType("HAPPY_LOTTERY"))
        Data = lottery;
    else if (!Data || !activities.isRefreshing)
        return Hide(true), false;
    return true;
}

void ActivityLotteryPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    if (!TakeLottery())
        return;
    integralRewards = ActivityCommon::GetLotteryIntegrals(*Data);
    // The last row's price is taken as the full length of the bar, so the rows must come in
    // ascending order. Without rows the maximum is 1, which keeps the range from being empty.
    progress->setMaxValue(integralRewards.empty() ? 1 : float(integralRewards.back()->integral));
    PlaceBoxes();
    UpdateIntegralInfo();
    rewardConfigs.clear();
    for (auto& slot : ActivityCommon::GetActivityRewards(*Data)) {
        auto row = slot.as<const HappyLotteryConfigLO>();
        // Each accepted row has the icon of the same index, and there are never more rows than
        // icons. OnDrawn and spin rely on this, since a row's index is also its place on the
        // wheel.
        if (rewardConfigs.size() == rewardIcons.size()) {
            tellUnseen(rewardIcons.back()->object(), row, rewardIcons.size() + 1);
            continue;
        }
        if (!row->reward.empty())
            rewardIcons[rewardConfigs.size()]->SetData(ItemIconFactory::Create(row->reward[0]));
        rewardConfigs.push_back(row);
    }
    Mark(0);
    setShown(selected, false);
    UpdateBtns();
    // A refresh can come while the old countdown runs; without the stop there would be two.
    stop(countDown);
    countDown = start(repeated(1, [self = Ref(this)] { return self->CountDown(); }));
}

void ActivityLotteryPanel::UpdateLog()
{
    HOTFIX(UpdateLog);
    logList->SetDatas(ActivityModule::instance->LogList);
    logList->ScrollToBottom();
}

/// A box is a button with its state, and the price somewhere on it.
void ActivityLotteryPanel::PlaceBoxes()
{
    HOTFIX(PlaceBoxes);
    fillCells(boxBtns, integralRewards, [](auto&, auto&) {});
    // Starting at boxStates.size() looks up the parts of new buttons only, so repeated refreshes
    // keep both lists in step with boxBtns.
    for (size_t i = boxStates.size(); i < boxBtns.size(); ++i) {
        boxStates.push_back(boxBtns[i]->object().get<StateRoot>());
        boxCosts.push_back(boxBtns[i]->object().inChildren<Text>(true));
    }
    for (size_t i = 0; i < boxBtns.size(); ++i)
        onClick(boxBtns[i], this, [i](auto& self) { self.OpenBox(i); });
}

void ActivityLotteryPanel::UpdateIntegralInfo()
{
    HOTFIX(UpdateIntegralInfo);
    int32_t keys = ActivityCommon::GetLotteryData(*Data).integral;
    progress->setValue(float(keys));
    integralNum->setText(Lang::To("钥匙：{0}", keys));
    for (size_t i = 0; i < boxBtns.size(); ++i) {
        auto box = i < integralRewards.size() ? integralRewards[i] : nullptr;
        setShown(boxBtns[i], box);
        setShown(boxCosts.at(i), box);
        if (!box)
            continue;
        boxCosts[i]->setText(filled("x{0}", box->integral));
        boxStates.at(i)->SetState(ActivityCommon::GetActivityDrawTime(*Data, box->id) != 0);
    }
}

void ActivityLotteryPanel::UpdateBtns()
{
    HOTFIX(UpdateBtns);
    bool isFree = ActivityCommon::GetLotteryData(*Data).free;
    auto [single, five] = ActivityCommon::GetLotteryCost(*Data);
    setShown(freeTips, isFree);
    setShown(onceCost, !isFree);
    if (single)
        onceCost->SetData(*single, true);
    if (five)
        fiveCost->SetData(*five, true);
}

bool ActivityLotteryPanel::CountDown()
{
    HOTFIX(CountDown);
    // The ended activity is removed before the panel hides, and false ends the repeated routine.
    TimeLeft left(ticksUntil(Data->endTime));
    if (left.isOver) {
        ActivityModule::instance->Remove(Data->id);
        Hide(true);
        return false;
    }
    timeTxt->setText(
        Lang::To("{0}天{1}:{2}:{3}后活动关闭", left.days, left.hours, left.minutes, left.seconds));
    return true;
}

void ActivityLotteryPanel::Draw(int32_t times)
{
    HOTFIX(Draw, times);
    // Only single draws are held back, and only just after a free one. freeDraw starts at minus
    // infinity, so the first tap always passes.
    if (times == 1 && Clock::time() - freeDraw < InputModule::reactionTime)
        return; // a second tap was not meant for the price
    bool isFree = times == 1 && ActivityCommon::GetLotteryData(*Data).free;
    auto onDrawn = [self = Ref(this), isFree](auto& row, auto& rewards) {
        if (isFree)
            self->freeDraw = Clock::time();
        self->OnDrawn(row, rewards);
    };
    // The row asked for joins period and count: period 3 with five draws gives "3_5".
    ActivityModule::instance->SendBuyLottery(Data->id, filled("{0}_{1}", Data->period, times),
                                             times, onDrawn);
}

void ActivityLotteryPanel::OnDrawn(const std::string& row, const Rewards& rewards)
{
    HOTFIX(OnDrawn, row, rewards);
    stop(spinning);
    // A second draw during a spin adds to the waiting prizes, so the new spin shows both lots at
    // its end.
    prizes.insert(prizes.end(), rewards.begin(), rewards.end());
    auto slot = std::ranges::find(rewardConfigs, row, &HappyLotteryConfigLO::id);
    if (slot == rewardConfigs.end() || !isVisible()) // the marker could never stop there
        ShowPrizes();
    else
        spinning = start(RandomReward(size_t(slot - rewardConfigs.begin()), prizes));
    Event.fireEvent(EventID::UpdateActivities);
}

void ActivityLotteryPanel::ShowPrizes()
{
    HOTFIX(ShowPrizes);
    CommonModule::ShowRewardTips(std::exchange(prizes, {}));
}

Routine ActivityLotteryPanel::RandomReward(size_t slot, const Rewards& rewards)
{
    HOTFIX(RandomReward, slot, rewards);
    return spin(this, slot);
}

/// Ever more slowly, and on to the slot once a step takes a fifth of a second.
Routine ActivityLotteryPanel::spin(Ref<ActivityLotteryPanel> self, size_t slot)
{
    setShown(self->selected, true);
    float& wait = self->startTime;
    wait = 0;
    float drag = 0;
    // The skip setting is read once, so switching it during a spin counts from the next draw. With
    // it on, the loop is passed over and the marker goes straight to the slot.
    for (bool stands = self->skipAnimation; !stands;) {
        drag += 0.01f;
        // After n steps wait is 0.00002 times the sum of the squares up to n. At step 30 that is
        // about 0.189 s, at step 31 about 0.208 s, so the marker can stop from step 31 on, some
        // 1.7 s after the start, and needs at most one more round to meet the slot.
        wait += drag * drag / 5;
        co_await realSeconds(wait);
        size_t at = ++self->selectIndex % self->rewardIcons.size();
        self->Mark(at);
        stands = wait > 0.2f && at == slot;
    }
    self->Mark(slot);
    self->ShowPrizes();
}

void ActivityLotteryPanel::Mark(size_t slot)
{
    HOTFIX(Mark, slot);
    selected->setPosition(rewardIcons.at(slot)->object().position());
}

void ActivityLotteryPanel::OpenBox(size_t index)
{
    HOTFIX(OpenBox, index);
    auto& box = *integralRewards.at(index);
    // With too few keys the box only previews its contents. One that is already opened does
    // nothing.
    if (ActivityCommon::GetLotteryData(*Data).integral < box.integral)
        CommonModule::ShowRewardPreviewTips(box.reward);
    else if (!Data->drawTimes.contains(box.id))
        ActivityModule::instance->SendDrawItemReward(Data->id, box.id);
}

} // namespace TQ::UI
