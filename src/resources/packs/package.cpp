#include "resources/packs/package.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"

namespace Tovu {

static const std::string root = "assets/";
static constexpr size_t largestFile = 256 << 20; // larger ones are read in place

ZipPack::ZipPack(const std::string& path) : path(path)
{
    try {
        mZipfile.emplace(path);
        for (auto& entry : mZipfile->entries())
            if (!mZipEntrys.try_emplace(entry.name, entry).second)
                throw BadZip("it names " + entry.name + " twice");
    } catch (const std::exception& error) {
        Log::Error("AssetZip.init error file:{0}!", path);
        Log::Exception(error);
    }
}

const ZipReader::Entry* ZipPack::find(const std::string& file) const
{
    auto found = mZipEntrys.find(file);
    if (found != mZipEntrys.end())
        return &found->second;
    Log::Error("file: {0} not find!", file);
    return nullptr;
}

std::optional<ZipReader::Place> ZipPack::FindStored(const std::string& file) const
{
    HOTFIX(FindStored, file);
    auto entry = find(file);
    return entry && entry->stored ? std::optional(mZipfile->placeOf(*entry)) : std::nullopt;
}

std::unique_ptr<MemoryStream> ZipPack::FindFileStream(const std::string& file) const
{
    HOTFIX(FindFileStream, file);
    std::unique_ptr<MemoryStream> stream;
    if (auto entry = find(file))
        Log::Guard(
            [&] { stream = std::make_unique<MemoryStream>(mZipfile->read(*entry, largestFile)); });
    return stream;
}

ZipPack& StreamingAssetLoad::Init()
{
    std::string path = ResourcesPath::dataPath();
    if (!ApkFile || ApkFile->path != path)
        ApkFile = std::make_unique<ZipPack>(path);
    return *ApkFile;
}

bool StreamingAssetLoad::IsExistFile(const std::string& file)
{
    HOTFIX_STATIC(IsExistFile, file);
    return Init().hasExist(root + file);
}

bool StreamingAssetLoad::GetFile(const std::string& file, std::string& dstfile, int64_t& offset)
{
    HOTFIX_STATIC(GetFile, file, dstfile, offset);
    std::optional<ZipReader::Place> place;
    Log::Guard([&] { place = Init().FindStored(root + file); });
    dstfile = place ? place->file : "";
    offset = place ? place->offset : 0;
    return place.has_value();
}

std::unique_ptr<Stream> StreamingAssetLoad::GetFile(const std::string& file)
{
    HOTFIX_STATIC(GetFile, file);
    return Init().FindFileStream(root + file);
}

std::optional<Bytes> StreamingAssetLoad::GetFileBytes(const std::string& file)
{
    HOTFIX_STATIC(GetFileBytes, file);
    auto stream = Init().FindFileStream(root + file);
    return stream ? std::optional(std::move(stream->bytes)) : std::nullopt;
}

bool StreamingAssetLoad::GetFileBytes(const std::string& file, std::span<uint8_t> bytes,
                                      int32_t& lenght)
{
    HOTFIX_STATIC(GetFileBytes, file, bytes, lenght);
    auto stream = Init().FindFileStream(root + file);
    lenght = stream ? int32_t(stream->length()) : 0;
    return stream && size_t(lenght) <= bytes.size() && stream->read(bytes) == size_t(lenght);
}

void StreamingAssetLoad::EachAllFile(const std::function<void(const std::string& file)>& each)
{
    HOTFIX_STATIC(EachAllFile, each);
    for (auto& [name, entry] : Init().mZipEntrys)
        if (name.starts_with(root))
            each(name.substr(root.size()));
}

void StreamingAssetLoad::Release()
{
    HOTFIX_STATIC(Release);
    ApkFile.reset();
}

} // namespace Tovu
