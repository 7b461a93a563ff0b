#pragma once
#include <string>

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
};

const Folders& folders();
/// At start-up, before other threads read them.
void setFolders(Folders folders);
