/*
 * Draws the idle-travel screen: what the player's easy chapter yields per minute, what that has
 * added up to, and the buttons that draw the rewards. RefreshData fetches the rates and redraws
 * everything, on showing and on each OnRefreshTravel. TravelTime then runs once a second for the
 * clock, the pool and the greyed buttons, and rebuilds the gathered rows only when the count of
 * whole minutes has changed. Clock and rows both go by secondsTravelled, and shownMinutes links
 * the two.
 */
#include "panels/modes/travel_tips.h"

#include "foundation/values/counts.h"
#include "modules/dungeon/dungeon_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/ranking/ranking_module.h"
#include "modules/store/store_score_module.h"
#include "modules/system/server_time.h"
#include "modules/travel/travel_module.h"
#include "modules/vitality/vitality_data.h"

namespace TQ::UI {

using Config::RewardSO;

// Whole seconds from a span in ticks; a negative span counts as 0.
static int64_t secondsTravelled()
{
    return std::max<int64_t>(TravelModule::instance->TravelTime() / calendar::ticksPerSecond, 0);
}

static Ptr<const Config::DungeonChapterConfigLO> travelChapter()
{
    int32_t chapter = 0, map = 0;
    if (DungeonModule::instance->GetDifficcultyProgress(Config::ChapterDifficult::EASY, chapter,
                                                        map))
        return Config::DungeonChapterConfigLO::Get(chapter);
    // Without progress on easy, the chapter of the first easy map stands in. The result may be
    // null, and RefreshData then shows no rates.
    auto first =
        Config::DungeonMapConfigLO::Get(RankingModule::instance->DUNGEONCHAPTER_EASY_FIRST());
    return first ? Config::DungeonChapterConfigLO::Get(first->chapterId) : nullptr;
}

void TravelReward::SetData(const RewardSO& reward)
{
    HOTFIX(SetData, reward);
    auto data = ItemIconFactory::Create(reward);
    setSprite(img_Icon, data ? data->GetIcon() : "");
    txt_Value->setText(Lang::To("+{0}/分", reward.amount));
}

void TravelRewardCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto reward = item.as<RewardSO>();
    if (!reward)
        return;
    commonIcon->SetData(ItemIconFactory::Create(*reward));
    // Only full minutes pay: 11140 seconds are 185 minutes, so a rate of 12 shows 2220.
    txt_Amount->setText(std::to_string(times(reward->amount, secondsTravelled() / 60)));
}

void TravelTips::OnInit()
{
    HOTFIX(OnInit);
    reward_TileView->Init();
    onClick(btn_travel, [] {
        auto& travel = *TravelModule::instance;
        travel.IsVitalityTravel() ? travel.SendDrawVitalityTravelRewards()
                                  : toast("累计行动值不足");
    });
    onClick(btn_Draw, [] {
        auto& travel = *TravelModule::instance;
        travel.IsDrawTravel() ? travel.SendDrawTravelRewards() : toast("时间未到，不能领取奖励");
    });
}

void TravelTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::OnRefreshTravel, [self = Ref(this)] { self->RefreshData(); });
    RefreshData();
    // The true after the comma keeps the routine repeating.
    start(repeated(1, [self = Ref(this)] { return self->TravelTime(), true; }));
}

/// What clears the screen, for a new login say, hides panels without an animation.
void TravelTips::Hide(bool isPlayAnim)
{
    HOTFIX(Hide, isPlayAnim);
    // Noted before the base class hides the panel, because OnHide reads it.
    isClosedByPlayer = isPlayAnim;
    UIPanelBase::Hide(isPlayAnim);
}

void TravelTips::OnHide()
{
    HOTFIX(OnHide);
    // The exchange resets the flag, so one closing counts once.
    if (std::exchange(isClosedByPlayer, false) &&
        StoreScoreModule::instance->IsShowStoreScorePanel())
        showPanel("StorescorePanel");
}

void TravelTips::RefreshData()
{
    HOTFIX(RefreshData);
    auto chapter = travelChapter();
    rates = chapter ? chapter->travelRewardStr : std::vector<RewardSO>();
    // There are places for two rates; further ones appear only among the gathered rows. A place
    // without a rate is hidden.
    for (size_t i = 0; auto& rate : {travelReward0, travelReward1}) {
        setShown(rate, i < rates.size());
        if (i < rates.size())
            rate->SetData(rates[i++]);
    }
    // Called outright, since the rates may have changed while the minutes have not. It also sets
    // shownMinutes, which TravelTime compares with.
    ShowGathered();
    TravelTime();
}

void TravelTips::ShowGathered()
{
    HOTFIX(ShowGathered);
    shownMinutes = secondsTravelled() / 60;
    // Before the first full minute the list stays empty instead of showing zeros.
    reward_TileView->SetDatas(shownMinutes > 0 ? rates : std::vector<RewardSO>());
}

void TravelTips::TravelTime()
{
    HOTFIX(TravelTime);
    auto& travel = *TravelModule::instance;
    int64_t seconds = secondsTravelled(), wait = travel.TravelIntervalTime();
    // Hours do not wrap at a day: 11140 seconds give 03:05:40, 90000 give 25:00:00.
    txt_TravelTime->setText(
        Lang::To("{0:D2}:{1:D2}:{2:D2}", seconds / 3600, seconds / 60 % 60, seconds % 60));
    commonCost->SetData(std::make_shared<VitalityData>(), travel.VitalityPool(), true);
    grey_Travel->setEnabled(!travel.IsVitalityTravel());
    setShown(txt_TravelIntervalTime, wait > 0);
    txt_TravelIntervalTime->setText(wait > 0 ? clockText(wait / calendar::ticksPerSecond) : "");
    grey_Draw->setEnabled(wait > 0);
    // Unequal rather than greater, so that a clock that starts over after a draw also redraws the
    // rows.
    if (seconds / 60 != shownMinutes)
        ShowGathered();
}

} // namespace TQ::UI
