#pragma once
#include "panels/widgets/rewards.h"

namespace TQ::UI {

/// One reward of a tier.
class RankingRewardItemCompontent : public RewardPreviewCompontent {
    REFLECT_DERIVED(RankingRewardItemCompontent, RewardPreviewCompontent)
};

/// What some places of a ranking earn, or what so much damage to a boss does.
class RankingRewardCompontent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<StateRoot> state_Ranking; // as the row of the table says
    Ref<Text> txt_Damage;         // in its place
    Ref<ItemTileView> reward_TileView;

private:
    void Show(const std::vector<Config::RewardSO>& rewards, std::optional<int32_t> tier);

    REFLECT_DERIVED(RankingRewardCompontent, ItemComponentBase, state_Ranking, txt_Damage,
                    reward_TileView)
};

/// The rewards of the crusade or the adventure. It is shown with that RankingType.
class RankingRewardPanel : public UIPanelBase {
public:
    void OnTabsChanged();
    /// Counts down to the adventure's rewards.
    Routine enumerator();

    Ref<StateRoot> state_Ranking;           // 0: the crusade, 1: the adventure
    Ref<StateRoot> state_Crusade;           // 0: for places, 1: for damage
    Ref<Button> btn_Crusade, btn_Adventure; // those two tabs
    Ref<ItemTileView> ranking_TileView;
    Ref<Text> txt_CurrentRank, txt_AdventureSendRewwardTime;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void ShowAdventure();
    void ShowOwnRank();

    REFLECT_DERIVED(RankingRewardPanel, UIPanelBase, state_Ranking, state_Crusade, btn_Crusade,
                    btn_Adventure, ranking_TileView, txt_CurrentRank, txt_AdventureSendRewwardTime,
                    OnTabsChanged)
};

} // namespace TQ::UI
