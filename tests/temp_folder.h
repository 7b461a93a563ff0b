/*
 * Makes a folder with a unique name through mkdtemp and removes it on destruction; it cannot be
 * copied, as two owners would remove the same folder.
 */
#pragma once
#include "engine/files/files.h"

#include <cstdlib>
#include <string>

/// An empty folder that goes with the test.
struct TempFolder {
    TempFolder()
    {
        std::string pattern = (std::filesystem::temp_directory_path() / "test-XXXXXX").string();
        path = mkdtemp(pattern.data());
    }
    ~TempFolder() { files::remove(path); }
    TempFolder(const TempFolder&) = delete;

    std::string operator/(std::string_view name) const { return path + "/" + std::string(name); }

    std::string path;
};
