#include "resources/update/file_cache.h"

#include "engine/files/digest.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "foundation/utility/files.h"

namespace Tovu {
namespace {

template <class Source>
bool load(FileList& list, Source&& source)
{
    return Log::Guard([&] { list.Init(source); });
}

/// None if the download failed.
Routine download(std::string url, std::optional<Bytes>* content)
{
    auto down = HttpFactory::Down(url, 0);
    while (!down->isDone())
        co_await nextFrame;
    if (down->error.empty())
        *content = std::move(down->bytes);
    else
        Log::Error("{0} error:{1}", url, down->error);
}

/// The copy that belongs to that version, unless the disk has damaged it.
std::optional<FileList> keptList(const std::string& local, const Bytes& version)
{
    auto kept = files::read(local + FileCache::filelist);
    FileList list;
    if (kept && files::read(local + FileCache::version) == version &&
        files::readText(local + FileCache::digest) == md5(*kept) && load(list, MemoryStream(*kept)))
        return list;
    return {};
}

void keep(const std::string& local, const Bytes& version, const Bytes& list)
{
    files::write(local + FileCache::filelist, list);
    files::write(local + FileCache::digest, md5(list));
    files::write(local + FileCache::version, version);
}

/// A new version comes with a new list. With the old one, the server that answered is late: it is
/// asked again at the next start.
bool isLate(const std::string& local, const Bytes& version, const Bytes& list)
{
    auto kept = files::read(local + FileCache::version);
    return kept && kept != version && files::read(local + FileCache::filelist) == list;
}

/// The address names the version, so that no cache on the way answers with the list of another one.
/// An empty list is one that is being published.
Routine findList(std::string local, std::string server, std::function<bool()> mayDownload,
                 Ptr<std::optional<FileList>> list)
{
    std::optional<Bytes> version, content;
    co_await download(server + FileCache::version, &version);
    if (!version)
        co_return;
    *list = keptList(local, *version);
    if (*list)
        co_return;
    while (!mayDownload())
        co_await nextFrame;
    co_await download(server + FileCache::filelist + "?" + md5(*version), &content);
    FileList read;
    if (!content || !load(read, MemoryStream(*content)))
        co_return;
    if (read.fileToCrc32.empty())
        co_return Log::Error("{0} is empty", server + FileCache::filelist);
    if (!isLate(local, *version, *content))
        Log::Guard([&] { keep(local, *version, *content); });
    *list = std::move(read);
}

/// Tells what is present and what is not. The list of the former is saved as a whole, since its end
/// may have been cut off.
void compare(FileList& current, const FileList& server, const FileCache::Folder& folder)
{
    auto drop = [&](const std::string& name) {
        current.Remove(name);
        FileCache::FileDelete(folder.local + name);
    };
    current.Compare(
        server,
        [&](auto& own, auto& listed) {
            auto& [name, info] = own;
            if (info == listed.second && files::size(folder.local + name) == info.size)
                return folder.onLocalFile(name, info);
            drop(name);
            folder.onServerFile(name, listed.second);
        },
        [&](auto& own) { drop(own.first); },
        [&](auto& listed) {
            drop(listed.first);
            folder.onServerFile(listed.first, listed.second);
        });
    Log::Guard([&] { current.Save(folder.local + FileCache::current_filelist); });
}

/// Unfinished downloads of versions that nobody lists any more.
void dropOldDowns(const FileList& server)
{
    const std::string folder = XTools::Utility::GetUpdateTempPath();
    auto present = files::list(folder);
    std::erase_if(present, [](auto& name) { return !name.ends_with(ListedDown::ending); });
    if (present.empty())
        return;
    std::set<std::string> wanted;
    for (auto& [name, info] : server.fileToCrc32)
        wanted.insert(ListedDown{name, info, {}}.file());
    for (auto& name : present)
        if (std::string file = folder + "/" + name; !wanted.contains(file)) {
            files::remove(file);
            ResumableHttpDown::DeleteTempSize(file);
        }
}

Routine synchronize(Ptr<FileList> current, FileCache::Folder folder, bool* succeeded)
{
    *succeeded = false;
    std::optional<FileList> server;
    try {
        files::createFolder(folder.local);
        load(*current, folder.local + FileCache::current_filelist);
        co_await findList(folder.local, folder.server, folder.mayDownload, &server);
        if (!server)
            co_return;
        Log::Guard([&] { dropOldDowns(*server); });
        compare(*current, *server, folder);
        *succeeded = true;
    } catch (const std::system_error& failure) { // of the disk
        Log::Exception(failure);
    }
}

} // namespace

Routine FileCache::Init(FileList& current, Folder folder, bool& succeeded)
{
    HOTFIX_STATIC(Init, current, folder, succeeded);
    return synchronize(&current, std::move(folder), &succeeded);
}

Routine FileCache::FindList(std::string local, std::string server,
                            std::function<bool()> mayDownload, Ptr<std::optional<FileList>> list)
{
    HOTFIX_STATIC(FindList, local, server, mayDownload, list);
    return findList(std::move(local), std::move(server), std::move(mayDownload), list);
}

void FileCache::ForgetList(const std::string& local)
{
    HOTFIX_STATIC(ForgetList, local);
    Log::Guard([&] { FileDelete(local + digest); });
}

void FileCache::FileDelete(const std::string& path)
{
    HOTFIX_STATIC(FileDelete, path);
    if (files::isFile(path))
        files::remove(path);
}

std::string ListedDown::file() const
{
    std::string version = filled("{0}\t{1}\t{2}", name, info.size, info.crc32);
    return XTools::Utility::GetUpdateTempPath(md5(bytesOf(version)) + ending);
}

void ListedDown::follow(HttpDown begun)
{
    http = std::move(begun);
    http->mostBytes = info.size;
}

bool ListedDown::isGood() const
{
    std::string error = http->error;
    if (error.empty() && files::size(file()) != info.size) {
        error = filled("size {0} instead of {1}", files::size(file()), info.size);
        Log::Guard([this] { FileCache::FileDelete(file()); });
    }
    if (!error.empty())
        Log::Error("url:{0} error:{1} 下载失败!", http->url, error);
    return error.empty();
}

} // namespace Tovu
