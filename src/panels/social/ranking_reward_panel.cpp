/*
 * Shows what the places of the crusade or the adventure ranking earn, together with the player's
 * own rank. OnShow picks the mode from the RankingType, fills the list from the config tables and
 * asks RankingModule for the places, whose callback prints the rank. OnTabsChanged reads both
 * state roots, so state_Ranking has to be set before it runs.
 */
#include "panels/social/ranking_reward_panel.h"

#include "config/records/combat/adventure.h"
#include "config/records/combat/crusade.h"
#include "engine/reflection/adapt.h"
#include "modules/adventure/adventure_module.h"
#include "modules/ranking/ranking_module.h"
#include "modules/rows.h"
#include "panels/social/ranking_panel.h"
#include "panels/time_left.h"
#include "panels/widgets/tabs.h"

namespace TQ::UI {

using Config::AdventureRankRewardConfigLO;
using Config::CrusadeChallengeRewardConfigLO;
using Config::CrusadeRankConfigLO;
using NetProto::RankingType;

// The type of the item picks the layout: the two rank tables pass a tier, while the damage table
// passes none and writes its number afterwards.
void RankingRewardCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    if (auto crusade = item.as<const CrusadeRankConfigLO>()) {
        Show(crusade->rewardStr, crusade->rewardRanking);
    } else if (auto adventure = item.as<const AdventureRankRewardConfigLO>()) {
        Show(adventure->reward, adventure->rewardRanking);
    } else if (auto challenge = item.as<const CrusadeChallengeRewardConfigLO>()) {
        Show(challenge->rewardStr, {});
        txt_Damage->setText(std::to_string(challenge->damage));
    }
}

void RankingRewardCompontent::Show(const std::vector<Config::RewardSO>& rewards,
                                   std::optional<int32_t> tier)
{
    HOTFIX(Show, rewards, tier);
    // Tier and damage exclude each other. Tier 0 still counts as a tier, since only an empty
    // optional selects the damage.
    setShown(state_Ranking, tier.has_value());
    setShown(txt_Damage, !tier);
    if (tier)
        state_Ranking->CurrentState(*tier);
    reward_TileView->SetDatas(rewards);
}

void RankingRewardPanel::OnInit()
{
    HOTFIX(OnInit);
    ranking_TileView->Init();
    state_Crusade->onStateChange.add([self = Ref(this)] { self->OnTabsChanged(); });
    bindTabs(state_Crusade, {btn_Crusade, btn_Adventure});
}

void RankingRewardPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto type = fit<RankingType>(args);
    if (!type)
        failToFit("RankingRewardPanel", typeOf<RankingType>(), args);
    if (type == RankingType::ADVENTURE) {
        ShowAdventure();
    } else if (type == RankingType::CRUSADE) {
        state_Ranking->SetState(0);
        // Called directly because the list also depends on state_Ranking, whose changes are not
        // bound to it.
        OnTabsChanged();
    } else {
        Log::Error("不存在当前排行榜奖励类型");
        ranking_TileView->items().clear();
    }
    // Blanked so that the rank of an earlier showing does not stand until the callback runs.
    txt_CurrentRank->setText("");
    RankingModule::instance->SendGetRankList(*type, 0, RankingPanel::PLACES - 1,
                                             [self = Ref(this)] { self->ShowOwnRank(); });
}

void RankingRewardPanel::OnTabsChanged()
{
    HOTFIX(OnTabsChanged);
    // Keeps the crusade's tabs from replacing the adventure's list.
    if (state_Ranking->CurrentState() != 0)
        return;
    if (state_Crusade->CurrentState() == 0)
        ranking_TileView->SetDatas(allRows<CrusadeRankConfigLO>());
    else
        ranking_TileView->SetDatas(allRows<CrusadeChallengeRewardConfigLO>());
}

void RankingRewardPanel::ShowAdventure()
{
    HOTFIX(ShowAdventure);
    state_Ranking->SetState(1);
    ranking_TileView->SetDatas(allRows<AdventureRankRewardConfigLO>());
    start(enumerator());
}

// With 3,725 seconds left, the clock is given 1 hour, 2 minutes and 5 seconds.
Routine RankingRewardPanel::enumerator()
{
    HOTFIX(enumerator);
    return showTimeLeft(txt_AdventureSendRewwardTime,
                        "{0:D2}:{1:D2}:{2:D2}后通过邮件发放排名奖励！",
                        [] { return AdventureModule::instance->SendRewardTimeSpan(); });
}

void RankingRewardPanel::ShowOwnRank()
{
    HOTFIX(ShowOwnRank);
    int64_t rank = RankingModule::instance->rankingVo->rank;
    // Ranks count from 0 and a negative one means unlisted: 0 is shown as 1, while -1 gives the
    // text for no place.
    txt_CurrentRank->setText(rank < 0 ? Lang::To("今日排名：<color=#00EAFF>未上榜</color>")
                                      : Lang::To("今日排名：<color=#00EAFF>{0}</color>", rank + 1));
}

} // namespace TQ::UI
