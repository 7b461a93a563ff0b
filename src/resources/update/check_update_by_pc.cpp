#include "resources/update/check_update_by_pc.h"

#include "engine/reflection/hotfix.h"
#include "foundation/build_settings.h"
#include "foundation/log/log.h"
#include "foundation/utility/files.h"
#include "resources/update/ab_server_info.h"
#include "resources/update/file_cache.h"

namespace Tovu {
namespace {

constexpr size_t atOnce = 16;

bool isAllowed(const std::string& url)
{
    return url.starts_with("https://") || (buildSettings.allowHttp && url.starts_with("http://"));
}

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

Routine CheckUpdateByPC::run(OnEnd onEnd)
{
    std::string server;
    co_await findServer(&server);
    if (server.empty())
        co_return onEnd(Type::UpdateError);
    FileList present;
    Files missing;
    co_await compare(server, &present, &missing);
    bool isNew = !missing.empty();
    co_await download(std::move(missing), &present);
    onEnd(isNew ? Type::UpdateEnd : Type::None);
}

/// The folder of the newest build; empty if it cannot be had.
Routine CheckUpdateByPC::findServer(std::string* server)
{
    const std::string url = buildSettings.desktopVersion;
    if (!isAllowed(url))
        co_return Log::Error("url:{0} is not https", url);
    auto down = HttpFactory::Down(url, 0);
    while (!down->isDone())
        co_await nextFrame;
    if (!down->error.empty())
        co_return Log::Error("{0}", down->error);
    std::string root = ABServerInfo::ReadText(down->bytes) + "/";
    if (!isAllowed(root))
        co_return Log::Error("url:{0} is not https", root);
    *server = root;
}

Routine CheckUpdateByPC::compare(std::string server, Ptr<FileList> present, Ptr<Files> missing)
{
    std::string files = server.substr(0, server.size() - 1) + "_dw/";
    auto add = [missing, files](const std::string& name, const FileList::Info& info) {
        missing->push_back({name, info, files + FileList::toUrl(name) + ".dw"});
    };
    FileCache::Folder folder{dataPath(), server, [] { return true; }, [](auto&, auto&) {}, add};
    bool succeeded = false; // without the lists the client starts as it is
    co_await FileCache::Init(*present, folder, succeeded);
}

/// Those that fail begin anew in the next round, for as long as it takes.
Routine CheckUpdateByPC::download(Files files, Ptr<FileList> present)
{
    while (!files.empty()) {
        Files running, failed;
        while (!files.empty() || !running.empty()) {
            for (; !files.empty() && running.size() < atOnce; files.pop_front()) {
                running.push_back(files.front());
                running.back().http =
                    HttpFactory::Down(running.back().url, running.back().dst_file(), 0);
            }
            std::erase_if(running, [&](const Data& data) {
                if (!data.http->isDone())
                    return false;
                if (!take(data, *present))
                    failed.push_back(data);
                return true;
            });
            co_await nextFrame;
        }
        Log::Guard([&] { present->Save(dataPath() + FileCache::current_filelist); });
        files = std::move(failed);
    }
}

std::string CheckUpdateByPC::Data::dst_file() const
{
    return XTools::Utility::GetUpdateTempPath("check_pc/" + file);
}

/// False if it must be downloaded again. One that cannot be moved is left to the next start.
bool CheckUpdateByPC::take(const Data& data, FileList& present)
{
    std::string from = data.dst_file(), to = dataPath() + data.file, error = data.http->error;
    if (error.empty() && files::size(from) != data.info.size) {
        error = filled("size {0} instead of {1}", files::size(from), data.info.size);
        FileCache::FileDelete(from);
    }
    if (!error.empty()) {
        Log::Error("url:{0} error:{1} 下载失败!", data.url, error);
        return false;
    }
    if (MoveFile(from, to))
        present.fileToCrc32[data.file] = data.info;
    return true;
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
