#pragma once
#include "battle/battle_data_base.h"
#include "config/rewards.h"
#include "engine/math.h"
#include "engine/scene/routine.h"
#include "foundation/events/event_set.h"
#include "foundation/events/game_events.h"
#include "foundation/time/owned_frame.h"

namespace Config {
struct DungeonMapConfigLO;
}
struct SceneLogicConfig;
namespace TQ {

class ArmorObject;
class FlyMgr;
class LocalPlayer;
class Monster;
class PetObject;
class SceneLogic;
namespace NetProto {
struct FightResultVo;
}
namespace UI {
struct BattlePanelData;
}

/// How often the hero may be revived in a battle, and at what price.
struct RevivalConfig {
    RevivalConfig() = default;
    explicit RevivalConfig(NetProto::FightType type);

    int32_t revivalCount = 0;          // left
    std::vector<Config::CostSO> costs; // one of them is paid
    REFLECT(RevivalConfig, revivalCount, costs)
};

/// A battle: the hero goes from room to room until it falls or has cleared the last one. The kinds
/// decide which rooms come, what a kill gives and how it ends.
///
/// It owns the hero, the companions and the room. Whoever starts one holds it by shared_ptr; the
/// battle manager does that, until `Release`.
class BattleBase : public Referable, public std::enable_shared_from_this<BattleBase> {
public:
    using Action = std::function<void()>;
    using Rewards = std::vector<NetProto::Reward>;

    explicit BattleBase(Shared<BattleDataBase> data);
    BattleBase(const BattleBase&) = delete;
    virtual ~BattleBase();

    /// `start` is what the kind begins with: the server's record of the fight, a chapter, a room.
    /// With none the battle goes on from its data.
    void Init(const Any& start = {});
    /// Loads a room behind the loading screen. `onend` runs when that has gone.
    void BeginLogic(const std::string& name, Action onend = {});
    /// Shows the result, and nothing can resume the battle any more.
    virtual void ShowEndPanel();
    /// The player leaves. Who can do so once more has seen no result, and is led out without.
    void Exit();
    /// Releases the battle and goes back to the main screen.
    void EndBattle();
    /// Ends it for all who hold a Ref, whatever of it is under way. The last hooks still find it.
    virtual void Release();
    void SetPause(bool value);
    float fixRatio() const { return battleData ? battleData->FixRatio() : 1; }

    // What its actors tell it:
    virtual void OnMonsterInitAtt(Ptr<Monster> monster) = 0;
    virtual void OnRewardMonster(Ptr<Monster> monster); // it has died
    virtual void OnRoleDeath();
    virtual void OnAddBuff(int32_t buffid);

    // What bursts out of a monster:
    Routine GreateReward(const RewardData& rd, Vector2 center);
    /// With some coins before them. Those are for the eye: nobody counts them.
    Rewards DealRewardGold(const Rewards& rewards) const;
    /// Before each drop.
    virtual void OnGreateReward(const NetProto::Reward& reward, Vector2 center);

    /// Holds the battle until the player presses the button, or the button presses itself.
    static void BeginDelayRevive(const std::string& title, const std::string& content,
                                 const std::string& btn, float totalTime, Action onRevival);

    // What the screens ask:
    virtual std::vector<RewardData> GetShowRewards() const;
    virtual UI::BattlePanelData ShowBattlePanelData() const;
    virtual void OnGameStartReward(Action onend) = 0;
    /// The chapter's map that is played; none in other battles.
    virtual Ptr<const Config::DungeonMapConfigLO> chapterMap() const { return nullptr; }
    Ptr<FlyMgr> flyMgr() const; // that all battles share

    Ref<LocalPlayer> my; // the hero, from the first room on
    std::vector<Ref<PetObject>> petObjects;
    std::vector<Ref<ArmorObject>> armorObjects;
    Shared<SceneLogic> logic; // the room
    Ref<Monster> boss;        // the room's, if it has one
    Shared<BattleDataBase> battleData;
    Shared<RevivalConfig> revivalConfig; // none: no revival is for sale
    bool isBeginBattle = false;          // the room is there, the loading screen gone
    bool isWaitTeleport = false;         // the portal leads out of the room
    /// "OnLoadEnd" and "SceneLogicEnd", with a Ref to the battle.
    CommonBase::EventSet<std::string> eventSet;

protected:
    // What the kinds fill in.
    /// Whether it has begun the first room itself.
    virtual bool OnInit(const Any& start) = 0;
    virtual void OnTerrainLoadEnd() = 0;
    virtual void OnSceneLogicEnd() = 0;
    virtual void OnNextLogic() = 0;
    /// None: the kill gives nothing at all, not even coins.
    virtual std::optional<RewardData> OnMonsterReward(Ptr<Monster> monster) = 0;
    virtual void OnShowEndPanel() = 0;
    virtual void OnPause(bool value);
    virtual void OnEndBattle();
    virtual void OnRelease();

    /// Tells the server how a fight has ended and what it gave. The answer may come after the
    /// battle's release, if the line was lost first. Without a server's fight it comes at once,
    /// refused and empty.
    using OnReport = std::function<void(bool isAccepted, const NetProto::FightResultVo& result)>;
    void ReportEnd(const Any& moduleResult, const std::vector<RewardData>& rewards,
                   OnReport onReply);
    /// On a panel of the battle's kind. Whatever hides that ends the battle.
    template <class Data>
    static void ShowResult(const Ref<BattleBase>& battle, std::string_view panel, Data data)
    {
        data.onend = [battle] {
            if (battle)
                battle->EndBattle();
        };
        battle ? showResult(panel, data) : showLateRewards(data.rewards);
    }
    static void showLateRewards(const std::vector<NetProto::RewardResult>& rewards);
    /// For one that no server has started: no result, but soon the main screen.
    void EndWithoutReport();

    EventAgent Event;     // global events, until the battle's release
    bool isEnded = false; // the result is on its way, and nothing in the room changes it
    bool isReleased = false;

private:
    struct Loading;

    void Resume();
    void attempt(const Action& step);
    void LeaveRoom();
    void dropRoom();
    void BeginLogicImp(const std::string& name, Action end);
    void createActors(const Shared<Loading>& loading);
    void OnLoadEnd(const SceneLogicConfig& room);
    void showScreen();
    void placeActors(Vector2 born);
    void fireBoss();
    bool Update();
    void CheckPortal();
    void NextLogic();
    void SceneLogicEnd();
    static Routine dropAll(Ref<BattleBase> battle, Rewards rewards, Vector2 center);
    void sellRevival();
    void on_rec_fun(int32_t code);
    static void showResult(std::string_view panel, const Any& data);

    XTools::OwnedFrame update_frame;
    bool isLeaving = false; // `OnEndBattle` comes after the release

public:
    REFLECT(BattleBase, my, petObjects, armorObjects, logic, boss, battleData, revivalConfig,
            eventSet, isBeginBattle, isWaitTeleport, fixRatio, BeginLogic, EndBattle, ShowEndPanel,
            Exit, Release, GetShowRewards, chapterMap)
};

using IBattle = BattleBase;

} // namespace TQ

DESCRIBED_ONCE(TQ::BattleBase);
