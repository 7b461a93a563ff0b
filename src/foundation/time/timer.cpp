#include "foundation/time/timer.h"

#include "engine/numbers.h"
#include "foundation/log/log.h"

namespace qTimer {
namespace {

constexpr float ticksPerSecond = 10'000'000;

/// In single precision, as the servers count: 0.7 s are 7,000,000 ticks.
int64_t toTicks(float seconds)
{
    return saturate<int64_t>(seconds * ticksPerSecond);
}

} // namespace

int32_t Registration::after(float first, float interval, int32_t num, CommonBase::Handler handler)
{
    DateTime now{GetTime().GetCurrentTime()};
    return Add(calendar::later(now, toTicks(first)).ticks, toTicks(interval), num,
               std::move(handler));
}

int32_t Registration::RegisterAt(int64_t start, int64_t loop, int32_t num,
                                 std::function<void()> fun)
{
    if (GetTime().GetCurrentTime() >= start)
        start = calendar::later({start}, loop).ticks;
    return Add(start, loop, num, CommonBase::Handler(std::move(fun)));
}

int32_t Registration::RegisterDay(uint8_t hour, uint8_t minute, uint8_t second, int32_t num,
                                  std::function<void()> fun)
{
    return RegisterAt(GetTime().GetDayTime(hour, minute, second), calendar::ticksPerDay, num,
                      std::move(fun));
}

int32_t Registration::RegisterWeek(uint8_t day, uint8_t hour, uint8_t minute, uint8_t second,
                                   int32_t num, std::function<void()> fun)
{
    return RegisterAt(GetTime().GetWeekTime(day, hour, minute, second), 7 * calendar::ticksPerDay,
                      num, std::move(fun));
}

int32_t Registration::RegisterMonth(uint8_t day, uint8_t hour, uint8_t minute, uint8_t second,
                                    std::function<void()> fun)
{
    int64_t start = GetTime().GetMonthTime(day, hour, minute, second);
    if (GetTime().GetCurrentTime() >= start)
        start = GetTime().GetNextMonthTime(day, hour, minute, second);
    return Add(start, 0, 1, CommonBase::Handler(std::move(fun)));
}

int32_t Registration::RegisterMonth(uint8_t month, uint8_t day, uint8_t hour, uint8_t minute,
                                    uint8_t second, std::function<void()> fun)
{
    return Add(GetTime().GetMonthTime(month, day, hour, minute, second), 0, 1,
               CommonBase::Handler(std::move(fun)));
}

TimerMgr::TimerMgr(Shared<qTimer::GetTime> clock)
    : getTime_(clock ? std::move(clock) : std::make_shared<DefalutGetTime>())
{
}

int32_t TimerMgr::Add(int64_t start, int64_t interval, int32_t num, CommonBase::Handler handler)
{
    if (!handler)
        return 0;
    auto timer =
        std::make_shared<TimerData>(int32_t(++timerid_), num, interval, std::move(handler));
    if (!timerMap_.emplace(timer->id, timer).second)
        Log::Error("timerid:{0} repeat!", timer->id);
    timer->place = timerList_.emplace(start, timer);
    timer->isListed = true;
    return timer->id;
}

bool TimerMgr::Cancel(int32_t timerid)
{
    auto found = timerMap_.extract(timerid);
    if (!found)
        return false;
    auto& timer = found.mapped(); // a running callback is freed when it has returned
    timer->bCannel = true;
    if (std::exchange(timer->isListed, false))
        timerList_.erase(timer->place);
    return true;
}

void TimerMgr::Release()
{
    auto timers = std::exchange(timerMap_, {});
    auto list = std::exchange(timerList_, {});
    for (auto& [id, timer] : timers)
        timer->bCannel = true;
    for (auto& [time, timer] : list)
        timer->isListed = false;
}

void TimerMgr::CheckTimer()
{
    if (timerList_.empty())
        return;
    int64_t currentTime = getTime_->GetCurrentTime();
    std::vector<Timer> checkList;
    for (auto& [time, timer] : timerList_) {
        if (time > currentTime)
            break;
        checkList.push_back(timer);
    }
    for (auto& timer : checkList) // a callback may have cancelled it, or have checked by itself
        if (timer->isListed && timer->place->first <= currentTime)
            run(timer, currentTime);
}

void TimerMgr::run(const Timer& timer, int64_t currentTime)
{
    auto place = timerList_.extract(timer->place);
    timer->isListed = false;
    bool again = timer->num > 1;
    timer->num -= again;
    timer->handler.OnCall();
    if (timer->bCannel) // then the manager itself may be gone
        return;
    if (!again) {
        timerMap_.erase(timer->id);
        return;
    }
    place.key() = calendar::later({currentTime}, timer->intervalTime).ticks;
    timer->place = timerList_.insert(std::move(place));
    timer->isListed = true;
}

} // namespace qTimer
