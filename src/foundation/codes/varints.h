#pragma once
#include "engine/files/binary.h"

/// Integers in groups of seven bits, the lowest first: small ones take one byte.
///
/// The plain forms write a negative number as its unsigned bits, in 5 or 10 bytes. The SInt forms
/// are zigzag-mapped and keep it short.
namespace BinaryWRExtensions {

constexpr uint32_t EncodeZigZag32(int32_t value)
{
    return uint32_t(value) << 1 ^ uint32_t(value >> 31);
}
constexpr int32_t DecodeZigZag32(uint32_t value)
{
    return int32_t(value >> 1 ^ -(value & 1));
}
constexpr uint64_t EncodeZigZag64(int64_t value)
{
    return uint64_t(value) << 1 ^ uint64_t(value >> 63);
}
constexpr int64_t DecodeZigZag64(uint64_t value)
{
    return int64_t(value >> 1 ^ -(value & 1));
}

uint32_t readLonger32(BinaryReader& reader, uint8_t first);
uint64_t readLonger64(BinaryReader& reader, uint8_t first);

/// Accepts up to ten bytes: what a 64-bit writer makes of a negative 32-bit number.
[[gnu::always_inline]] inline uint32_t Read7BitEncodedUInt(BinaryReader& reader)
{
    uint8_t first = reader.readByte();
    return first < 0x80 ? first : readLonger32(reader, first);
}
inline int32_t Read7BitEncodedInt(BinaryReader& reader)
{
    return int32_t(Read7BitEncodedUInt(reader));
}
inline uint64_t Read7BitEncodedULong(BinaryReader& reader)
{
    uint8_t first = reader.readByte();
    return first < 0x80 ? first : readLonger64(reader, first);
}
inline int64_t Read7BitEncodedLong(BinaryReader& reader)
{
    return int64_t(Read7BitEncodedULong(reader));
}
inline int32_t ReadSInt32(BinaryReader& reader)
{
    return DecodeZigZag32(Read7BitEncodedUInt(reader));
}
inline int64_t ReadSInt64(BinaryReader& reader)
{
    return DecodeZigZag64(Read7BitEncodedULong(reader));
}

void Write7BitEncodedULong(BinaryWriter& writer, uint64_t value);

inline void Write7BitEncodedUInt(BinaryWriter& writer, uint32_t value)
{
    Write7BitEncodedULong(writer, value);
}
inline void Write7BitEncodedInt(BinaryWriter& writer, int32_t value)
{
    Write7BitEncodedUInt(writer, uint32_t(value));
}
inline void Write7BitEncodedLong(BinaryWriter& writer, int64_t value)
{
    Write7BitEncodedULong(writer, uint64_t(value));
}
inline void WriteSInt32(BinaryWriter& writer, int32_t value)
{
    Write7BitEncodedUInt(writer, EncodeZigZag32(value));
}
inline void WriteSInt64(BinaryWriter& writer, int64_t value)
{
    Write7BitEncodedULong(writer, EncodeZigZag64(value));
}

/// A text behind the number of its bytes. What is read is a view into the data.
inline std::string_view ReadString(BinaryReader& reader)
{
    return reader.readText(Read7BitEncodedInt(reader));
}
inline void WriteString(BinaryWriter& writer, std::string_view text)
{
    Write7BitEncodedInt(writer, int32_t(text.size()));
    writer.writeText(text);
}

} // namespace BinaryWRExtensions
