#pragma once
#include <string>
#include <vector>

/// Where the program reads and writes: absolute paths with "/" and none at the end.
struct Folders {
    std::string data;            // the installed package: a folder or a zip file
    std::string streamingAssets; // the files that came with it
    std::string persistent;
    std::string temporaryCache;

    /// Beside the program, and under the user's own folders.
    static Folders ofThisProgram();
    /// All four inside one folder, as tests want them.
    static Folders under(const std::string& root);

    /// Lets nobody else look into those that the program writes. Throws std::system_error.
    void makePrivate() const;
};

const Folders& folders();
/// At start-up, before other threads read them.
void setFolders(Folders folders);

/// While it stands, files are read, written, moved and deleted only below the persistent folder,
/// the cache and `others`. The game puts it up at its start; tools and the agent that brings the
/// game up to date go without.
class FileFence {
public:
    explicit FileFence(std::vector<std::string> others = {});
    FileFence(const FileFence&) = delete;
    ~FileFence();

    static bool stands();
    /// Throws std::system_error for a place where nothing may change.
    static void check(const std::string& path);
    /// The same for reading, which the package and the machine's own facts allow, too.
    static void checkReading(const std::string& path);
};
