#pragma once
#include "app/hot/ref_type.h"
#include "battle/battle_base.h"

namespace TQ {

/// A kind of battle that a class of the hot-fix assembly writes: its object gets this battle, and
/// is called by the names of the hooks.
class HotBattleBase : public BattleBase {
public:
    explicit HotBattleBase(const std::string& typeName, Shared<BattleDataBase> bd = {});

    void OnMonsterInitAtt(Ptr<Monster> monster) override;
    void OnGameStartReward(Action onend) override;

    const qel::RefType refType;

protected:
    bool OnInit(const Any& start) override;
    void OnTerrainLoadEnd() override;
    void OnSceneLogicEnd() override;
    void OnNextLogic() override;
    std::optional<RewardData> OnMonsterReward(Ptr<Monster> monster) override;
    void OnShowEndPanel() override;
    void OnPause(bool value) override;
    void OnEndBattle() override;
    void OnRelease() override;

    REFLECT_DERIVED(HotBattleBase, BattleBase, refType)
};

} // namespace TQ
