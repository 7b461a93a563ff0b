#pragma once
#include "engine/time/date_time.h"

#include <algorithm>

namespace DateTimeExtensions {

/// The moment as cron schedules take it: the device's own time, never before the calendar begins.
inline DateTime ToDateTimeOffset(DateTime dateTime)
{
    return std::max(dateTime, DateTime{});
}

} // namespace DateTimeExtensions
