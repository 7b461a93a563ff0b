/*
 * Times one event with a whole number fired to eight subscribers, against the same in
 * Boost.Signals2; both sides subscribe before the loop starts.
 */
#include "foundation/events/event.h"

#include "versus.h"

#include <boost/signals2.hpp>

namespace {

constexpr int subscribers = 8;

void ours(benchmark::State& state)
{
    CommonBase::Event event;
    int64_t sum = 0;
    for (int i = 0; i < subscribers; ++i)
        event.Subscribe([&sum](int32_t value) { sum += value; });
    for (auto _ : state)
        event.fireEvent(1);
    // Keeps the sum in use, so that the compiler can't drop the additions.
    benchmark::DoNotOptimize(sum);
}

void signals(benchmark::State& state)
{
    boost::signals2::signal<void(int32_t)> signal;
    int64_t sum = 0;
    for (int i = 0; i < subscribers; ++i)
        signal.connect([&sum](int32_t value) { sum += value; });
    for (auto _ : state)
        signal(1);
    benchmark::DoNotOptimize(sum);
}

bool firing = versus("event to 8 subscribers / Boost.Signals2", ours, signals, timesAsFast(3));

} // namespace
