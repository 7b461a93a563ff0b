#pragma once
#include "engine/bytes.h"
#include "engine/folders.h"
#include "temp_folder.h"

#include <fstream>

/// A folder of packs that goes with the test.
struct Packs : TempFolder {
    Packs()
    {
        setFolders(Folders::under(path));
        files::createFolder(data + "lang");
        files::createFolder(folders().data); // the installed package, which has no entries
        files::createFolder(folders().streamingAssets);
    }

    void write(std::string_view name, std::string_view content)
    {
        std::ofstream(data + std::string(name), std::ios::binary) << content;
    }
    void write(std::string_view name, const Bytes& content) { write(name, textOf(content)); }

    const std::string data = Folders::under(path).persistent + "/packs/Data/";
};
