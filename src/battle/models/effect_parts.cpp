/*
 * Parts that act when their object is shown, updated or hidden. `ActiveAnim` steps through its
 * objects by frame time, while `DestroyOrDisableDelay` measures real time and so runs on when the
 * game's time stands. The two action parts call a function once and forget it.
 */
#include "battle/models/effect_parts.h"

#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "foundation/time/frame_timer.h"

using XTools::TimerMgrObj;

namespace TQ {

void ActiveAnim::onEnabled()
{
    HOTFIX(onEnabled);
    elapseTime = 0;
    index = 0;
    show();
}

void ActiveAnim::onUpdate()
{
    HOTFIX(onUpdate);
    elapseTime += Clock::deltaTime();
    // Moves on by one object at most in a frame, and drops the time that went beyond.
    if (elapseTime >= time) {
        elapseTime = 0;
        ++index;
    }
    // Also covers an empty list, where the index stays 0 and `show` has nothing to do.
    if (index >= gos.size())
        index = 0;
    show();
}

void ActiveAnim::show()
{
    for (size_t i = 0; i < gos.size(); ++i)
        gos[i]->setActive(i == index);
}

void DestroyOrDisableDelay::Limit(SceneObject& object, float seconds)
{
    HOTFIX_STATIC(Limit, object, seconds);
    // An object that brings its own limit keeps it, whatever `seconds` says.
    if (object.get<DestroyOrDisableDelay>())
        return;
    auto& limit = object.add<DestroyOrDisableDelay>();
    limit.time = seconds;
    limit.isAdded = true;
}

void DestroyOrDisableDelay::onEnabled()
{
    HOTFIX(onEnabled);
    enableTime = TimerMgrObj::realtimeSinceStartup();
}

void DestroyOrDisableDelay::onUpdate()
{
    HOTFIX(onUpdate);
    if (TimerMgrObj::realtimeSinceStartup() - enableTime < time)
        return;
    if (isDestroy)
        object().destroy();
    else
        object().setActive(false);
}

void DestroyOrDisableDelay::onDisabled()
{
    HOTFIX(onDisabled);
    if (isAdded)
        object().remove(*this);
}

void DisableAction::onDisabled()
{
    HOTFIX(onDisabled);
    // Taken out before the call, so the action can set a new one for the next time without losing
    // it.
    if (auto action = std::exchange(disableAction, nullptr))
        action(*this);
}

void EnableAction::onEnabled()
{
    HOTFIX(onEnabled);
    if (auto action = std::exchange(enableAction, nullptr))
        action(*this);
}

} // namespace TQ
