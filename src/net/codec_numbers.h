#pragma once
#include "engine/text.h"
#include "net/codec.h"

/// The codec's own variable-length integers: below 128 the value itself, else 0x80 plus the number
/// of bytes and these bytes, the highest first.
namespace TQ::codec {

[[noreturn]] inline void failVarint(int32_t most, int32_t count)
{
    throw FormatError(filled("最大的变长整数位数[{0}], 当前位数[{1}]无效", most, count));
}

inline uint64_t readLongVarint(ProtocolByteBuffer& buffer, uint8_t prefix, int32_t most)
{
    int32_t count = prefix & 0x0F;
    if (count > buffer.Remaining())
        throw EndOfStream();
    if (count > most)
        failVarint(most, count);
    uint64_t value = 0;
    for (uint8_t byte : buffer.readView(count))
        value = value << 8 | byte;
    return value;
}

inline uint32_t readVarInt32(ProtocolByteBuffer& buffer)
{
    uint8_t first = buffer.readByte();
    return first < 0x80 ? first : uint32_t(readLongVarint(buffer, first, 4));
}

inline uint64_t readVarInt64(ProtocolByteBuffer& buffer)
{
    uint8_t first = buffer.readByte();
    return first < 0x80 ? first : readLongVarint(buffer, first, 8);
}

inline void putVarInt64(ProtocolByteBuffer& buffer, int64_t value)
{
    if (value < 0)
        throw FormatError(filled("无效的变长整数值[{0}]", value));
    if (value < 0x80)
        return buffer.writeByte(uint8_t(value));
    int count = (std::bit_width(uint64_t(value)) + 7) / 8;
    buffer.writeByte(uint8_t(0x80 + count));
    while (count-- > 0)
        buffer.writeByte(uint8_t(value >> count * 8));
}

inline void putVarInt32(ProtocolByteBuffer& buffer, int32_t value)
{
    putVarInt64(buffer, value);
}

/// The low half of a number's tag.
inline constexpr uint8_t INT32 = 1;
inline constexpr uint8_t INT64 = 2;
inline constexpr uint8_t FLOAT = 3;
inline constexpr uint8_t DOUBLE = 4;
inline constexpr uint8_t FLAG_NEVIGATE = 8;

} // namespace TQ::codec
