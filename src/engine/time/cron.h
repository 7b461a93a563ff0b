#pragma once
#include "engine/time/date_time.h"

#include <optional>
#include <string_view>

/// The first moment strictly after a local time that fits "0 30 5 ? * MON-FRI": second, minute,
/// hour, day of the month, month, weekday (1 or SUN to 7 or SAT) and, if given, the year.
/// None if it never comes again. Throws std::invalid_argument if the text is no such schedule.
std::optional<DateTime> nextCronTime(std::string_view schedule, DateTime after);
