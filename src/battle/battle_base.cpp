/*
 * Carries a battle through its rooms, leaving the rules to the hooks of the kinds. Init takes over
 * the server's record, then either the kind begins a room or Resume goes on from the saved data.
 * BeginLogic clears the old room and loads the next behind the loading screen; a shared counter
 * waits for actors, terrain and logic before OnLoadEnd places everyone and starts the room. From
 * then on Update runs each late frame, moving the room's logic and watching the portal, which
 * leads through NextLogic to the following room. Much of this runs in callbacks, so they hold a
 * Ref and test it.
 */
#include "battle/battle_base.h"

#include "app/app.h"
#include "battle/actors/armor_object.h"
#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/actors/pet_object.h"
#include "battle/actors/state_mgr.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/free_late.h"
#include "battle/models/model_base.h"
#include "battle/panel_data.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/scene/camera_manager.h"
#include "battle/scene/scene_logic.h"
#include "battle/scene/scene_logic_config.h"
#include "battle/scene/terrain2d.h"
#include "battle/scene/terrain_load.h"
#include "battle/skills/att_set.h"
#include "battle/skills/buff_mgr.h"
#include "battle/skills/skill_mgr.h"
#include "config/records/combat/monster.h"
#include "config/records/growth/armor.h"
#include "config/records/growth/pet.h"
#include "engine/reflection/hotfix.h"
#include "modules/armor/armor_module.h"
#include "modules/pet/pet_module.h"
#include "net/messages/fight.h"
#include "ui/panels/loading_panels.h"
#include "ui/panels/ui_system.h"

namespace TQ {

/// What a room waits for. It begins when everything that was asked for has come.
struct BattleBase::Loading {
    Action onEnd;
    int32_t pending = 1; // until all is asked for

    // Runs onEnd when the last part reports. A first room with no companions counts its own 1, the
    // hero, the terrain and the logic: 4 calls in all.
    void done()
    {
        if (--pending == 0)
            onEnd();
    }
    // Counts the part at once, before its load can finish. The returned action keeps the counter
    // alive and must be called exactly once: too few calls and the room never begins, too many and
    // it begins early.
    static Action add(const Shared<Loading>& loading)
    {
        ++loading->pending;
        return [loading] { loading->done(); };
    }
};

BattleBase::BattleBase(Shared<BattleDataBase> data) : battleData(std::move(data))
{
    HOTFIX_CTOR(battleData);
}

BattleBase::~BattleBase() = default;

void BattleBase::Init(const Any& start)
{
    HOTFIX(Init, start);
    FightTime::Reset();
    if (auto fight = start.as<NetProto::FightStartVo>()) {
        revivalConfig = std::make_shared<RevivalConfig>(fight->fightType);
        battleData->fightId = fight->fightId;
        battleData->fightType = fight->fightType;
    }
    // OnInit returns true when it has begun a room itself. Resume is only for a start that is
    // empty; with any other, a kind that returns false gets no room from here.
    if (!OnInit(start) && start.isNone())
        Resume();
}

/// The hero comes back as it left the last room.
void BattleBase::Resume()
{
    // Init sets this only from a server's record, so a resumed battle builds it from the saved
    // type.
    if (!revivalConfig)
        revivalConfig = std::make_shared<RevivalConfig>(battleData->fightType);
    // Saved health of 0 or less counts as nothing to restore, and the hero keeps its initial
    // values.
    if (battleData->currentHp > 0)
        Event.Subscribe(EventID::LocalPlayerInitAtt, [self = Ref(this), isDone = false]() mutable {
            // The event may come again later; only the first one may write the saved values, or
            // the hero would jump back to them.
            if (std::exchange(isDone, true))
                return;
            self->my->attSet->InitAtt("CURRENT_HP", self->battleData->currentHp, true);
            self->my->attSet->InitAtt("CURRENT_MP", self->battleData->currentMp, true);
        });
    BeginLogic(battleData->logicFileName, [self = Ref(this)] {
        if (!self->my)
            return;
        for (int32_t buff : self->battleData->buffers)
            self->my->AddBuff(Config::BuffEffectConfigLO::Get(buff), false, true);
        auto& atts = *self->my->attSet;
        // Capped only after the buffs are back, as they can change the maximum: 150 saved against
        // a maximum of 120 becomes 120.
        atts.SetItem("CURRENT_HP", std::min(atts.CURRENT_HP, atts.HP_MAX));
    });
}

// Rooms

void BattleBase::BeginLogic(const std::string& name, Action onend)
{
    HOTFIX(BeginLogic, name, onend);
    LeaveRoom();
    // Shared because the screen's callbacks outlive this call. The wait is over when it turns true
    // or when the battle is gone.
    auto isLoaded = std::make_shared<bool>(false);
    Ref self(this);
    UI::SceneLoadPanel::ShowPanel(
        [=] {
            if (self)
                self->attempt([&] { self->BeginLogicImp(name, [isLoaded] { *isLoaded = true; }); });
        },
        [=] { return *isLoaded || !self; },
        [=] {
            if (!self)
                return;
            // Runs before isBeginBattle is set, so what Resume restores is in place before the
            // room's logic gets its first update.
            if (onend)
                onend();
            self->isBeginBattle = true;
        });
}

/// Whatever flies, burns or waits in a room ends with it, and time stands until the next one
/// begins.
void BattleBase::LeaveRoom()
{
    HOTFIX(LeaveRoom);
    isBeginBattle = isWaitTeleport = false;
    auto calm = [](auto& actor) {
        // Companions may be gone or still without a state manager, and the dead keep their state.
        if (!actor || !actor->stateMgr || actor->isDeath())
            return;
        actor->skillMgr->Interrupt();
        if (!actor->isIn(StateType::Move)) // who walks goes on in the next room
            actor->stateMgr->Enter(StateType::Idle);
    };
    calm(my);
    std::ranges::for_each(petObjects, calm);
    std::ranges::for_each(armorObjects, calm);
    dropRoom();
    flyMgr()->Release();
}

/// A room that fails to begin ends the battle: the player would wait for ever.
void BattleBase::attempt(const Action& step)
{
    if (!Log::Guard(step))
        EndBattle();
}

void BattleBase::BeginLogicImp(const std::string& name, Action end)
{
    HOTFIX(BeginLogicImp, name, end);
    auto room = SceneLogicConfig::Get(name);
    // With no such room, end must still be called, as the loading screen waits for it.
    if (!room) {
        EndBattle();
        end();
        return;
    }
    // The callback keeps its own copy of the room. It calls end even if the battle has gone or
    // OnLoadEnd has failed, so the screen is not left waiting.
    auto loading = std::make_shared<Loading>([self = Ref(this), room = *room, end] {
        if (self)
            self->attempt([&] { self->OnLoadEnd(room); });
        end();
    });
    // Hero and companions are made for the first room only and walk on into the later ones.
    if (!my)
        createActors(loading);
    TerrainLoad::Load(room->resPath, Loading::add(loading));
    logic = std::make_shared<SceneLogic>();
    logic->Init(*room, Loading::add(loading));
    // Gives back the counter's initial 1. It has to come last: if a part loaded at once, the room
    // could otherwise begin before logic exists.
    loading->done();
}

void BattleBase::dropRoom()
{
    HOTFIX(dropRoom);
    if (!logic)
        return;
    logic->Release();
    // The member is emptied first, so Update sees no room from here on.
    freeLate(std::exchange(logic, nullptr));
}

void BattleBase::createActors(const Shared<Loading>& loading)
{
    auto begin = [&](ObjectBase& actor) {
        actor.Init({}, [loaded = Loading::add(loading)](auto) { loaded(); });
    };
    my = new LocalPlayer({ObjectType::Player, 0});
    begin(*my);
    // A pet without a config row is skipped before anything is counted, so the loading does not
    // wait for it.
    for (auto& pet : PetModule::instance->CurrentBattlePets())
        if (auto row = Config::PetConfigLO::Get(pet->baseId))
            begin(
                *petObjects.emplace_back(new PetObject({ObjectType::Pet, pet->id}, my.get(), row)));
    my->petObjects = petObjects;
    auto& armor = ArmorModule::instance->LoginInfo;
    // The id is 0 without login info or with nothing worn, and then no armour is made.
    if (int32_t id = armor ? armor->wearArmor : 0)
        if (auto row = Config::ArmorConfigLO::Get(id))
            begin(*armorObjects.emplace_back(
                new ArmorObject({ObjectType::Armor, id}, my.get(), row)));
}

void BattleBase::OnLoadEnd(const SceneLogicConfig& room)
{
    HOTFIX(OnLoadEnd, room);
    showScreen();
    // A room needs at least one born point: at throws on an empty list, which surfaces in attempt.
    placeActors(room.BornList.at(0).position);
    if (CameraManager::instance)
        CameraManager::instance->SetFollowTarget(my->root.get());
    // The callback returns false once the battle is gone, and does not touch it then.
    update_frame = XTools::TimerMgrObj::Instance()->AddLateUpdate(
        [](const Ref<BattleBase>& self) { return self && self->Update(); }, Ref(this));
    fireBoss();
    my->buffMgr->SceneStartUpdate();
    for (auto& pet : petObjects)
        if (pet)
            pet->buffMgr->SceneStartUpdate();
    Ref self(this);
    OnTerrainLoadEnd();
    if (!self) // a kind may end it at any time
        return;
    logic->Begin([self] { self->SceneLogicEnd(); });
    eventSet.fireEvent("OnLoadEnd", self);
}

/// Only for the first room: the screen stays when the next ones come.
void BattleBase::showScreen()
{
    auto& ui = *UI::UISystem::instance;
    if (ui.IsShow("BattlePanel"))
        return;
    // The loading panel is spared because it is still covering the room being set up.
    ui.HideAllPanel([](auto& panel) { return !cast<UI::SceneLoadPanel>(&panel); });
    App::my->netMgr.StopWaiting(); // for what those have asked: monsters wait for no answer
    ui.ShowPanel("BattlePanel");
    App::my->soundMgr.PlayBackage("战斗音乐");
}

/// The pets stand to the right of the hero, the armour to its left.
void BattleBase::placeActors(Vector2 born)
{
    my->setPosition(born);
    if (!my->isIn(StateType::Move)) // who walks through a door goes on where the stick points
        my->setAngle(90);
    auto line = [born](auto& companions, float step) {
        float x = born.x;
        for (auto& companion : companions) {
            if (!companion)
                continue;
            // The step is added before use and missing companions take no place. With born.x at 5,
            // two pets stand at 6 and 7 and the armour at 4.
            companion->setPosition({x += step, born.y});
            companion->stateMgr->Enter(StateType::Idle);
        }
    };
    line(petObjects, 1);
    line(armorObjects, -1);
}

/// The room's first actors are its bosses, if it has any.
void BattleBase::fireBoss()
{
    boss = nullptr;
    // Returning true goes on, false stops. The hero is passed over and the first actor that is no
    // boss ends the search. Of several bosses in front, the last one is kept.
    logic->ForEach([&](Ptr<IObject> actor) {
        if (actor == my.get())
            return true;
        auto monster = cast<Monster>(actor);
        if (!monster || !monster->config->isBoss)
            return false;
        boss = monster;
        return true;
    });
    // Fired for rooms without a boss too, so listeners must accept null.
    EventSet::Global().FireEvent(EventID::OnSceneBoss, boss);
}

/// Each late frame, from the first room on.
bool BattleBase::Update()
{
    HOTFIX(Update);
    // Comes before the logic's update: taking the portal leaves the room and clears isBeginBattle,
    // which the next test then sees.
    if (isWaitTeleport && !isEnded && !my->isDeath() && !FightTime::isPause)
        CheckPortal();
    if (isBeginBattle && logic)
        logic->Update();
    else
        FightTime::deltaTime = 0; // until the next room begins
    return true;
}

void BattleBase::CheckPortal()
{
    HOTFIX(CheckPortal);
    auto terrain = TerrainLoad::currentTerran.get();
    // The flag stays set, so the next frame tries again.
    if (!terrain)
        return;
    if (!terrain->portal) {
        // Cleared so that the error is logged once and not in each frame.
        isWaitTeleport = false;
        return Log::Error("场景:{0} 没有配置传送点！", terrain->object().name());
    }
    if (distance(my->position(), terrain->portal->position().xy()) > 1.5f)
        return;
    // Cleared before the change of room, so that one portal is not taken twice.
    isWaitTeleport = false;
    NextLogic();
}

void BattleBase::NextLogic()
{
    HOTFIX(NextLogic);
    // Has to run before OnNextLogic, where a kind may overwrite the data with the next room's, as
    // AdventureBattle does with its map.
    battleData->OnBattleEnd();
    OnNextLogic();
}

void BattleBase::SceneLogicEnd()
{
    HOTFIX(SceneLogicEnd);
    Ref self(this);
    eventSet.fireEvent("SceneLogicEnd", self);
    // A listener may have released the battle, so the Ref is tested before any member. Once
    // isEnded is set, the room's end no longer reaches the kind.
    if (self && !isEnded)
        OnSceneLogicEnd();
}

void BattleBase::SetPause(bool value)
{
    HOTFIX(SetPause, value);
    // Hero, model and room can each be absent while loading; the hook is called in any case.
    if (my && my->model)
        my->model->setIsPause(value);
    if (logic)
        logic->SetPause(value);
    OnPause(value);
}

void BattleBase::OnPause(bool value)
{
    HOTFIX(OnPause, value);
}

void BattleBase::OnEndBattle()
{
    HOTFIX(OnEndBattle);
}

void BattleBase::OnRelease()
{
    HOTFIX(OnRelease);
}

void BattleBase::OnAddBuff(int32_t buffid)
{
    HOTFIX(OnAddBuff, buffid);
    // Duplicates are kept, and Resume adds one buff per entry.
    battleData->buffers.push_back(buffid);
}

// What the screens ask

std::vector<RewardData> BattleBase::GetShowRewards() const
{
    HOTFIX(GetShowRewards);
    return battleData->GetShowRewards();
}

UI::BattlePanelData BattleBase::ShowBattlePanelData() const
{
    HOTFIX(ShowBattlePanelData);
    return {};
}

Ptr<FlyMgr> BattleBase::flyMgr() const
{
    HOTFIX(flyMgr);
    return BattleMgr::instance->flyMgr.get();
}

} // namespace TQ

DESCRIBE(TQ::BattleBase);
