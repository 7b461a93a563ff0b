/*
 * Pairs the data of a single-room battle with the battle itself: Create on the data makes a
 * SingleLogicBattle, which overrides the hooks of BattleBase.
 */
#pragma once
#include "battle/battle_base.h"
#include "foundation/codes/custom_random2.h"

namespace TQ {

class SingleBattleData : public BattleDataBase {
public:
    Shared<BattleBase> Create() override;

protected:
    // Nothing is read or written here, so the type puts no data of its own into a stream.
    void OnReader(BinaryReader&) override {}
    void OnWriter(BinaryWriter&) const override {}
    REFLECT_DERIVED(SingleBattleData, BattleDataBase)
};

/// One room, of which no server knows. The hero can be revived at will.
class SingleLogicBattle : public BattleBase {
public:
    explicit SingleLogicBattle(Shared<BattleDataBase> data = std::make_shared<SingleBattleData>());

    void OnMonsterInitAtt(Ptr<Monster> monster) override;
    void OnRoleDeath() override;
    void OnGameStartReward(Action onend) override;

protected:
    bool OnInit(const Any& start) override;
    void OnTerrainLoadEnd() override;
    void OnSceneLogicEnd() override;
    void OnNextLogic() override;
    std::optional<RewardData> OnMonsterReward(Ptr<Monster> monster) override;
    void OnShowEndPanel() override;

private:
    Action leaver();

    // Seeded once in the constructor, then handed to ComputeReward for the rewards.
    CustomRandom2 random;
};

} // namespace TQ
