/*
 * Turns held pointers into repeated calls. In LongPressEvent a press starts a routine that waits
 * for timeToTrigger, after which onUpdate() fires at intervals. Release, exit and disabling all go
 * through OnLongPressUp(), which cancels the wait and the repeats. isLongPressActive outlasts a
 * release so that the click after it can be swallowed. DowningUpdate needs no routine and compares
 * clock times instead.
 */
#include "ui/input/long_press.h"

#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"

namespace TQ::UI {

Routine LongPressEvent::waitForLongPress()
{
    co_await seconds(timeToTrigger);
    // Cleared before the listeners run, so that a release they cause doesn't stop the routine that
    // is calling them.
    waiting = 0;
    OnLongPressDown();
}

void LongPressEvent::OnLongPressDown()
{
    HOTFIX(OnLongPressDown);
    isLongPressActive = isHeld = true;
    onLongPressDown.fire();
    if (isHeld) // a listener may have disabled it
        OnAutomaticOn();
}

void LongPressEvent::OnLongPressUp()
{
    HOTFIX(OnLongPressUp);
    OnAutomaticOff();
    stop(std::exchange(waiting, 0));
    // Release and exit may both arrive, but the end of one long press is told once.
    if (std::exchange(isHeld, false))
        onLongPressUp.fire();
}

void LongPressEvent::OnAutomaticOn()
{
    HOTFIX(OnAutomaticOn);
    timer = 0;
    auto_ = true;
}

void LongPressEvent::OnAutomaticOff()
{
    HOTFIX(OnAutomaticOff);
    auto_ = false;
}

void LongPressEvent::onPointerDown(PointerEvent& event)
{
    HOTFIX(onPointerDown, event);
    isLongPressActive = isHeld; // no click may have come of the last one
    stop(waiting);              // of another finger
    waiting = start(waitForLongPress());
}

void LongPressEvent::onPointerUp(PointerEvent& event)
{
    HOTFIX(onPointerUp, event);
    OnLongPressUp();
}

void LongPressEvent::onPointerExit(PointerEvent& event)
{
    HOTFIX(onPointerExit, event);
    OnLongPressUp();
    isLongPressActive = false;
}

void LongPressEvent::onPointerClick(PointerEvent& event)
{
    HOTFIX(onPointerClick, event);
    if (!std::exchange(isLongPressActive, false))
        onClick.fire();
}

void LongPressEvent::onUpdate()
{
    HOTFIX(onUpdate);
    if (!auto_)
        return;
    timer += Clock::deltaTime();
    if (timer < intervalTime)
        return;
    // The remainder is kept: 0.13 seconds leave 0.03 towards the next call.
    timer -= intervalTime;
    onLongPress.fire();
}

void LongPressEvent::onDisabled()
{
    HOTFIX(onDisabled);
    // With isHeld cleared first, the call below cleans up without firing onLongPressUp.
    isLongPressActive = isHeld = false;
    OnLongPressUp();
}

void DowningUpdate::onPointerDown(PointerEvent& event)
{
    HOTFIX(onPointerDown, event);
    isDown = true;
    downTime = Clock::realtimeSinceStartup() + startTime;
}

void DowningUpdate::onPointerUp(PointerEvent& event)
{
    HOTFIX(onPointerUp, event);
    isDown = false;
}

void DowningUpdate::onUpdate()
{
    HOTFIX(onUpdate);
    float now = Clock::realtimeSinceStartup();
    if (!OnAction || !isDown || now <= downTime)
        return;
    // Counted from now, so a slow frame isn't followed by a burst of calls.
    downTime = now + delayTime;
    OnAction();
}

void DowningUpdate::onDisabled()
{
    HOTFIX(onDisabled);
    isDown = false; // it hears of no release
}

} // namespace TQ::UI
