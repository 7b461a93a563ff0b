/*
 * Checks the pack format from both sides: the exact bytes that are written, and what is read back
 * from whole, embedded, cut and altered files. The fixture sets a fixed key, writes entries from
 * memory to a file in a temporary folder, and the tests open that file as an archive and read its
 * items through streams. The last test covers the version numbers by which packs are compared.
 */
#include "resources/packs/archive.h"

#include "foundation/build_settings.h"
#include "hex.h"
#include "log_guard.h"
#include "temp_folder.h"

#include <gtest/gtest.h>

using namespace Tovu;

namespace {

struct ArchiveTest : testing::Test {
    // The key is global, so it has to be set before a pack is written or read, and is cleared so
    // that it doesn't reach other tests.
    ArchiveTest() { buildSettings.teaKey = {0x03020100, 0x07060504, 0x0b0a0908, 0x0f0e0d0c}; }
    ~ArchiveTest() { buildSettings.teaKey.clear(); }

    void write(const std::vector<std::pair<std::string, std::string>>& entries)
    {
        Archive::Sources sources;
        for (auto& [name, text] : entries) {
            ByteView bytes = bytesOf(text);
            sources.emplace_back(name,
                                 std::make_unique<MemoryStream>(Bytes(bytes.begin(), bytes.end())));
        }
        Archive::Generate(path, std::move(sources));
    }

    TempFolder folder;
    // Built from the folder above, so the order of the two members matters. The "deep" folder
    // isn't created here.
    std::string path = folder / "deep/test.awb";
};

std::string textOf(const Archive& archive, size_t item)
{
    return std::string(::textOf(readAll(*archive.fileItems.at(item).GetStream(archive))));
}

} // namespace

TEST_F(ArchiveTest, WritesTheBytesThatEveryBuildReads)
{
    write({});
    EXPECT_EQ(hex(*files::read(path)), "5B BA 15 F2 0C B1 A1 18");
    write({{"a", "xyz"}});
    EXPECT_EQ(hex(*files::read(path)), "CC A0 8C B2 13 A7 F0 D9 01 61 00 00 00 00 03 78 79 7A");
}

TEST_F(ArchiveTest, ReadsWhatItWrote)
{
    // The entries cover a backslash that must come back as a slash, an empty content, and two
    // names that appear twice. Duplicates stay separate items, so "second" is found at index 3.
    write({{"Data\\lang/英语.csv", "abc"},
           {"empty", ""},
           {"resoruce_config", "\xEF\xBB\xBF"
                               "1.0.12\r\n"},
           {"empty", "second"},
           {"resoruce_config", "2.0"}});
    Bytes inside = unhex("01 02 03"); // as in the installed package
    Bytes alone = *files::read(path);
    inside.insert(inside.end(), alone.begin(), alone.end());
    files::write(path, inside);

    // Three foreign bytes stand before the pack, hence the start offset of 3. Item positions have
    // to count from there and not from the start of the file.
    Archive archive(path, 3);
    archive.InitDefault();
    ASSERT_EQ(archive.fileItems.size(), 5);
    EXPECT_EQ(archive.fileItems[0].name, "Data/lang/英语.csv");
    EXPECT_EQ(textOf(archive, 0), "abc");
    EXPECT_EQ(textOf(archive, 1), "");
    EXPECT_EQ(textOf(archive, 3), "second");
    // The first of the two version entries counts, so 2.0 is ignored, and so are the byte order
    // mark and the line end around 1.0.12.
    EXPECT_EQ(archive.current_version, Version::parse("1.0.12"));
}

TEST_F(ArchiveTest, AWindowEndsWithItsEntry)
{
    write({{"a", "0123456789"}, {"b", "next"}});
    Archive archive(path);
    archive.InitDefault();
    // Two streams over the same entry, to show that moving one leaves the position of the other at
    // 0.
    auto first = archive.fileItems[0].GetStream(archive),
         second = archive.fileItems[0].GetStream(archive);
    first->seek(8);
    EXPECT_EQ(::textOf(readAll(*first)), "89");
    EXPECT_EQ(second->position(), 0);
    // The entry has 10 bytes, so 10 is its end and still a valid position that reads nothing. 11
    // would lie in the next entry and must throw.
    first->seek(10);
    EXPECT_EQ(readAll(*first).size(), 0);
    EXPECT_THROW(first->seek(11), std::out_of_range);
    EXPECT_THROW(first->seek(-1), std::invalid_argument);
}

TEST_F(ArchiveTest, HostileBytesAreLoggedAndReadNoFurther)
{
    allowError("");
    write({{"a", "xyz"}, {"resoruce_config", "1.2"}, {"b", "12345"}});
    Bytes whole = *files::read(path);
    auto readIt = [&](const Bytes& bytes) {
        files::remove(path); // truncating it would wait for the disk
        File(path, File::Create).write(0, bytes);
        Archive archive(path);
        archive.InitDefault();
        // No item may yield more bytes than the whole file has, whatever length the altered bytes
        // claim.
        for (size_t i = 0; i < archive.fileItems.size(); ++i)
            EXPECT_LE(textOf(archive, i).size(), bytes.size());
        return archive.fileItems.size();
    };
    // A file cut anywhere loses at least its last entry, so fewer than three items may be listed.
    for (size_t length = 0; length < whole.size(); ++length)
        EXPECT_LT(readIt(Bytes(whole.begin(), whole.begin() + ptrdiff_t(length))), 3) << length;
    // Flips the lowest bit, the highest bit or all bits of one byte at a time. The number of items
    // isn't checked here, just that reading stays within bounds and doesn't throw.
    for (size_t i = 0; i < whole.size(); ++i)
        for (int change : {1, 0x80, 0xff}) {
            Bytes changed = whole;
            changed[i] ^= uint8_t(change);
            readIt(changed);
        }
}

TEST(Version, OrdersAbsentNumbersFirst)
{
    // Numbers compare as numbers, so 1.10 follows 1.2.1, and a missing number sorts before a zero,
    // so 1.2 is less than 1.2.0.
    const char* ascending[] = {"1.2", "1.2.0", "1.2.0.0", "1.2.1", "1.10", "2.0"};
    for (size_t i = 1; i < std::size(ascending); ++i)
        EXPECT_LT(Version::parse(ascending[i - 1]), Version::parse(ascending[i])) << ascending[i];
    // Two to four numbers are accepted. Refused are empty parts, signs, letters and a number too
    // large for 32 bits.
    for (auto text : {"", "1", "1.", "1..2", "1.2.3.4.5", "a.b", "-1.2", "1.2x", "99999999999.1"})
        EXPECT_FALSE(Version::parse(text)) << text;
    EXPECT_EQ(toText(*Version::parse(" 1.0.12\r")), "1.0.12");
}
