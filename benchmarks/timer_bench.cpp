/*
 * Measures a frame of TimerMgr with 10,000 timers, 100 of them due, once with timers that repeat
 * and once with timers that register again from their callback. Both run through Frames, which
 * holds the clock, the manager and the count.
 */
#include "foundation/time/timer.h"

#include "versus.h"

namespace {

constexpr int timers = 10'000, duePerFrame = 100;

/// A clock that moves by one interval of 100 timers in each frame.
struct Frames {
    int64_t now = 1;
    qTimer::TimerMgr mgr{std::make_shared<qTimer::GetTime>([this] { return now; })};
    int64_t fired = 0;

    // The period is 0.01 * 10,000 / 100 = 1 second, or 100 frames.
    static constexpr float frame = 0.01f, period = frame * timers / duePerFrame;

    template <class Start>
    void run(benchmark::State& state, Start start)
    {
        // First times run from 0.01 to 1 second, with 100 timers on each.
        for (int i = 0; i < timers; ++i)
            start(frame * (i % duePerFrame + 1));
        for (auto _ : state) {
            now += int64_t(frame * 10'000'000);
            mgr.CheckTimer();
        }
        // Rounding may move a timer to the next frame, so 500 frames may miss 50,000 by 500.
        if (std::abs(fired - state.iterations() * duePerFrame) > state.iterations())
            state.SkipWithError("not 100 timers a frame");
    }
};

void repeating(benchmark::State& state)
{
    Frames frames;
    frames.run(state, [&](float first) {
        frames.mgr.Register(first, frames.period, qTimer::TimerMgr::forever,
                            [&frames] { ++frames.fired; });
    });
}

void again(Frames& frames, float after)
{
    // Registered for one call, hence the new registration inside.
    frames.mgr.Register(after, 1, [&frames] {
        ++frames.fired;
        again(frames, frames.period);
    });
}

void registeringAnew(benchmark::State& state)
{
    Frames frames;
    frames.run(state, [&](float first) { again(frames, first); });
}

bool repeats = versus("10,000 timers, 100 due and repeating", repeating, nullptr, below(30'000));
bool anew =
    versus("10,000 timers, 100 due and registered anew", registeringAnew, nullptr, below(30'000));

} // namespace
