#include "resources/update/check_update_by_pc.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/build_settings.h"
#include "foundation/log/log.h"
#include "resources/update/ab_server_info.h"
#include "resources/update/update_config.h"

namespace Tovu {
namespace {

constexpr size_t atOnce = 16;
constexpr float pause = 2; // seconds after a pass that failed

} // namespace

std::string CheckUpdateByPC::dataPath()
{
    HOTFIX_STATIC(dataPath);
    std::string started = std::filesystem::current_path().generic_string();
    return started + (started.ends_with('/') ? "" : "/") + "agent/";
}

Routine CheckUpdateByPC::Begin(OnEnd onEnd)
{
    HOTFIX_STATIC(Begin, onEnd);
    return run(std::move(onEnd));
}

/// Compares and downloads until nothing is missing: files may fail, and others be published
/// meanwhile. What cannot be moved into place is left to the next start.
Routine CheckUpdateByPC::run(OnEnd onEnd)
{
    std::set<std::string> stuck;
    for (Type end = Type::None;; end = Type::UpdateEnd) {
        Pass pass;
        co_await findServer(&pass.server);
        if (!pass.server.empty())
            co_await compare(&pass);
        pass.isGood = pass.isCompared;
        std::erase_if(pass.missing, [&](auto& file) { return stuck.contains(file.name); });
        bool isFirst = end == Type::None; // when the client may start as it is
        if (isFirst && pass.server.empty())
            co_return onEnd(Type::UpdateError);
        if (pass.missing.empty() && (isFirst || pass.isCompared))
            co_return onEnd(end);
        co_await download(&pass, &stuck);
        if (!pass.isGood) {
            FileCache::ForgetList(dataPath());
            co_await realSeconds(pause);
        }
    }
}

/// The folder of the newest build; empty if it cannot be had.
Routine CheckUpdateByPC::findServer(std::string* server)
{
    const std::string url = buildSettings.desktopVersion;
    if (!UpdateConfig::MayBringPrograms(url))
        co_return Log::Error("url:{0} is not https", url);
    auto down = HttpFactory::Down(url, 0);
    while (!down->isDone())
        co_await nextFrame;
    if (!down->error.empty())
        co_return Log::Error("{0}", down->error);
    std::string text = ABServerInfo::ReadText(down->bytes), root = filled("{0}/", trimmed(text));
    if (!UpdateConfig::MayBringPrograms(root))
        co_return Log::Error("url:{0} is not https", root);
    *server = root;
}

Routine CheckUpdateByPC::compare(Ptr<Pass> pass)
{
    auto add = [pass](const std::string& name, const FileList::Info& info) {
        pass->missing.push_back({name, info, {}});
    };
    FileCache::Folder folder{dataPath(), pass->server, [] { return true; }, [](auto&, auto&) {},
                             add};
    co_await FileCache::Init(pass->present, folder, pass->isCompared);
}

/// Each file once.
Routine CheckUpdateByPC::download(Ptr<Pass> pass, Ptr<std::set<std::string>> stuck)
{
    const std::string files = pass->server.substr(0, pass->server.size() - 1) + "_dw/";
    auto& waiting = pass->missing;
    std::vector<ListedDown> running;
    while (!waiting.empty() || !running.empty()) {
        for (; !waiting.empty() && running.size() < atOnce; waiting.pop_front()) {
            auto& down = running.emplace_back(waiting.front());
            std::string url = files + FileList::toUrl(down.name) + ".dw";
            down.follow(HttpFactory::Down(url, down.file(), 0));
        }
        std::erase_if(running, [&](const ListedDown& down) {
            if (!down.http->isDone())
                return false;
            bool isThere = down.isGood();
            if (isThere && !take(down, pass->present))
                stuck->insert(down.name);
            pass->isGood &= isThere;
            return true;
        });
        co_await nextFrame;
    }
}

/// False if the disk does not take it.
bool CheckUpdateByPC::take(const ListedDown& down, FileList& present)
{
    return MoveFile(down.file(), dataPath() + down.name) && Log::Guard([&] {
               present.Record(dataPath() + FileCache::current_filelist, down.name, down.info);
           });
}

/// What could not be moved would pass for a finished download at the next start.
bool CheckUpdateByPC::MoveFile(const std::string& source, const std::string& destination)
{
    HOTFIX_STATIC(MoveFile, source, destination);
    if (Log::Guard([&] { files::move(source, destination); }))
        return true;
    Log::Error("move:{0} {1}", source, destination);
    Log::Guard([&] { FileCache::FileDelete(source); });
    return false;
}

} // namespace Tovu
