#pragma once
#include "engine/ordered_map.h"
#include "engine/stream.h"
#include "engine/zip.h"

#include <memory>
#include <optional>

namespace Tovu {

/// The files of a zip file by their names. One that cannot be read is logged and has none.
class ZipPack {
public:
    explicit ZipPack(const std::string& path);

    bool hasExist(const std::string& file) const { return mZipEntrys.contains(file); }
    /// Where the bytes of a stored entry lie. None if it is compressed or missing.
    std::optional<ZipReader::Place> FindStored(const std::string& file) const;
    /// The content of an entry. None if it is missing or damaged, which is logged.
    std::optional<Bytes> FindFile(const std::string& file) const;

    const std::string path;
    OrderedMap<std::string, ZipReader::Entry> mZipEntrys;

private:
    std::optional<ZipReader> mZipfile;
};

/// The files that came with the installed package, in its folder "assets/".
class StreamingAssetLoad {
public:
    static bool IsExistFile(const std::string& file);
    /// Finds a file that lies uncompressed in the package, to be read in place.
    static bool GetFile(const std::string& file, std::string& dstfile, int64_t& offset);
    /// Null if there is no such file.
    static std::unique_ptr<Stream> GetFile(const std::string& file);
    static std::optional<Bytes> GetFileBytes(const std::string& file);
    static void EachAllFile(const std::function<void(const std::string& file)>& each);
    /// Closes the package; the next question opens it again.
    static void Release();

private:
    static ZipPack& package();

    static inline std::unique_ptr<ZipPack> ApkFile;
};

} // namespace Tovu
