#include "battle/actors/death.h"
#include "battle/actors/frozen.h"
#include "battle/actors/idle.h"
#include "battle/actors/patrol.h"
#include "battle/actors/repel.h"
#include "battle/actors/route_states.h"
#include "engine/hotfix.h"

/// Which class serves a state, for each family of actors.
namespace TQ {

template <class State>
static IStateCreate make()
{
    return {&typeOf<State>()};
}

IStateCreate StateMisc::Create(const std::string& state)
{
    HOTFIX_STATIC(Create, state);
    return {findType(state)};
}

Ptr<const StateFactory> StateMisc::GetLocalFactory()
{
    HOTFIX_STATIC(GetLocalFactory);
    static const StateFactory factory{{{StateType::Idle, make<Idle>()},
                                       {StateType::Move, make<LocalMove>()},
                                       {StateType::Skill, make<NormalAttack>()},
                                       {StateType::Death, make<LocalDeath>()},
                                       {StateType::Frozen, make<Frozen>()},
                                       {StateType::FindPath, make<FindPath>()},
                                       {StateType::Prison, make<Prison>()}}};
    return &factory;
}

Ptr<const StateFactory> StateMisc::GetMonsterFactorys()
{
    HOTFIX_STATIC(GetMonsterFactorys);
    static const StateFactory factory{{{StateType::Idle, make<Idle>()},
                                       {StateType::Move, make<Move>()},
                                       {StateType::Skill, make<NormalAttack>()},
                                       {StateType::Death, make<Death>()},
                                       {StateType::Patrol, make<Patrol>()},
                                       {StateType::Chase, make<Chase>()},
                                       {StateType::Repel, make<Repel>()},
                                       {StateType::Frozen, make<Frozen>()},
                                       {StateType::Prison, make<Prison>()}}};
    return &factory;
}

Ptr<const StateFactory> StateMisc::GetPetFactorys()
{
    HOTFIX_STATIC(GetPetFactorys);
    static const StateFactory factory{{{StateType::Idle, make<Idle>()},
                                       {StateType::Skill, make<NormalAttack>()},
                                       {StateType::Follow, make<Follow>()},
                                       {StateType::Frozen, make<Frozen>()},
                                       {StateType::Prison, make<Prison>()}}};
    return &factory;
}

Ptr<const StateFactory> StateMisc::GetFriendlyFactorys()
{
    HOTFIX_STATIC(GetFriendlyFactorys);
    return GetPetFactorys();
}

Ptr<const StateFactory> StateMisc::GetArmorFactorys()
{
    HOTFIX_STATIC(GetArmorFactorys);
    static const StateFactory factory{{{StateType::Idle, make<Idle>()},
                                       {StateType::Follow, make<Follow>()},
                                       {StateType::Prison, make<Prison>()}}};
    return &factory;
}

} // namespace TQ
