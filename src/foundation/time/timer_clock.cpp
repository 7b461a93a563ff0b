#include "foundation/time/timer_clock.h"

#include "engine/numbers.h"

namespace CommonBase::Help {
namespace {

int32_t countBetween(DateTime dt, DateTime ct, DateTime first, int64_t period)
{
    if (ct < first)
        return 0;
    return (dt <= first) + saturate<int32_t>((ct.ticks - first.ticks) / period);
}

} // namespace

DateTime GetDayTime(DateTime nt, uint8_t hour, uint8_t minute, uint8_t second)
{
    auto date = calendar::fieldsOf(nt);
    return calendar::dateTime({date.year, date.month, date.day, hour, minute, second});
}

DateTime GetWeekTime(DateTime nt, uint8_t day, uint8_t hour, uint8_t minute, uint8_t second)
{
    int32_t days = day - calendar::fieldsOf(nt).weekday;
    return calendar::later(GetDayTime(nt, hour, minute, second), days * calendar::ticksPerDay);
}

DateTime GetMonthTime(DateTime nt, uint8_t day, uint8_t hour, uint8_t minute, uint8_t second)
{
    return GetMonthTime(nt, uint8_t(calendar::fieldsOf(nt).month), day, hour, minute, second);
}

DateTime GetMonthTime(DateTime nt, uint8_t month, uint8_t day, uint8_t hour, uint8_t minute,
                      uint8_t second)
{
    return calendar::dateTime({calendar::fieldsOf(nt).year, month, day, hour, minute, second});
}

DateTime GetNextMonthTime(DateTime nt, uint8_t day, uint8_t hour, uint8_t minute, uint8_t second)
{
    auto date = calendar::fieldsOf(nt);
    bool december = date.month == 12;
    return calendar::dateTime(
        {date.year + december, december ? 1 : date.month + 1, day, hour, minute, second});
}

int32_t GetTotalNumDay(DateTime dt, DateTime ct, uint8_t hour, uint8_t minute, uint8_t second)
{
    return countBetween(dt, ct, GetDayTime(dt, hour, minute, second), calendar::ticksPerDay);
}

int32_t GetTotalNumWeek(DateTime dt, DateTime ct, uint8_t day, uint8_t hour, uint8_t minute,
                        uint8_t second)
{
    return countBetween(dt, ct, GetWeekTime(dt, day, hour, minute, second),
                        7 * calendar::ticksPerDay);
}

int32_t GetTotalNumMonth(DateTime dt, DateTime ct, uint8_t day, uint8_t hour, uint8_t minute,
                         uint8_t second)
{
    DateTime next = GetMonthTime(dt, day, hour, minute, second);
    if (ct < next)
        return 0;
    int32_t count = dt <= next;
    while ((next = GetNextMonthTime(next, day, hour, minute, second)) <= ct)
        ++count;
    return count;
}

} // namespace CommonBase::Help

namespace qTimer {

namespace Help = CommonBase::Help;

int64_t GetTime::GetDayTime(uint8_t hour, uint8_t minute, uint8_t second) const
{
    return Help::GetDayTime(calendar::now(), hour, minute, second).ticks;
}

int64_t GetTime::GetWeekTime(uint8_t day, uint8_t hour, uint8_t minute, uint8_t second) const
{
    return Help::GetWeekTime(calendar::now(), day, hour, minute, second).ticks;
}

int64_t GetTime::GetMonthTime(uint8_t day, uint8_t hour, uint8_t minute, uint8_t second) const
{
    return Help::GetMonthTime(calendar::now(), day, hour, minute, second).ticks;
}

int64_t GetTime::GetMonthTime(uint8_t month, uint8_t day, uint8_t hour, uint8_t minute,
                              uint8_t second) const
{
    return Help::GetMonthTime(calendar::now(), month, day, hour, minute, second).ticks;
}

int64_t GetTime::GetNextMonthTime(uint8_t day, uint8_t hour, uint8_t minute, uint8_t second) const
{
    return Help::GetNextMonthTime(calendar::now(), day, hour, minute, second).ticks;
}

} // namespace qTimer
