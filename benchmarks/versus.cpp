#include "versus.h"

#include "engine/text.h"

#include <cstdio>

namespace {

struct Row {
    std::string what;
    Wanted wanted;
    bool hasPeer;
};

std::vector<Row>& rows()
{
    static std::vector<Row> all;
    return all;
}

/// Keeps the best figure of each benchmark: what disturbs the machine only makes it worse.
class Best : public benchmark::BenchmarkReporter {
public:
    bool ReportContext(const Context&) override { return true; }
    void ReportRuns(const std::vector<Run>& runs) override
    {
        for (auto& run : runs) {
            if (run.error_occurred)
                std::printf("%s: %s\n", run.benchmark_name().c_str(), run.error_message.c_str());
            else if (run.run_type == Run::RT_Iteration)
                keep(run);
        }
    }
    void Finalize() override
    {
        std::printf("\n%-56s%14s%14s%8s  %s\n", "what", "ours", "peer", "ratio", "wanted");
        for (auto& row : rows())
            print(row);
    }

    bool allReached = true;

private:
    void keep(const Run& run)
    {
        bool real = !run.run_name.time_type.empty();
        double value = real ? run.GetAdjustedRealTime() : run.GetAdjustedCPUTime();
        if (auto figure = run.counters.find("figure"); figure != run.counters.end())
            value = figure->second;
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
            figures[0] = filled("{0:N2}", ours->second);
        if (peer != figures_.end())
            figures[1] = filled("{0:N2}", peer->second);
        if (complete && row.hasPeer)
            figures[2] = filled("{0:F2}", ours->second / peer->second);
        bool reached = complete && row.wanted.reached(ours->second, row.hasPeer ? peer->second : 0);
        allReached &= reached;
        std::printf("%-56s%14s%14s%8s  %s%s\n", row.what.c_str(), figures[0].c_str(),
                    figures[1].c_str(), figures[2].c_str(), row.wanted.text.c_str(),
                    reached ? "" : "  <-- NOT REACHED");
    }

    std::map<std::string, double> figures_;
};

} // namespace

Wanted timesAsFast(double factor)
{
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
    return {filled("below {0:N0}", limit), [=](double ours, double) { return ours < limit; }};
}

bool versus(std::string what, Benchmark ours, Benchmark peer, Wanted wanted, Time time)
{
    auto add = [time](const std::string& name, Benchmark run) {
        auto added = benchmark::RegisterBenchmark(name.c_str(), run)->MinTime(0.1)->Repetitions(5);
        if (time == Time::Real)
            added->UseRealTime();
    };
    add(what, ours);
    if (peer)
        add(what + " (peer)", peer);
    rows().push_back({std::move(what), std::move(wanted), peer != nullptr});
    return true;
}

int main(int argc, char** argv)
{
    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv))
        return 1;
    Best best;
    benchmark::RunSpecifiedBenchmarks(&best);
    return best.allReached ? 0 : 1;
}
