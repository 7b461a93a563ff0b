/*
 * Maps each kind of state to the class that serves it, with tables for the families of actors.
 * StateFactory::Create looks kinds up here, so entering one that a table lacks logs an error and
 * leaves the actor without a state. The tables are local statics, built at the first call and then
 * shared by the actors that use them.
 */
#include "battle/actors/death.h"
#include "battle/actors/frozen.h"
#include "battle/actors/idle.h"
#include "battle/actors/patrol.h"
#include "battle/actors/repel.h"
#include "battle/actors/route_states.h"
#include "engine/reflection/hotfix.h"

/// Which class serves a state, for each family of actors.
namespace TQ {

// Names a class without making a state; IStateCreate::Create adds the component when an actor
// first enters that kind.
template <class State>
static IStateCreate stateOf()
{
    return {&typeOf<State>()};
}

IStateCreate StateMisc::Create(const std::string& state)
{
    HOTFIX_STATIC(Create, state);
    // The class is found by name at run time, whereas with stateOf the compiler checks that it
    // exists.
    return {findType(state)};
}

Ptr<const StateFactory> StateMisc::GetLocalFactory()
{
    HOTFIX_STATIC(GetLocalFactory);
    // Move and Death have classes of their own here, and FindPath is present because PlayerAI
    // enters it. Repel is absent, so this family must not be sent there.
    static const StateFactory factory{{{StateType::Idle, stateOf<Idle>()},
                                       {StateType::Move, stateOf<LocalMove>()},
                                       {StateType::Skill, stateOf<NormalAttack>()},
                                       {StateType::Death, stateOf<LocalDeath>()},
                                       {StateType::Frozen, stateOf<Frozen>()},
                                       {StateType::FindPath, stateOf<FindPath>()},
                                       {StateType::Prison, stateOf<Prison>()}}};
    return &factory;
}

Ptr<const StateFactory> StateMisc::GetMonsterFactorys()
{
    HOTFIX_STATIC(GetMonsterFactorys);
    // Holds the four kinds that IsCanRepel accepts, and Repel itself. FindPath and Follow are
    // absent.
    static const StateFactory factory{{{StateType::Idle, stateOf<Idle>()},
                                       {StateType::Move, stateOf<Move>()},
                                       {StateType::Skill, stateOf<NormalAttack>()},
                                       {StateType::Death, stateOf<Death>()},
                                       {StateType::Patrol, stateOf<Patrol>()},
                                       {StateType::Chase, stateOf<Chase>()},
                                       {StateType::Repel, stateOf<Repel>()},
                                       {StateType::Frozen, stateOf<Frozen>()},
                                       {StateType::Prison, stateOf<Prison>()}}};
    return &factory;
}

Ptr<const StateFactory> StateMisc::GetPetFactorys()
{
    HOTFIX_STATIC(GetPetFactorys);
    // Without Move, walking is left to Follow. Without Death, isDeath stays false as long as there
    // is a state.
    static const StateFactory factory{{{StateType::Idle, stateOf<Idle>()},
                                       {StateType::Skill, stateOf<NormalAttack>()},
                                       {StateType::Follow, stateOf<Follow>()},
                                       {StateType::Frozen, stateOf<Frozen>()},
                                       {StateType::Prison, stateOf<Prison>()}}};
    return &factory;
}

Ptr<const StateFactory> StateMisc::GetFriendlyFactorys()
{
    HOTFIX_STATIC(GetFriendlyFactorys);
    // The very same table, so a change to the pets' states applies here too.
    return GetPetFactorys();
}

Ptr<const StateFactory> StateMisc::GetArmorFactorys()
{
    HOTFIX_STATIC(GetArmorFactorys);
    // With neither Skill nor Frozen, this family can follow but can't enter an attack or be
    // frozen.
    static const StateFactory factory{{{StateType::Idle, stateOf<Idle>()},
                                       {StateType::Follow, stateOf<Follow>()},
                                       {StateType::Prison, stateOf<Prison>()}}};
    return &factory;
}

} // namespace TQ
