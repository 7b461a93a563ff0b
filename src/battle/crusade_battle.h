#pragma once
#include "battle/battle_base.h"
#include "config/records/combat/crusade.h"
#include "net/messages/crusade.h"

namespace TQ {

class CrusadeBattleData : public BattleDataBase {
public:
    Shared<BattleBase> Create() override;
    std::vector<RewardData> GetTotalRewards() const override;
    void Init(const NetProto::CrusadeFightModuleParams& params);

    Ptr<const Config::CrusadeBossConfigLO> bossConfig;
    bool isRest = false;                              // in the room before the boss
    NetProto::CrusadeFightModuleParams crusadeParams; // of the boss, as the room began

protected:
    void OnReader(BinaryReader&) override {}
    void OnWriter(BinaryWriter&) const override {}
    REFLECT_DERIVED(CrusadeBattleData, BattleDataBase, bossConfig, isRest, crusadeParams)
};

/// A hunt for a boss whose wounds the server remembers. It begins in the boss's rest room; behind a
/// defeated boss waits the next one. Kills give nothing.
class CrusadeBattle : public BattleBase {
public:
    explicit CrusadeBattle(Shared<CrusadeBattleData> data = std::make_shared<CrusadeBattleData>());

    void OnMonsterInitAtt(Ptr<Monster> monster) override;
    void OnRewardMonster(Ptr<Monster> monster) override;
    UI::BattlePanelData ShowBattlePanelData() const override;
    void OnGameStartReward(Action onend) override;
    void ShowEndPanel() override;
    void Release() override;

    const Shared<CrusadeBattleData> data;
    int64_t allDamge = 0; // to all bosses of this battle

protected:
    bool OnInit(const Any& start) override;
    void OnTerrainLoadEnd() override;
    void OnSceneLogicEnd() override;
    void OnNextLogic() override;
    std::optional<RewardData> OnMonsterReward(Ptr<Monster>) override { return {}; }
    void OnShowEndPanel() override;

private:
    void BeginChapter(const NetProto::CrusadeFightModuleParams& params);
    /// Of the boss, whatever it has summoned; untouched until somebody can fight it.
    double GetEndHp() const;
    /// What the boss has lost in this room.
    NetProto::CrusadeFightEndVo wounds(double endHp) const;
    void OnSendContinueChallenge(Ptr<const NetProto::ContinueChallengeVo> next);
    void NextBoss(); // for scripts to fill
    void ShowEndPanel2(double endHp);
    void openPortal();
    void leaveEnd() const;

    /// Whose wounds count in the present room, be its row that of a boss or not.
    struct Quarry {
        Ref<Monster> monster; // none once it is dead
        bool isBoss = false;
    };
    std::optional<Quarry> quarry; // none until it comes
    bool isAskingForNext = false; // with the wounds of this one, which no report may count again

    REFLECT_DERIVED(CrusadeBattle, BattleBase, allDamge, data)
};

} // namespace TQ
