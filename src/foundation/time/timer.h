#pragma once
#include "engine/scene/ref.h"
#include "foundation/events/callback.h"
#include "foundation/time/timer_clock.h"

#include <map>
#include <unordered_map>
#include <vector>

namespace qTimer {

/// How timers are registered, wherever they end up. Each answers the timer's id, or 0 for none.
///
///     timer.Register(1.0f, 3, [panel = Ref(this)] { panel->Hide(true); }); // never a bare this
///     timer.Register(0.5f, 2.0f, forever, &Panel::blink, Ref(panel), true);
///
/// `num` counts the firings; 0 and less fire once. Arguments behind the callback are stored.
class Registration {
public:
    static constexpr int32_t forever = 2'147'483'647;

    template <class F, class... Args>
    requires std::invocable<F&, Args&...> int32_t Register(float intervalTime, int32_t num, F fun,
                                                           Args... args)
    {
        return after(intervalTime, intervalTime, num, {std::move(fun), std::move(args)...});
    }
    template <class F, class... Args>
    requires std::invocable<F&, Args&...> int32_t Register(float firstTime, float intervalTime,
                                                           int32_t num, F fun, Args... args)
    {
        return after(firstTime, intervalTime, num, {std::move(fun), std::move(args)...});
    }

    // At a time of the device's clock, weekdays from 1 for Monday. What does not exist, such as a
    // 31st of June, throws std::out_of_range.
    int32_t RegisterDay(uint8_t hour, uint8_t minute, uint8_t second, int32_t num,
                        std::function<void()> fun);
    int32_t RegisterWeek(uint8_t day, uint8_t hour, uint8_t minute, uint8_t second, int32_t num,
                         std::function<void()> fun);
    int32_t RegisterMonth(uint8_t day, uint8_t hour, uint8_t minute, uint8_t second,
                          std::function<void()> fun);
    int32_t RegisterMonth(uint8_t month, uint8_t day, uint8_t hour, uint8_t minute, uint8_t second,
                          std::function<void()> fun);

    /// First at the tick `start`, or one `loop` later if that is past.
    int32_t RegisterAt(int64_t start, int64_t loop, int32_t num, std::function<void()> fun);
    /// What every registration comes down to: first due exactly at the tick `start`.
    virtual int32_t Add(int64_t start, int64_t interval, int32_t num,
                        CommonBase::Handler handler) = 0;

protected:
    ~Registration() = default;
    virtual const qTimer::GetTime& GetTime() const = 0;

private:
    int32_t after(float first, float interval, int32_t num, CommonBase::Handler handler);
};

/// Registers, cancels and checks timers.
class ITimerMgr : public Registration, public Referable {
public:
    virtual ~ITimerMgr() = default;

    const qTimer::GetTime& GetTime() const override = 0;
    virtual bool has(int32_t tiemrid) const = 0;
    /// False if it was not pending.
    virtual bool Cancel(int32_t timerid) = 0;
    /// Fires what is due.
    virtual void CheckTimer() = 0;
    /// Cancels every timer; ids go on counting.
    virtual void Release() = 0;
};

/// The timers of one clock. They run inside `CheckTimer`, in the order in which they are due; the
/// next time of a repeating one counts from the check that fired it, so lateness is not made up.
/// A callback may do anything: cancel any timer, its own included, release or destroy the manager.
class TimerMgr final : public ITimerMgr {
public:
    /// The device's clock unless another one is given.
    explicit TimerMgr(Shared<qTimer::GetTime> clock = nullptr);
    TimerMgr(const TimerMgr&) = delete; // its timers know their places in it
    ~TimerMgr() { Release(); }

    int32_t Add(int64_t start, int64_t interval, int32_t num, CommonBase::Handler handler) override;
    const qTimer::GetTime& GetTime() const override { return *getTime_; }
    void SetGetTime(Shared<qTimer::GetTime> clock) { getTime_ = std::move(clock); }
    bool has(int32_t tiemrid) const override { return timerMap_.contains(tiemrid); }
    bool Cancel(int32_t timerid) override;
    void CheckTimer() override;
    void Release() override;

private:
    struct TimerData;
    using Timer = Shared<TimerData>;
    using TimerList = std::multimap<int64_t, Timer>;
    struct TimerData {
        int32_t id;
        int32_t num;
        int64_t intervalTime;
        CommonBase::Handler handler;
        TimerList::iterator place = {};
        bool isListed = false; // not while it runs
        bool bCannel = false;
    };

    void run(const Timer& timer, int64_t currentTime);

    Shared<qTimer::GetTime> getTime_;
    uint32_t timerid_ = 0;
    TimerList timerList_; // by due time
    std::unordered_map<int32_t, Timer> timerMap_;
};

} // namespace qTimer
