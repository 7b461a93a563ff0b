/*
 * Holds the loops behind the inline seven-bit codes: the readers take over after a first byte of
 * 0x80 or more, and one writer serves the other widths.
 */
#include "foundation/codes/varints.h"

namespace BinaryWRExtensions {

uint32_t readLonger32(BinaryReader& reader, uint8_t first)
{
    uint32_t value = first & 0x7F;
    for (int i = 1; i < 10; ++i) {
        uint8_t byte = reader.readByte();
        // Later groups are read but dropped, as a shift by 35 would be undefined for 32 bits.
        if (i < 5)
            value |= uint32_t(byte & 0x7F) << 7 * i;
        if (byte < 0x80)
            return value;
    }
    throw FormatError("Format_Bad7BitInt32");
}

uint64_t readLonger64(BinaryReader& reader, uint8_t first)
{
    uint64_t value = first & 0x7F;
    for (int i = 1; i < 10; ++i) {
        uint8_t byte = reader.readByte();
        value |= uint64_t(byte & 0x7F) << 7 * i;
        if (byte < 0x80)
            return value;
    }
    throw FormatError("Format_Bad7BitInt64");
}

void Write7BitEncodedULong(BinaryWriter& writer, uint64_t value)
{
    // 300 goes out as 0xAC, 0x02.
    for (; value > 0x7F; value >>= 7)
        writer.writeByte(uint8_t(value | 0x80));
    writer.writeByte(uint8_t(value));
}

} // namespace BinaryWRExtensions
