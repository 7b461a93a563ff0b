/*
 * Shows the crusade either as open or as still to come, from what CrusadeModule holds. OnShow
 * subscribes to the module's events and asks the server; each event runs Refersh, which picks one
 * of the two views and refreshes it. That view restarts its countdown, and a countdown that runs
 * out asks the server again, so the panel moves from one state to the other without the player's
 * doing.
 */
#include "panels/modes/crusade_panel.h"

#include "config/records/combat/crusade.h"
#include "foundation/values/counts.h"
#include "modules/crusade/crusade_module.h"
#include "modules/rows.h"
#include "modules/store/store_module.h"
#include "modules/system/server_time.h"
#include "panels/modes/common.h"
#include "panels/time_left.h"
#include "ui/widgets/tweens.h"

namespace TQ::UI {

using Config::CrusadeConstantConfigLO;

static const NetProto::CrusadeBossInfoVo& bossInfo()
{
    return CrusadeModule::instance->crusadeBossInfoVo;
}

/// At its end the server is asked what follows: never within the first second, for it may answer
/// with the same date.
template <class View>
static Routine countDown(Ref<View> view, Ref<Text> text, std::string format, int64_t end)
{
    // The body runs once even for a date already past. With a plain while loop the request would
    // go out at once, and as its answer restarts the countdown, requests would follow one another
    // as fast as the answers come.
    do {
        text->setText(TimeLeft(view->GetIntervalTime(end)).in(format));
        co_await realSeconds(1);
    } while (view->GetIntervalTime(end) > 0);
    CrusadeModule::instance->SendGetInfo();
}

// The open crusade

void CrusadeStartPanel::InitStr()
{
    HOTFIX(InitStr);
}

int64_t CrusadeStartPanel::GetIntervalTime(int64_t date) const
{
    HOTFIX(GetIntervalTime, date);
    return ticksUntil(date);
}

Routine CrusadeStartPanel::EndCountDownTimer()
{
    HOTFIX(EndCountDownTimer);
    // The end date is copied here, so a running countdown keeps its date; a new one takes effect
    // only when Refresh starts the routine again.
    return countDown(Ref(this), txtEndTime, "活动剩余时间:{0:D2}:{1:D2}:{2:D2}",
                     bossInfo().currentEndDate);
}

void CrusadeStartPanel::Refresh()
{
    HOTFIX(Refresh);
    auto& info = bossInfo();
    ShowBoss();
    txtBtnState->setText(Lang::To("挑战"));
    txtContent->setText(Lang::To("你好"));
    int64_t free = numberIn(CrusadeConstantConfigLO::Get("FREE_TIMES"));
    // Free attempts plus leaveBuyTimes less the used ones: 1 + 2 - 1 gives "2/1". The number after
    // the slash is fixed, so the first may exceed it.
    txtFightTimes->setText(filled("{0}/1", free + info.leaveBuyTimes - info.useTimes));
    // Refresh runs on every event. Without the stop, the former countdown would go on writing to
    // the same text and would send a request of its own.
    stop(routine);
    routine = start(EndCountDownTimer());
}

void CrusadeStartPanel::ShowBoss()
{
    HOTFIX(ShowBoss);
    int32_t id = bossInfo().currentBossConfigId;
    // -1 stands for no boss left, and isn't looked up. The role is then hidden, the title says
    // that all are beaten, and the bar is empty.
    auto boss = id == -1 ? nullptr : Config::CrusadeBossConfigLO::Get(id);
    setShown(role, boss);
    txtTitle->setText(boss ? std::string(boss->bossName) : Lang::To("首领已全部被击败"));
    bool hasLife = boss && boss->initHp > 0;
    // Both are cast before the division, since whole numbers would give 0 for 250 of 1000 instead
    // of 0.25. hasLife keeps a boss with no initHp from being divided by.
    monsterHp->setValue(hasLife ? float(bossInfo().bossRemainderHp) / float(boss->initHp) : 0);
    if (boss)
        role->Set(boss->roskinId);
}

void CrusadeStartPanel::OnBtnBuyTimes()
{
    HOTFIX(OnBtnBuyTimes);
    int32_t most = numberIn(CrusadeConstantConfigLO::Get("BUY_MAX_TIMES"));
    // Past this check at least one purchase is left: with a limit of 5 and 3 bought, the question
    // speaks of 2.
    if (bossInfo().dailyBuyTimes >= most)
        return toast("今日购买次数已达上限！");
    offerAttempt(*this, "是否花费{0}个{1}，购买一次地下讨伐挑战次数？（今日购买次数还有{2}次）",
                 CrusadeModule::instance->GetBuyTimesCost(), minus(most, bossInfo().dailyBuyTimes),
                 [] { CrusadeModule::instance->SendBuyTimes(); });
}

// The wait

void CrusadeWaitStartPanel::InitStr()
{
    HOTFIX(InitStr);
}

int64_t CrusadeWaitStartPanel::GetIntervalTime(int64_t date) const
{
    HOTFIX(GetIntervalTime, date);
    return ticksUntil(date);
}

Routine CrusadeWaitStartPanel::OpenCountDownTimer()
{
    HOTFIX(OpenCountDownTimer);
    return countDown(Ref(this), txtOpenTime, "活动开启倒计时:{0:D2}：{1:D2}：{2:D2}",
                     bossInfo().nextStartDate);
}

void CrusadeWaitStartPanel::Refrsh()
{
    HOTFIX(Refrsh);
    DoAni();
    txtTitle->setText(Lang::To("未开启"));
    txtContent->setText(Lang::To("再等等"));
    txtBtnState->setText(Lang::To("未开启"));
    stop(routine);
    routine = start(OpenCountDownTimer());
}

void CrusadeWaitStartPanel::DoAni()
{
    HOTFIX(DoAni);
    // Refrsh comes here on every event, but the spin loops by itself, so it is made once and
    // remembered.
    if (xuanWoTw)
        return;
    // 720 degrees are two full turns, so an image that starts upright ends upright, and the loop
    // begins again without a jump.
    auto& spin = ::UI::TweenRotation::Begin(imgXuanWo->object(), 3, {0, 0, 720});
    spin.style = ::UI::UITweener::Style::Loop;
    xuanWoTw = &spin;
}

// Both

void CrusadePanel::OnInit()
{
    HOTFIX(OnInit);
    bindRanking(rankingBtn, rewardBtn, NetProto::RankingType::CRUSADE);
    onClick(exchangeBtn, [] {
        // The type is set in the module before the panel opens, so it is already there when the
        // panel is shown.
        StoreModule::instance->storeRefreshType = StoreRefreshType::CRUSADE;
        showPanel("SectExchangeTips", StoreRefreshType::CRUSADE);
    });
    pnlStart->InitStr();
    pnlWaitStart->InitStr();
}

void CrusadePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    for (auto change : {EventID::OnCrusadeGetInfo, EventID::OnSendBuyTimes})
        Event.Subscribe(change, [self = Ref(this)] { self->Refersh(); });
    // Sent after the subscriptions, so that the answer finds its listener.
    CrusadeModule::instance->SendGetInfo();
}

void CrusadePanel::Refersh()
{
    HOTFIX(Refersh);
    bool isOpen = bossInfo().open;
    setShown(pnlStart, isOpen);
    setShown(pnlWaitStart, !isOpen);
    isOpen ? pnlStart->Refresh() : pnlWaitStart->Refrsh();
}

void CrusadePanel::OnBtnFight()
{
    HOTFIX(OnBtnFight);
    // Asks the module's state and not which view is shown, so nothing is sent while the crusade is
    // closed.
    if (bossInfo().open)
        CrusadeModule::instance->SendChallengeBoss();
}

void CrusadePanel::OnBtnTip()
{
    HOTFIX(OnBtnTip);
}

} // namespace TQ::UI
