#include "resources/packs/microend_pack.h"

#include "engine/draw/screen.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/answer.h"
#include "engine/scene/scene.h"
#include "engine/text/parse.h"
#include "foundation/build_settings.h"
#include "foundation/codes/md5.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"
#include "foundation/time/frame_timer.h"
#include "foundation/utility/files.h"
#include "resources/gui_hook.h"
#include "resources/needs.h"
#include "resources/update/ab_server_info.h"
#include "resources/update/file_cache.h"
#include "resources/update/start_init.h"

namespace Tovu {
namespace {

constexpr int retries = 3;
constexpr const char* failureText = "资源下载失败，请检查网络之后重试!";

constexpr std::string_view scriptName = "Data/DyncDll.dll";

/// It is a program, and on a plain line anybody could put another one of that length in its place.
bool isGoodScript(const std::string& server, const std::string& file)
{
    return server.starts_with("https://") || buildSettings.allowHttp ||
           Md5::GetFileMd5(file) == ABServerInfo::current().update_dll_md5;
}

/// Asset archives are fetched when somebody uses them.
bool isFetchedLater(std::string_view name)
{
    return name.starts_with("AB/") || name.starts_with("B/");
}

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

MicroendPack::MicroendPack(std::string localRoot, std::string serverRoot)
    : localRoot(std::move(localRoot)), serverRoot(std::move(serverRoot))
{
}

Routine MicroendPack::Init(Archives archives, Shared<InitInfo> info)
{
    HOTFIX(Init, archives, info);
    return run(std::move(archives), std::move(info));
}

Routine MicroendPack::run(Archives archives, Shared<InitInfo> info)
{
    co_await compareWithServer(info);
    InitByArchive(archives);
    archives.clear();
    auto names = missing(*info);
    if (names.empty())
        co_return;
    while (!info->isCanDowning())
        co_await nextFrame;
    auto downing = std::make_shared<int32_t>(0);
    OnFound onFound = [info, downing](const PackEntry& entry) {
        --*downing;
        ++info->current;
        info->currentSize += entry.length;
    };
    for (auto& name : names) {
        ++*downing;
        Find(name, onFound);
        while (*downing >= MaxDownCount)
            co_await nextFrame;
    }
    while (*downing > 0)
        co_await nextFrame;
}

Routine MicroendPack::compareWithServer(Shared<InitInfo> info)
{
    FileCache::Folder folder{localRoot, serverRoot, info->isCanDowning,
                             [this](auto& name, auto& info) {
                                 ResList[name] = {Type::Local, info};
                             },
                             [this](auto& name, auto& info) {
                                 ResList[name] = {Type::Server, info};
                             }};
    bool succeeded = false;
    while (true) {
        co_await FileCache::Init(currentList, folder, succeeded);
        if (succeeded)
            co_return;
        Answer<> again;
        BeginNetCheck(again);
        co_await again;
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
    if (found == ResList.end())
        return nullptr;
    bool isFetched = found->second.type == Type::Local;
    if (isFetched && name == scriptName && !isGoodScript(serverRoot, localRoot + name)) {
        Log::Error("{0} came over a plain line and is not the one of update_dll_md5", name);
        return nullptr;
    }
    return found->second.GetStream(localRoot, name);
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

void MicroendPack::startFetch(const std::string& name, const OnFound& onFound)
{
    auto& fetch = fetches[name];
    if (fetch)
        return fetch->callbacks.push_back(onFound);
    fetch = std::make_shared<Fetch>(Fetch{name, serverRoot + FileList::toUrl(name),
                                          XTools::Utility::GetUpdateTempPath(name + ".downing")});
    fetch->callbacks.push_back(onFound);
    fetch->begin();
    XTools::TimerMgrObj::Instance()->AddLateUpdate([self = Ref(this), fetch = fetch] {
        return self ? self->poll(*fetch) : fetch->handOver();
    });
}

/// The packs were released. Those that follow them answer whoever waits; true until they are open.
bool MicroendPack::Fetch::handOver()
{
    down = nullptr;
    if (!ResourcesPack::packRead)
        return true;
    for (auto& onFound : std::exchange(callbacks, {}))
        Log::Guard([&] { ResourcesPack::Find(name, onFound); });
    return false;
}

void MicroendPack::Fetch::begin()
{
    down = CreateHttpDown(url, file);
}

HttpDown MicroendPack::CreateHttpDown(const std::string& url, const std::string& file)
{
    HOTFIX_STATIC(CreateHttpDown, url, file);
    return HttpFactory::Down(url, file, 0);
}

/// Late in each frame; false once the entry is there.
bool MicroendPack::poll(Fetch& fetch)
{
    if (fetch.isWaiting)
        return true;
    downSpeed = fetch.down->speed;
    if (!fetch.down->isDone())
        return true;
    if (!fetch.down->error.empty() || !takeFile(fetch))
        return onFailure(fetch), true;
    finish(fetch);
    return false;
}

/// Moves a finished file into place. False if that fails or it is not the one that was listed.
bool MicroendPack::takeFile(const Fetch& fetch) const
{
    auto size = files::size(fetch.file), listed = int64_t(ResList.at(fetch.name).info.size);
    if (size != listed) {
        Log::Error("url:{0} size {1} instead of {2}", fetch.url, size, listed);
        Log::Guard([&] { FileCache::FileDelete(fetch.file); });
        return false;
    }
    return Log::Guard([&] { files::move(fetch.file, localRoot + fetch.name); });
}

void MicroendPack::onFailure(Fetch& fetch)
{
    if (fetch.tries++ < retries)
        return fetch.begin();
    Log::Error("url:{0} error:{1}", fetch.url, fetch.down->error);
    fetch.isWaiting = true;
    BeginNetCheck([self = Ref(this), held = fetches.at(fetch.name)] {
        if (!self) // the next packs fetch it
            return;
        held->isWaiting = false;
        held->tries = 0;
        held->begin();
    });
}

void MicroendPack::finish(Fetch& fetch)
{
    Res& res = ResList.find(fetch.name).value();
    res.type = Type::Local;
    currentList.fileToCrc32[fetch.name] = res.info;
    fetches.erase(fetch.name);
    if (fetches.empty())
        Log::Guard([&] { currentList.Save(localRoot + FileCache::current_filelist); });
    PackEntry place = Find(fetch.name);
    for (auto& onFound : fetch.callbacks) // they may release the packs
        Log::Guard([&] { onFound(place); });
}

void MicroendPack::BeginNetCheck(std::function<void()> retry)
{
    HOTFIX_STATIC(BeginNetCheck, retry);
    onNetSucce.push_back(std::move(retry));
    if (onNetSucce.size() > 1)
        return;
    keepNotice();
    XTools::TimerMgrObj::Instance()->AddLateUpdate(keepNotice);
}

/// Shows the notice again if anything has taken it away. True as long as somebody waits for it.
bool MicroendPack::keepNotice()
{
    if (onNetSucce.empty())
        return false;
    if (isNoticeShown && isNoticeShown())
        return true;
    isNoticeShown = nullptr;
    if (!StartInit::current) // whose screen covers all dialogs
        isNoticeShown =
            needs::oneButton(needs::translate("资源更新"), needs::translate(failureText),
                             needs::translate("确定"), false, OnNetSucce);
    if (!isNoticeShown)
        isNoticeShown = drawNotice();
    return true;
}

std::function<bool()> MicroendPack::drawNotice()
{
    SceneObject& notice = SceneObject::create("netcheckgui");
    notice.keep();
    notice.add<TQ::GUIHOOK>().ondraw = [notice = Ref(&notice)] {
        Vector2 screen = screen::size();
        gui::label(ToScenePoint({0, 0}, {300, 50}, screen), failureText);
        if (!gui::button(ToScenePoint({0, 100}, {200, 50}, screen), "确定"))
            return;
        OnNetSucce();
        notice->destroy();
    };
    return [notice = Ref(&notice)] { return bool(notice); };
}

void MicroendPack::OnNetSucce()
{
    HOTFIX_STATIC(OnNetSucce);
    isNoticeShown = nullptr;
    for (auto& retry : std::exchange(onNetSucce, {}))
        Log::Guard(retry);
}

Rect MicroendPack::ToScenePoint(Vector2 center, Vector2 size, Vector2 screen)
{
    HOTFIX_STATIC(ToScenePoint, center, size, screen);
    Vector2 corner = screen * 0.5f + center - size * 0.5f;
    return {corner.x, corner.y, size.x, size.y};
}

} // namespace Tovu
