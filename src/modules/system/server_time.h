#pragma once
#include "engine/time/calendar.h"
#include "foundation/utility/time.h"
#include "modules/system/system_module.h"

namespace TQ {

inline constexpr int64_t ticksPerMinute = 60 * calendar::ticksPerSecond;

/// Now, as the server writes its times.
inline int64_t serverTimeStamp()
{
    return XTools::Utility::ToTimeStamp(SystemModule::instance->currentServerTime());
}

/// By the server's clock; negative once that time has passed.
inline int64_t ticksUntil(DateTime time)
{
    return time.ticks - SystemModule::instance->currentServerTime().ticks;
}

inline int64_t ticksUntil(int64_t timeStamp)
{
    return ticksUntil(XTools::Utility::MsToDateTime(timeStamp));
}

} // namespace TQ
