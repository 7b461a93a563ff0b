#pragma once
#include <benchmark/benchmark.h>

/// What a benchmark must reach beside its peer.
struct Wanted {
    std::string text;
    std::function<bool(double ours, double peer)> reached;
};
Wanted timesAsFast(double factor);
Wanted dearerByAtMost(double nanoseconds);
Wanted below(double limit); // for one without a peer

using Benchmark = void (*)(benchmark::State&);
/// What work costs the main thread, or how long it takes by the clock, other threads included.
enum class Time { MainThread, Clock };

/// Adds a line to the closing table, with the time of one iteration, or with the counter "figure"
/// where the benchmarks set one. Limits are in nanoseconds:
///
///     static bool calls = versus("call of a hooked method", hooked, plain, dearerByAtMost(1));
bool versus(std::string what, Benchmark ours, Benchmark peer, Wanted wanted,
            Time time = Time::MainThread);
