/*
 * Shows the adventure's records, drops and remaining attempts, and starts a run or buys another
 * attempt. OnRefresh fills the texts from AdventureModule at once, while the best player of the
 * day comes through a request whose answer goes to ShowBest. The challenge and purchase buttons
 * check the module's counters before they send or offer anything.
 */
#include "panels/modes/adventure_panel.h"

#include "modules/adventure/adventure_module.h"
#include "panels/modes/common.h"

namespace TQ::UI {

void DungeonAdventurePanel::OnInit()
{
    HOTFIX(OnInit);
    dropLst->Init();
    bindRanking(rankBtn, rewardBtn, NetProto::RankingType::ADVENTURE);
    onClick(challengeBtn, this, &DungeonAdventurePanel::Challenge);
    onClick(addChallengeTimesBtn, this, &DungeonAdventurePanel::BuyAttempt);
}

void DungeonAdventurePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // Only the attempts are redrawn after a purchase; a full OnRefresh would also send the daily
    // request again.
    Event.Subscribe(EventID::OnAdventureChallengeTimeBuy,
                    [self = Ref(this)] { self->ShowAttempts(); });
    OnRefresh(args);
}

void DungeonAdventurePanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    auto& adventure = *AdventureModule::instance;
    adventure.SendGetDailyMostLvInfo([self = Ref(this)](auto& best) { self->ShowBest(best); });
    historicalRecordTxt->setText(Lang::To("历史最高记录：") +
                                 std::to_string(adventure.GetHistoricalRecord()));
    todayHighestRecordTxt->setText(Lang::To("今日最高记录：") + adventure.GetTodatHighestRecord());
    dropLst->SetDatas(adventure.GetDropRewards());
    ShowAttempts();
}

void DungeonAdventurePanel::ShowAttempts()
{
    HOTFIX(ShowAttempts);
    challengesRemainingTxt->setText(
        Lang::To("剩余挑战次数{0}次", AdventureModule::instance->GetChallengingReamingStr()));
}

void DungeonAdventurePanel::ShowBest(const NetProto::AdventureDailyMostLvInfo& best)
{
    HOTFIX(ShowBest, best);
    // Without an exterior there is no best player to show. Both the name's sex and the model are
    // read from it, so the return below has to come before them.
    bool isThere = best.exterior != nullptr;
    setShown(highestToday, isThere);
    setShown(playerName, isThere);
    setShown(playerModel, isThere);
    if (!isThere)
        return;
    highestTodayTxt->setText(Lang::To("今日最高：") + std::to_string(best.level));
    playerName->SetData(best.name, best.exterior->sex);
    playerModel->SetPlayerModelWithFashion(*best.exterior);
}

void DungeonAdventurePanel::Challenge()
{
    HOTFIX(Challenge);
    auto& adventure = *AdventureModule::instance;
    // With 0 attempts left nothing is sent. With 1 the run starts at the current level, and the
    // panel is hidden from the callback, not on the tap.
    if (adventure.GetChellengingRemaing() < 1)
        return toast("今日挑战次数已用尽");
    adventure.SendStartChallenge(adventure.GetCurrentLevel(),
                                 [] { hidePanel("DungeonAdventurePanel"); });
}

void DungeonAdventurePanel::BuyAttempt()
{
    HOTFIX(BuyAttempt);
    auto& adventure = *AdventureModule::instance;
    // The count is read afresh on each tap and also goes into the question.
    int32_t left = adventure.GetChallengingBuyTimeRemains();
    if (left == 0)
        return toast("今日已无购买次数");
    offerAttempt(*this, "是否花费{0}个{1}，购买一次地下探险挑战次数？（今日购买次数还有{2}次）",
                 adventure.GetChallengeBuyTimesCost(), left,
                 [] { AdventureModule::instance->SendBuyChallengeTimes(); });
}

} // namespace TQ::UI
