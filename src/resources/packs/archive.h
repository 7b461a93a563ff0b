#pragma once
#include "engine/files/binary.h"
#include "engine/files/stream.h"
#include "engine/ordered_map.h"
#include "resources/update/version.h"

#include <memory>

namespace Tovu {

/// A file that stays open for everybody who reads a part of it.
struct PackFile {
    explicit PackFile(const std::string& path) : path(path), file(path) {}

    const std::string path;
    const File file;
};

/// A part of a file as a stream of its own. Windows on one file never disturb each other.
class PartialInputStream final : public Stream {
public:
    PartialInputStream(Shared<const PackFile> file, int64_t start, int64_t length)
        : file_(std::move(file)), start_(start), length_(length)
    {
        ++current_open_file;
    }
    ~PartialInputStream() { --current_open_file; }
    PartialInputStream(const PartialInputStream&) = delete;

    int64_t length() const override { return length_; }
    int64_t position() const override { return position_; }
    void seek(int64_t position) override;
    size_t read(std::span<uint8_t> buffer) override;

    static inline std::atomic<int32_t> current_open_file = 0;

private:
    Shared<const PackFile> file_;
    int64_t start_, length_, position_ = 0;
};

/// The version of a pack, as its entry "resoruce_config" tells it.
struct ResourceConfig {
    static constexpr const char* filename = "resoruce_config";

    std::optional<Version> version;

    /// Reads the first line. Throws FormatError if it is no version.
    void Load(Stream& text);
};

/// Many named entries in one file, or in a part of one: an enciphered index, then the plain bytes.
///
///     Archive archive(ResourcesPath::LocalBasePath() + "patchs.awb");
///     archive.InitDefault();
///     for (auto& item : archive.fileItems)
///         sources.emplace_back(item.name, item.GetStream(archive));
class Archive {
public:
    struct FileItem {
        std::string name;   // "Data/lang/英语.csv"
        int32_t offset = 0; // in the data
        int32_t size = 0;

        static FileItem Create(BinaryReader& index);
        void Writer(BinaryWriter& index) const;
        std::unique_ptr<Stream> GetStream(const Archive& archive) const;
    };
    /// Names and contents in the order in which they are written.
    using Sources = std::vector<std::pair<std::string, std::unique_ptr<Stream>>>;
    using SourceMap = OrderedMap<std::string, std::unique_ptr<Stream>>;

    Archive() = default;
    /// Throws std::system_error if the file cannot be opened.
    explicit Archive(const std::string& path, int64_t offset = 0)
        : file(std::make_shared<PackFile>(path)), start_(offset)
    {
    }

    /// Fills `fileItems`. Throws at what it cannot read and keeps the entries before it.
    void ReadInfo();
    /// Reads the index and the version, and logs what is wrong with them.
    void InitDefault();
    /// Takes the version that the archive says it has; none if it does not say.
    void SetCurrentVersion();
    /// Lets go of the file and of the index. Streams that were handed out go on.
    void Close();
    void Release() { Close(); }

    /// Writes a new archive, replacing what is there, and lets go of each source once it is copied.
    static void Generate(const std::string& path, Sources sources);
    static void Generate(const std::string& path, SourceMap sources);

    const std::string& data_file() const { return file->path; }
    int64_t data_offset() const { return data_position; } // of the data in the file

    Shared<const PackFile> file;
    std::vector<FileItem> fileItems;
    std::optional<Version> current_version;

private:
    static Bytes WriteFileItems(const Sources& sources);
    static void WriteCrc32AndData(FileStream& to, Stream& from, std::span<uint8_t> buffer);

    int64_t start_ = 0;
    int64_t data_position = 0;
};

} // namespace Tovu
