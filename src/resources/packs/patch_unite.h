#pragma once
#include "resources/async_operation.h"
#include "resources/packs/archive.h"

namespace Tovu {

/// Merges patches into one archive: of each name the newest entry stays.
class PatchUnite : public ASyncOperation {
public:
    struct Patch {
        std::string file, pass;
    };

    /// The oldest first.
    void AddPatch(const std::string& file, const std::string& pass = {});
    /// Adds them to the target, which may exist, on the calling thread. `error` tells how it went.
    void Begin(const std::string& target);

    static constexpr const char* unfinished = ".temp"; // behind the target's name

    std::vector<Patch> mPatchList;
    std::atomic<int32_t> total = 0, current = 0;

private:
    void BeginUnite(const std::string& target);
    static void collect(const std::string& file, Archive::SourceMap& entries);

    REFLECT_DERIVED(PatchUnite, ASyncOperation)
};

} // namespace Tovu
