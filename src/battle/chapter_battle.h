#pragma once
#include "battle/chapter_battle_data.h"
#include "battle/chapter_record.h"
#include "config/records/combat/buff.h"

namespace TQ {

namespace UI {
enum class ShowState : int32_t;
}

/// A chapter of the dungeon, map by map, or the newbie chapter, which no server has started.
///
/// Before the hero may leave a room, it gets the map's own rewards: a box, experience, an angel's
/// gift and a demon's bargain.
class ChapterBattle : public LevelBattle {
public:
    explicit ChapterBattle(Shared<ChapterBattleData> data = std::make_shared<ChapterBattleData>());

    void BeginChapter(int32_t id) override;
    int32_t GetCurrentLevel() const;
    /// Reports them and shows the result.
    void ShowEndPanel(int32_t chapter, int32_t level, const std::vector<RewardData>& rewards);
    using BattleBase::ShowEndPanel;

    UI::BattlePanelData ShowBattlePanelData() const override;
    void OnGameStartReward(Action onend) override;
    Ptr<const Config::DungeonMapConfigLO> chapterMap() const override { return data->mapConfig; }

    const Shared<ChapterBattleData> data;
    int32_t demonCount = 0; // bargains in this battle

protected:
    Level level() const override;
    void OnTerrainLoadEnd() override;
    void OnSceneLogicEnd() override;
    void OnNextLogic() override;
    void OnShowEndPanel() override;

private:
    using Buff = Config::BuffEffectConfigLO;

    void BeginMap(const Config::DungeonMapConfigLO& map);

    // The rewards of a room. Each step ends with its action.
    void OnSceneReward(size_t step, Action onend);
    void OnBoxReward(Action onend);
    void OnSceneLevelReward(Action onend);
    void OnAngleReward(Action onend);
    void OnDamonReward(Action onend);

    void PlaceTreasure(Action onOpen, const Action& onend);
    void LeaveTreasure(const Action& onend);
    void OpenBox(std::vector<NetProto::Reward> rewards, size_t next, Action onend);
    void GetGameStartReward(int32_t count, float delay, Action onend);
    void Choose(Buff::List buffs, UI::ShowState state, float delay, Action onend);
    void AddBuff(Ptr<const Buff> buff);

    std::deque<Action> offers; // to choose from; the first one is shown

    REFLECT_DERIVED(ChapterBattle, LevelBattle, data, demonCount, GetCurrentLevel)
};

} // namespace TQ
