/*
 * Starts battles, ends them, and handles what they share: projectiles, pooled numbers, assets,
 * pause and frost. The Begin functions go through start, which releases the running battle, makes
 * the next one and hands it its start value through Init. This Release and BattleBase::Release
 * call each other, so either may be called first and both must bear repetition. A pause comes in
 * from FightTime, and SetPause passes it to the projectiles, the battle and the bound effects.
 */
#include "battle/battle_mgr.h"

#include "app/app.h"
#include "battle/actors/frozen.h"
#include "battle/actors/local_player.h"
#include "battle/actors/state_mgr.h"
#include "battle/adventure_battle.h"
#include "battle/chapter_battle.h"
#include "battle/crusade_battle.h"
#include "battle/fight_time.h"
#include "battle/projectiles/bind_effect_conig.h"
#include "battle/projectiles/bind_simple_effect.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/scene/scene_logic.h"
#include "battle/scene/scene_logic_config.h"
#include "battle/scene/terrain_load.h"
#include "battle/single_logic_battle.h"
#include "engine/reflection/hotfix.h"
#include "net/messages/fight.h"
#include "ui/panels/ui_system.h"

namespace TQ {

// Ties the manager's life to the application object. Dropping the pointer destroys the manager,
// whose destructor releases the running battle.
struct BattleMgrOwner : Component {
    void onApplicationQuit() override { owned = nullptr; } // while the scene is there

    Shared<BattleMgr> owned;
    REFLECT_DERIVED(BattleMgrOwner, Component)
};

void BattleMgr::Init(SceneObject& application)
{
    HOTFIX_STATIC(Init, application);
    SceneLogicConfig::Init();
    application.add<BattleMgrOwner>().owned = std::make_shared<BattleMgr>();
}

BattleMgr::BattleMgr() : flyMgr(std::make_unique<FlyMgr>())
{
    instance = this;
    // The callback is static and can outlive the manager, so it holds a Ref and tests it.
    FightTime::onPause = [self = Ref(this)](bool value) {
        if (self)
            self->SetPause(value);
    };
    hurmNum.Load("Battle/HurtNum");
    hurmNum_crit.Load("Battle/HurtNumCrit");
    hurmNum_kill.Load("Battle/HurtNumKill");
    hurmNum_eva.Load("Battle/HurtNumEva");
    hurmNum_property.Load("Battle/HurtNumProperty");
    hurmNum_cure.Load("Battle/HurtNumCure");
}

BattleMgr::~BattleMgr()
{
    // An exception that left a destructor would end the program.
    Log::Guard([this] { Release(); });
}

// Beginnings

static Shared<BattleBase> makeBattle(NetProto::FightType type)
{
    switch (type) {
    case NetProto::FightType::DUNGEON:
        return std::make_shared<ChapterBattle>();
    case NetProto::FightType::ADVENTURE:
        return std::make_shared<AdventureBattle>();
    case NetProto::FightType::CRUSADE:
        return std::make_shared<CrusadeBattle>();
    }
    Log::Error("startFight:{0} type not find!", int32_t(type));
    return nullptr;
}

void BattleMgr::BeginBattle(const NetProto::FightStartVo& fightStartVo)
{
    HOTFIX(BeginBattle, fightStartVo);
    start([&] { return makeBattle(fightStartVo.fightType); }, fightStartVo);
    // There may be no battle by now: the type was unknown, or Init failed and EndBattle cleared
    // it. Saving right away lets even a battle broken off in its first room go on later, if its
    // kind can be saved.
    if (current && current->battleData)
        current->battleData->Save();
}

void BattleMgr::BeginCapter(int32_t capter)
{
    HOTFIX(BeginCapter, capter);
    start([] { return std::make_shared<ChapterBattle>(); }, capter);
}

void BattleMgr::Begin(Shared<BattleDataBase> cbd)
{
    HOTFIX(Begin, cbd);
    // Null leaves the running battle alone. Otherwise cbd, held by value, outlives the Release in
    // start, and the new battle takes its progress from it instead of from a start value.
    if (cbd)
        start([&] { return cbd->Create(); }, {});
}

void BattleMgr::BeginLogic(const std::string& name)
{
    HOTFIX(BeginLogic, name);
    start([] { return std::make_shared<SingleLogicBattle>(); }, name);
}

void BattleMgr::start(const std::function<Shared<BattleBase>()>& make, const Any& how)
{
    // Asked before Release, which clears current.
    bool wasBattleing = isBattleing();
    Release();
    // current is set before Init, so code that runs during Init finds the battle through the
    // manager. The local pointer keeps the battle alive if Init ends it and current is cleared.
    auto battle = current = make();
    if (battle && !Log::Guard([&] { battle->Init(how); }))
        battle->EndBattle();
    else if (!battle && wasBattleing) // or the player would face an empty screen
        UI::UISystem::instance->ShowPanel("MainPanel");
}

static Routine loadAll()
{
    // The names are copied first, because the routine pauses between rooms and cannot do so inside
    // ForEach.
    std::vector<std::string> names;
    SceneLogicConfig::ForEach([&](auto& name) { names.push_back(name); });
    for (auto& name : names) {
        BattleMgr::instance->BeginLogic(name);
        // Waits until the room has begun or its battle is gone, so a room that fails does not hold
        // up the rest. The next BeginLogic releases the room before it; the last one stays open.
        while (BattleMgr::instance->isBattleing() && !BattleMgr::instance->isBeginBattle())
            co_await nextFrame;
    }
}

Routine BattleMgr::LogicAll()
{
    HOTFIX(LogicAll);
    return loadAll();
}

/// Safe at any time.
void BattleMgr::Release()
{
    HOTFIX(Release);
    // The battle's Release calls this function again; that inner call finds isReleased set, gets
    // an immediate return from the battle and does the clearing below. The outer call then repeats
    // it on what is already empty, so each step here must allow a second run.
    if (Ref battle = current.get())
        Log::Guard([&] { battle->Release(); }); // which comes back here
    current = nullptr;
    TerrainLoad::Destroy();
    flyMgr->Release();
    assetCache.Destroy();
    for (auto numbers :
         {&hurmNum, &hurmNum_crit, &hurmNum_kill, &hurmNum_eva, &hurmNum_property, &hurmNum_cure})
        numbers->DestroyCache();
    FightTime::Reset(); // whoever held it
    // The destructor comes through here too, when the screens or the application may be gone.
    if (UI::UISystem::instance && App::my)
        leaveScreens();
}

/// What stands over the battle may have opened in its last moment.
void BattleMgr::leaveScreens()
{
    HOTFIX(leaveScreens);
    auto& ui = *UI::UISystem::instance;
    ui.HidePanel("BattlePanel");
    auto overBattle = findType("TQ.UI.PanelOverBattle");
    // Panels are found by their base type, so a new one derived from it is hidden without being
    // listed here.
    for (auto type : registeredTypes())
        if (overBattle && type->is(*overBattle))
            ui.HidePanel(type->shortName(), false);
    App::my->soundMgr.PlayBackage("背景音乐");
}

void BattleMgr::SetPause(bool value)
{
    HOTFIX(SetPause, value);
    flyMgr->SetPause(value);
    if (current)
        current->SetPause(value);
    BindEffectConig::SetPause(value);
}

// Frost

void BattleMgr::FrozenEnemy(Ptr<IObject> obj, Vector2 center, float raduis, float time,
                            const std::string& effect)
{
    HOTFIX(FrozenEnemy, obj, center, raduis, time, effect);
    if (!logic())
        return;
    logic()->ForEach([&](Ptr<IObject> target) {
        // The edge counts as inside: with a raduis of 5, a target at 5.0 freezes and one at 5.1
        // does not. Skipped targets return true as well, so that the walk goes on to the next.
        if (target == obj || !obj->isEnemy(target) || target->isDeath() ||
            distance(target->position(), center) > raduis)
            return true;
        target->stateMgr->Enter(StateType::Frozen, time);
        if (!effect.empty())
            BindSimpleEffect::Add(
                obj, {.center = target->position(), .resPath = effect, .duration = time});
        return true;
    });
}

void BattleMgr::FrozenAll(Ptr<IObject> obj, const std::string& effect, float time)
{
    HOTFIX(FrozenAll, obj, effect, time);
    if (!logic())
        return;
    logic()->ForEach([&](Ptr<IObject> target) {
        if (target != obj && obj->isEnemy(target) && !target->isDeath()) // or it would thaw alive
            target->stateMgr->Enter(StateType::Frozen, Frozen::Data{effect, time});
        return true;
    });
}

} // namespace TQ

DESCRIBE(TQ::BattleMgr);
