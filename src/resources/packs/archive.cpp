/*
 * Reads and writes archives: an enciphered index, then the bytes of the entries one behind the
 * other. The index holds its own length, the count of entries, and for each entry its name, offset
 * and size. Offsets count from the end of the index, so ReadInfo() has to run before GetStream()
 * can place a window. Generate() takes the sizes from the streams' lengths before it copies
 * anything, and then checks that each stream delivered as much. The windows share one open file,
 * and each keeps its own position.
 */
#include "resources/packs/archive.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/utf.h"
#include "foundation/codes/escapes.h"
#include "foundation/codes/tea.h"
#include "foundation/codes/varints.h"
#include "foundation/log/log.h"

namespace Tovu {
namespace {

constexpr int64_t headSize = 8;      // the length of the index and the count of its entries
// One byte for the length of an empty name, four for the offset, one for the size.
constexpr int64_t smallestEntry = 6; // without a name

Bytes readExactly(const File& file, int64_t position, int64_t size)
{
    Bytes bytes(size_t(size), 0);
    if (file.read(position, bytes) != bytes.size())
        throw EndOfStream();
    return bytes;
}

/// The index, deciphered: its blocks count from the archive's first byte.
Bytes readIndex(const File& file, int64_t start)
{
    int64_t there = file.size() - start;
    if (start < 0 || there < headSize)
        throw EndOfStream();
    Bytes head = readExactly(file, start, headSize);
    // TEA works on blocks of 8 bytes, so the first block can be deciphered alone to learn the
    // length. The index is then read again as a whole, head included.
    Encrypt::Tea::decrypt(head);
    int64_t length = BinaryReader(head).read<int32_t>();
    // Checked before that many bytes are allocated. The length counts the head, so an archive
    // without entries has 8.
    if (length < headSize || length > there)
        throw FormatError("an index of " + std::to_string(length) + " bytes");
    Bytes index = readExactly(file, start, length);
    Encrypt::Tea::decrypt(index);
    return index;
}

} // namespace

void PartialInputStream::seek(int64_t position)
{
    if (position < 0)
        throw std::invalid_argument("Negative position is invalid");
    // The end itself is allowed; a read there gives 0 bytes.
    if (position > length_)
        throw std::out_of_range("Cannot seek past end");
    position_ = position;
}

size_t PartialInputStream::read(std::span<uint8_t> buffer)
{
    // Never negative, as neither seek() nor read() moves behind the end. With length 10 and
    // position 8, a buffer of 16 gets at most 2 bytes and nothing of the next entry.
    auto left = size_t(length_ - position_);
    size_t count =
        file_->file.read(start_ + position_, buffer.first(std::min(buffer.size(), left)));
    position_ += int64_t(count);
    return count;
}

void ResourceConfig::Load(Stream& text)
{
    HOTFIX(Load, text);
    std::string content = textOfMarked(textOf(readAll(text)));
    std::string_view lines = content;
    version = Version::parse(takeLine(lines));
    if (!version)
        throw FormatError("a pack's version is unreadable");
}

std::unique_ptr<Stream> Archive::FileItem::GetStream(const Archive& archive) const
{
    HOTFIX(GetStream, archive);
    // The sum is made in 64 bits, so an archive may begin beyond 2 GiB in its file.
    return std::make_unique<PartialInputStream>(archive.file, archive.data_offset() + offset, size);
}

// Must read the fields in the order in which Writer() puts them. The offset and the size are taken
// as they are; ReadInfo() checks them.
Archive::FileItem Archive::FileItem::Create(BinaryReader& index)
{
    HOTFIX_STATIC(Create, index);
    FileItem item;
    item.name = index.readText(BinaryWRExtensions::Read7BitEncodedInt(index));
    item.offset = index.read<int32_t>();
    item.size = BinaryWRExtensions::Read7BitEncodedInt(index);
    return item;
}

void Archive::FileItem::Writer(BinaryWriter& index) const
{
    HOTFIX(Writer, index);
    BinaryWRExtensions::Write7BitEncodedInt(index, int32_t(name.size()));
    index.writeText(name);
    index.write(offset);
    BinaryWRExtensions::Write7BitEncodedInt(index, size);
}

void Archive::ReadInfo()
{
    HOTFIX(ReadInfo);
    fileItems.clear();
    Bytes bytes = readIndex(file->file, start_);
    // An index of 40 bytes in an archive that starts at 100 puts the data at 140.
    data_position = start_ + int64_t(bytes.size());
    BinaryReader index(bytes);
    // Skips the length, which readIndex() has used already.
    index.moveTo(4);
    auto count = index.read<int32_t>();
    // Keeps a wrong count from reserving huge memory: 60 bytes that are left can hold 10 entries
    // at most.
    if (count < 0 || count > int64_t(index.left()) / smallestEntry)
        throw FormatError("an archive of " + std::to_string(count) + " entries");
    fileItems.reserve(size_t(count));
    int64_t dataSize = file->file.size() - data_position;
    for (int32_t i = 0; i < count; ++i) {
        FileItem item = FileItem::Create(index);
        // Added in 64 bits, because two valid int32_t values can exceed INT32_MAX together. The
        // limit is the end of the file, as the index doesn't tell where the archive ends.
        if (item.offset < 0 || item.size < 0 || int64_t(item.offset) + item.size > dataSize)
            throw FormatError("an entry lies outside of its archive");
        fileItems.push_back(std::move(item));
    }
}

void Archive::InitDefault()
{
    HOTFIX(InitDefault);
    // Emptied first, so that no earlier version remains if the index is unreadable or has no
    // version entry.
    current_version.reset();
    try {
        ReadInfo();
        SetCurrentVersion();
    } catch (const std::exception& error) {
        Log::Error("file:{0} {1} init error!", data_file(), data_offset());
        Log::Exception(error);
    }
}

void Archive::SetCurrentVersion()
{
    HOTFIX(SetCurrentVersion);
    auto entry = std::ranges::find(fileItems, ResourceConfig::filename, &FileItem::name);
    if (entry == fileItems.end())
        return;
    ResourceConfig config;
    config.Load(*entry->GetStream(*this));
    current_version = config.version;
}

void Archive::Close()
{
    HOTFIX(Close);
    // From here on `file` is null, so ReadInfo() and data_file() must not be called. The version
    // stays known.
    file.reset();
    fileItems.clear();
}

Bytes Archive::WriteFileItems(const Sources& sources)
{
    BinaryWriter index;
    // Holds the place of the length, which is known once all entries are written.
    index.write(int32_t(0));
    index.write(int32_t(sources.size()));
    int64_t offset = 0;
    for (auto& [name, stream] : sources) {
        // Both casts hold: the offset passed the check of the round before, and a length that is
        // too large makes the check below throw in this round.
        FileItem item{name, int32_t(offset), int32_t(stream->length())};
        std::replace(item.name.begin(), item.name.end(), '\\', '/');
        item.Writer(index);
        offset += stream->length();
        if (offset > INT32_MAX)
            throw std::length_error("an archive holds less than 2 GiB");
    }
    auto length = int32_t(index.bytes.size());
    std::memcpy(index.bytes.data(), &length, sizeof length);
    // Comes last, since the length lies in the first block and can't be patched once that is
    // enciphered.
    Encrypt::Tea::encrypt(index.bytes);
    return std::move(index.bytes);
}

// Copies the bytes and computes no checksum. The source must stand at its beginning, because its
// whole length is expected.
void Archive::WriteCrc32AndData(FileStream& to, Stream& from, std::span<uint8_t> buffer)
{
    int64_t left = from.length();
    while (size_t count = from.read(buffer)) {
        to.write(buffer.first(count));
        left -= int64_t(count);
    }
    if (left != 0)
        throw EndOfStream(); // the index would point at the wrong places
}

void Archive::Generate(const std::string& path, SourceMap sources)
{
    Sources list;
    list.reserve(sources.size());
    for (auto source = sources.begin(); source != sources.end(); ++source)
        list.emplace_back(source->first, std::move(source.value()));
    Generate(path, std::move(list));
}

void Archive::Generate(const std::string& path, Sources sources)
{
    // Made before the old file is removed, so sources that are too large throw while that is still
    // there.
    Bytes index = WriteFileItems(sources);
    files::remove(path);
    FileStream file(path, File::Create);
    file.write(index);
    Bytes buffer(1 << 20, 0);
    // The same order as in WriteFileItems(), whose offsets add up the lengths in turn.
    for (auto& [name, stream] : sources) {
        WriteCrc32AndData(file, *stream, buffer);
        stream.reset();
    }
    file.flush();
}

} // namespace Tovu
