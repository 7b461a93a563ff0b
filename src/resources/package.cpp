/*
 * Answers for files below "assets/" in the installed package, from a table of zip entries that is
 * filled when the package is opened. The static calls reach it through package(), which opens the
 * file at ResourcesPath::dataPath() when it is first needed and keeps it until Release() or until
 * that path changes. Callers give names without the root: it is put in front for a lookup and cut
 * off again when names are listed.
 */
#include "resources/package.h"

#include "engine/hotfix.h"
#include "foundation/resources_path.h"
#include "foundation/tovu_log.h"

namespace Tovu {

static const std::string root = "assets/";
static constexpr size_t largestFile = 256 << 20; // larger ones are read in place

ZipPack::ZipPack(const std::string& path) : path(path)
{
    try {
        // If this throws, the table is still empty too, so both lookups return before they touch
        // mZipfile.
        mZipfile.emplace(path);
        for (auto& entry : mZipfile->entries())
            if (!mZipEntrys.try_emplace(entry.name, entry).second)
                throw BadZip("it names " + entry.name + " twice");
    } catch (const std::exception& error) {
        LOG::Error("AssetZip.init error file:{0}!", path);
        LOG::Exception(error);
    }
}

std::optional<ZipReader::Place> ZipPack::FindStored(const std::string& file) const
{
    auto found = mZipEntrys.find(file);
    if (found == mZipEntrys.end() || !found->second.stored)
        return {};
    return mZipfile->placeOf(found->second);
}

std::optional<Bytes> ZipPack::FindFile(const std::string& file) const
{
    HOTFIX(FindFile, file);
    std::optional<Bytes> bytes;
    auto found = mZipEntrys.find(file);
    if (found == mZipEntrys.end())
        LOG::Error("file: {0} not find!", file);
    else
        Log::Guard([&] { bytes = mZipfile->read(found->second, largestFile); });
    // Still empty after a miss or a failed read.
    return bytes;
}

ZipPack& StreamingAssetLoad::package()
{
    std::string path = ResourcesPath::dataPath();
    // A changed data path replaces the pack, which ends references to the former one.
    if (!ApkFile || ApkFile->path != path)
        ApkFile = std::make_unique<ZipPack>(path);
    return *ApkFile;
}

bool StreamingAssetLoad::IsExistFile(const std::string& file)
{
    HOTFIX_STATIC(IsExistFile, file);
    return package().hasExist(root + file);
}

bool StreamingAssetLoad::GetFile(const std::string& file, std::string& dstfile, int64_t& offset)
{
    HOTFIX_STATIC(GetFile, file, dstfile, offset);
    std::optional<ZipReader::Place> place;
    Log::Guard([&] { place = package().FindStored(root + file); });
    // Both outputs are overwritten on a miss as well, with an empty path and offset 0.
    dstfile = place ? place->file : "";
    offset = place ? place->offset : 0;
    return place.has_value();
}

std::unique_ptr<Stream> StreamingAssetLoad::GetFile(const std::string& file)
{
    HOTFIX_STATIC(GetFile, file);
    auto bytes = GetFileBytes(file);
    return bytes ? std::make_unique<MemoryStream>(std::move(*bytes)) : nullptr;
}

std::optional<Bytes> StreamingAssetLoad::GetFileBytes(const std::string& file)
{
    HOTFIX_STATIC(GetFileBytes, file);
    return package().FindFile(root + file);
}

void StreamingAssetLoad::EachAllFile(const std::function<void(const std::string& file)>& each)
{
    HOTFIX_STATIC(EachAllFile, each);
    // "assets/a/b.txt" is handed out as "a/b.txt". The callback runs inside the loop over the
    // table, so it must not call Release().
    for (auto& [name, entry] : package().mZipEntrys)
        if (name.starts_with(root))
            each(name.substr(root.size()));
}

void StreamingAssetLoad::Release()
{
    HOTFIX_STATIC(Release);
    ApkFile.reset();
}

} // namespace Tovu
