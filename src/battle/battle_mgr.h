#pragma once
#include "battle/battle_base.h"
#include "battle/end_reports.h"
#include "battle/skills/ihit.h"
#include "engine/animation/tween.h"
#include "resources/assets/asset_pools.h"

namespace TQ {

class FlyMgr;
namespace NetProto {
struct FightStartVo;
}

/// Starts and ends battles, and holds what all of them share.
///
///     BattleMgr::instance->BeginBattle(fight);
///     if (auto* logic = BattleMgr::instance->logic()) ...
class BattleMgr : public Referable {
public:
    static inline Ref<BattleMgr> instance; // as long as the application

    /// Makes the one that lives on that object until the application quits.
    static void Init(SceneObject& application);
    BattleMgr();
    ~BattleMgr();

    // Each of these ends the battle that runs.
    void BeginBattle(const NetProto::FightStartVo& fightStartVo);
    void BeginCapter(int32_t capter); // without the server
    void Begin(Shared<BattleDataBase> cbd);
    void BeginLogic(const std::string& name); // one room
    void Release();
    /// Loads every room that there is, one after the other: a check of the content.
    Routine LogicAll();

    // Of the running battle; null, false and 1 without one.
    Ptr<SceneLogic> logic() const { return current ? current->logic.get() : nullptr; }
    bool isBattleing() const { return current != nullptr; }
    bool isBeginBattle() const { return current && current->isBeginBattle; }
    float fixRatio() const { return current ? current->fixRatio() : 1; }
    Ptr<const Config::DungeonMapConfigLO> chapterMap() const
    {
        return current ? current->chapterMap() : nullptr;
    }

    /// Only the battle clock calls it.
    void SetPause(bool value);

    void FrozenEnemy(Ptr<IObject> obj, Vector2 center, float raduis, float time,
                     const std::string& effect);
    void FrozenAll(Ptr<IObject> obj, const std::string& effect, float time);
    /// The number that floats up from a hit; the offset is in the actor's frame.
    void FireHurl(Ptr<IObject> obj, Vector2 offset, const Battle::DamageResult& damageResult);
    void OnCureHP(); // of the hero
    void PlayFullScreenEffect(const std::string& effect, std::function<void()> onend);

    Shared<BattleBase> current;
    const std::unique_ptr<FlyMgr> flyMgr;
    AssetCache assetCache;
    EndReports endReports;

private:
    void start(const std::function<Shared<BattleBase>()>& make, const Any& how);
    void shakeCamera();
    void leaveScreens();

    AssetPools hurmNum, hurmNum_crit, hurmNum_kill, hurmNum_eva, hurmNum_property, hurmNum_cure;
    Tween shakeTW;

    REFLECT(BattleMgr, instance, current, logic, flyMgr, assetCache, Begin, BeginCapter, BeginLogic,
            Release, isBattleing, isBeginBattle, FrozenEnemy, FrozenAll, FireHurl,
            PlayFullScreenEffect, fixRatio, chapterMap)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::BattleMgr);
