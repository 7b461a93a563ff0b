/*
 * Sends a monster from one random point near it to the next. OnEnter picks the first goal, Move is
 * the base that OnUpdate runs first, and a new goal follows on arrival or when CheckStuck finds no
 * progress. Points are drawn around the present position, so the monster can drift away from where
 * it began.
 */
#include "battle/actors/patrol.h"

#include "battle/actors/monster.h"
#include "battle/fight_time.h"
#include "battle/models/anim_event.h"
#include "battle/models/model_base.h"
#include "battle/scene/terrain_load.h"
#include "config/records/combat/monster.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

// Defined here because the header only declares AEAgent, and a unique_ptr needs the full type to
// delete it.
Patrol::Patrol() = default;
Patrol::~Patrol() = default;

void Patrol::ResetPatrolPoints()
{
    HOTFIX(ResetPatrolPoints);
    curIndex = 0;
    patrolPoints.clear();
    for (int i = 0; i < 5; ++i) {
        // Each point starts out at a distance of ratio from the monster, before CheckPosition gets
        // it.
        Vector2 point = GetCirclePoint(1) * ratio + owner().position();
        TerrainLoad::currentTerran->CheckPosition(point);
        patrolPoints.push_back(point);
    }
}

Vector2 Patrol::GetCirclePoint(int32_t radius)
{
    HOTFIX_STATIC(GetCirclePoint, radius);
    return AngleToDir(float(chance::between(0, 360))) * float(radius);
}

Vector2 Patrol::NextPoint()
{
    HOTFIX(NextPoint);
    // On the first call the list is empty, so 1 >= 0 fills it and point 0 is returned. After a
    // reset by OnUpdate the index goes from 0 to 1, and point 1 is taken.
    if (++curIndex >= patrolPoints.size())
        ResetPatrolPoints();
    return patrolPoints[curIndex];
}

void Patrol::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    auto monster = cast<Monster>(&owner());
    auto ai = monster ? monster->aiConfig : nullptr;
    ratio = ai ? ai->patrolDis : 0;
    curPatrolPoint = NextPoint();
    if (ai && ai->isStealth) {
        // A stealthy monster stands still until its animation reports BeginStealth, and stops
        // again at EndStealth.
        isCanMove = false;
        owner().model->SetAnimInteger("StateID", 40);
        aeAgent = std::make_unique<AEAgent>(owner().model->animEvent.get());
        aeAgent->Subscribe(AnimEvent::BeginStealth, [this] { isCanMove = true; });
        aeAgent->Subscribe(AnimEvent::EndStealth, [this] { isCanMove = false; });
    } else {
        Move::OnEnter(p);
        owner().RotTo(curPatrolPoint);
    }
    last_position = owner().position();
    last_check_time = FightTime::time;
}

void Patrol::OnUpdate()
{
    HOTFIX(OnUpdate);
    Move::OnUpdate();
    if (!CanMove())
        return;
    if (FightTime::time - last_check_time >= 0.2f)
        CheckStuck();
    if (distance(curPatrolPoint, owner().position()) <= 0.1f) {
        ResetPatrolPoints();
        curPatrolPoint = NextPoint();
        owner().RotTo(curPatrolPoint);
    }
}

/// Turns back where nothing moves any more.
void Patrol::CheckStuck()
{
    HOTFIX(CheckStuck);
    Vector2 pos = owner().position();
    if (distance(last_position, pos) <= 0.1f) {
        // Mirrors the goal through the present position: stuck at (2, 0) on the way to (5, 0), it
        // now heads for (-1, 0).
        curPatrolPoint = pos + (pos - curPatrolPoint);
        ResetPatrolPoints();
    }
    // Runs whether stuck or not, so the monster is turned towards its goal again at each check.
    owner().RotTo(curPatrolPoint);
    last_position = pos;
    last_check_time = FightTime::time;
}

void Patrol::OnLeave()
{
    HOTFIX(OnLeave);
    if (aeAgent)
        aeAgent->Release();
}

} // namespace TQ
