/*
 * Turns named contents into packs and installable zip files, and reads packs back. `read` returns
 * the same kind of entries that `write` takes, which lets `changes` compare a new pack with an
 * older one. `readBuildSettings` sets a global and belongs before any pack is written or read.
 */
#include "packer/packs.h"

#include "engine/files/files.h"
#include "engine/files/json.h"
#include "engine/files/zlib.h"
#include "engine/text/text.h"
#include "foundation/build_settings.h"
#include "resources/packs/archive.h"

#include <zip.h>

namespace packs {

static Bytes bytes(std::string_view text)
{
    return Bytes(text.begin(), text.end());
}

void readBuildSettings(const std::string& content)
{
    // Without the file the settings stay as they are.
    if (auto json = files::readText(content + "/build_settings"))
        buildSettings = fromJson<BuildSettings>(*json);
}

Entries complete(Entries entries, const std::string& version)
{
    // Added before the list is made, so the list covers the version but not itself. For "1.0.0"
    // its line gives the size 5.
    entries[Tovu::ResourceConfig::filename] = bytes(version);
    std::string list;
    for (auto& [name, content] : entries)
        list += filled("{0}\t{1}\t{2}\n", name, content.size(), zlib::crc32(content));
    entries["filelist.txt"] = bytes(list);
    return entries;
}

void write(const std::string& file, const Entries& entries)
{
    Tovu::Archive::Sources sources;
    for (auto& [name, content] : entries)
        sources.emplace_back(name, std::make_unique<MemoryStream>(content));
    Tovu::Archive::Generate(file, std::move(sources));
}

Entries read(const std::string& file)
{
    Tovu::Archive archive(file);
    archive.ReadInfo();
    Entries entries;
    for (auto& item : archive.fileItems)
        entries[item.name] = readAll(*item.GetStream(archive));
    return entries;
}

// From old {a: 1, b: 2} and new {a: 1, b: 3, c: 4} comes {b: 3, c: 4}. An entry that only the old
// pack has leaves no trace in the result.
Entries changes(const Entries& entries, const Entries& old)
{
    Entries changed;
    for (auto& [name, content] : entries) {
        auto before = old.find(name);
        if (before == old.end() || before->second != content)
            changed[name] = content;
    }
    return changed;
}

void writePackage(const std::string& path, const Entries& entries)
{
    files::createFolderOf(path);
    // Truncating drops what an earlier run left in the file.
    zip_t* zip = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    if (!zip)
        throw std::runtime_error("can't write " + path);
    for (auto& [name, content] : entries) {
        // The 0 leaves the buffer with the caller. libzip reads it only in zip_close, so `entries`
        // must stay unchanged until then.
        auto source = zip_source_buffer(zip, content.data(), content.size(), 0);
        auto index = zip_file_add(zip, ("assets/" + name).c_str(), source, ZIP_FL_ENC_UTF_8);
        bool inPlace = name == "start" || name.ends_with(".awb");
        zip_set_file_compression(zip, zip_uint64_t(index), inPlace ? ZIP_CM_STORE : ZIP_CM_DEFLATE,
                                 0);
    }
    if (zip_close(zip) != 0) {
        // Copied first, because zip_discard frees the archive that owns the text.
        std::string error = zip_strerror(zip);
        zip_discard(zip);
        throw std::runtime_error(path + ": " + error);
    }
}

} // namespace packs
