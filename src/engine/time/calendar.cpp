/*
 * Tells the current time and converts between ticks and calendar fields. The functions that ask
 * for the time or the zone first look for a clock set by hand and otherwise ask the device.
 * `later` does the shifting and keeps results within the calendar's range. `localEpoch` remembers
 * its first answer until `set` or `reset` clears it.
 */
#include "engine/time/calendar.h"

#include "engine/time/clock.h"

#include <ctime>

namespace calendar {
namespace {

using std::chrono::days;
using std::chrono::sys_days;

constexpr int64_t hundredNanoseconds(std::chrono::system_clock::duration duration)
{
    return std::chrono::duration_cast<std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>>(
               duration)
        .count();
}

// The wall showed `local` when Clock::realTime() stood at `since`; the present time is `local`
// plus what has passed. Both offsets are in ticks.
struct SetClock {
    DateTime local;
    int64_t baseOffset, daylightSaving;
    double since;
};

std::mutex mutex;
std::optional<SetClock> byHand;
// Atomic, so that `localEpoch` can read it without the mutex.
std::atomic<int64_t> firstEpoch = 0; // 0: nobody has asked yet

std::optional<SetClock> setClock()
{
    // Hands out a copy, so callers calculate without holding the lock.
    std::lock_guard lock(mutex);
    return byHand;
}

std::tm localTime(std::time_t time)
{
    std::tm fields{};
    localtime_r(&time, &fields);
    return fields;
}

DateTime deviceUtc()
{
    return {unixEpoch + hundredNanoseconds(std::chrono::system_clock::now().time_since_epoch())};
}

std::time_t secondsOf(DateTime utc)
{
    return (utc.ticks - unixEpoch) / ticksPerSecond;
}

} // namespace

DateTime now()
{
    // Seconds since the clock was set become ticks: 1.5 s moves it on by 15'000'000.
    if (auto clock = setClock())
        return later(clock->local, int64_t((Clock::realTime() - clock->since) * ticksPerSecond));
    DateTime utc = deviceUtc();
    // `tm_gmtoff` is in seconds and includes daylight saving at that moment.
    return later(utc, localTime(secondsOf(utc)).tm_gmtoff * ticksPerSecond);
}

DateTime utcNow()
{
    // A clock set to 12:00 with one hour of base offset and one of daylight saving gives 10:00.
    if (auto clock = setClock())
        return later(now(), -clock->baseOffset - clock->daylightSaving);
    return deviceUtc();
}

int64_t baseOffset()
{
    if (auto clock = setClock())
        return clock->baseOffset;
    std::time_t time = secondsOf(deviceUtc());
    std::tm fields = localTime(time);
    // During daylight saving, looks ahead in steps of 30 days, up to 360, for a moment without it
    // and takes the offset from there. If none is found, the last one looked at counts.
    for (int month = 1; month <= 12 && fields.tm_isdst > 0; ++month)
        fields = localTime(time + month * 30 * 86'400);
    return fields.tm_gmtoff * ticksPerSecond;
}

int64_t localEpoch()
{
    int64_t epoch = firstEpoch;
    if (!epoch)
        firstEpoch = epoch = unixEpoch + baseOffset();
    return epoch;
}

Fields fieldsOf(DateTime moment)
{
    int64_t ticks = std::clamp<int64_t>(moment.ticks, 0, latest.ticks);
    // Ticks count days from 0001-01-01 and `sys_days` from 1970-01-01, which is day 719162 of the
    // former.
    sys_days day{days(ticks / ticksPerDay - unixEpoch / ticksPerDay)};
    std::chrono::year_month_day date(day);
    int64_t seconds = ticks % ticksPerDay / ticksPerSecond;
    // `iso_encoding` gives 7 for Sunday, where chrono's own count has 0. The day of the year is
    // the distance from 1 January plus one.
    return {int32_t(date.year()),
            int32_t(unsigned(date.month())),
            int32_t(unsigned(date.day())),
            int32_t(seconds / 3600),
            int32_t(seconds / 60 % 60),
            int32_t(seconds % 60),
            int32_t(ticks % ticksPerSecond),
            int32_t(std::chrono::weekday(day).iso_encoding()),
            int32_t((day - sys_days(date.year() / 1 / 1)).count()) + 1};
}

DateTime dateTime(const Fields& f)
{
    // The month is checked before `daysInMonth` is asked, so that gets only 1 to 12. `weekday` and
    // `dayOfYear` are not looked at.
    bool valid = f.year >= 1 && f.year <= 9999 && f.month >= 1 && f.month <= 12 && f.day >= 1 &&
                 f.day <= daysInMonth(f.year, f.month) && f.hour >= 0 && f.hour < 24 &&
                 f.minute >= 0 && f.minute < 60 && f.second >= 0 && f.second < 60 &&
                 f.fraction >= 0 && f.fraction < ticksPerSecond;
    if (!valid)
        throw std::out_of_range("no such date or time");
    sys_days day(std::chrono::year(f.year) / f.month / f.day);
    int64_t seconds = f.hour * 3600 + f.minute * 60 + f.second;
    return {unixEpoch + day.time_since_epoch().count() * ticksPerDay + seconds * ticksPerSecond +
            f.fraction};
}

int32_t daysInMonth(int32_t year, int32_t month)
{
    auto last = std::chrono::year(year) / std::chrono::month(unsigned(month)) / std::chrono::last;
    return int32_t(unsigned(last.day()));
}

DateTime later(DateTime moment, int64_t ticks)
{
    // Compares with the room left on either side before adding, so even the largest shift can't
    // overflow the sum.
    int64_t from = std::clamp<int64_t>(moment.ticks, 0, latest.ticks);
    if (ticks > latest.ticks - from)
        return latest;
    return {std::max<int64_t>(ticks < -from ? 0 : from + ticks, 0)};
}

void set(DateTime local, int64_t baseOffset, int64_t daylightSaving)
{
    std::lock_guard lock(mutex);
    byHand = {local, baseOffset, daylightSaving, Clock::realTime()};
    // The next `localEpoch` must follow the new zone, not the one remembered.
    firstEpoch = 0;
}

void reset()
{
    std::lock_guard lock(mutex);
    byHand.reset();
    firstEpoch = 0;
}

} // namespace calendar
