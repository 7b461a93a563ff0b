/*
 * Gives the traps their own behaviour on top of TrapBase. GearTrap and StabTrap move on in
 * OnUpdate, MineTrap and SpiderTrap answer a hit in OnTrapDamage, and LauncherTrap runs a cycle in
 * its late update. StabTrap, SpiderTrap and LauncherTrap open and close the hit test through
 * isCheckNow.
 */
#include "battle/projectiles/traps.h"

#include "battle/actors/object_base.h"
#include "battle/actors/state_mgr.h"
#include "battle/fight_time.h"
#include "engine/draw/particle_system.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

void GearTrap::OnUpdate(float delta)
{
    HOTFIX(OnUpdate, delta);
    Vector2 end = isReverse ? -length : length, at = root->localPosition().xy();
    Vector2 way = end - at;
    float left = ::length(way);
    // At speed 5 a delta of 0.1 is a step of 0.5, a quarter of a way of 2. A step that would reach
    // the end lands on it, which also avoids a division by a way of 0.
    at = left <= speed * delta ? end : at + way * (speed * delta / left);
    if (distance(at, end) <= 0.1f)
        isReverse = !isReverse;
    root->setLocalPosition(at);
}

void StabTrap::OnUpdate(float delta)
{
    HOTFIX(OnUpdate, delta);
    bool isUp = state == State::Uping;
    isCheckNow = isUp;
    totalTime += delta;
    (isUp ? upAnim : downAnim).UpdateAnim(delta);
    if (totalTime < (isUp ? upTime : downTime))
        return;
    // isUp still holds the old state, so the animation reset below is the one that plays next.
    state = isUp ? State::Downing : State::Uping;
    totalTime = 0;
    (isUp ? downAnim : upAnim).Reset();
}

void MineTrap::OnTrapDamage(Ptr<ObjectBase> obj)
{
    HOTFIX(OnTrapDamage, obj);
    // The hit test stays on while the explosion lasts, so further hits do arrive; the flag lets
    // only the first one through.
    if (std::exchange(isEnd, true))
        return;
    TrapBase::OnTrapDamage(obj);
    if (activeGo)
        activeGo->setActive(true);
    FightTime::mgr()->Register(destroyTime, 1, [self = Ref(this)] {
        if (self) // the room may be gone
            self->object().destroy();
    });
}

void SpiderTrap::OnTrapDamage(Ptr<ObjectBase> obj)
{
    HOTFIX(OnTrapDamage, obj);
    // Stays off until hold has finished, or a new hold would start at the next hit.
    isCheckNow = false;
    obj->setPosition(transform().position().xy());
    Ref caught(obj);
    TrapBase::OnTrapDamage(obj);
    start(hold(caught));
}

static Routine until(float time)
{
    while (FightTime::time < time)
        co_await nextFrame;
}

static void show(const Ref<SceneObject>& effect, bool value)
{
    if (effect)
        effect->setActive(value);
}

Routine SpiderTrap::hold(Ref<ObjectBase> obj)
{
    float begin = FightTime::time;
    if (obj && !obj->isDeath())
        obj->stateMgr->Enter(StateType::Prison);
    show(beginEffect, true);
    // Both waits count from begin: with a beginTime of 1 and a time of 5 the loop effect shows for
    // 4 seconds.
    co_await until(begin + beginTime);
    show(loopEffect, true);
    show(beginEffect, false);
    co_await until(begin + time);
    show(loopEffect, false);
    show(endEffect, true);
    // Another state that the hero has entered since, such as death, is not overwritten.
    if (obj && obj->isIn(StateType::Prison))
        obj->stateMgr->Enter(StateType::Idle);
    co_await until(FightTime::time + nextTime);
    show(endEffect, false);
    isCheckNow = true;
}

void LauncherTrap::onStart()
{
    HOTFIX(onStart);
    for (auto particles : object().allInChildren<ParticleSystem>())
        particleSystems.emplace_back(particles);
    Reset();
}

void LauncherTrap::Reset()
{
    HOTFIX(Reset);
    isCheckNow = false;
    state = State::Playing;
    lastResetTime = FightTime::time;
    for (auto& particles : particleSystems)
        if (particles) {
            particles->stop();
            particles->play();
        }
}

void LauncherTrap::onLateUpdate()
{
    if (FightTime::isPause || state != State::Playing)
        return;
    float time = FightTime::time - lastResetTime;
    // With 4 and 6 it can hurt from second 4 until Reset turns that off at second 6. The end of
    // the loop is tested first, so a late frame past both times just starts again.
    if (time >= loopTime)
        Reset();
    else if (time >= damageTime)
        isCheckNow = true;
}

} // namespace TQ
