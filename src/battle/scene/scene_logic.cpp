/*
 * Runs a room from its first batch of monsters to its end. Init loads the templates and spawns
 * batch 0, and Begin stores the action for the end. From then on OnMonsterDeath, the countdown and
 * Update bring the next batch; when there is none, endRoom starts the timers for collectRewards
 * and complete. Actors live in allObjs, where one that leaves empties its slot and Update closes
 * the gaps later. Loads and timers may end after Release, which is why isDestroy is checked when a
 * load ends.
 */
#include "battle/scene/scene_logic.h"

#include "battle/actors/friendly_object.h"
#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/models/model_base.h"
#include "battle/projectiles/line_fly.h"
#include "battle/scene/reward_items.h"
#include "battle/scene/terrain_load.h"
#include "battle/skills/att_set.h"
#include "config/records/combat/monster.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

using Config::MonsterConfigLO;
using XTools::TimerMgrObj;

SceneLogic::~SceneLogic()
{
    // A destructor must not let an exception out. Release may have run before; its lists are then
    // empty, so no actor is destroyed twice from them.
    Log::Guard([this] { Release(); });
}

qTimer::SimpleTimer& SceneLogic::Timer()
{
    HOTFIX(Timer);
    return timer ? *timer : timer.emplace(FightTime::mgr());
}

// The course of the room

void SceneLogic::Init(const SceneLogicConfig& config, Action onend)
{
    // With batches, onend runs once the monsters of the first batch that has any known ones are
    // loaded. Without batches it is handed to the late update instead of being called from inside
    // Init.
    HOTFIX(Init, config, onend);
    this->config = config;
    allMonsterDeath = config.batchs.empty();
    if (!allMonsterDeath)
        return TemplateLoadAsset([=, self = Ref(this)] {
            if (self->CreateBatchNpc(0, onend))
                return;
            self->allMonsterDeath = true; // none of them is known
            onend();
        });
    EventSet::Global().fireEvent(EventID::OnMonsterBatchTimeUpdate);
    TimerMgrObj::Instance()->AddLateUpdate(onend);
}

/// Loads what the monsters of all batches need: the later ones shall come without a wait.
void SceneLogic::TemplateLoadAsset(Action onend)
{
    HOTFIX(TemplateLoadAsset, onend);
    IPreload::Set sets;
    for (auto& batch : config.batchs)
        for (auto& npc : batch.npcs)
            BattleMgr::instance->assetCache.Preload(MonsterConfigLO::TryGetValue(npc.npcid), sets);
    // Asks again in each update until the cache is done; true means to keep asking. If the room
    // goes meanwhile, onend is dropped.
    TimerMgrObj::Instance()->AddUpdate([onend, self = Ref(this)] {
        bool isOver = !self || self->isDestroy;
        if (!isOver && !BattleMgr::instance->assetCache.isDone())
            return true;
        if (!isOver)
            onend();
        return false;
    });
}

void SceneLogic::Begin(Action onend)
{
    HOTFIX(Begin, onend);
    OnEnd = std::move(onend);
    if (GetMonsterCount() > 0)
        return;
    // A room that had no monsters from the start has allMonsterDeath set already, so
    // isLogicComplete becomes false. If there were some and they are gone, it was still false, and
    // isLogicComplete becomes true. OnEnd runs in both cases.
    isLogicComplete = !std::exchange(allMonsterDeath, true); // a script has taken them away
    OnEnd();
}

void SceneLogic::Update()
{
    HOTFIX(Update);
    // An ordinary death empties a slot too, but OnMonsterDeath has then already spawned the next
    // batch or set allMonsterDeath, so the condition below fails. NextBatch has to stay last in
    // it, because calling it moves CurBatch on.
    bool haveGone = std::erase(allObjs, nullptr) > 0;
    if (haveGone && GetMonsterCount() == 0 && !allMonsterDeath && !NextBatch())
        endRoom(); // a script has taken the last one away
    FightTime::Update();
    if (TerrainLoad::currentTerran)
        TerrainLoad::currentTerran->UpdateLogic();
}

void SceneLogic::SetPause(bool value)
{
    HOTFIX(SetPause, value);
    for (auto& obj : allObjs)
        if (obj && obj->initState == InitState::Inited)
            obj->model->setIsPause(value);
}

void SceneLogic::Release()
{
    HOTFIX(Release);
    // Set before anything is destroyed, so that loads still under way destroy what they bring
    // instead of placing it in the room.
    isDestroy = true;
    if (timer)
        timer->Release();
    auto destroyAll = [](auto&& actors) {
        for (auto& actor : actors)
            if (actor)
                actor->Destroy();
    };
    // The lists are taken out before the loop, so whatever Destroy sets off can't change the
    // vector being walked through.
    destroyAll(std::exchange(allObjs, {}));
    destroyAll(std::exchange(deaths, {}));
    ClearTreasure();
    for (auto& item : std::exchange(rewardItems, {}))
        if (item)
            item->object().destroy();
}

// Batches

/// Runs an action once the loads that it counts have ended.
struct SceneLogic::LoadData {
    void OnEnd()
    {
        if (--total == 0 && onend)
            onend();
    }
    Action onend;
    int32_t total = 1; // its owner counts, too
};

/// A batch of which nobody comes makes way for the next one.
bool SceneLogic::CreateBatchNpc(int32_t batchNum, Action onend)
{
    HOTFIX(CreateBatchNpc, batchNum, onend);
    int32_t count = int32_t(config.batchs.size());
    // A room with a single batch has no countdown. With three batches, numbers 0 to 2 start one
    // that brings the next batch, and number 3 starts one that merely runs down.
    if (count > 1)
        RegisterTimeLimitRefresh(batchNum < count);
    if (batchNum >= count)
        return false;
    EventSet::Global().fireEvent(EventID::OnMonsterBatchTimeUpdate);
    CurBatch = batchNum;
    auto loading = std::make_shared<LoadData>(onend);
    for (auto& npc : config.batchs[batchNum].npcs)
        if (auto row = rowOf(npc.npcid)) {
            ++loading->total;
            spawn(npc, *row, [loading] { loading->OnEnd(); });
        }
    // Nobody was spawned, so just the owner's count is left. This LoadData is dropped without
    // running onend, which goes on to the next batch instead.
    if (loading->total == 1)
        return CreateBatchNpc(++CurBatch, onend);
    // Gives back the owner's count. With three monsters still loading the total goes from 4 to 3
    // here, and the last load to end brings it to 0 and runs onend.
    loading->OnEnd();
    return true;
}

bool SceneLogic::NextBatch()
{
    HOTFIX(NextBatch);
    return CreateBatchNpc(++CurBatch, {});
}

/// The next batch waits no longer than that for the end of this one.
void SceneLogic::RegisterTimeLimitRefresh(bool createBatch)
{
    HOTFIX(RegisterTimeLimitRefresh, createBatch);
    // Without this the old countdown would go on lowering the same RemainTime, and the next batch
    // would come too early.
    Timer().Cancel(countdown);
    RemainTime = refresh_time;
    // Ticks once a second, 15 times; the 15th brings RemainTime to 0 and calls NextBatch, even if
    // monsters of this batch are alive.
    countdown = Timer().Register(1.0f, int32_t(refresh_time), [createBatch, self = Ref(this)] {
        --self->RemainTime;
        EventSet::Global().fireEvent(EventID::OnMonsterBatchTimeUpdate);
        if (self->RemainTime <= 0 && createBatch)
            self->NextBatch();
    });
}

// The monster leaves allObjs first, so that GetMonsterCount no longer counts it. A second Death
// event of the same monster finds no slot and ends at the log. NextBatch is reached just when
// nobody is left.
void SceneLogic::OnMonsterDeath(Ptr<Monster> monster)
{
    HOTFIX(OnMonsterDeath, monster);
    if (!remove(monster))
        return Log::Error("monster:{0} not find int objs!", monster->oid);
    deaths.emplace_back(monster);
    bool isLast = GetMonsterCount() == 0 && !NextBatch();
    if (isLast && !allMonsterDeath) // its death may bring another one, but the room ends once
        endRoom();
}

void SceneLogic::endRoom()
{
    HOTFIX(endRoom);
    // Set at once and not when the timers fire, since Update and OnMonsterDeath check it to keep
    // the room from ending twice.
    allMonsterDeath = true;
    Timer().Register(0.5f, 1, &SceneLogic::collectRewards, Ref(this));
    Timer().Register(1.5f, 1, &SceneLogic::complete, Ref(this));
}

void SceneLogic::collectRewards()
{
    HOTFIX(collectRewards);
    // Stays set, so drops that finish loading from now on are sent off by OnRewardEnd.
    isCollecting = true;
    for (auto& item : rewardItems)
        if (item)
            item->To();
}

/// What comes now is for a hero that lives.
void SceneLogic::complete()
{
    HOTFIX(complete);
    // Asks again every 0.1 seconds of battle time while the hero is dead. With no hero at all the
    // room completes.
    if (auto hero = LocalPlayer::instance.get(); hero && hero->isDeath()) {
        Timer().Register(0.1f, 1, &SceneLogic::complete, Ref(this));
        return;
    }
    isLogicComplete = true;
    OnEnd();
}

// Actors

Ptr<const MonsterConfigLO> SceneLogic::rowOf(int32_t mid)
{
    HOTFIX_STATIC(rowOf, mid);
    auto row = MonsterConfigLO::TryGetValue(mid);
    if (!row)
        Log::Error("SceneLogic npcid:{0} not find!", mid);
    return row;
}

// Makes the callback for an actor's load. It runs onend even if the room is gone or the actor was
// destroyed: LoadData counts on each load reporting back, or its total would never reach 0.
ObjectBase::LoadEnd SceneLogic::placeAt(Vector2 position, Action onend)
{
    HOTFIX(placeAt, position, onend);
    return [=, self = Ref(this)](Ptr<IObject> loaded) {
        if (self)
            self->OnMonsterLoadEnd(position, loaded);
        else
            loaded->Destroy();
        if (onend)
            onend();
    };
}

void SceneLogic::OnMonsterLoadEnd(Vector2 position, Ptr<IObject> monster)
{
    HOTFIX(OnMonsterLoadEnd, position, monster);
    if (isDestroy)
        monster->Destroy();
    else if (!monster->isDestroy())
        monster->setPosition(position);
}

bool SceneLogic::remove(Ptr<IObject> obj)
{
    HOTFIX(remove, obj);
    // The slot is emptied and not erased, so the indexes that a running ForEach uses stay valid. A
    // null obj is refused because it would match a slot that is already empty.
    auto at = std::ranges::find(allObjs, obj, &Ref<IObject>::get);
    if (!obj || at == allObjs.end())
        return false;
    *at = nullptr;
    return true;
}

void SceneLogic::spawn(const SceneLogicConfig::Npc& npc, const MonsterConfigLO& row, Action onend)
{
    HOTFIX(spawn, npc, row, onend);
    Ref monster = new Monster(NextID(ObjectType::Monster), &row);
    // Listed before its load begins, so that GetMonsterCount includes it. Otherwise a batch still
    // loading would look like one that is dead, and the next would be called.
    allObjs.emplace_back(monster);
    monster->eventSet.Subscribe(
        ObjEvent::Death, [monster, self = Ref(this)] { self->OnMonsterDeath(monster.get()); });
    monster->Init(npc, placeAt(npc.position, std::move(onend)));
}

// Such a monster counts like those of a batch: while it lives, the deaths of the others neither
// bring the next batch nor end the room.
void SceneLogic::CreateMonster(int32_t mid, Vector2 position)
{
    HOTFIX(CreateMonster, mid, position);
    if (auto row = rowOf(mid))
        spawn({mid, position, 6, 3}, *row, {});
}

void SceneLogic::CreateFirendly(int32_t mid, Ptr<IObject> owner, Vector2 position, float duration,
                                float attrate)
{
    HOTFIX(CreateFirendly, mid, owner, position, duration, attrate);
    auto row = rowOf(mid);
    if (!row)
        return;
    Ref friendly = new FriendlyObject(NextID(ObjectType::Friendly), owner, row, attrate);
    friendly->Init({}, placeAt(position, {}));
    allObjs.emplace_back(friendly);
    if (LocalPlayer::instance)
        LocalPlayer::instance->friendlyObjects.push_back(friendly);
    // When the time is up the fighter leaves the hero's list and the room. The id is copied
    // beforehand, so the log can name it without touching the object.
    Timer().Register(duration, 1, [friendly, id = friendly->oid, self = Ref(this)] {
        if (LocalPlayer::instance)
            std::erase(LocalPlayer::instance->friendlyObjects, friendly);
        if (!self->remove(friendly.get()))
            return Log::Error("FriendlyObject:{0} not find int objs!", id);
        friendly->Destroy();
    });
}

void SceneLogic::CreateTreasure(int32_t mid, Vector2 position, Treasure::OnFire OnFireAction)
{
    HOTFIX(CreateTreasure, mid, position, OnFireAction);
    auto row = rowOf(mid);
    if (!row)
        return;
    // Treasures are kept apart from allObjs, so ForEach doesn't visit them and they don't hold up
    // the end of the room.
    Ref treasure = new Treasure(NextID(ObjectType::Treasure), row);
    treasures.push_back(treasure);
    treasure->Init(OnFireAction, placeAt(position, [treasure] {
                       if (treasure)
                           treasure->ShowSign();
                   }));
}

void SceneLogic::ClearTreasure()
{
    HOTFIX(ClearTreasure);
    for (auto& treasure : std::exchange(treasures, {}))
        if (treasure)
            treasure->Destroy();
}

void SceneLogic::KillAllMonster()
{
    HOTFIX(KillAllMonster);
    ForEach([](Ptr<IObject> obj) {
        if (obj->oid.type == ObjectType::Monster)
            obj->attSet->setCurrentHp(0);
        return true;
    });
}

// Who is there

void SceneLogic::ForEach(const std::function<bool(Ptr<IObject> obj)>& visitor) const
{
    HOTFIX(ForEach, visitor);
    if (LocalPlayer::instance && !visitor(LocalPlayer::instance.get()))
        return;
    // The count is taken beforehand, so actors that a visitor brings in aren't visited: with 5 at
    // the start and 3 added, the loop still ends after index 4. The smaller of both sizes covers a
    // list that was emptied meanwhile. The Ref is a copy, since a growing vector moves its
    // elements.
    for (size_t i = 0, count = allObjs.size(); i < std::min(count, allObjs.size()); ++i)
        if (Ref obj = allObjs[i]; obj && obj->initState == InitState::Inited && !visitor(obj.get()))
            return;
}

Ptr<Monster> SceneLogic::GetDis(Vector2 position) const
{
    HOTFIX(GetDis, position);
    std::vector<std::pair<float, Ref<Monster>>> found;
    ForEach([&](Ptr<IObject> obj) {
        auto monster = obj->oid.type == ObjectType::Monster ? static_cast<Monster*>(obj) : nullptr;
        if (monster && !monster->isDeath() && monster->isCanSelect()) {
            Vector2 way = monster->position() - position;
            found.emplace_back(dot(way, way), monster);
        }
        return true;
    });
    // Squared distances sort like real ones: from (0,0), a monster at (3,4) has 25 and comes
    // before one at (6,0) with 36. If the first is hidden the second is returned, and if both are
    // hidden, the first. Sorting lets the sight test stop at the first success.
    std::ranges::stable_sort(found, {}, &std::pair<float, Ref<Monster>>::first);
    for (auto& [distance, monster] : found)
        if (monster && !HasObstructions(monster.get(), position))
            return monster.get();
    return found.empty() ? nullptr : found[0].second.get();
}

bool SceneLogic::HasObstructions(Ptr<const Monster> monster, Vector2 from) const
{
    HOTFIX(HasObstructions, monster, from);
    return Battle::LineFly::IsHidden(from, monster->position(), LocalPlayer::instance.get());
}

void SceneLogic::GetMonsters(Vector2 position, float radius, std::vector<Ptr<IObject>>& list) const
{
    HOTFIX(GetMonsters, position, radius, list);
    ForEach([&](Ptr<IObject> obj) {
        Vector2 way = obj->position() - position;
        auto monster = cast<Monster>(obj);
        // A stealthy monster is left out while it patrols. The hero and friendly fighters can be
        // in the list too, so callers have to tell them apart.
        bool isHidden = monster && monster->aiConfig && monster->aiConfig->isStealth &&
                        monster->isIn(StateType::Patrol);
        // ForEach passes the hero without looking at its initState, so it is checked here again.
        // The edge belongs to the circle: with a radius of 5, a way of (3,4) gives 25 <= 25.
        if (obj->initState == InitState::Inited && !obj->isDeath() && !isHidden &&
            dot(way, way) <= radius * radius)
            list.push_back(obj);
        return true;
    });
}

// Monsters that are still loading count; dead ones, whose slots are empty, don't.
int32_t SceneLogic::GetMonsterCount() const
{
    HOTFIX(GetMonsterCount);
    return int32_t(std::ranges::count_if(
        allObjs, [](auto& obj) { return obj && obj->oid.type == ObjectType::Monster; }));
}

} // namespace TQ

DESCRIBE(TQ::SceneLogic);
