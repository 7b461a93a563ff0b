#pragma once
#include "engine/time/calendar.h"

#include <algorithm>

namespace TQ::UI {

/// A span as countdowns show it; all zero once it is over:
///
///     TimeLeft left(ticksUntil(end));
struct TimeLeft {
    explicit TimeLeft(int64_t ticks) : isOver(ticks <= 0)
    {
        int64_t all = std::max<int64_t>(ticks, 0) / calendar::ticksPerSecond;
        days = all / 86'400;
        hours = all / 3600 % 24;
        minutes = all / 60 % 60;
        seconds = all % 60;
    }

    bool isOver;
    int64_t days, hours, minutes, seconds;
};

} // namespace TQ::UI
