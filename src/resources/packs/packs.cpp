#include "resources/packs/packs.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/logger.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"
#include "resources/packs/kept_packs.h"
#include "resources/packs/package.h"

namespace Tovu {
namespace {

/// None if there is no such pack, or, with the failure in the log, if it can't be opened.
std::optional<Archive> openPack(const std::string& path, int64_t offset = 0)
{
    std::optional<Archive> archive;
    if (files::isFile(path))
        Log::Guard([&] { archive.emplace(path, offset).InitDefault(); });
    return archive;
}

void add(Archives& archives, std::optional<Archive> archive)
{
    if (archive)
        archives.push_back(std::move(*archive));
}

/// One that is no newer than the base pack is deleted.
void addPatches(Archives& archives)
{
    std::string path = ResourcesPath::LocalBasePath() + ZipPack::patchPack;
    auto patches = openPack(path);
    if (!patches)
        return;
    if (!patches->current_version)
        Log::Error("外部包没有版本文件!删除掉!");
    else if (archives.empty() || archives.back().current_version < patches->current_version)
        return archives.push_back(std::move(*patches));
    patches->Close();
    Log::Guard([&] { KeptPacks::Remove(path); });
}

} // namespace

ResUnite::ResUnite(Archives archives)
{
    for (; !archives.empty(); archives.pop_back()) {
        Archive& archive = archives.back();
        ResList.reserve(ResList.size() + archive.fileItems.size());
        for (auto& item : archive.fileItems)
            ResList.try_emplace(std::move(item.name),
                                Res{archive.file, archive.data_offset() + item.offset, item.size});
    }
}

std::unique_ptr<Stream> ResUnite::FindBaseStream(const std::string& name)
{
    HOTFIX(FindBaseStream, name);
    auto found = ResList.find(name);
    return found == ResList.end() ? nullptr : found->second.open();
}

PackEntry ResUnite::Find(const std::string& name)
{
    HOTFIX(Find, name);
    auto found = ResList.find(name);
    return found == ResList.end() ? PackEntry() : found->second.place();
}

bool ResUnite::IsExistFile(const std::string& name)
{
    HOTFIX(IsExistFile, name);
    return ResList.contains(name);
}

void ResUnite::EachAllFile(const std::function<void(const std::string& name)>& each)
{
    HOTFIX(EachAllFile, each);
    for (auto& [name, place] : ResList)
        each(name);
}

DirectoryPackRead::DirectoryPackRead(std::string root)
    : AllFiles(files::list(root)), root_(std::move(root))
{
    HOTFIX_CTOR(root_);
}

std::unique_ptr<Stream> DirectoryPackRead::FindBaseStream(const std::string& name)
{
    HOTFIX(FindBaseStream, name);
    return IsExistFile(name) ? std::make_unique<FileStream>(root_ + name) : nullptr;
}

PackEntry DirectoryPackRead::Find(const std::string& name)
{
    HOTFIX(Find, name);
    return IsExistFile(name) ? PackEntry{root_ + name, 0, files::size(root_ + name)} : PackEntry();
}

bool DirectoryPackRead::IsExistFile(const std::string& name)
{
    HOTFIX(IsExistFile, name);
    return files::isFile(root_ + name);
}

void DirectoryPackRead::EachAllFile(const std::function<void(const std::string& name)>& each)
{
    HOTFIX(EachAllFile, each);
    for (auto& name : AllFiles)
        each(name);
}

std::unique_ptr<IPackRead> PackReadFactory::CreateResUnitePackRead(Archives archives)
{
    HOTFIX_STATIC(CreateResUnitePackRead, archives);
    return std::make_unique<ResUnite>(std::move(archives));
}

std::unique_ptr<IPackRead> PackReadFactory::CreateExterDirPackRead(const std::string& root)
{
    HOTFIX_STATIC(CreateExterDirPackRead, root);
    return std::make_unique<DirectoryPackRead>(root);
}

std::unique_ptr<Stream> ResourcesPack::FindBaseStream(const std::string& name)
{
    HOTFIX_STATIC(FindBaseStream, name);
    return packRead ? packRead->FindBaseStream(name) : nullptr;
}

PackEntry ResourcesPack::Find(const std::string& name)
{
    HOTFIX_STATIC(Find, name);
    return packRead ? packRead->Find(name) : PackEntry();
}

void ResourcesPack::Find(const std::string& name, const IPackRead::OnFound& onFound)
{
    HOTFIX_STATIC(Find, name, onFound);
    if (!packRead)
        return onFound({});
    packRead->Find(name, onFound);
}

bool ResourcesPack::IsExistFile(const std::string& name)
{
    HOTFIX_STATIC(IsExistFile, name);
    return packRead && packRead->IsExistFile(name);
}

void ResourcesPack::EachAllFile(const std::function<void(const std::string& name)>& each)
{
    HOTFIX_STATIC(EachAllFile, each);
    if (packRead)
        packRead->EachAllFile(each);
}

void ResourcesPack::InitUnite()
{
    HOTFIX_STATIC(InitUnite);
    Release();
    Archives archives = GetUniteZips();
    if (archives.empty())
        Log::Error("查找内外部资源包失败!");
    else
        InitPatchUnite(std::move(archives));
}

void ResourcesPack::InitPatchUnite(Archives archives)
{
    HOTFIX_STATIC(InitPatchUnite, archives);
    Install(PackReadFactory::CreateResUnitePackRead(std::move(archives)));
}

void ResourcesPack::InitEmpty()
{
    HOTFIX_STATIC(InitEmpty);
    Release();
    packRead = std::make_unique<EmptyPackRead>();
}

void ResourcesPack::InitExterPath(const std::string& root)
{
    HOTFIX_STATIC(InitExterPath, root);
    Install(PackReadFactory::CreateExterDirPackRead(root));
}

void ResourcesPack::Install(std::unique_ptr<IPackRead> reader)
{
    packRead = std::move(reader);
    KeptPacks::isSuspected = false;
    config = LoadResourceConfig(*packRead);
}

void ResourcesPack::Release()
{
    HOTFIX_STATIC(Release);
    packRead.reset();
    config = {};
}

Archives ResourcesPack::GetDefaultUniteZips()
{
    HOTFIX_STATIC(GetDefaultUniteZips);
    std::string path;
    int64_t offset = 0;
    if (!StreamingAssetLoad::GetFile(ZipPack::basePack, path, offset))
        path = ResourcesPath::LocalBasePath() + ZipPack::fullDataPack;
    Archives archives;
    add(archives, openPack(path, offset));
    if (archives.empty())
        Log::Error("查找内部资源包失败!");
    return archives;
}

Archives ResourcesPack::GetUniteZips()
{
    HOTFIX_STATIC(GetUniteZips);
    Archives archives = GetDefaultUniteZips();
    addPatches(archives);
    add(archives, GetDebugArchive());
    if (archives.empty())
        Log::Error("查找内外部资源包失败!");
    return archives;
}

Archives ResourcesPack::GetMicroendUniteZips()
{
    HOTFIX_STATIC(GetMicroendUniteZips);
    Archives archives = GetDefaultUniteZips();
    add(archives, GetMicroendZip());
    return archives;
}

std::optional<Archive> ResourcesPack::GetMicroendZip()
{
    HOTFIX_STATIC(GetMicroendZip);
    return openPack(ResourcesPath::LocalBasePath() + ZipPack::microendPack);
}

std::optional<Archive> ResourcesPack::GetDebugArchive()
{
    HOTFIX_STATIC(GetDebugArchive);
    auto archive = openPack(ResourcesPath::LocalTempPath() + ZipPack::debugPack);
    if (archive)
        Log::Warning("查找扩展包成功！");
    return archive;
}

ResourceConfig ResourcesPack::LoadResourceConfig(IPackRead& reader)
{
    HOTFIX_STATIC(LoadResourceConfig, reader);
    ResourceConfig config;
    auto stream = reader.FindBaseStream(ResourceConfig::filename);
    if (!stream)
        Logger::LogError("资源包当中没有包含版本文件!");
    else
        Log::Guard([&] { config.Load(*stream); });
    return config;
}

} // namespace Tovu
