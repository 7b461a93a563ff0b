/*
 * Converts server time stamps to calendar dates and back, and writes durations as clock text. Both
 * conversions to a date go through sinceEpoch, which limits the count before it multiplies;
 * MsToWallClock takes the date of MsToDateTime and adds the daylight saving on top.
 */
#include "foundation/utility/time.h"

#include "engine/text/text.h"
#include "engine/time/calendar.h"

#include <ctime>

namespace XTools::Utility {
namespace {

DateTime sinceEpoch(int64_t count, int64_t ticks)
{
    // Dividing by the unit first keeps the product below within int64_t, whatever count comes in.
    int64_t most = calendar::latest.ticks / ticks; // further away the calendar ends anyway
    return calendar::later({calendar::localEpoch()}, std::clamp(count, -most, most) * ticks);
}

} // namespace

DateTime MsToDateTime(int64_t millisecond)
{
    return sinceEpoch(millisecond, calendar::ticksPerSecond / 1000);
}

DateTime SecToDateTimenpc(int64_t second)
{
    return sinceEpoch(second, calendar::ticksPerSecond);
}

int64_t ToTimeStamp(DateTime time)
{
    return (time.ticks - calendar::unixEpoch - calendar::baseOffset()) /
           (calendar::ticksPerSecond / 1000);
}

DateTime MsToWallClock(int64_t millisecond)
{
    std::time_t seconds = millisecond / 1000;
    std::tm fields{};
    localtime_r(&seconds, &fields);
    // tm_gmtoff is the whole offset from UTC in seconds, so an offset of 7200 s over a base of
    // 3600 s leaves 3600 s, in ticks.
    int64_t daylightSaving = fields.tm_gmtoff * calendar::ticksPerSecond - calendar::baseOffset();
    return calendar::later(MsToDateTime(millisecond), daylightSaving);
}

std::string TimeToText(int64_t time, bool showMiniute)
{
    if (time < 60 && showMiniute)
        return filled("00:{0:00}", time);
    if (time < 60)
        return filled("{0}", time);
    if (time < 3600)
        return filled("{0:00}:{1:00}", time / 60, time % 60);
    return filled("{0:00}:{1:00}:{2:00}", time / 3600, time % 3600 / 60, time % 60);
}

std::string TimeToHHmmText(int64_t time)
{
    return filled("{0:00}:{1:00}", time / 3600, time % 3600 / 60);
}

} // namespace XTools::Utility
