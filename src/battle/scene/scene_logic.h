#pragma once
#include "battle/actors/treasure.h"
#include "battle/scene/scene_logic_config.h"
#include "foundation/time/owner_timer.h"
#include "foundation/values/netreward.h"

namespace TQ {

class Monster;
class RewardItemBase;

/// The room that is being fought for: its monsters come in batches, and it ends with the last one
/// of them. Everybody finds each other through it.
///
///     logic->ForEach([&](IObject* obj) { ...; return true; });
///     IObject* target = logic->GetDis(position);
class SceneLogic : public Referable {
public:
    using Action = std::function<void()>;

    SceneLogic() = default;
    SceneLogic(const SceneLogic&) = delete;
    ~SceneLogic();

    /// `onend` runs when the first batch is there.
    void Init(const SceneLogicConfig& config, Action onend);
    /// `onend` runs when the room has ended.
    void Begin(Action onend);
    /// Moves the battle clock on. Nothing else does.
    void Update();
    void SetPause(bool value);
    void Release();

    /// The hero first, then the monsters and friendly fighters that are there, until the visitor
    /// answers false. It may kill any of them.
    void ForEach(const std::function<bool(Ptr<IObject> obj)>& visitor) const;
    /// The nearest monster that one can see; the nearest of all if none is in sight.
    Ptr<Monster> GetDis(Vector2 position) const;
    bool HasObstructions(Ptr<const Monster> monster, Vector2 from) const;
    /// Adds who is alive and seen within the radius.
    void GetMonsters(Vector2 position, float radius, std::vector<Ptr<IObject>>& list) const;
    int32_t GetMonsterCount() const;
    void KillAllMonster();

    // Ids of MonsterConfigLO. An unknown one is logged.
    void CreateMonster(int32_t mid, Vector2 position);
    void CreateFirendly(int32_t mid, Ptr<IObject> owner, Vector2 position, float duration,
                        float attrate);
    void CreateTreasure(int32_t mid, Vector2 position, Treasure::OnFire OnFireAction);
    void ClearTreasure();

    // What a kill drops. It lies there until the room is cleared; a leaf flies to the hero at once.
    void CreateGolds(int32_t value, Vector2 position);
    void CreateItem(int32_t id, Vector2 position); // or equipment
    void CreateGreenLeaf(int32_t value, Vector2 position, const NetProto::Reward& reward);
    void CreateBuffEffect(int32_t value, Vector2 position);
    void CreatePet(int32_t value, Vector2 position);
    void CreateBarrackCard(int32_t value, Vector2 position);

    SceneLogicConfig config;
    bool allMonsterDeath = false; // none is left, and none will come
    bool isLogicComplete = false; // the last monster's death has ended the room
    int32_t CurBatch = 0;         // from 0; one too many after the last
    float RemainTime = 0;         // until the next batch comes anyway, in battle time
    std::vector<Ref<Treasure>> treasures;
    std::vector<Ref<RewardItemBase>> rewardItems;
    /// For whatever waits in the room, on battle time. It ends with it.
    qTimer::SimpleTimer& Timer();

private:
    struct LoadData;

    void TemplateLoadAsset(Action onend);
    bool CreateBatchNpc(int32_t batchNum, Action onend);
    bool NextBatch();
    void RegisterTimeLimitRefresh(bool createBatch);
    void OnMonsterDeath(Ptr<Monster> monster);
    void endRoom();
    void collectRewards();
    void complete();

    ObjID NextID(ObjectType type) { return {type, ++sid}; }
    static Ptr<const Config::MonsterConfigLO> rowOf(int32_t mid);
    void spawn(const SceneLogicConfig::Npc& npc, const Config::MonsterConfigLO& row, Action onend);
    ObjectBase::LoadEnd placeAt(Vector2 position, Action onend);
    /// Shows an actor where it belongs, unless the room has ended meanwhile.
    void OnMonsterLoadEnd(Vector2 position, Ptr<IObject> monster);
    bool remove(Ptr<IObject> obj);

    void drop(const std::string& res, int32_t value, Vector2 position,
              const std::optional<NetProto::Reward>& reward = {});
    void OnRewardEnd(SceneObject& go, int32_t value, Vector2 position,
                     const std::optional<NetProto::Reward>& reward);

    static constexpr float refresh_time = 15;

    bool isDestroy = false;
    std::vector<Ref<IObject>> allObjs; // none where one has left, until the next `Update`
    std::vector<Ref<Monster>> deaths;  // dead monsters stay until the room goes
    std::optional<qTimer::SimpleTimer> timer;
    int32_t countdown = 0;     // the timer's id
    bool isCollecting = false; // whatever drops flies to the hero at once
    Action OnEnd;
    int64_t sid = 0;

    REFLECT(SceneLogic, config, allMonsterDeath, isLogicComplete, CurBatch, RemainTime, GetDis,
            GetMonsterCount, KillAllMonster, CreateMonster, ClearTreasure, rewardItems, treasures)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::SceneLogic);
