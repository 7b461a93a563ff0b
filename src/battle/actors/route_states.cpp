/*
 * Three states that walk an actor along a path. Each keeps one MoveTo, gives it points from
 * routeOf and advances it in OnUpdate, with OnEnd as its callback. Chase looks its path up
 * repeatedly and stays in its state at the end; Follow and FindPath look once on entry and then go
 * back to Idle.
 */
#include "battle/actors/route_states.h"

#include "battle/battle_base.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/models/model_base.h"
#include "battle/scene/terrain_load.h"
#include "engine/random.h"
#include "engine/reflection/adapt.h"
#include "engine/reflection/hotfix.h"
#include "foundation/utility/direction.h"

namespace TQ {

/// Straight on where there is no way.
static std::vector<Vector2> routeOf(const IObject& actor, Vector2 target, float stopDistance)
{
    auto route = TerrainLoad::FindPath(actor.position(), target, stopDistance);
    return route.empty() ? std::vector{actor.position(), target} : route;
}

void Chase::OnCreate()
{
    HOTFIX(OnCreate);
    // OnCreate runs once for a state object and OnEnter at each entry, so this MoveTo is reused.
    moveTo.emplace(&owner(), [this] { OnEnd(); });
}

void Chase::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    enemy = owner().GetEnemy();
    owner().model->SetAnimInteger("StateID", 20);
    // Random for each entry, so monsters that start together don't all search for a path in the
    // same frame.
    delayTime = chance::between(0.3f, 0.5f);
    ResetFindPath();
}

Ptr<IObject> Chase::FindEnemy()
{
    HOTFIX(FindEnemy);
    if (!enemy)
        enemy = owner().GetEnemy();
    return enemy.get();
}

void Chase::ResetFindPath()
{
    HOTFIX(ResetFindPath);
    // Without an enemy the old points stay in place.
    if (auto target = FindEnemy())
        moveTo->SetPoints(routeOf(owner(), target->position(), 1));
}

void Chase::OnUpdate()
{
    HOTFIX(OnUpdate);
    lastFindTime += FightTime::deltaTime;
    if (lastFindTime > delayTime) {
        lastFindTime = 0;
        ResetFindPath();
    }
    moveTo->Update();
}

/// Inches on towards the enemy until the next look.
void Chase::OnEnd()
{
    HOTFIX(OnEnd);
    auto target = FindEnemy();
    if (!target)
        return;
    // The step waits for the end of the turn, so it goes the way the actor then faces. With a
    // ratio of 1, a speed of 3 and a frame of 0.02 seconds it is 0.06 long.
    owner().RotTo(target->position(), [actor = Ref(&owner())](bool) {
        float ratio = BattleMgr::instance->fixRatio();
        Vector2 dir = XTools::Utility::ToDir(actor->angle());
        actor->setPosition(actor->position() + dir * (ratio * actor->speed * FightTime::deltaTime));
    });
}

void Follow::OnCreate()
{
    HOTFIX(OnCreate);
    moveTo.emplace(&owner(), [this] { OnEnd(); });
}

void Follow::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    target = p.as<IObject>();
    owner().model->SetAnimInteger("StateID", 20);
    ResetFindPath();
}

void Follow::ResetFindPath()
{
    HOTFIX(ResetFindPath);
    // With no target the route leads to the actor's own position, instead of to a stale one.
    moveTo->SetPoints(routeOf(owner(), target ? target->position() : owner().position(), 0.5f));
}

void Follow::OnEnd()
{
    HOTFIX(OnEnd);
    // Enter leaves this state at once, so when the call comes from moveTo->Update, OnUpdate
    // resumes in a state that is no longer current.
    mgr->Enter(StateType::Idle);
}

void Follow::OnUpdate()
{
    HOTFIX(OnUpdate);
    moveTo->Update();
}

void FindPath::OnCreate()
{
    HOTFIX(OnCreate);
    moveTo.emplace(&owner(), [this] { OnEnd(); });
}

void FindPath::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    Vector2 start = owner().position();
    // An argument that isn't a point makes the actor's own position the goal.
    Vector2 target = fit<Vector2>(p).value_or(start);
    owner().model->SetAnimInteger("StateID", 20);
    auto route = routeOf(owner(), target, 1);
    moveTo->SetPoints(route.size() > 1 ? route : std::vector{start, target}); // to the very point
}

void FindPath::OnEnd()
{
    HOTFIX(OnEnd);
    mgr->Enter(StateType::Idle);
}

void FindPath::OnUpdate()
{
    HOTFIX(OnUpdate);
    moveTo->Update();
}

} // namespace TQ
