/*
 * Checks the variable-length integers, which hold seven bits per byte, lowest first, with the top
 * bit set while more follow. Values are written in four forms into one buffer, compared byte by
 * byte and read back in the same order. The other tests feed malformed or short data and expect a
 * format error or an end-of-stream error.
 */
#include "foundation/codes/varints.h"
#include "hex.h"

#include <gtest/gtest.h>

using namespace BinaryWRExtensions;

TEST(Varints, AreWrittenAndRead)
{
    struct {
        int64_t value;
        // The plain form takes a negative number as unsigned, so -1 needs 5 bytes in 32 bits and
        // 10 in 64. Zigzag doubles the number and makes negatives odd: -1 becomes 1, and 300
        // becomes 600, or D8 04.
        const char *plain32, *plain64, *zigzag;
    } cases[] = {
        {0, "00", "00", "00"},
        {-1, "FF FF FF FF 0F", "FF FF FF FF FF FF FF FF FF 01", "01"},
        {127, "7F", "7F", "FE 01"},
        {128, "80 01", "80 01", "80 02"},
        {300, "AC 02", "AC 02", "D8 04"},
        {INT32_MIN, "80 80 80 80 08", "80 80 80 80 F8 FF FF FF FF 01", "FF FF FF FF 0F"},
    };
    for (auto& [value, plain32, plain64, zigzag] : cases) {
        BinaryWriter writer;
        Write7BitEncodedInt(writer, int32_t(value));
        EXPECT_EQ(hex(writer.bytes), plain32) << value;
        // All forms share one buffer; the offset marks where the next begins.
        size_t second = writer.bytes.size();
        Write7BitEncodedLong(writer, value);
        EXPECT_EQ(hex(ByteView(writer.bytes).subspan(second)), plain64) << value;
        size_t third = writer.bytes.size();
        WriteSInt32(writer, int32_t(value));
        EXPECT_EQ(hex(ByteView(writer.bytes).subspan(third)), zigzag) << value;
        // Its bytes are not compared, just read back below.
        WriteSInt64(writer, value);

        BinaryReader reader(writer.bytes);
        EXPECT_EQ(Read7BitEncodedInt(reader), value);
        EXPECT_EQ(Read7BitEncodedLong(reader), value);
        EXPECT_EQ(ReadSInt32(reader), value);
        EXPECT_EQ(ReadSInt64(reader), value);
        // Nothing left over means that each reader took exactly what its writer put there.
        EXPECT_EQ(reader.left(), 0u);
    }
}

TEST(Varints, RefuseWhatIsNone)
{
    auto read32 = [](std::string_view text) {
        Bytes bytes = unhex(text);
        BinaryReader reader(bytes);
        return Read7BitEncodedInt(reader);
    };
    auto read64 = [](std::string_view text) {
        Bytes bytes = unhex(text);
        BinaryReader reader(bytes);
        return Read7BitEncodedLong(reader);
    };
    // The 32-bit reader also takes the ten-byte form of a negative number and keeps its low 32
    // bits.
    EXPECT_EQ(read32("FF FF FF FF FF FF FF FF FF 01"), -1);
    // The tenth byte still announces another. That is a format error, found before the missing
    // eleventh byte is asked for.
    EXPECT_THROW(read32("FF FF FF FF FF FF FF FF FF 81"), FormatError);
    EXPECT_THROW(read64("FF FF FF FF FF FF FF FF FF 81"), FormatError);
    // Here the data stops within the ten bytes allowed, so it counts as cut short, not as
    // malformed.
    EXPECT_THROW(read32("FF FF"), EndOfStream);
    EXPECT_THROW(read64(""), EndOfStream);
}

TEST(Binary, CountsBeyondTheDataEndTheReading)
{
    Bytes bytes = unhex("01 00 80 3F 41");
    BinaryReader reader(bytes);
    reader.moveTo(0);
    EXPECT_EQ(reader.read<bool>(), true);
    // The bool took one of five bytes, so four are left: a negative count, 5 bytes and a double of
    // 8 must all be refused.
    EXPECT_THROW(reader.readBytes(-1), EndOfStream);
    EXPECT_THROW(reader.readBytes(5), EndOfStream);
    EXPECT_THROW(reader.read<double>(), EndOfStream);
    // Position 6 lies past the five bytes; 4 is the last that still has a byte to read, 0x41 or
    // "A".
    EXPECT_THROW(reader.moveTo(6), EndOfStream);
    reader.moveTo(4);
    EXPECT_EQ(reader.readText(1), "A");
}
