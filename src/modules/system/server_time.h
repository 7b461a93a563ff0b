#pragma once
#include "engine/calendar.h"
#include "foundation/utility/time.h"
#include "modules/system/system_module.h"

namespace TQ {

inline constexpr int64_t ticksPerMinute = 60 * calendar::ticksPerSecond;

/// From now on the server to one of its time stamps; negative once that has passed.
inline int64_t ticksUntil(int64_t timeStamp)
{
    return XTools::Utility::MsToDateTime(timeStamp).ticks -
           SystemModule::instance->currentServerTime().ticks;
}

} // namespace TQ
