#pragma once
#include "battle/level_battle.h"
#include "config/records/combat/adventure.h"

namespace TQ {

class AdventureBattleData : public LevelBattleData {
public:
    Shared<BattleBase> Create() override;
    void Init(int32_t level, const CustomRandom2& rewards);

    int32_t level = 0;                                   // the one before the first
    Ptr<const Config::AdventureLevelConfigLO> mapConfig; // the one that is played

protected:
    void OnReader(BinaryReader&) override {}
    void OnWriter(BinaryWriter&) const override {}
    REFLECT_DERIVED(AdventureBattleData, LevelBattleData, level, mapConfig)
};

/// A climb through the levels of the adventure, until the hero falls or there are no more. It
/// begins in an empty room.
class AdventureBattle : public LevelBattle {
public:
    explicit AdventureBattle(
        Shared<AdventureBattleData> data = std::make_shared<AdventureBattleData>());

    /// Also begins the running adventure anew.
    void BeginChapter(int32_t level) override;
    int32_t GetCurrentLevel() const;
    void OnGameStartReward(Action onend) override;
    /// Lets the player draw skills, if there are any to draw.
    void GetGameStartReward(int32_t count, float delay, Action onend);
    /// Tells whoever else has cleared the level.
    void OnSceneReward(Action onend);
    /// Reports them and shows the result.
    void ShowEndPanel(int32_t level, const std::vector<RewardData>& rewards);
    using BattleBase::ShowEndPanel;

    const Shared<AdventureBattleData> data;
    bool isEmptyRoom = true;

protected:
    Level level() const override;
    void OnTerrainLoadEnd() override;
    void OnSceneLogicEnd() override;
    void OnNextLogic() override;
    void OnShowEndPanel() override;

    REFLECT_DERIVED(AdventureBattle, LevelBattle, data, isEmptyRoom, GetCurrentLevel)
};

} // namespace TQ
