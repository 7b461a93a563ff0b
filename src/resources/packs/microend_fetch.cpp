// The part of MicroendPack that fetches what is still on the server.
#include "engine/files/digest.h"
#include "engine/reflection/hotfix.h"
#include "foundation/codes/md5.h"
#include "foundation/log/log.h"
#include "foundation/time/frame_timer.h"
#include "resources/packs/microend_pack.h"
#include "resources/update/ab_server_info.h"
#include "resources/update/update_config.h"

namespace Tovu {
namespace {

constexpr int triesBeforeNotice = 4, triesBeforeNewList = 2;

/// The packs were released. Those that follow them answer whoever waits; true until they are open.
bool handOver(const std::string& name, std::vector<IPackRead::OnFound>& callbacks)
{
    if (!ResourcesPack::packRead)
        return true;
    for (auto& onFound : std::exchange(callbacks, {}))
        Log::Guard([&] { ResourcesPack::Find(name, onFound); });
    return false;
}

/// A script as the list names it, and the digest by which it was judged.
std::string judged(const FileList::Info& info)
{
    return filled("{0}\t{1}\t{2}", info.size, info.crc32, ABServerInfo::current().update_dll_md5);
}

} // namespace

void MicroendPack::startFetch(const std::string& name, const OnFound& onFound)
{
    auto& entry = fetches[name];
    bool isRunning = entry != nullptr;
    if (!isRunning)
        entry = std::make_shared<Fetch>();
    entry->callbacks.push_back(onFound);
    if (isRunning)
        return;
    auto running = std::make_shared<Routine>(fetch(name));
    XTools::TimerMgrObj::Instance()->AddLateUpdate(
        [self = Ref(this), name, entry = entry, running] {
            if (self)
                return running->step();
            *running = Routine(); // with its download
            return handOver(name, entry->callbacks);
        });
}

/// While the disk takes one, the next may come; not after one that the list describes otherwise.
ptrdiff_t MicroendPack::arriving() const
{
    return std::ranges::count_if(fetches, [](auto& entry) {
        auto http = entry.second->http.lock();
        return !http || !http->hasArrived || http->bytesDownloaded < http->mostBytes;
    });
}

/// Of the entries that are still on their way.
int64_t MicroendPack::arrivedSize() const
{
    int64_t size = 0;
    for (auto& [name, entry] : fetches)
        if (auto http = entry->http.lock())
            size += http->bytesDownloaded;
    return size;
}

/// Ends when the entry is here or is listed no more.
Routine MicroendPack::fetch(std::string name)
{
    for (int tries = 1; isOnServer(name); ++tries) {
        ListedDown down{name, ResList.at(name).info, {}};
        std::string version = filled("?{0}", down.info.crc32); // no cache has this one's older file
        down.follow(CreateHttpDown(serverRoot + FileList::toUrl(name) + version, down.file()));
        fetches.at(name)->http = down.http;
        while (!down.http->isDone()) {
            downSpeed = down.http->speed;
            co_await nextFrame;
        }
        if (down.isGood() && take(down))
            break;
        if (tries % triesBeforeNewList == 0)
            FileCache::ForgetList(localRoot);
        if (tries % triesBeforeNotice == 0)
            co_await waitForPlayer(down.http->isDisk);
        co_await readList();
    }
    answer(name);
}

bool MicroendPack::isOnServer(const std::string& name) const
{
    auto found = ResList.find(name);
    return found != ResList.end() && found->second.type == Type::Server;
}

HttpDown MicroendPack::CreateHttpDown(const std::string& url, const std::string& file)
{
    HOTFIX_STATIC(CreateHttpDown, url, file);
    return HttpFactory::Down(url, file, 0);
}

/// Moves a complete file into place. False if that fails or another version is listed meanwhile.
bool MicroendPack::take(const ListedDown& down)
{
    if (!isOnServer(down.name) || ResList.at(down.name).info != down.info)
        return false;
    if (down.name == script && !checkScript(down.file(), down.info))
        return ResList.erase(down.name), true;
    return Log::Guard([&] {
        FileList::Info info = down.info;
        info.md5 = md5OfFile(down.file()).value_or("");
        files::move(down.file(), localRoot + down.name);
        currentList.Record(localRoot + FileCache::current_filelist, down.name, info);
        ResList.find(down.name).value().type = Type::Local;
    });
}

/// Whoever sits on a plain line could have swapped it: then it is deleted and comes no more.
bool MicroendPack::checkScript(const std::string& file, const FileList::Info& info)
{
    if (UpdateConfig::MayBringPrograms(serverRoot) ||
        md5OfFile(file) == ABServerInfo::current().update_dll_md5)
        return true;
    Log::Error("{0} is not https, and update_dll_md5 is not the digest of its {1}", serverRoot,
               script);
    refusedScript = judged(info);
    currentList.Remove(std::string(script));
    Log::Guard([&] {
        FileCache::FileDelete(file);
        files::write(refusedFile(), refusedScript);
    });
    return false;
}

/// The player is not asked for a script that can't count or was refused before.
void MicroendPack::dropScript()
{
    auto listed = ResList.find(std::string(script));
    if (listed == ResList.end() || listed->second.type != Type::Server ||
        UpdateConfig::MayBringPrograms(serverRoot))
        return;
    if (refusedScript.empty())
        refusedScript = files::readText(refusedFile()).value_or("");
    if (Md5::IsDigest(ABServerInfo::current().update_dll_md5) &&
        refusedScript != judged(listed->second.info))
        return;
    Log::Warning("{0} is not https, so its {1} is left out", serverRoot, script);
    ResList.erase(listed);
}

/// What is not here yet counts as the server lists it now.
Routine MicroendPack::readList()
{
    std::function<bool()> mayDownload = [] { return true; };
    std::optional<FileList> listed;
    co_await FileCache::FindList(localRoot, serverRoot, mayDownload, &listed);
    if (!listed)
        co_return;
    auto before = std::exchange(ResList, {});
    for (auto& [name, res] : before)
        if (res.type != Type::Server)
            ResList[name] = res;
    for (auto& [name, info] : listed->fileToCrc32)
        ResList.try_emplace(name, Res{Type::Server, info, {}});
    dropScript();
}

/// The server's list may be wrong, too.
void MicroendPack::Forget(const std::vector<std::string>& names)
{
    HOTFIX(Forget, names);
    Log::Guard([&] {
        bool wasHere = false;
        for (auto& name : names)
            if (auto known = ResList.find(name); known != ResList.end()) {
                known.value().type = Type::Server;
                wasHere |= currentList.Remove(name);
                FileCache::FileDelete(localRoot + name);
            }
        if (wasHere)
            currentList.Save(localRoot + FileCache::current_filelist);
    });
    FileCache::ForgetList(localRoot);
}

void MicroendPack::ForgetOnce(const std::vector<std::string>& names)
{
    HOTFIX(ForgetOnce, names);
    const std::string note = localRoot + "forgotten.md5"; // the digest of that list
    auto list = md5OfFile(localRoot + FileCache::filelist);
    if (list && files::readText(note) == list)
        return;
    Forget(names);
    Log::Guard([&] { files::write(note, list.value_or("")); });
}

bool MicroendPack::ForgetDamaged()
{
    HOTFIX(ForgetDamaged);
    std::vector<std::string> damaged;
    for (auto& [name, info] : currentList.fileToCrc32)
        if (!info.md5.empty() && md5OfFile(localRoot + name) != info.md5)
            damaged.push_back(name);
    Forget(damaged);
    return !damaged.empty();
}

void MicroendPack::answer(const std::string& name)
{
    auto entry = fetches.extract(name).mapped();
    PackEntry place = Find(name);
    for (auto& onFound : entry->callbacks) // they may release the packs
        Log::Guard([&] { onFound(place); });
}

} // namespace Tovu
