/*
 * Merges the queued patch archives, and the target if it exists, into a single archive. Sources
 * are read from the newest patch back to the oldest and the target last, and `collect` keeps the
 * first entry it meets under a name, so this order decides which version survives. An exception
 * from the merge is logged and reported in `Begin`, and the patch list then stays filled because
 * it is cleared only after success.
 */
#include "resources/packs/patch_unite.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/logger.h"
#include "resources/needs.h"

#include <ranges>

namespace Tovu {

void PatchUnite::AddPatch(const std::string& file, const std::string& pass)
{
    HOTFIX(AddPatch, file, pass);
    mPatchList.push_back({file, pass});
    total = int32_t(mPatchList.size());
}

void PatchUnite::Begin(const std::string& target)
{
    HOTFIX(Begin, target);
    try {
        BeginUnite(target);
        mPatchList.clear();
        progress = 1;
        isDone = true;
    } catch (const std::exception& failure) {
        Logger::LogException(failure);
        error_message(needs::translate("存储空间不足!"));
    }
}

void PatchUnite::BeginUnite(const std::string& target)
{
    HOTFIX(BeginUnite, target);
    bool isThere = files::isFile(target);
    // A lone patch has nothing to merge with, so its file itself becomes the target and is gone
    // from its old path.
    if (!isThere && mPatchList.size() == 1)
        return files::move(mPatchList[0].file, target);

    progress = 0.1f;
    Archive::SourceMap entries;
    // If patches A and then B were added and both hold "x", B is read first and A's "x" is
    // skipped.
    for (auto& patch : mPatchList | std::views::reverse) {
        // `current` is not set back between runs, so the cap keeps it from passing `total`.
        current = std::min(current + 1, total.load());
        collect(patch.file, entries);
        progress = 0.2f;
    }
    if (isThere)
        collect(target, entries);
    progress = 0.5f;

    // The target is one of the sources here, so the result is written beside it and takes its
    // place only after `Generate` has returned.
    std::string merged = isThere ? target + unfinished : target;
    Archive::Generate(merged, std::move(entries));
    if (isThere)
        files::move(merged, target);
}

/// Adds what the archive has and no newer one had.
void PatchUnite::collect(const std::string& file, Archive::SourceMap& entries)
{
    Archive archive(file);
    archive.ReadInfo();
    for (auto& item : archive.fileItems)
        if (!entries.contains(item.name))
            entries.emplace(item.name, item.GetStream(archive));
}

} // namespace Tovu
