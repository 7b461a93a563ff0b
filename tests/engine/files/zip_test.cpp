/*
 * Checks the reading of zip files against archives that libzip writes, and the zlib and digest
 * helpers against known values. Tests put an archive into a temporary folder, open it with
 * ZipReader and compare names, contents and places with what went in. A plain folder has to pass
 * through the same reader. Damaged input has to end in BadZip or in output within the limit given.
 */
#include "temp_folder.h"

#include "engine/files/digest.h"
#include "engine/files/zip.h"
#include "engine/files/zlib.h"

#include <gtest/gtest.h>
#include <random>
#include <zip.h>

namespace {

struct Written {
    const char* name;
    std::string content;
    bool stored = false;
};

// libzip reads the buffers when zip_close writes the archive, so the contents of entries must
// outlive that call. The folder entry "assets" goes in besides, and the reader is expected not to
// list it.
void writeZip(const std::string& path, const std::vector<Written>& entries)
{
    zip_t* zip = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    zip_dir_add(zip, "assets", 0);
    for (auto& [name, content, stored] : entries) {
        auto source = zip_source_buffer(zip, content.data(), content.size(), 0);
        auto index = zip_file_add(zip, name, source, 0);
        zip_set_file_compression(zip, zip_uint64_t(index), stored ? ZIP_CM_STORE : ZIP_CM_DEFLATE,
                                 0);
    }
    ASSERT_EQ(zip_close(zip), 0);
}

// Reads straight from the file at the offset given, past ZipReader, so a wrong offset or size
// shows.
std::string at(const ZipReader::Place& place)
{
    Bytes bytes(size_t(place.size), 0);
    File(place.file).read(place.offset, bytes);
    return std::string(textOf(bytes));
}

} // namespace

TEST(Zip, ListsReadsAndFindsStoredEntriesInPlace)
{
    TempFolder temp;
    std::vector<Written> written = {{"assets/z.awb", "plain bytes", true},
                                    {"assets/数据/a.txt", std::string(100'000, 'a')},
                                    {"META/empty", ""}};
    writeZip(temp / "p.zip", written);
    ZipReader zip(temp / "p.zip");
    ASSERT_EQ(zip.entries().size(), written.size());
    for (size_t i = 0; i < written.size(); ++i) {
        auto& entry = zip.entries()[i];
        EXPECT_EQ(entry.name, written[i].name);
        EXPECT_EQ(textOf(zip.read(entry, 1 << 20)), written[i].content);
    }
    EXPECT_TRUE(zip.entries()[0].stored);
    EXPECT_FALSE(zip.entries()[1].stored);
    EXPECT_EQ(at(zip.placeOf(zip.entries()[0])), "plain bytes");
    // The content has 100,000 bytes, one more than this limit.
    EXPECT_THROW(zip.read(zip.entries()[1], 99'999), BadZip);
}

TEST(Zip, AFolderStandsIn)
{
    TempFolder temp;
    files::write(temp / "assets/Data.awb", "pack");
    ZipReader zip(temp.path);
    ASSERT_EQ(zip.entries().size(), 1u);
    auto& entry = zip.entries()[0];
    EXPECT_EQ(entry.name, "assets/Data.awb");
    EXPECT_TRUE(entry.stored);
    EXPECT_EQ(textOf(zip.read(entry, 4)), "pack");
    EXPECT_THROW(zip.read(entry, 3), BadZip);
    EXPECT_EQ(at(zip.placeOf(entry)), "pack");
}

TEST(Zip, DamagedFilesAreRefused)
{
    TempFolder temp;
    std::string path = temp / "p.zip";
    writeZip(path, {{"a", std::string(3000, 'a')}, {"b", "stored", true}});
    Bytes sound = *files::read(path);
    std::mt19937 random(1);
    int refused = 0;
    for (int i = 0; i < 300; ++i) {
        Bytes broken = sound;
        if (i % 4 == 0)
            broken.resize(random() % broken.size());
        // n starts between 0 and 3 and runs down to 0, so one to four bytes are overwritten in a
        // round.
        for (int n = int(random() % 4); n >= 0 && !broken.empty(); --n)
            broken[random() % broken.size()] = uint8_t(random() % 2 ? 0xff : random());
        File(path, File::Create).write(0, broken);
        // Another exception than BadZip, or more than 5000 bytes from an entry, fails the test.
        try {
            ZipReader zip(path);
            for (auto& entry : zip.entries())
                EXPECT_LE(zip.read(entry, 5000).size(), 5000u);
        } catch (const BadZip&) {
            ++refused;
        }
    }
    EXPECT_GT(refused, 150);
    EXPECT_THROW(ZipReader(temp / "none"), std::system_error);
}

TEST(Zlib, InflatesWhatWasDeflatedUpToALimit)
{
    std::string text;
    for (int i = 0; i < 50'000; ++i)
        text += std::to_string(i * 7919 % 1000);
    for (std::string_view plain : {std::string_view(text), std::string_view("x")}) {
        Bytes packed = zlib::deflate(bytesOf(plain));
        EXPECT_EQ(textOf(zlib::inflate(packed, plain.size())), plain);
        EXPECT_THROW(zlib::inflate(packed, plain.size() / 2), zlib::BadData);
        // A zlib stream ends with a checksum of four bytes. Without the last of them the data may
        // not be accepted, though the text itself is complete.
        packed.pop_back();
        EXPECT_THROW(zlib::inflate(packed, plain.size()), zlib::BadData);
        EXPECT_THROW(zlib::inflate(bytesOf("no zlib"), 100), zlib::BadData);
    }
    EXPECT_THROW(zlib::inflate({}, 100), zlib::BadData);
    // The well-known check value of CRC-32 for these nine digits.
    EXPECT_EQ(zlib::crc32(bytesOf("123456789")), 0xcbf43926);
}

TEST(Digest, IsThatOfTheStandard)
{
    TempFolder temp;
    EXPECT_EQ(md5(bytesOf("abc")), "900150983cd24fb0d6963f7d28e17f72");
    files::write(temp / "f", std::string(200'000, 'a'));
    EXPECT_EQ(md5OfFile(temp / "f"), md5(bytesOf(std::string(200'000, 'a'))));
    EXPECT_EQ(md5OfFile(temp / "none"), std::nullopt);
}
