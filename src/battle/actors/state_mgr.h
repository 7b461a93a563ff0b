#pragma once
#include "battle/actors/object_id.h"
#include "engine/scene/object.h"
#include "foundation/time/owner_timer.h"

namespace TQ {

class ModelHold;
class StateMgr;

/// What an actor does at present. A state is enabled exactly while it is the current one; each
/// class is made once an actor and entered again and again.
class StateBase : public Component {
public:
    StateBase();
    ~StateBase() override;

    void Create(Ptr<StateMgr> mgr, StateType st);
    void Enter(const Any& p);
    void Leave();
    void onUpdate() final;

    IObject& owner() const;
    /// Timers on battle time that end with the state.
    qTimer::ITimerMgr& timer();
    /// What it does to the actor's model; ends with the state, too.
    ModelHold& hold();
    float enterTime() const; // seconds of battle time
    bool isVaild() const;    // the actor is there, and does this

    Ptr<StateMgr> mgr;
    StateType st{};
    bool isIng = false; // between Enter and Leave

protected:
    virtual void OnCreate();
    virtual void OnEnter(const Any& p);
    virtual void OnLeave();
    virtual void OnUpdate();

private:
    float startTime = 0;
    std::unique_ptr<qTimer::SimpleTimer> timer_;
    std::unique_ptr<ModelHold> hold_;

    REFLECT_DERIVED(StateBase, Component, st, isIng, owner, enterTime)
};
using IState = StateBase;

/// Makes the states of one class.
struct IStateCreate {
    Ptr<const Type> state; // a StateBase
    Ptr<StateBase> Create(Ptr<StateMgr> mgr, StateType st) const;
    REFLECT(IStateCreate, Create, state)
};

/// The states that one family of actors has.
struct StateFactory {
    std::map<StateType, IStateCreate> Creates;
    /// None, with an error in the log, for a kind that the family lacks.
    Ptr<StateBase> Create(Ptr<StateMgr> mgr, StateType st) const;
    REFLECT(StateFactory, Creates, Create)
};

/// Holds an actor's state; on the root of its model.
class StateMgr : public Component {
public:
    void Init(Ptr<IObject> owner, Ptr<const StateFactory> factory);
    /// The only way to change what an actor does. The argument means something to the state:
    /// `Skill` takes a NormalAttack::Data, `Repel` a Repel::Data, `Frozen` a Frozen::Data, seconds
    /// or nothing, `FindPath` a Vector2, `Follow` an actor.
    void Enter(StateType st, const Any& p = {});
    /// Real seconds since start-up; -1 if no such state was ever left.
    float GetStateLastLevelTime(StateType st) const;
    void Release();

    Ref<IObject> owner;
    Ref<StateBase> current; // none only after an unknown kind, or when the actor is gone

private:
    Ptr<const StateFactory> factory;
    std::map<StateType, float> last_st_time;

    REFLECT_DERIVED(StateMgr, Component, owner, current, Init, Enter, GetStateLastLevelTime,
                    Release)
};

/// The tables of states.
struct StateMisc {
    /// For tables of scripts: {Creates = {Idle = TQ.StateMisc.Create('TQ.Stealth')}}
    static IStateCreate Create(const std::string& state);
    static Ptr<const StateFactory> GetLocalFactory();
    static Ptr<const StateFactory> GetMonsterFactorys();
    static Ptr<const StateFactory> GetPetFactorys();
    static Ptr<const StateFactory> GetFriendlyFactorys();
    static Ptr<const StateFactory> GetArmorFactorys();
    REFLECT(StateMisc, Create, GetLocalFactory, GetMonsterFactorys, GetPetFactorys,
            GetFriendlyFactorys, GetArmorFactorys)
};

} // namespace TQ
