/*
 * Makes the types of a battle known to the script side and adds what scripts need beyond them.
 * registerBattleTypes hands lists of type descriptions to registerTypes, then gives members to
 * classes, partly as pointers to their fields and partly as small functions whose first parameter
 * is the class they belong to. The static helpers above it are such functions: they let a script
 * function listen to events, titles and animation clips, or fetch the object behind an effect.
 * Nothing of a battle runs here; the helpers run later, when something calls the members they were
 * added as.
 */
#include "battle/types.h"

#include "app/app.h"
#include "app/hot/script_listeners.h"
#include "battle/actors/death.h"
#include "battle/actors/frozen.h"
#include "battle/actors/hot_object_base.h"
#include "battle/actors/idle.h"
#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/actors/move_to.h"
#include "battle/actors/normal_attack.h"
#include "battle/actors/object_ai.h"
#include "battle/actors/object_colliders.h"
#include "battle/actors/object_mono.h"
#include "battle/actors/patrol.h"
#include "battle/actors/repel.h"
#include "battle/actors/route_states.h"
#include "battle/actors/state_mgr.h"
#include "battle/actors/stealth.h"
#include "battle/adventure_battle.h"
#include "battle/battle_data_hot.h"
#include "battle/battle_mgr.h"
#include "battle/chapter_battle.h"
#include "battle/chapter_record.h"
#include "battle/crusade_battle.h"
#include "battle/fight_time.h"
#include "battle/hot_battle_base.h"
#include "battle/hurm_num.h"
#include "battle/models/anim_event.h"
#include "battle/models/custom_anim_event.h"
#include "battle/models/effect_parts.h"
#include "battle/models/hit_look.h"
#include "battle/models/image_model.h"
#include "battle/models/model_element.h"
#include "battle/models/rt_camera.h"
#include "battle/models/rt_model.h"
#include "battle/models/sprite_anim.h"
#include "battle/models/title_base.h"
#include "battle/models/title_parts.h"
#include "battle/panel_data.h"
#include "battle/projectiles/artillery_fire.h"
#include "battle/projectiles/bind_effect_conig.h"
#include "battle/projectiles/bind_pos_effect.h"
#include "battle/projectiles/bind_simple_effect.h"
#include "battle/projectiles/block.h"
#include "battle/projectiles/early_warn.h"
#include "battle/projectiles/effect_areas.h"
#include "battle/projectiles/explode.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_features.h"
#include "battle/projectiles/hit_effect.h"
#include "battle/projectiles/hot_parts.h"
#include "battle/projectiles/landing_routes.h"
#include "battle/projectiles/launcher_base.h"
#include "battle/projectiles/line_move.h"
#include "battle/projectiles/traps.h"
#include "battle/scene/camera_manager.h"
#include "battle/scene/layer.h"
#include "battle/scene/object_layer.h"
#include "battle/scene/reward_items.h"
#include "battle/scene/scene_logic.h"
#include "battle/scene/scene_logic_config.h"
#include "battle/scene/shadow_update.h"
#include "battle/scene/terrain2d.h"
#include "battle/scene/terrain_load.h"
#include "battle/scene/virtual_z_update.h"
#include "battle/skills/appent_effect.h"
#include "battle/skills/att_help.h"
#include "battle/skills/att_set.h"
#include "battle/skills/buff.h"
#include "battle/skills/iskill.h"
#include "battle/skills/skill_base.h"
#include "battle/skills/skill_kinds.h"
#include "battle/skills/skill_target.h"
#include "config/records/combat/buff_effects.h"
#include "config/records/combat/monster.h"
#include "engine/script/script_domain.h"
#include "engine/script_members.h"

/// For scripts, in place of the template.
static auto hear(CommonBase::EventSet<std::string>& events, const std::string& name,
                 const std::shared_ptr<ScriptFunction>& function)
{
    // The check stands before the subscription because the handler below calls through this
    // pointer later, whenever the event fires, without looking at it again.
    qel::needFunction(function);
    // The handler captures the shared pointer by value, so the script function lives at least as
    // long as the event keeps the handler, even if the script has dropped it. What add returns
    // goes back to the caller.
    return events.getEvent(name, true)->add(-1, [function](std::span<const Any> args) {
        // The arguments come as a span of const values, while the function gets a list of its own.
        // An entry that it replaces therefore changes this copy and not what the event passed in.
        // Its result is dropped: the handler returns true whatever the script answers.
        AnyList own(args.begin(), args.end());
        function->call(own);
        return true;
    });
}

// The same for titles: a script function is tied to one kind of title event. Unlike hear it
// returns nothing, so the caller gets no handle for the subscription from here.
static void hearTitle(TQ::ITitle& title, TQ::TitleSetEvent kind,
                      const std::shared_ptr<ScriptFunction>& function)
{
    qel::needFunction(function);
    title.Subscribe(kind, [function](const Any& value) {
        // A title event carries a single value, but a script function takes a sequence of
        // arguments, hence the array of one. It is local to the call, so each event starts with a
        // fresh one.
        Any own[] = {value};
        function->call(own);
    });
}

// Listens by name to the clip events of an animation agent. It differs from hearTitle in that the
// event arrives as a ClipEvent, a C++ type that has to be wrapped before a script can receive it.
static void hearClips(TQ::AEAgent& agent, const std::string& name,
                      const std::shared_ptr<ScriptFunction>& function)
{
    qel::needFunction(function);
    agent.Subscribe(name, [function](const ClipEvent& event) {
        // The wrapped event lives in this array until the call returns, and the const reference
        // that came in is not used after that.
        Any own[] = {event};
        function->call(own);
    });
}

/// The object that it shows, while it has one.
template <class T>
static Ptr<SceneObject> effectRoot(T& effect)
{
    // The test has to come first, since an empty pointer must not be dereferenced. The &* then
    // turns whatever pointer type the effect holds into a plain address, so one template serves
    // several effect classes; with no object the result is null.
    return effect.effectRoot ? &*effect.effectRoot : nullptr;
}

// To open a type to scripts, add it to a list here; to open a field, add its pointer to
// addMembers. Those pointers are template arguments, so a field that is renamed or removed stops
// the build here instead of failing in a script. Fields of base classes are named by the base, as
// with TQ::ObjectBase::interval, even though that base is in none of the lists.
void registerBattleTypes()
{
    // One a line: that merges well.
    // clang-format off
    registerTypes({
        // The battle
        &typeOf<TQ::AdventureBattle>(),
        &typeOf<TQ::BattleDataHot>(),
        &typeOf<TQ::BattleMgr>(),
        &typeOf<TQ::ChapterBattle>(),
        &typeOf<TQ::ChapterBattleData>(),
        &typeOf<TQ::CrusadeBattle>(),
        &typeOf<TQ::HotBattleBase>(),
        &typeOf<TQ::FightTime>(),
        &typeOf<TQ::HurmNum>(),
        &typeOf<TQ::HurmNum_Crit>(),
        &typeOf<TQ::HurmNum_Eva>(),
        &typeOf<TQ::HurmNum_Kill>(),
        &typeOf<TQ::HurmNum_Property>(),
        &typeOf<TQ::RewardData>(),
        // Actors
        &typeOf<TQ::HotObjectBase>(),
        &typeOf<TQ::LocalPlayer>(),
        &typeOf<TQ::Monster>(),
        &typeOf<TQ::ObjectCollider>(),
        &typeOf<TQ::ObjectCollider1>(),
        &typeOf<TQ::ObjectMono>(),
        &typeOf<TQ::StateMgr>(),
        &typeOf<TQ::StateMisc>(),
        // What they do
        &typeOf<TQ::Chase>(),
        &typeOf<TQ::Death>(),
        &typeOf<TQ::FindPath>(),
        &typeOf<TQ::Flee>(),
        &typeOf<TQ::Follow>(),
        &typeOf<TQ::Frozen>(),
        &typeOf<TQ::Frozen::Data>(),
        &typeOf<TQ::Idle>(),
        &typeOf<TQ::LocalDeath>(),
        &typeOf<TQ::LocalMove>(),
        &typeOf<TQ::Move>(),
        &typeOf<TQ::NormalAttack>(),
        &typeOf<TQ::NormalAttack::Data>(),
        &typeOf<TQ::Patrol>(),
        &typeOf<TQ::Prison>(),
        &typeOf<TQ::Repel>(),
        &typeOf<TQ::Repel::Data>(),
        &typeOf<TQ::Stealth>(),
        // Skills
        &typeOf<TQ::AttHelp>(),
        &typeOf<TQ::SkillFactroy>(),
        &typeOf<TQ::SkillTarget>(),
        // Projectiles
        &typeOf<TQ::ArtilleryFire>(),
        &typeOf<TQ::Battle::BindBone>(),
        &typeOf<TQ::Battle::Fly>(),
        &typeOf<TQ::Battle::ZAxisValue>(),
        &typeOf<TQ::BlockMono>(),
        &typeOf<TQ::EffectBindObject>(),
        &typeOf<TQ::EffectCollider>(),
        &typeOf<TQ::EffectConfigInfo>(),
        &typeOf<TQ::EffectEarlyWarn>(),
        &typeOf<TQ::FlyHelp>(),
        &typeOf<TQ::GearTrap>(),
        &typeOf<TQ::HotTrapBase>(),
        &typeOf<TQ::LauncherTrap>(),
        &typeOf<TQ::LineEarlyWarn>(),
        &typeOf<TQ::LineEW>(),
        &typeOf<TQ::LineMove>(),
        &typeOf<TQ::MineTrap>(),
        &typeOf<TQ::NormalTrap>(),
        &typeOf<TQ::RotEffectCombine>(),
        &typeOf<TQ::RoundCollider>(),
        &typeOf<TQ::SpiderTrap>(),
        &typeOf<TQ::StabTrap>(),
        // Rooms
        &typeOf<ObjectLayer>(),
        &typeOf<SceneLogicHandler>(),
        &typeOf<Terrain2D>(),
        &typeOf<TQ::BarrackCardItem>(),
        &typeOf<TQ::BuffEffectItem>(),
        &typeOf<TQ::CameraManager>(),
        &typeOf<TQ::CameraShake>(),
        &typeOf<TQ::GodsItem>(),
        &typeOf<TQ::GreenLeafItem>(),
        &typeOf<TQ::LogicPortal>(),
        &typeOf<TQ::NpcNode>(),
        &typeOf<TQ::PropsItem>(),
        &typeOf<TQ::SceneLogic>(),
        &typeOf<TQ::ScenePetItem>(),
        &typeOf<TQ::ShadowMono>(),
        &typeOf<TQ::TerrainLoad>(),
        &typeOf<TQ::VirtualZMono>(),
        // Models
        &typeOf<TQ::ActiveAnim>(),
        &typeOf<TQ::AnimEvent>(),
        &typeOf<TQ::AnimSpriteRenderer>(),
        &typeOf<TQ::BindingTarget>(),
        &typeOf<TQ::CustomAnimEvent>(),
        &typeOf<TQ::DestroyOrDisableDelay>(),
        &typeOf<TQ::DisableAction>(),
        &typeOf<TQ::EnableAction>(),
        &typeOf<TQ::HittedMatEffect>(),
        &typeOf<TQ::HitShake>(),
        &typeOf<TQ::ImageModel>(),
        &typeOf<TQ::KeepModel>(),
        &typeOf<TQ::LRWidth>(),
        &typeOf<TQ::ModelAC>(),
        &typeOf<TQ::ModelBase>(),
        &typeOf<TQ::MonsterBloodBar>(),
        &typeOf<TQ::PlayerBloodBar>(),
        &typeOf<TQ::PlayerTitle>(),
        &typeOf<TQ::ProgressBar>(),
        &typeOf<TQ::RACs>(),
        &typeOf<TQ::RTModel>(),
        &typeOf<TQ::SceneChat>(),
        &typeOf<TQ::TeamLeader>(),
        &typeOf<TQ::Title2DSystem>(),
        &typeOf<TQ::Title3DSystem>(),
        &typeOf<TQ::Title::BattleFlag>(),
        &typeOf<TQ::TitleTaskFlag>(),
    });
    // clang-format on
    // clang-format off
    members::addMembers<
        &Layer::mask,
        &Terrain2D::traps,
        &TQ::Battle::Bezier::lengths,
        &TQ::Battle::Bezier::targetPosList,
        &TQ::Battle::BindBone::zAxisValue,
        &TQ::Battle::Explode::objs,
        &TQ::Battle::Explode::sources,
        &TQ::Battle::Fly::endAction,
        &TQ::Battle::Fly::explode,
        &TQ::Battle::Fly::isApart,
        &TQ::Battle::Fly::isFresh,
        &TQ::Battle::Fly::isSentOn,
        &TQ::Battle::Fly::position,
        &TQ::Battle::Fly::spared,
        &TQ::Battle::Fly::splitFrom,
        &TQ::BattleDataBase::Factory::create,
        &TQ::BindEffectConig::buffConfig,
        &TQ::BindEffectConig::config,
        &TQ::BindPosEffect::data,
        &TQ::BindPosEffect::ResData::offset,
        &TQ::BindPosEffect::ResData::resPath,
        &TQ::BindSimpleEffect::room,
        &TQ::BlockMono::ignoreObjs,
        &TQ::Buff::is,
        &TQ::Buff::isUsedUp,
        &TQ::CameraManager::bottom,
        &TQ::CameraManager::followTarget,
        &TQ::CameraManager::left,
        &TQ::CameraManager::move,
        &TQ::CameraManager::right,
        &TQ::CameraManager::terrain,
        &TQ::CameraManager::top,
        &TQ::DisableAction::disableAction,
        &TQ::EarlyWarnBase::config,
        &TQ::EnableAction::enableAction,
        &TQ::ImageModel::dirType,
        &TQ::IRTCamera::usualZ,
        &TQ::LocalPlayer::isStanding,
        &TQ::ModelBase::Element::playing,
        &TQ::ModelEffectBase::key,
        &TQ::MoveTo::obj,
        &TQ::NormalAttack::isAimed,
        &TQ::ObjectBase::interval,
        &TQ::ObjectBase::isDestroy,
        &TQ::ObjectBase::Rot::Cannel,
        &TQ::ObjectBase::virtualZ,
        &TQ::ObjectMono::Init,
        &TQ::RTModel::rtCamera,
        &TQ::StateBase::mgr,
        &TQ::TitleBase::root,
        &TQ::TitleBase::t2d,
        &TQ::TitleBase::t3d,
        &TQ::VirtualZMono::interval,
        &TQ::VirtualZMono::isDestroy,
        &TQ::VirtualZMono::virtualZ
    >();
    // clang-format on
    members::add("Subscribe", hear);
    // The three functions share one name and differ in their first parameter: an event set, a
    // title or an agent. That parameter tells which class the member belongs to, so it must stay
    // first and must differ among them.
    members::add("Subscribe", hearTitle);
    members::add("Subscribe", hearClips);
    // The plus sign turns the lambda into a plain function pointer, from whose signature the class
    // can be deduced. It returns the address of the field, not a copy, so the script works on the
    // AI's own obj, and the address is good no longer than the AI itself.
    members::add(
        "obj", +[](TQ::ObjectAI& ai) { return &ai.obj; });
    // Again the address of the field, with the same bound on its lifetime as for obj.
    members::add(
        "config", +[](TQ::ObjectAI& ai) { return &ai.config; });
    // The App parameter has no name because it serves only to place the member on that class; the
    // value comes from the static instance of the manager. It is read at each call, so a script
    // that asks again after the instance has changed gets the new one.
    members::add(
        "CameraMgr", +[](TQ::App&) { return TQ::CameraManager::instance.get(); });
    // Also looked up at each call rather than once at registration, when there need not be a
    // battle yet.
    members::add(
        "battleMgr", +[](TQ::App&) { return TQ::BattleMgr::instance.get(); });
    // A template has no address until its type is chosen, so each effect class is written out. A
    // further class with an effectRoot needs its own line here.
    members::add("effectRoot", effectRoot<TQ::BindEffectConig>);
    members::add("effectRoot", effectRoot<TQ::BindPosEffect>);
    members::add("effectRoot", effectRoot<TQ::BindSimpleEffect>);
    // Returns the value itself, unlike obj and config above: the script gets the number as it was
    // at the time of the call, and changing that number does not reach the set.
    members::add(
        "current_hp", +[](TQ::AttSet& set) { return set.CURRENT_HP; });
    // StateFactory is in none of the type lists of this function; it is handed over here alone.
    members::addLasting({&typeOf<TQ::StateFactory>()});
    // Scripts know this type as one nested in another class, whereas in C++ it stands directly in
    // TQ. The script name cannot be derived from the C++ one and has to be spelled out.
    members::addName("Config.AppentBuffEffectLO.AppentMono", typeOf<TQ::AppentMono>());
    // For the panels, too, the nested Data of the script name is a struct of its own in C++. The
    // four Data types from here on are also in the last list below, so a new one needs both
    // entries.
    members::addName("TQ.UI.AdventureResultPanel.Data", typeOf<TQ::UI::AdventureResultData>());
    members::addName("TQ.UI.BattlePanel.Data", typeOf<TQ::UI::BattlePanelData>());
    members::addName("TQ.UI.BattleResultPanel.Data", typeOf<TQ::UI::BattleResultData>());
    members::addName("TQ.UI.CrusadeResultPanel.Data", typeOf<TQ::UI::CrusadeResultData>());
    // ShowState gets a name but, unlike the four above, no entry in the lists.
    members::addName("TQ.UI.SelectBuffPanel.ShowState", typeOf<TQ::UI::ShowState>());
    // clang-format off
    registerTypes({ // classes whose methods all come from a base
        &typeOf<TQ::EmptyTitle>(),
        &typeOf<TQ::NormalSkill>(),
    });
    // No type stands in more than one of the three lists; keep it so when moving one between them.
    registerTypes({ // what screens are shown with, factories and constants
        &typeOf<Layer>(),
        &typeOf<TQ::AdventureBattleData>(),
        &typeOf<TQ::LauncherFactory>(),
        &typeOf<TQ::ChapterRecord>(),
        &typeOf<TQ::RTLayer>(),
        &typeOf<TQ::UI::AdventureResultData>(),
        &typeOf<TQ::UI::BattlePanelData>(),
        &typeOf<TQ::UI::BattleResultData>(),
        &typeOf<TQ::UI::CrusadeResultData>(),
    });
    // clang-format on
}
