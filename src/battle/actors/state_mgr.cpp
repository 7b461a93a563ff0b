/*
 * Runs an actor's states as components, one current at a time. StateMgr::Enter leaves the old
 * state, gets the next from the factory and enters it. StateBase wraps the virtual methods in the
 * bookkeeping: enabling, start time, timers and the hold on the model.
 */
#include "battle/actors/state_mgr.h"

#include "battle/actors/object_base.h"
#include "battle/fight_time.h"
#include "battle/models/model_base.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {

using XTools::TimerMgrObj;

StateBase::StateBase() = default;
StateBase::~StateBase() = default;

void StateBase::Create(Ptr<StateMgr> mgr, StateType st)
{
    HOTFIX(Create, mgr, st);
    this->mgr = mgr;
    this->st = st;
    // Called after mgr and st are set, since states such as Chase already use owner() there.
    OnCreate();
}

void StateBase::Enter(const Any& p)
{
    HOTFIX(Enter, p);
    setEnabled(true);
    isIng = true;
    startTime = FightTime::time;
    OnEnter(p);
}

void StateBase::Leave()
{
    HOTFIX(Leave);
    isIng = false;
    // Already reset when OnLeave runs, so enterTime can't tell there how long the state lasted.
    startTime = 0;
    setEnabled(false);
    if (timer_)
        timer_->Release();
    hold_ = nullptr;
    OnLeave();
}

void StateBase::onUpdate()
{
    HOTFIX(onUpdate);
    // While battle time stands still, the state isn't updated.
    if (FightTime::deltaTime > 0)
        Log::Guard([&] { OnUpdate(); });
}

IObject& StateBase::owner() const
{
    HOTFIX(owner);
    return *mgr->owner;
}

qTimer::ITimerMgr& StateBase::timer()
{
    HOTFIX(timer);
    // Made on first use and kept after Leave, which releases its timers but not the object.
    if (!timer_)
        timer_ = std::make_unique<qTimer::SimpleTimer>(FightTime::mgr());
    return *timer_;
}

ModelHold& StateBase::hold()
{
    HOTFIX(hold);
    if (!hold_)
        hold_ = std::make_unique<ModelHold>(owner().model.get());
    return *hold_;
}

float StateBase::enterTime() const
{
    HOTFIX(enterTime);
    return FightTime::time - startTime;
}

bool StateBase::isVaild() const
{
    HOTFIX(isVaild);
    return mgr && mgr->owner && isEnabled();
}

void StateBase::OnCreate()
{
    HOTFIX(OnCreate);
}

void StateBase::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
}

void StateBase::OnLeave()
{
    HOTFIX(OnLeave);
}

void StateBase::OnUpdate()
{
    HOTFIX(OnUpdate);
}

void StateMgr::Init(Ptr<IObject> owner, Ptr<const StateFactory> factory)
{
    HOTFIX(Init, owner, factory);
    this->owner = owner;
    this->factory = factory;
}

void StateMgr::Enter(StateType st, const Any& p)
{
    HOTFIX(Enter, st, p);
    if (current) {
        current->Leave(); // may enter another state, which this one replaces
        // Checked again because Leave can change current through a nested Enter or Release.
        if (current)
            last_st_time[current->st] = TimerMgrObj::realtimeSinceStartup();
    }
    // Assigned before the state is entered, so one that switches away in its own OnEnter is left
    // properly.
    current = owner && !owner->isDestroy() ? factory->Create(this, st) : nullptr;
    if (current)
        current->Enter(p);
}

Ptr<StateBase> StateFactory::Create(Ptr<StateMgr> mgr, StateType st) const
{
    HOTFIX(Create, mgr, st);
    auto create = Creates.find(st);
    if (create != Creates.end())
        return create->second.Create(mgr, st);
    Log::Error("Create State :{0} not find factory!", st);
    return nullptr;
}

Ptr<StateBase> IStateCreate::Create(Ptr<StateMgr> mgr, StateType st) const
{
    HOTFIX(Create, mgr, st);
    for (auto present : mgr->object().getAll<StateBase>())
        if (&present->type() == state && present->st == st)
            return present;
    auto made = cast<StateBase>(mgr->object().add(*state));
    made->Create(mgr, st);
    return made;
}

float StateMgr::GetStateLastLevelTime(StateType st) const
{
    HOTFIX(GetStateLastLevelTime, st);
    auto last = last_st_time.find(st);
    return last == last_st_time.end() ? -1 : last->second;
}

void StateMgr::Release()
{
    HOTFIX(Release);
    // Unlike Enter, this doesn't record in last_st_time when the state ended.
    if (current)
        current->Leave();
    current = nullptr;
}

} // namespace TQ
