#pragma once
#include "engine/files/stream.h"
#include "engine/files/zip.h"
#include "engine/ordered_map.h"

#include <memory>
#include <optional>

namespace Tovu {

/// The files of a zip file by their names. One that cannot be read is logged and has none.
class ZipPack {
public:
    static constexpr const char* basePack = "Data.awb";         // in the installed package
    static constexpr const char* fullDataPack = "FullData.awb"; // downloaded in its place
    static constexpr const char* versionFile = ".version.txt";  // behind its name
    static constexpr const char* patchPack = "patchs.awb";
    static constexpr const char* microendPack = "Microend.awb";
    static constexpr const char* debugPack = "extended.wp";

    explicit ZipPack(const std::string& path);

    bool hasExist(const std::string& file) const { return mZipEntrys.contains(file); }
    /// Where the bytes of a stored entry lie. None if it is compressed, or missing, which is
    /// logged.
    std::optional<ZipReader::Place> FindStored(const std::string& file) const;
    /// The content of an entry. Null if it is missing or damaged, which is logged.
    std::unique_ptr<MemoryStream> FindFileStream(const std::string& file) const;

    const std::string path;
    OrderedMap<std::string, ZipReader::Entry> mZipEntrys;

private:
    const ZipReader::Entry* find(const std::string& file) const;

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
    /// Into the caller's bytes; false if they are too few for its `lenght`, or if it is missing.
    static bool GetFileBytes(const std::string& file, std::span<uint8_t> bytes, int32_t& lenght);
    static void EachAllFile(const std::function<void(const std::string& file)>& each);
    /// Closes the package; the next question opens it again.
    static void Release();

private:
    static ZipPack& Init();

    static inline std::unique_ptr<ZipPack> ApkFile;
};

} // namespace Tovu
