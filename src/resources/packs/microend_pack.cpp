#include "resources/packs/microend_pack.h"

#include "engine/reflection/hotfix.h"
#include "foundation/build_settings.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"
#include "resources/update/ab_server_info.h"
#include "resources/update/file_cache.h"

namespace Tovu {
namespace {

Routine open(Shared<MicroendPack::InitInfo> info, std::function<void()> onEnd)
{
    std::string server = ABServerInfo::current().microend_url;
    if (server.empty())
        server = buildSettings.microendServer;
    ResourcesPack::Release();
    auto pack = std::make_unique<MicroendPack>(ResourcesPath::MicroendPath(), server);
    Archives archives = ResourcesPack::GetMicroendUniteZips();
    co_await pack->Init(archives, info);
    ResourcesPack::Install(std::move(pack));
    if (onEnd)
        onEnd();
}

} // namespace

Routine ResourcesPack::InitMicroend(Shared<MicroendInitInfo> info, std::function<void()> onEnd)
{
    HOTFIX_STATIC(InitMicroend, info, onEnd);
    return open(std::move(info), std::move(onEnd));
}

bool MicroendPack::isFetchedLater(std::string_view name)
{
    HOTFIX_STATIC(isFetchedLater, name);
    return name.starts_with("AB/") || name.starts_with("B/");
}

MicroendPack::MicroendPack(std::string localRoot, std::string serverRoot)
    : localRoot(std::move(localRoot)), serverRoot(std::move(serverRoot))
{
}

Routine MicroendPack::Init(Archives archives, Shared<InitInfo> info)
{
    HOTFIX(Init, archives, info);
    return run(std::move(archives), std::move(info));
}

/// The server may publish anew meanwhile: it ends when a comparison finds nothing missing.
Routine MicroendPack::run(Archives archives, Shared<InitInfo> info)
{
    while (true) {
        co_await compareWithServer(info);
        InitByArchive(archives);
        dropScript();
        auto names = missing(*info);
        if (names.empty())
            co_return;
        while (!info->isCanDowning())
            co_await nextFrame;
        co_await fetchAll(std::move(names), info);
    }
}

Routine MicroendPack::fetchAll(std::vector<std::string> names, Shared<InitInfo> info)
{
    auto downing = std::make_shared<int32_t>(0);
    auto here = std::make_shared<int64_t>(info->currentSize);
    OnFound onFound = [info, downing, here](const PackEntry& entry) {
        --*downing;
        ++info->current;
        *here += entry.length;
    };
    for (size_t next = 0; next < names.size() || *downing > 0;) {
        if (next < names.size() && arriving() < MaxDownCount) {
            ++*downing;
            Find(names[next++], onFound);
            continue;
        }
        info->currentSize = *here + arrivedSize();
        co_await nextFrame;
    }
    info->currentSize = *here;
}

Routine MicroendPack::compareWithServer(Shared<InitInfo> info)
{
    auto take = [this](Type type) {
        return [this, type](auto& name, auto& info) {
            bool isGood =
                type == Type::Server || name != script || checkScript(localRoot + name, info);
            ResList[name] = {isGood ? type : Type::Server, info, {}};
        };
    };
    FileCache::Folder folder{localRoot, serverRoot, info->isCanDowning, take(Type::Local),
                             take(Type::Server)};
    bool succeeded = false;
    while (true) {
        ResList.clear();
        co_await FileCache::Init(currentList, folder, succeeded);
        if (succeeded)
            co_return;
        co_await waitForPlayer();
    }
}

/// Counts what the start needs, and names what of it is still on the server.
std::vector<std::string> MicroendPack::missing(InitInfo& info) const
{
    std::vector<std::string> names;
    info.total = info.current = 0;
    info.totalSize = info.currentSize = 0;
    for (auto& [name, res] : ResList) {
        if (isFetchedLater(name))
            continue;
        ++info.total;
        info.totalSize += res.info.size;
        if (res.type == Type::Server) {
            names.push_back(name);
        } else {
            ++info.current;
            info.currentSize += res.info.size;
        }
    }
    return names;
}

void MicroendPack::InitByArchive(const Archives& archives)
{
    HOTFIX(InitByArchive, archives);
    Places present; // the first archive that has a name
    for (auto& archive : archives)
        for (auto& item : archive.fileItems)
            present.try_emplace(
                item.name,
                ResUnite::Res{archive.file, archive.data_offset() + item.offset, item.size});
    auto own = ReadByArchive(present);
    if (!own)
        return;
    for (auto entry = ResList.begin(); entry != ResList.end(); ++entry) {
        auto same = own->fileToCrc32.find(entry->first);
        auto place = present.find(entry->first);
        if (entry->second.type == Type::Server && place != present.end() &&
            same != own->fileToCrc32.end() && same->second == entry->second.info)
            entry.value() = {Type::Archive, same->second, place->second};
    }
}

/// The archives' own list; none if they have none that can be read.
std::optional<FileList> MicroendPack::ReadByArchive(const Places& places)
{
    HOTFIX_STATIC(ReadByArchive, places);
    auto listed = places.find("filelist.txt");
    FileList own;
    if (listed == places.end() || !Log::Guard([&] { own.Init(*listed->second.open()); }))
        return {};
    return own;
}

void MicroendPack::SetByArchive(const Archive& archive)
{
    HOTFIX(SetByArchive, archive);
    for (auto& item : archive.fileItems)
        if (auto known = ResList.find(item.name); known != ResList.end()) {
            known.value().type = Type::Archive;
            known.value().res = {archive.file, archive.data_offset() + item.offset, item.size};
        }
}

PackEntry MicroendPack::Res::GetDiskFile(const std::string& localRoot,
                                         const std::string& name) const
{
    HOTFIX(GetDiskFile, localRoot, name);
    return type == Type::Archive ? res.place() : PackEntry{localRoot + name, 0, info.size};
}

std::unique_ptr<Stream> MicroendPack::Res::GetStream(const std::string& localRoot,
                                                     const std::string& name) const
{
    HOTFIX(GetStream, localRoot, name);
    if (type == Type::Server)
        return nullptr;
    return type == Type::Archive ? res.open() : std::make_unique<FileStream>(localRoot + name);
}

std::unique_ptr<Stream> MicroendPack::FindBaseStream(const std::string& name)
{
    HOTFIX(FindBaseStream, name);
    auto found = ResList.find(name);
    return found == ResList.end() ? nullptr : found->second.GetStream(localRoot, name);
}

PackEntry MicroendPack::Find(const std::string& name)
{
    HOTFIX(Find, name);
    auto found = ResList.find(name);
    return found == ResList.end() ? PackEntry() : found->second.GetDiskFile(localRoot, name);
}

void MicroendPack::Find(const std::string& name, const OnFound& onFound)
{
    HOTFIX(Find, name, onFound);
    auto found = ResList.find(name);
    if (found != ResList.end() && found->second.type == Type::Server)
        startFetch(name, onFound);
    else
        onFound(Find(name));
}

bool MicroendPack::IsExistFile(const std::string& name)
{
    HOTFIX(IsExistFile, name);
    return ResList.contains(name);
}

void MicroendPack::EachAllFile(const std::function<void(const std::string& name)>& each)
{
    HOTFIX(EachAllFile, each);
    for (auto& [name, res] : ResList)
        each(name);
}

} // namespace Tovu
