#pragma once
#include "battle/battle_base.h"
#include "battle/skills/ihit.h"
#include "engine/math.h"
#include "resources/asset_pools.h"

namespace TQ {

class FlyMgr;

/// Starts and ends battles, and holds what all of them share.
///
///     BattleMgr::instance->BeginBattle(fight);
///     if (auto* logic = BattleMgr::instance->logic()) ...
class BattleMgr : public Referable {
public:
    static inline Ref<BattleMgr> instance; // from the client's start to its end

    BattleMgr();
    ~BattleMgr();

    // Each ends the battle that runs.
    void BeginBattle(const NetProto::FightStartVo& fightStartVo);
    void BeginCapter(int32_t capter); // without the server
    void Begin(std::shared_ptr<BattleDataBase> cbd);
    void BeginLogic(const std::string& name); // a single room
    void Release();

    /// Plays every room that there is, each until it has loaded.
    Routine LogicAll();

    // Of the running battle; none, false and 1 without one.
    SceneLogic* logic() const { return current ? current->logic.get() : nullptr; }
    bool isBattleing() const { return current != nullptr; }
    bool isBeginBattle() const { return current && current->isBeginBattle; }
    float fixRatio() const { return current ? current->fixRatio() : 1; }
    const Config::DungeonMapConfigLO* chapterMap() const;

    void SetPause(bool value); // the clock calls it

    void FrozenEnemy(IObject* obj, Vector2 center, float raduis, float time,
                     const std::string& effect);
    void FrozenAll(IObject* obj, const std::string& effect, float time);
    /// The number that floats up from a hit. The offset is in the actor's frame.
    void FireHurl(IObject* obj, Vector2 offset, const Battle::DamageResult& damageResult);
    void OnCureHP();
    void PlayFullScreenEffect(const std::string& effect, std::function<void()> onend);

    std::shared_ptr<BattleBase> current;
    const std::unique_ptr<FlyMgr> flyMgr;
    AssetCache assetCache;

    REFLECT(BattleMgr, instance, current, BeginCapter, BeginLogic, Release, isBattleing,
            isBeginBattle, FrozenEnemy, FrozenAll, FireHurl, PlayFullScreenEffect)
};

} // namespace TQ
