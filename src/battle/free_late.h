#pragma once
#include "foundation/time/frame_timer.h"

namespace TQ {

/// Lets go of what may still be running: its memory goes at the end of a frame.
inline void freeLate(std::shared_ptr<const void> thing)
{
    if (auto timer = XTools::TimerMgrObj::Instance())
        timer->AddLateUpdate([thing = std::move(thing)] {});
}

} // namespace TQ
