#pragma once
#include "engine/time/date_time.h"

/// The device's calendar. A DateTime is what a clock on the wall shows, daylight saving included.
namespace calendar {

inline constexpr int64_t ticksPerSecond = 10'000'000;
inline constexpr int64_t ticksPerDay = 86'400 * ticksPerSecond;
inline constexpr int64_t unixEpoch = 621'355'968'000'000'000; // 1970-01-01 in ticks
inline constexpr DateTime latest{3'155'378'975'999'999'999};  // the last tick of the year 9999

struct Fields {
    int32_t year = 1, month = 1, day = 1;
    int32_t hour = 0, minute = 0, second = 0;
    int32_t fraction = 0;  // ticks
    int32_t weekday = 1;   // 1 Monday to 7 Sunday; only read
    int32_t dayOfYear = 1; // only read
};

DateTime now();
DateTime utcNow();
/// The zone's offset from UTC in ticks, without daylight saving. Time stamps of servers and stored
/// texts count by it: never mix it with what `now` shows.
int64_t baseOffset();
/// 1970 in UTC as a clock with that offset shows it. It stays as it was at the first call, so that
/// all dates of a run agree although the zone may change meanwhile.
int64_t localEpoch();

/// Ticks outside of the years 1 to 9999 count as the first or the last one.
Fields fieldsOf(DateTime moment);
/// Throws std::out_of_range if there is no such date or time.
DateTime dateTime(const Fields& fields);
int32_t daysInMonth(int32_t year, int32_t month);
/// Stays within the years 1 to 9999.
DateTime later(DateTime moment, int64_t ticks);

/// Tests set the clock on the wall and its zone; it goes on with Clock::realTime().
void set(DateTime local, int64_t baseOffset = 0, int64_t daylightSaving = 0);
void reset();

} // namespace calendar
