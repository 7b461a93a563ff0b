#pragma once
#include "engine/scene/routine.h"
#include "resources/update/file_list.h"

namespace Tovu {

/// Keeps a folder of loose files in step with a server: finds out what is there and what is to be
/// downloaded, and deletes what is stale.
///
/// The server publishes "version.txt" and "filelist.txt"; the list is only fetched when the version
/// changed. "current_filelist.txt" names what is present.
struct FileCache {
    static constexpr const char* version = "version.txt";
    static constexpr const char* filelist = "filelist.txt";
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

    static void FileDelete(const std::string& path);
};

} // namespace Tovu
