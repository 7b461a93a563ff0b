#pragma once
#include "config/lang.h"
#include "engine/time/calendar.h"
#include "panels/screen.h"

#include <algorithm>

namespace TQ::UI {

/// A span as countdowns show it; all zero once it is over:
///
///     text->setText(TimeLeft(ticksUntil(end)).in("{0:D2}:{1:D2}:{2:D2}后免费"));
struct TimeLeft {
    explicit TimeLeft(int64_t ticks) : isOver(ticks <= 0)
    {
        int64_t all = std::max<int64_t>(ticks, 0) / calendar::ticksPerSecond;
        days = all / 86'400;
        hours = all / 3600 % 24;
        minutes = all / 60 % 60;
        seconds = all % 60;
    }

    /// Hours, minutes and seconds in a text, which is translated here.
    std::string in(std::string_view format) const
    {
        return Lang::To(format, hours, minutes, seconds);
    }

    bool isOver;
    int64_t days, hours, minutes, seconds;
};

/// Shows each second what is left then.
inline Routine showTimeLeft(Ref<Text> clock, std::string_view format,
                            std::function<int64_t()> ticks)
{
    return repeated(1, [clock, format = std::string(format), ticks = std::move(ticks)] {
        clock->setText(TimeLeft(ticks()).in(format));
        return true;
    });
}

} // namespace TQ::UI
