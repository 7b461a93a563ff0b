#pragma once
#include "engine/scene/routine.h"
#include "resources/update/file_list.h"
#include "resources/update/http_down.h"

namespace Tovu {

/// Keeps a folder of loose files in step with a server: finds out what is there and what is to be
/// downloaded, and deletes what is stale.
///
/// The server publishes "version.txt" and "filelist.txt"; the list is only fetched when the version
/// changed, or when the copy is not what the server has sent. "current_filelist.txt" names what is
/// present.
struct FileCache {
    static constexpr const char* version = "version.txt";
    static constexpr const char* filelist = "filelist.txt";
    static constexpr const char* digest = "filelist.md5"; // of the copy
    static constexpr const char* current_filelist = "current_filelist.txt";

    using OnFile = std::function<void(const std::string& name, const FileList::Info& info)>;

    struct Folder {
        std::string local;  // ends with "/"
        std::string server; // the address that the names are appended to
        std::function<bool()> mayDownload;
        OnFile onLocalFile, onServerFile;
    };

    /// `current` gets what is present. `succeeded` and it must live until the routine ends; without
    /// success no callback has run.
    static Routine Init(FileList& current, Folder folder, bool& succeeded);
    /// Only what the server lists now; none if that cannot be had.
    static Routine FindList(std::string local, std::string server,
                            std::function<bool()> mayDownload, Ptr<std::optional<FileList>> list);

    /// The list may be wrong: the next comparison fetches it anew.
    static void ForgetList(const std::string& local);

    static void FileDelete(const std::string& path);
};

/// A listed file on its way from the server. Until it is complete it lies under its check value, so
/// that it never goes on with the bytes of another version.
struct ListedDown {
    static constexpr const char* ending = ".downing";

    std::string name;
    FileList::Info info;
    HttpDown http;

    std::string file() const; // as it is downloaded
    /// Goes on with this download, which writes into `file`.
    void follow(HttpDown begun);
    /// After the end: false if it must be downloaded again.
    bool isGood() const;
};

} // namespace Tovu
