// The part of MicroendPack that fetches what is still on the server.
#include "engine/files/digest.h"
#include "engine/reflection/hotfix.h"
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

} // namespace

void MicroendPack::startFetch(const std::string& name, const OnFound& onFound)
{
    auto& callbacks = fetches[name];
    bool isRunning = callbacks != nullptr;
    if (!isRunning)
        callbacks = std::make_shared<std::vector<OnFound>>();
    callbacks->push_back(onFound);
    if (isRunning)
        return;
    auto running = std::make_shared<Routine>(fetch(name));
    XTools::TimerMgrObj::Instance()->AddLateUpdate(
        [self = Ref(this), name, callbacks = callbacks, running] {
            if (self)
                return running->step();
            *running = Routine(); // with its download
            return handOver(name, *callbacks);
        });
}

/// Ends when the entry is here or is listed no more.
Routine MicroendPack::fetch(std::string name)
{
    for (int tries = 1; isOnServer(name); ++tries) {
        ListedDown down{name, ResList.at(name).info, {}};
        std::string version = filled("?{0}", down.info.crc32); // no cache has this one's older file
        down.follow(CreateHttpDown(serverRoot + FileList::toUrl(name) + version, down.file()));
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
    if (down.name == script && !checkScript(down.file()))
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
bool MicroendPack::checkScript(const std::string& file)
{
    if (UpdateConfig::MayBringPrograms(serverRoot) ||
        md5OfFile(file) == ABServerInfo::current().update_dll_md5)
        return true;
    Log::Error("{0} is not https, and update_dll_md5 is not the digest of its {1}", serverRoot,
               script);
    isScriptRefused = true;
    currentList.Remove(std::string(script));
    Log::Guard([&] { FileCache::FileDelete(file); });
    return false;
}

bool MicroendPack::isWanted(const std::string& name, Type type)
{
    if (name != script)
        return true;
    return !isScriptRefused && (type != Type::Local || checkScript(localRoot + name));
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
        if (isWanted(name, Type::Server))
            ResList.try_emplace(name, Res{Type::Server, info, {}});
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
    auto callbacks = fetches.extract(name).mapped();
    PackEntry place = Find(name);
    for (auto& onFound : *callbacks) // they may release the packs
        Log::Guard([&] { onFound(place); });
}

} // namespace Tovu
