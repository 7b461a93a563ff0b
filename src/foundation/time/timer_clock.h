#pragma once
#include "engine/time/calendar.h"

#include <functional>

/// Moments of the day, the week (Monday to Sunday, 1 to 7) and the month. A date or time that does
/// not exist throws std::out_of_range.
namespace CommonBase::Help {

DateTime GetDayTime(DateTime nt, uint8_t hour, uint8_t minute, uint8_t second);
DateTime GetWeekTime(DateTime nt, uint8_t day, uint8_t hour, uint8_t minute, uint8_t second);
DateTime GetMonthTime(DateTime nt, uint8_t day, uint8_t hour, uint8_t minute, uint8_t second);
DateTime GetMonthTime(DateTime nt, uint8_t month, uint8_t day, uint8_t hour, uint8_t minute,
                      uint8_t second);
DateTime GetNextMonthTime(DateTime nt, uint8_t day, uint8_t hour, uint8_t minute, uint8_t second);

/// How many such moments lie between the two, both ends included.
int32_t GetTotalNumDay(DateTime dt, DateTime ct, uint8_t hour, uint8_t minute, uint8_t second);
int32_t GetTotalNumWeek(DateTime dt, DateTime ct, uint8_t day, uint8_t hour, uint8_t minute,
                        uint8_t second);
int32_t GetTotalNumMonth(DateTime dt, DateTime ct, uint8_t day, uint8_t hour, uint8_t minute,
                         uint8_t second);

template <class T>
void Swap(T& t1, T& t2)
{
    std::swap(t1, t2);
}

} // namespace CommonBase::Help

namespace qTimer {

/// A clock in ticks of 100 ns. Its calendar moments follow the device's date, whatever it shows.
class GetTime {
public:
    explicit GetTime(std::function<int64_t()> gettime = {}) : gettime(std::move(gettime)) {}
    virtual ~GetTime() = default;

    DateTime TicksToDateTime(int64_t ticks) const { return {ticks}; }
    int64_t GetCurrentTime() const { return gettime(); }
    int64_t GetDayTime(uint8_t hour, uint8_t minute, uint8_t second) const;
    int64_t GetWeekTime(uint8_t day, uint8_t hour, uint8_t minute, uint8_t second) const;
    int64_t GetMonthTime(uint8_t day, uint8_t hour, uint8_t minute, uint8_t second) const;
    int64_t GetMonthTime(uint8_t month, uint8_t day, uint8_t hour, uint8_t minute,
                         uint8_t second) const;
    int64_t GetNextMonthTime(uint8_t day, uint8_t hour, uint8_t minute, uint8_t second) const;

    std::function<int64_t()> gettime;
};

/// The device's local date and time.
class DefalutGetTime : public GetTime {
public:
    DefalutGetTime() : GetTime(GetNowTime) {}
    static int64_t GetNowTime() { return calendar::now().ticks; }
};

} // namespace qTimer
