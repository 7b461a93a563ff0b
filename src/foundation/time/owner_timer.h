#pragma once
#include "foundation/time/timer.h"

/// Timers that end with their owner: a member of one of these classes cancels what is pending when
/// it is released or destroyed. The timers themselves run in the manager given at construction.
namespace qTimer {

/// Any number of timers.
class SimpleTimer final : public ITimerMgr {
public:
    explicit SimpleTimer(Ptr<ITimerMgr> mgr) : mgr(mgr) {}
    SimpleTimer(const SimpleTimer&) = delete;
    ~SimpleTimer() { Release(); }

    int32_t Add(int64_t start, int64_t interval, int32_t num, CommonBase::Handler handler) override;
    const qTimer::GetTime& GetTime() const override { return mgr->GetTime(); }
    /// Already false while the last firing runs.
    bool has(int32_t timerid) const override { return Datas_.contains(timerid); }
    /// Also cancels a timer that another owner registered.
    bool Cancel(int32_t timerid) override;
    void CheckTimer() override {}
    void Release() override;

    Ref<ITimerMgr> mgr;

private:
    struct Data {
        int32_t id = 0;
        int32_t total; // firings left
    };
    std::unordered_map<int32_t, Shared<Data>> Datas_;
};

/// At most one timer: registering another cancels the one before.
class SingleTimer final : public Registration {
public:
    explicit SingleTimer(Ptr<ITimerMgr> mgr) : mgr(mgr) {}
    ~SingleTimer() { Release(); }

    int32_t Add(int64_t start, int64_t interval, int32_t num, CommonBase::Handler handler) override;
    bool isValid() const { return timerid && mgr && mgr->has(timerid); }
    void Release();

    Ref<ITimerMgr> mgr;
    int32_t timerid = 0;

private:
    const qTimer::GetTime& GetTime() const override { return mgr->GetTime(); }
};

/// The same with a shorter question.
class TimerHandler {
public:
    explicit TimerHandler(Ptr<ITimerMgr> timerMgr) : timer_(timerMgr) {}

    template <class... Args>
    int32_t Register(Args&&... args)
    {
        return timer_.Register(std::forward<Args>(args)...);
    }
    /// Stays true after the last firing, until `Cancel`.
    bool isVaild() const { return timer_.timerid != 0; }
    void Cancel() { timer_.Release(); }

private:
    SingleTimer timer_;
};

} // namespace qTimer
