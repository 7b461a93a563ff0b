/*
 * Measures how far memory rises while four patches are merged, to show that the peak doesn't grow
 * with their size. peakOfMerging writes the patches to a temporary folder, resets the kernel's
 * peak, merges and reads the peak; merge reports it as a counter in place of a time. It needs the
 * /proc files of Linux.
 */
#include "versus.h"

#include "engine/text/text.h"
#include "resources/packs/patch_unite.h"

#include <fstream>
#include <malloc.h>

using namespace Tovu;

namespace {

/// In kB, from the line of that name in the system's account of this process.
double memory(std::string_view name)
{
    // For a line such as VmRSS: 1234 kB the number starts after the name; stod skips the blanks
    // before it and stops at the unit.
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with(name))
            return std::stod(line.substr(name.size() + 1));
    return 0;
}

/// Four patches of a thousand entries each are merged.
double peakOfMerging(size_t megabytes)
{
    constexpr size_t patches = 4, entries = 1000;
    std::string folder = std::filesystem::temp_directory_path() / "merge_bench";
    PatchUnite unite;
    for (size_t patch = 0; patch < patches; ++patch) {
        Archive::Sources sources;
        std::string entry = folder + "/entry";
        // 400 MB give entries of 100,000 bytes, 40 MB entries of 10,000. All thousand entries of a
        // patch read this one file.
        files::write(entry, Bytes(megabytes * 1'000'000 / patches / entries));
        auto content = std::make_shared<PackFile>(entry);
        for (size_t i = 0; i < entries; ++i)
            sources.emplace_back(
                filled("Data/{0}/{1}", patch, i),
                std::make_unique<PartialInputStream>(content, 0, content->file.size()));
        unite.AddPatch(folder + "/" + std::to_string(patch));
        Archive::Generate(unite.mPatchList.back().file, std::move(sources));
    }
    // Hands freed memory back to the system, so that the merge can't reuse pages already counted
    // in before.
    malloc_trim(0);
    std::ofstream("/proc/self/clear_refs") << 5; // the peak counts from here on
    double before = memory("VmRSS:");
    unite.Begin(folder + "/merged");
    double peak = memory("VmHWM:") - before;
    files::remove(folder);
    // 0 stands for a failed merge, which makes the benchmark report an error.
    return unite.error.empty() ? peak : 0;
}

template <size_t megabytes>
void merge(benchmark::State& state)
{
    // Merged once for each size, however often the library calls this; the loop just satisfies it.
    static double peak = peakOfMerging(megabytes);
    for (auto _ : state)
        benchmark::DoNotOptimize(peak);
    if (peak > 0)
        state.counters["figure"] = peak;
    else
        state.SkipWithError("nothing was merged");
}

[[maybe_unused]] const bool added =
    versus("peak memory of merging 400 MB, beside 40 MB (kB)", merge<400>, merge<40>,
           {"no higher", [](double ours, double peer) { return ours <= peer * 1.1; }});

} // namespace
