/*
 * Lists and extracts the files of a zip, or of a folder treated alike. The constructor finds the
 * end record, follows it to the directory and makes an Entry of each record that is no folder.
 * read asks placeOf where the packed bytes lie, which takes a look at the entry's own header, then
 * inflates them if needed and verifies size and checksum. An unset file_ marks the folder case,
 * where each entry is a file of its own.
 */
#include "engine/files/zip.h"

#include "engine/files/zlib.h"

namespace {

// Packed, so that it matches the 22 bytes in the file without gaps.
struct [[gnu::packed]] EndRecord {
    uint32_t mark; // 0x06054b50
    uint16_t disk, directoryDisk, entriesHere, entries;
    uint32_t directorySize, directory;
    uint16_t commentSize;
};

struct [[gnu::packed]] EntryRecord {
    uint32_t mark; // 0x02014b50
    uint16_t madeBy, needed, flags, method, time, date;
    uint32_t crc, packedSize, size;
    uint16_t nameSize, extraSize, commentSize, disk, kind;
    uint32_t attributes, header;
};

struct [[gnu::packed]] HeaderRecord {
    uint32_t mark; // 0x04034b50
    uint16_t needed, flags, method, time, date;
    uint32_t crc, packedSize, size;
    uint16_t nameSize, extraSize;
};

template <class Record>
Record recordAt(ByteView bytes, uint32_t mark)
{
    Record record;
    if (bytes.size() < sizeof record)
        throw BadZip("a zip file is cut short");
    std::memcpy(&record, bytes.data(), sizeof record);
    if (record.mark != mark)
        throw BadZip("a zip file is damaged");
    return record;
}

/// Throws unless the whole range is there.
Bytes readAt(const File& file, int64_t offset, int64_t size)
{
    // Written as a subtraction, because offset + size could overflow.
    if (offset < 0 || size < 0 || offset > file.size() - size)
        throw BadZip("a zip file is cut short");
    Bytes bytes(size_t(size), 0);
    if (file.read(offset, bytes) != bytes.size())
        throw BadZip("a zip file is cut short");
    return bytes;
}

/// It stands at the end of the file; only a comment may follow.
EndRecord endRecord(const File& file)
{
    // The comment's length has 16 bits, so the record starts within the last 22 + 65535 bytes.
    int64_t size = std::min<int64_t>(file.size(), sizeof(EndRecord) + 0xffff);
    Bytes tail = readAt(file, file.size() - size, size);
    size_t at = textOf(tail).rfind("PK\5\6");
    if (at == std::string_view::npos)
        throw BadZip("this is no zip file");
    return recordAt<EndRecord>(ByteView(tail).subspan(at), 0x06054b50);
}

} // namespace

ZipReader::ZipReader(const std::string& path) : path_(path)
{
    if (files::isFolder(path)) {
        for (auto& name : files::list(path))
            entries_.push_back({name, files::size(path + "/" + name)});
        return;
    }
    file_ = File(path);
    readDirectory();
}

void ZipReader::readDirectory()
{
    EndRecord end = endRecord(file_);
    Bytes directory = readAt(file_, end.directory, end.directorySize);
    ByteView rest = directory;
    for (int left = end.entries; left > 0; --left) {
        auto record = recordAt<EntryRecord>(rest, 0x02014b50);
        size_t whole = sizeof record + record.nameSize + record.extraSize + record.commentSize;
        // Must come before the name is cut out, for the three sizes are whatever the file says.
        if (whole > rest.size())
            throw BadZip("a zip file is damaged");
        std::string name(textOf(rest.subspan(sizeof record, record.nameSize)));
        if (!name.ends_with('/'))
            entries_.push_back({name, record.size, record.method == 0, record.header,
                                record.packedSize, record.crc});
        rest = rest.subspan(whole);
    }
}

ZipReader::Place ZipReader::placeOf(const Entry& entry) const
{
    if (!file_)
        return {path_ + "/" + entry.name, 0, entry.size};
    Bytes bytes = readAt(file_, entry.header, sizeof(HeaderRecord));
    auto header = recordAt<HeaderRecord>(bytes, 0x04034b50);
    // These sizes come from the entry's own header, since its extra field may differ from the
    // directory's. With a name of 12 bytes and no extra field the data starts 30 + 12 = 42 bytes
    // after the header's start.
    auto before = int64_t(sizeof header + header.nameSize + header.extraSize);
    return {path_, entry.header + before, entry.packedSize};
}

Bytes ZipReader::read(const Entry& entry, size_t most) const
{
    // Refused by the directory's size before anything is read; inflateBare is then held to that
    // same size.
    if (size_t(entry.size) > most)
        throw BadZip(entry.name + " is too large");
    Place place = placeOf(entry);
    if (!file_)
        return readAt(File(place.file), 0, place.size);
    Bytes bytes = readAt(file_, place.offset, place.size);
    try {
        if (!entry.stored)
            bytes = zlib::inflateBare(bytes, size_t(entry.size));
    } catch (const zlib::BadData& error) {
        throw BadZip(entry.name + ": " + error.what());
    }
    // inflateBare stops only results that are too long, so one that is too short is caught here.
    if (int64_t(bytes.size()) != entry.size || zlib::crc32(bytes) != entry.crc)
        throw BadZip(entry.name + " is damaged");
    return bytes;
}
