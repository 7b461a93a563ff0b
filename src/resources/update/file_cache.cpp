#include "resources/update/file_cache.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "resources/update/http_down.h"

namespace Tovu {
namespace {

/// False, with the list empty, for what cannot be read.
template <class Source>
bool load(FileList& list, Source&& source)
{
    bool loaded = Log::Guard([&] { list.Init(source); });
    if (!loaded)
        list.fileToCrc32.clear();
    return loaded;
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

/// The server's list, from its last download if that has the same version. None if it cannot be
/// had.
Routine findList(Ptr<const FileCache::Folder> folder, std::optional<FileList>* list)
{
    std::string versionFile = folder->local + FileCache::version;
    std::string listFile = folder->local + FileCache::filelist;
    std::optional<Bytes> version, content;
    co_await download(folder->server + FileCache::version, &version);
    if (!version)
        co_return;
    FileList read;
    bool isSame = files::isFile(listFile) && files::read(versionFile) == version;
    if (!isSame || !load(read, listFile)) {
        while (!folder->mayDownload())
            co_await nextFrame;
        co_await download(folder->server + FileCache::filelist, &content);
        if (!content || !load(read, MemoryStream(*content)))
            co_return;
        files::write(listFile, *content);
        files::write(versionFile, *version);
    }
    *list = std::move(read);
}

/// Tells what is present and what is not, and saves the list of the former if it lost something.
void compare(FileList& current, const FileList& server, const FileCache::Folder& folder)
{
    bool isDirty = false;
    auto drop = [&](const std::string& name) {
        isDirty |= current.Remove(name);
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
    if (isDirty)
        current.Save(folder.local + FileCache::current_filelist);
}

Routine synchronize(Ptr<FileList> current, FileCache::Folder folder, bool* succeeded)
{
    *succeeded = false;
    std::optional<FileList> server;
    try {
        files::createFolder(folder.local);
        load(*current, folder.local + FileCache::current_filelist);
        co_await findList(&folder, &server);
        if (!server)
            co_return;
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

void FileCache::FileDelete(const std::string& path)
{
    HOTFIX_STATIC(FileDelete, path);
    if (files::isFile(path))
        files::remove(path);
}

} // namespace Tovu
