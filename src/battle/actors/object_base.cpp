/*
 * Carries an actor from its spawning to its end. Init sets the attributes and starts loading the
 * model; OnModelLoadEnd then places the actor, enters Idle, tells the spawner and only at last
 * registers Update. The phase is kept in initState, which the steps test before they act. Hooks
 * and callbacks may destroy the actor halfway, so isDestroy is asked again after them. Destroy
 * takes the parts down in a fixed order and leaves the memory to freeLate.
 */
#include "battle/actors/object_base.h"

#include "battle/actors/local_player.h"
#include "battle/actors/object_mono.h"
#include "battle/actors/state_mgr.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/free_late.h"
#include "battle/models/model_base.h"
#include "battle/models/rt_camera.h"
#include "battle/models/title.h"
#include "battle/scene/virtual_z_update.h"
#include "battle/skills/att_set.h"
#include "battle/skills/buff_mgr.h"
#include "battle/skills/skill_mgr.h"
#include "config/records/combat/role.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {

using XTools::TimerMgrObj;

std::string toText(const ObjID& id)
{
    return filled("{0}.{1}", id.type, id.unitId);
}

ObjectBase::ObjectBase(const ObjID& oid)
    : oid(oid), attSet(std::make_unique<AttSet>(this)), skillMgr(std::make_unique<SkillMgr>(this)),
      buffMgr(std::make_unique<BuffMgr>(this))
{
}

// The flag is for the deleter of `own`. If the constructor of a derived class throws, this
// destructor runs while `own` is still set, and without the flag the deleter would delete the
// actor a second time.
ObjectBase::~ObjectBase()
{
    isEnding = true;
}

void ObjectBase::Init(const Any& data, LoadEnd fun)
{
    HOTFIX(Init, data, fun);
    if (initState != InitState::Null) {
        Log::Error("InitDataByAOI state {0} error!", initState);
        return;
    }
    initState = InitState::Initing;
    Log::Guard([&] {
        InitAtt();
        eventSet.FireEvent(ObjEvent::InitAttEnd, Ref(this));
    });
    // The copies of `tell` share this flag, so the spawner hears once, whether from the load or
    // from the check for a destroyed actor below.
    auto isTold = std::make_shared<bool>(false);
    LoadEnd tell = [fun = std::move(fun), isTold](Ptr<IObject> loaded) {
        if (!std::exchange(*isTold, true) && fun)
            fun(loaded);
    };
    if (!isDestroy())
        OnCreateModel(data, tell);
    if (isDestroy()) // by a script; its spawner waits all the same
        tell(this);
}

/// Placeholders for what nobody gives attributes.
void ObjectBase::InitAtt()
{
    HOTFIX(InitAtt);
    attSet->InitAtt("HP_MAX", chance::between(100, 10000));
    attSet->InitAtt("ATTACK", chance::between(100, 10000));
    // Copies HP_MAX, so that one has to be drawn first.
    attSet->InitAtt("CURRENT_HP", attSet->HP_MAX);
}

void ObjectBase::OnCreateModel(const Any& data, LoadEnd fun)
{
    HOTFIX(OnCreateModel, data, fun);
    LoadModel([this, fun] { OnModelLoadEnd(fun); });
}

/// The callbacks end with the model, and the model with the actor.
void ObjectBase::LoadModel(std::function<void()> onend)
{
    HOTFIX(LoadModel, onend);
    auto data = ModelData::InitByRoleSkin(rendererSkinConfig());
    data.titleName = GetTitleRes();
    OnInitModelData(data);
    // A later call keeps the ModelBase and changes what it shows, so `model` stays valid through a
    // refresh.
    if (shown)
        return shown->Change(std::move(data), std::move(onend));
    shown = std::make_unique<ModelBase>(this);
    // Set before Init, so that a callback running within it already finds the model.
    model = shown.get();
    shown->OnBeginRT = [this](Ptr<IRTCamera> camera) { OnCreateRTCamera(camera); };
    shown->OnEndRT = [this] { OnRTEnd(); };
    shown->Init(std::move(data), std::move(onend));
}

void ObjectBase::OnModelLoadEnd(const LoadEnd& fun)
{
    HOTFIX(OnModelLoadEnd, fun);
    if (initState != InitState::Initing) {
        Log::Error("OnLoadEnd state {0} error!", initState);
        return;
    }
    initState = InitState::Inited;
    root = model->root;
    stateMgr = &root->getOrAdd<StateMgr>();
    stateMgr->Init(this, GetStateFactory());
    setPosition({});
    // Faces the bottom of the screen.
    setAngle(180);
    LowerBody();
    stateMgr->Enter(StateType::Idle);
    root->getOrAdd<ObjectMono>().Init(this);
    OnLoadModelEnd();
    if (!isDestroy()) {
        followClock();
        UpdateShowName();
    }
    if (attSet->ATTACK_SPEED <= 0)
        attSet->InitAtt("ATTACK_SPEED", 1, true);
    // Told even if a hook has just destroyed the actor, since the spawner waits for an answer.
    if (fun)
        fun(this);
    if (!isDestroy()) // else its room is gone by now
        OnLoadEnd();
    if (isDestroy())
        return;
    VirtualZUpdate::Add(this);
    // Given as an argument, so that an exception does not end its updates.
    frame_update = TimerMgrObj::Instance()->AddUpdate(
        [](Ptr<ObjectBase> actor) {
            actor->Update();
            return true;
        },
        this);
    eventSet.FireEvent(ObjEvent::InitEnd, Ref(this));
}

/// What has a height rests with its middle near the actor's place.
void ObjectBase::LowerBody()
{
    HOTFIX(LowerBody);
    // A height of 3 lowers the body by 0.999.
    model->setRest({0, model->height * -0.333f, 0});
}

void ObjectBase::RefreshModel()
{
    HOTFIX(RefreshModel);
    if (initState != InitState::Inited)
        return;
    LoadModel([this] {
        LowerBody();
        // Not setAngle, which would end a smooth turn that is still running.
        RotAngle(Angle); // bodies turn in different ways
        UpdateShowName();
        OnRefreshModelEnd();
    });
}

/// Whoever has come in a pause, or is known to no room, stands and moves with the others.
void ObjectBase::followClock()
{
    // Comparing with the last seen value passes only changes on to the model. A new actor starts
    // as not held, so one that comes in a pause is stopped by its first call.
    if (isHeld == FightTime::isPause)
        return;
    isHeld = FightTime::isPause;
    model->setIsPause(isHeld);
}

void ObjectBase::Update()
{
    HOTFIX(Update);
    if (initState != InitState::Inited)
        return;
    // Must come before the pause check, or the model would not learn that a pause has begun.
    followClock();
    if (FightTime::isPause)
        return;
    rotTo.Update();
    // A trigger set in frame 10 lasts through frame 11 and is reset in frame 12.
    if (isHitTrigger && TimerMgrObj::frameCount > hitframeCount + 1) {
        isHitTrigger = false;
        model->ResetAnimTrigger("Hit");
    }
    // Turns and the hit trigger work before the battle begins; the end of a silence and OnUpdate
    // wait for it.
    if (!BattleMgr::instance->isBeginBattle())
        return;
    if (isSilence && FightTime::time >= endSilenceTime)
        EndSilence();
    OnUpdate();
}

void ObjectBase::Destroy()
{
    HOTFIX(Destroy);
    if (isDestroy())
        return;
    // Set first, so that a Destroy called from one of the steps below returns at once.
    initState = InitState::Destroy;
    Log::Guard([&] {
        // The state manager sits on the model's root, so it is released while the model still
        // exists.
        if (stateMgr)
            stateMgr->Release();
    });
    Log::Guard([&] { buffMgr->Clear(); });
    frame_update.end();
    VirtualZUpdate::Remove(this);
    Event.Release();
    withoutCollider = nullptr;
    shown = nullptr;
    // The model is gone by now, so overrides must do without it.
    Log::Guard([&] { OnDestroy(); });
    endLife();
    freeLate(std::move(own));
}

void ObjectBase::UpdateShowName()
{
    HOTFIX(UpdateShowName);
    Log::Guard([&] {
        if (model)
            model->title()->SetName(GetShowName());
    });
}

void ObjectBase::OnClick(const Vector3& point)
{
    HOTFIX(OnClick, point);
}

void ObjectBase::OnRTEnd()
{
    HOTFIX(OnRTEnd);
}

int32_t ObjectBase::GetDefaultSkill() const
{
    HOTFIX(GetDefaultSkill);
    // The skin's first skill is the default; 0 stands for none.
    auto skin = roleSkinConfig();
    return skin && !skin->skillids.empty() ? skin->skillids[0] : 0;
}

std::string ObjectBase::headIcon() const
{
    HOTFIX(headIcon);
    auto skin = roleSkinConfig();
    return skin ? skin->icon : "";
}

Ptr<const StateFactory> ObjectBase::GetStateFactory() const
{
    HOTFIX(GetStateFactory);
    return StateMisc::GetMonsterFactorys();
}

bool ObjectBase::isEnemy(Ptr<const IObject> obj) const
{
    HOTFIX(isEnemy, obj);
    return true;
}

Ptr<IObject> ObjectBase::GetEnemy() const
{
    HOTFIX(GetEnemy);
    // May be none; ObjectAI::PlaySkill tests for that.
    return LocalPlayer::instance.get();
}

std::string ObjectBase::toString() const
{
    HOTFIX(toString);
    return filled("{0} cid:{1} {2}", oid, configid, name);
}

int32_t ObjectBase::level() const
{
    HOTFIX(level);
    return 0;
}

// Overriding this changes the looks alone: default skill and icon still come from roleSkinConfig.
Ptr<const Config::RoleSkinLO> ObjectBase::rendererSkinConfig() const
{
    HOTFIX(rendererSkinConfig);
    return roleSkinConfig();
}

// Runs on the first load and on each refresh, after skin and title are filled in, so an override
// can replace them.
void ObjectBase::OnInitModelData(ModelData& md)
{
    HOTFIX(OnInitModelData, md);
}

void ObjectBase::OnLoadModelEnd()
{
    HOTFIX(OnLoadModelEnd);
}

// Runs after the spawner's callback, so a position set there is already in place, but before the
// first Update.
void ObjectBase::OnLoadEnd()
{
    HOTFIX(OnLoadEnd);
}

void ObjectBase::OnRefreshModelEnd()
{
    HOTFIX(OnRefreshModelEnd);
}

void ObjectBase::OnUpdate()
{
    HOTFIX(OnUpdate);
}

void ObjectBase::OnDestroy()
{
    HOTFIX(OnDestroy);
}

void ObjectBase::OnCreateRTCamera(Ptr<IRTCamera> camera)
{
    HOTFIX(OnCreateRTCamera, camera);
}

} // namespace TQ

DESCRIBE(TQ::ObjectBase);
DESCRIBE(TQ::ObjectBase*);
