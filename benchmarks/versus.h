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
enum class Time { MainThread, Real };

/// Adds a line to the closing table, with nanoseconds for one iteration, or with the counter
/// "figure" where the benchmarks set one:
///
///     static bool calls = versus("call of a hooked method", hooked, plain, dearerByAtMost(1));
bool versus(std::string what, Benchmark ours, Benchmark peer, Wanted wanted,
            Time time = Time::MainThread);
