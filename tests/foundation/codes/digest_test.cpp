/*
 * Checks MD5 digests of texts and files and two kinds of CRC-16 against known values. The CRC test
 * reuses one two-byte buffer, so its last checks depend on what crc_ccitt stored there before.
 */
#include "foundation/codes/crc16.h"
#include "foundation/codes/md5.h"
#include "temp_folder.h"

#include <gtest/gtest.h>

TEST(Md5, DigestsTextsAndFiles)
{
    EXPECT_EQ(Md5::MD5Encode("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Md5::MD5Encode(""), "");
    TempFolder folder;
    std::string content(200'000, 'x');
    content += "中文";
    files::write(folder / "a", std::string_view(content));
    EXPECT_EQ(Md5::GetFileMd5(folder / "a"), Md5::MD5Encode(content));
    // Counted in bytes: 200,000 plus two characters of three UTF-8 bytes each.
    EXPECT_EQ(Md5::GetFileSize(folder / "a"), 200'006);
    // A missing file has no digest but a size of 0, so the size alone does not tell it from an
    // empty one.
    EXPECT_EQ(Md5::GetFileMd5(folder / "b"), std::nullopt);
    EXPECT_EQ(Md5::GetFileSize(folder / "b"), 0);
    files::write(folder / "empty", std::string_view());
    EXPECT_EQ(Md5::GetFileMd5(folder / "empty"), "d41d8cd98f00b204e9800998ecf8427e");
}

TEST(CRC16, GivesTheKnownCheckValues)
{
    ByteView digits = bytesOf("123456789");
    std::array<uint8_t, 2> stored;
    EXPECT_EQ(CRC16::Calc(digits), 0x4B37);
    EXPECT_EQ(CRC16::Calc(digits, uint16_t(0)), 0xBB3D);
    CRC16::Calc(digits, stored, 0xFFFF);
    // Calc stores the high byte first, crc_ccitt below the low byte first.
    EXPECT_EQ(stored, (std::array<uint8_t, 2>{0x4B, 0x37}));
    EXPECT_EQ(CRC16::crc_ccitt(digits, stored), 0xCE3C);
    EXPECT_EQ(stored, (std::array<uint8_t, 2>{0x3C, 0xCE}));
    // Despite its name, crc_diff returns true when the stored code matches the data.
    EXPECT_TRUE(CRC16::crc_diff(digits, stored));
    EXPECT_FALSE(CRC16::crc_diff(digits.first(8), stored));
}
