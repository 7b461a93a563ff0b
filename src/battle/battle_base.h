#pragma once
#include "battle/battle_data_base.h"
#include "foundation/event_set.h"
#include "foundation/frame_timer.h"
#include "foundation/game_events.h"

namespace Config {
struct CostSO;
struct DungeonMapConfigLO;
} // namespace Config
namespace TQ {

class ArmorObject;
class LocalPlayer;
class Monster;
class PetObject;
class SceneLogic;
namespace NetProto {
struct FightStartVo;
}
namespace UI {
struct BattlePanelData;
}

/// How often the hero may be revived, and at what cost.
struct RevivalConfig {
    int32_t revivalCount = 0;
    std::vector<Config::CostSO> costs;

    explicit RevivalConfig(NetProto::FightType type);
    REFLECT(RevivalConfig, revivalCount, costs)
};

/// A battle: the hero goes from room to room until it falls or has cleared the last one. The kinds
/// decide which rooms come, what a kill gives and how the battle ends.
class BattleBase : public Referable, public std::enable_shared_from_this<BattleBase> {
public:
    using Action = std::function<void()>;

    explicit BattleBase(std::shared_ptr<BattleDataBase> data);
    BattleBase(const BattleBase&) = delete;

    /// `start`: the server's record of the fight, a chapter, a room, or nothing to go on from the
    /// battle's data.
    void Init(const Any& start);
    /// Shows the result.
    virtual void ShowEndPanel();
    /// Releases the battle and goes back to the main screen.
    void EndBattle();
    virtual void Release();
    void SetPause(bool value);
    float fixRatio() const { return battleData ? battleData->FixRatio() : 1; }

    // What its actors tell it:
    virtual void OnMonsterInitAtt(Monster* monster) = 0;
    virtual void OnRewardMonster(Monster* monster);
    virtual void OnRoleDeath();
    virtual void OnAddBuff(int32_t buffid);

    // What the screens ask:
    virtual std::vector<RewardData> GetShowRewards() const;
    virtual UI::BattlePanelData ShowBattlePanelData() const;
    virtual void OnGameStartReward(Action onend) = 0;
    /// The map of the chapter; none in other battles.
    virtual const Config::DungeonMapConfigLO* chapterMap() const { return nullptr; }

    Ref<LocalPlayer> my;               // the hero, from the first room on
    std::unique_ptr<SceneLogic> logic; // the room
    std::shared_ptr<BattleDataBase> battleData;
    std::unique_ptr<RevivalConfig> revivalConfig; // none: no revival is for sale
    bool isBeginBattle = false;                   // the room is there, and the loading screen gone
    bool isWaitTeleport = false;                  // the hero may leave through the portal
    /// "OnLoadEnd" and "SceneLogicEnd", with the battle.
    CommonBase::EventSet<std::string> eventSet;
    std::vector<Ref<PetObject>> petObjects;
    std::vector<Ref<ArmorObject>> armorObjects;

protected:
    virtual ~BattleBase();

    // What the kinds fill in.
    /// Whether it has begun the first room.
    virtual bool OnInit(const Any& start) = 0;
    virtual void OnTerrainLoadEnd() = 0;
    virtual void OnSceneLogicEnd() = 0;
    virtual void OnNextLogic() = 0;
    virtual RewardData OnMonsterReward(Monster* monster) = 0;
    virtual void OnShowEndPanel() = 0;
    virtual void OnPause(bool) {}
    virtual void OnEndBattle() {}
    virtual void OnRelease() {}

    void BeginLogic(const std::string& name, Action onend = {});

    EventAgent Event; // global events, until the battle's release

private:
    XTools::TimerFrame::FramePointer update_frame;
    bool isReleased = false;

public:
    REFLECT(BattleBase, my, battleData, isBeginBattle, isWaitTeleport, fixRatio, EndBattle,
            ShowEndPanel, Release, GetShowRewards)
};

using IBattle = BattleBase;

} // namespace TQ
