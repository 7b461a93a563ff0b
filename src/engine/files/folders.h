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

/// The game keeps its hands off the rest of the disk: from now on files are written, moved and
/// deleted below its persistent folder and its cache alone, and below `others`. Tools and the agent
/// that brings the game up to date don't call this.
void keepToFolders(std::vector<std::string> others = {});
bool isKeptToFolders();
/// Throws std::system_error for a place where nothing may change.
void checkChangeAt(const std::string& path);
