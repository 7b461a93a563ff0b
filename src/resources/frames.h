#pragma once
#include "foundation/time/frame_timer.h"

namespace Tovu {

/// Runs the action once, in the next frame.
inline void runNextFrame(std::function<void()> action)
{
    XTools::TimerMgrObj::Instance()->AddUpdate(std::move(action));
}
/// Runs it in every frame from the next one on, while it answers true.
inline void runEachFrame(std::function<bool()> step)
{
    XTools::TimerMgrObj::Instance()->AddUpdate(std::move(step));
}

} // namespace Tovu
