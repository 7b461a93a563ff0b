#pragma once
#include "engine/text/text.h"
#include "net/codec.h"

/// The codec's own variable-length integers: below 128 the value itself, else 0x80 plus the number
/// of bytes and these bytes, the highest first.
namespace TQ::codec {

[[noreturn, gnu::cold, gnu::noinline]] inline void failVarint(int32_t left, int32_t most,
                                                              int32_t count)
{
    if (count > left)
        throw EndOfStream();
    throw FormatError(filled("最大的变长整数位数[{0}], 当前位数[{1}]无效", most, count));
}

inline uint64_t readLongVarint(ProtocolByteBuffer& buffer, uint8_t prefix, int32_t most)
{
    int32_t count = prefix & 0x0F;
    int32_t left = buffer.Remaining();
    if (count > left || count > most) [[unlikely]]
        failVarint(left, most, count);
    if (!count)
        return 0;
    const uint8_t* bytes = buffer.readView(count).data();
    uint64_t value = 0;
    if (left >= 8) [[likely]] { // at once
        std::memcpy(&value, bytes, 8);
        return __builtin_bswap64(value) >> (64 - count * 8);
    }
    for (int32_t i = 0; i < count; ++i)
        value = value << 8 | bytes[i];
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

/// Writes up to 9 bytes and answers the end of those that count.
inline uint8_t* encodeVarint(uint8_t* to, uint64_t value)
{
    if (value < 0x80) {
        *to = uint8_t(value);
        return to + 1;
    }
    if (value >= 0x100 && value < 0x10000) { // the length of most others
        to[0] = 0x82;
        to[1] = uint8_t(value >> 8);
        to[2] = uint8_t(value);
        return to + 3;
    }
    int count = (std::bit_width(value) + 7) / 8;
    *to++ = uint8_t(0x80 + count);
    value = __builtin_bswap64(value << (64 - count * 8));
    std::memcpy(to, &value, 8);
    return to + count;
}

inline void putVarInt64(ProtocolByteBuffer& buffer, int64_t value)
{
    if (value < 0)
        throw FormatError(filled("无效的变长整数值[{0}]", value));
    buffer.wrote(encodeVarint(buffer.begin(16), uint64_t(value)));
}

/// A tag and the magnitude behind it.
inline void putNumber(ProtocolByteBuffer& buffer, uint8_t tag, uint64_t magnitude)
{
    uint8_t* to = buffer.begin(16);
    *to = tag;
    buffer.wrote(encodeVarint(to + 1, magnitude));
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

/// The number with that tag. The smallest of each width travels with magnitude 0.
template <class T>
T signedOf(uint8_t tag, uint64_t magnitude)
{
    if (!(tag & FLAG_NEVIGATE))
        return T(magnitude);
    return magnitude ? T(-magnitude) : std::numeric_limits<T>::min();
}

/// Reads an int32 or int64 with its tag at once. Anything else, and the last few bytes of a
/// message, are left to the careful way.
template <class T>
bool readWhole(ProtocolByteBuffer& buffer, T& value)
{
    constexpr uint8_t tag = NUMBER | (sizeof(T) == 4 ? INT32 : INT64);
    const uint8_t* at = buffer.unread();
    if (buffer.Remaining() < 10 || (at[0] & ~FLAG_NEVIGATE) != tag)
        return false;
    uint64_t magnitude = at[1];
    int32_t count = 0;
    if (magnitude >= 0x80) {
        count = at[1] & 0x0F;
        if (!count || count > int32_t(sizeof(T)))
            return false;
        std::memcpy(&magnitude, at + 2, 8);
        magnitude = __builtin_bswap64(magnitude) >> (64 - count * 8);
    }
    value = signedOf<T>(at[0], magnitude);
    buffer.position += 2 + count;
    return true;
}

} // namespace TQ::codec
