#pragma once
#include "battle/level_battle.h"
#include "config/records/combat/dungeon.h"

namespace TQ {

/// The progress through a chapter. It is kept in a file, with the state of the draws: who goes on
/// gets the same rewards for the same kills.
class ChapterBattleData : public LevelBattleData {
public:
    bool isCanSave() const override;
    Shared<BattleBase> Create() override;
    float FixRatio() const override;
    void Init(Ptr<const Config::DungeonMapConfigLO::Chapter> chapter, const CustomRandom2& rewards);

    Ptr<const Config::DungeonMapConfigLO::Chapter> Chapter;
    Ptr<const Config::DungeonMapConfigLO> mapConfig; // the one that is played
    int32_t sceneExpValue = 0;

protected:
    void OnReader(BinaryReader& reader) override;
    void OnWriter(BinaryWriter& writer) const override;

private:
    float computeRatio() const;

    mutable Ptr<const Config::DungeonMapConfigLO> ratioMap; // for which `ratio` holds
    mutable float ratio = 1;

    REFLECT_DERIVED(ChapterBattleData, LevelBattleData, Chapter, mapConfig, sceneExpValue)
};

} // namespace TQ
