/*
 * Counts overlapping waits: the first Show() activates root at once and show after WaitTime, and
 * the Hide() that brings the count to 0 ends both. Lift() and Lower() suspend root meanwhile
 * without touching the count.
 */
#include "ui/feedback/waiting.h"

#include "app/app.h"
#include "engine/reflection/hotfix.h"

namespace TQ::UI {

void Waiting::Init()
{
    HOTFIX(Init);
    count = timerid = 0;
    root->setActive(false);
    show->setActive(false);
}

void Waiting::Show()
{
    HOTFIX(Show);
    if (count++ != 0)
        return;
    root->setActive(lifts == 0);
    show->setActive(false);
    if (timerid == 0)
        timerid =
            App::my->mainTimer.Register(WaitTime, 1, [self = Ref(this)] { self->TimerAction(); });
}

void Waiting::TimerAction()
{
    HOTFIX(TimerAction);
    show->setActive(true);
    // Zero means that no timer is pending, so Hide() has nothing to cancel.
    timerid = 0;
}

void Waiting::Lift()
{
    HOTFIX(Lift);
    ++lifts;
    root->setActive(false);
}

void Waiting::Lower()
{
    HOTFIX(Lower);
    --lifts;
    // Returns only when the last lift is gone and someone still waits.
    root->setActive(lifts == 0 && count > 0);
}

void Waiting::Hide()
{
    HOTFIX(Hide);
    if (--count < 0)
        return Log::Error("Waiting count:{0}", count);
    if (count > 0)
        return;
    if (timerid != 0)
        App::my->mainTimer.Cancel(std::exchange(timerid, 0));
    root->setActive(false);
    show->setActive(false);
}

} // namespace TQ::UI
