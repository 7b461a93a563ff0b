/*
 * Registers benchmarks with their limits, runs them and prints a closing table. versus() hands
 * each function to the library and appends a Row; main() then runs them through Best, which keeps
 * the lowest figure for each name and prints the rows at the end. Rows and figures meet only
 * through the name, with " (peer)" added for the other side, so each name must be unique. A
 * printed row that misses its limit makes the exit code 1.
 */
#include "versus.h"

#include "engine/text/text.h"

#include <cstdio>

namespace {

struct Row {
    std::string what;
    Wanted wanted;
    bool hasPeer;
    Time time;
};

// A static inside the function exists from the first call on. versus() runs while other files'
// globals are initialized, when a global vector here might not be constructed yet.
std::vector<Row>& rows()
{
    static std::vector<Row> all;
    return all;
}

/// Empty for one that went well. The library has given the member another name.
std::string failureOf(const auto& run)
{
    // This works only because the function is a template: the branch not taken is discarded, so
    // the member that the installed library lacks is never compiled.
    if constexpr (requires { run.error_message; })
        return run.error_message;
    else
        return run.skip_message;
}

/// Keeps the best figure of each benchmark: what disturbs the machine only makes it worse.
class Best : public benchmark::BenchmarkReporter {
public:
    bool ReportContext(const Context&) override { return true; }
    void ReportRuns(const std::vector<Run>& runs) override
    {
        for (auto& run : runs) {
            if (auto failure = failureOf(run); !failure.empty())
                std::printf("%s: %s\n", run.benchmark_name().c_str(), failure.c_str());
            else if (run.run_type == Run::RT_Iteration)
                keep(run);
        }
    }
    void Finalize() override
    {
        // The width must be known before the first line is printed, as the heading uses it too.
        for (auto& row : rows())
            width_ = std::max(width_, int(row.what.size()));
        line("what", "ours", "peer", "ratio", "measured", "wanted");
        for (auto& row : rows())
            print(row);
    }

    bool allReached = true;

private:
    void keep(const Run& run)
    {
        // The library fills time_type for benchmarks registered with UseRealTime() and leaves it
        // empty for those measured by CPU time. Both figures are per iteration, in nanoseconds by
        // default, which shown() and the limits rely on.
        bool real = !run.run_name.time_type.empty();
        double value = real ? run.GetAdjustedRealTime() : run.GetAdjustedCPUTime();
        if (auto figure = run.counters.find("figure"); figure != run.counters.end()) {
            value = figure->second;
            counted_.insert(run.run_name.function_name);
        }
        // function_name is the bare name without suffixes such as the minimum time, so print() can
        // find it by row.what. emplace leaves an existing entry alone, and the minimum then
        // decides: 5, 4 and 6 keep 4. The name is printed once, as a sign of progress.
        auto [at, isNew] = figures_.emplace(run.run_name.function_name, value);
        if (isNew)
            std::printf("%s\n", at->first.c_str());
        at->second = std::min(at->second, value);
    }

    void print(const Row& row)
    {
        auto ours = figures_.find(row.what), peer = figures_.find(row.what + " (peer)");
        if (ours == figures_.end() && peer == figures_.end())
            return; // filtered out
        std::string figures[3] = {"failed", row.hasPeer ? "failed" : "", ""};
        bool complete = ours != figures_.end() && (peer != figures_.end() || !row.hasPeer);
        if (ours != figures_.end())
            figures[0] = shown(*ours);
        if (peer != figures_.end())
            figures[1] = shown(*peer);
        // Below 1 means that ours is faster: 2 us beside 8 us shows 0.25.
        if (complete && row.hasPeer)
            figures[2] = filled("{0:F2}", ours->second / peer->second);
        // Testing complete first keeps the end iterators from being dereferenced. Without a peer
        // the limit gets 0 for it, which below() ignores.
        bool reached = complete && row.wanted.reached(ours->second, row.hasPeer ? peer->second : 0);
        allReached &= reached;
        std::string measured = counted_.contains(row.what)    ? ""
                               : row.time == Time::MainThread ? "main thread"
                                                              : "clock";
        line(row.what, figures[0], figures[1], figures[2], measured,
             row.wanted.text + (reached ? "" : "  <-- NOT REACHED"));
    }

    void line(const std::string& what, const std::string& ours, const std::string& peer,
              const std::string& ratio, const std::string& measured, const std::string& wanted)
    {
        std::printf("%-*s%11s%11s%8s  %-13s%s\n", width_, what.c_str(), ours.c_str(), peer.c_str(),
                    ratio.c_str(), measured.c_str(), wanted.c_str());
    }

    std::string shown(const std::pair<const std::string, double>& figure) const
    {
        auto& [what, value] = figure;
        // The units are tried from small to large: 1,500 shows as 1.50 us. Counters get no unit.
        return counted_.contains(what) ? filled("{0:N0}", value)
               : value < 1e3           ? filled("{0:F2} ns", value)
               : value < 1e6           ? filled("{0:F2} us", value / 1e3)
                                       : filled("{0:F2} ms", value / 1e6);
    }

    int width_ = 0;
    std::map<std::string, double> figures_;
    std::set<std::string> counted_; // those whose figure is no time
};

} // namespace

Wanted timesAsFast(double factor)
{
    // Multiplying instead of dividing needs no special case for a time of 0.
    return {filled("{0} times as fast", factor),
            [=](double ours, double peer) { return ours * factor <= peer; }};
}

Wanted dearerByAtMost(double nanoseconds)
{
    return {filled("at most {0} ns dearer", nanoseconds),
            [=](double ours, double peer) { return ours - peer <= nanoseconds; }};
}

Wanted below(double limit)
{
    // Only the text changes its unit, 50,000 reading "below 50 us"; the comparison stays in
    // nanoseconds.
    return {limit < 1e6 ? filled("below {0} us", limit / 1e3) : filled("below {0} ms", limit / 1e6),
            [=](double ours, double) { return ours < limit; }};
}

bool versus(std::string what, Benchmark ours, Benchmark peer, Wanted wanted, Time time)
{
    auto add = [time](const std::string& name, Benchmark run) {
        auto added = benchmark::RegisterBenchmark(name.c_str(), run)->MinTime(0.1)->Repetitions(3);
        if (time == Time::Clock)
            added->UseRealTime();
    };
    // Both rounds register the same names, so each figure is the best of two rounds with three
    // repetitions.
    for (int round = 0; round < 2; ++round) { // in turns: what disturbs the machine meets both
        add(what, ours);
        if (peer)
            add(what + " (peer)", peer);
    }
    // This must follow the loop, since it moves the name away.
    rows().push_back({std::move(what), std::move(wanted), peer != nullptr, time});
    return true;
}

int main(int argc, char** argv)
{
    benchmark::Initialize(&argc, argv);
    // Initialize() has taken the library's own flags out of argv, so whatever is left is a
    // mistake.
    if (benchmark::ReportUnrecognizedArguments(argc, argv))
        return 1;
    Best best;
    benchmark::RunSpecifiedBenchmarks(&best);
    return best.allReached ? 0 : 1;
}
