/*
 * Pushes an actor at constant speed until its time is up or something blocks it, then returns it
 * to Idle.
 */
#include "battle/actors/repel.h"

#include "battle/actors/object_mono.h"
#include "battle/fight_time.h"
#include "engine/physics/casts.h"
#include "engine/reflection/adapt.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

void Repel::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    // An argument that doesn't fit gives a time of 0, which ends the state at the first update.
    data = fit<Data>(p).value_or(Data{{}, 0, 0});
    currentTime = 0;
}

void Repel::OnUpdate()
{
    HOTFIX(OnUpdate);
    // Trims the last frame so the distance isn't exceeded: with 0.48 of 0.5 seconds gone, a frame
    // of 0.03 counts as 0.02.
    float dt = std::min(FightTime::deltaTime, data.time - currentTime);
    currentTime += dt;
    // The check for a time of 0 must stay first, as it guards the division.
    if (data.time <= 0 || !UpdateTime(data.dir, data.distance / data.time, dt) ||
        currentTime >= data.time)
        mgr->Enter(StateType::Idle);
}

/// False if there is more than other actors in the way.
bool Repel::UpdateTime(Vector2 dir, float speed, float dt)
{
    HOTFIX(UpdateTime, dir, speed, dt);
    Vector2 pos = owner().position();
    Vector2 step = dir * (speed * dt);
    constexpr int32_t allLayers = -1; // traps stop it, too
    static std::vector<RayHit> hits;
    castRay({pos, step}, length(step), hits, allLayers);
    if (hits.empty())
        castRay({{pos, 100}, {0, 0, -1}}, INFINITY, hits, allLayers);
    for (auto& hit : hits)
        if (!hit.collider->object().inParents<ObjectMono>())
            return false;
    owner().setPosition(pos + step);
    return true;
}

} // namespace TQ
