/*
 * Tells how many bytes a value takes in protobuf's wire format, so that room can be made before it
 * is written. The variable sizes all come down to ComputeRawVarint64Size, and the fixed ones are
 * constants. No size includes a field tag.
 */
#pragma once
#include "foundation/codes/varints.h"

namespace qProtobuf {

/// The sizes of values in groups of 7 bits, and the groups themselves.
struct ComputeSize {
    static constexpr int32_t LittleEndian32Size = 4;
    static constexpr int32_t LittleEndian64Size = 8;

    // Rounds the bit count up to groups of seven: 127 has 7 bits and takes 1 byte, 128 has 8 and
    // takes 2. The 1 is set so that zero still takes a byte.
    static int32_t ComputeRawVarint64Size(uint64_t v) { return (std::bit_width(v | 1) + 6) / 7; }
    static int32_t ComputeRawVarint32Size(uint32_t v) { return ComputeRawVarint64Size(v); }
    // A negative number is widened to 64 bits with its sign, which fills all ten groups.
    static int32_t ComputeInt32Size(int32_t v) { return v < 0 ? 10 : ComputeRawVarint32Size(v); }
    static int32_t ComputeInt64Size(int64_t v) { return ComputeRawVarint64Size(uint64_t(v)); }
    static int32_t ComputeUInt64Size(uint64_t v) { return ComputeRawVarint64Size(v); }
    static int32_t ComputeUInt32Size(uint32_t v) { return ComputeRawVarint32Size(v); }
    static int32_t ComputeLengthSize(int32_t v) { return ComputeRawVarint32Size(uint32_t(v)); }
    static int32_t ComputeEnumSize(int32_t v) { return ComputeInt32Size(v); }
    // Zigzag keeps small negative numbers short: -1 becomes 1 and takes 1 byte instead of 10.
    static int32_t ComputeSInt32Size(int32_t v)
    {
        return ComputeRawVarint32Size(EncodeZigZag32(v));
    }
    static int32_t ComputeSInt64Size(int64_t v)
    {
        return ComputeRawVarint64Size(EncodeZigZag64(v));
    }
    static uint32_t EncodeZigZag32(int32_t n) { return BinaryWRExtensions::EncodeZigZag32(n); }
    static uint64_t EncodeZigZag64(int64_t n) { return BinaryWRExtensions::EncodeZigZag64(n); }
    // Counts the length prefix too: 200 bytes of text need 202.
    static int32_t ComputeStringSize(std::string_view text)
    {
        return int32_t(text.size()) + ComputeLengthSize(int32_t(text.size()));
    }
    static int32_t ComputeBoolSize(bool) { return 1; }
    static int32_t ComputeFloatSize(float) { return LittleEndian32Size; }
    static int32_t ComputeDoubleSize(double) { return LittleEndian64Size; }
    static int32_t ComputeFixed32Size(uint32_t) { return LittleEndian32Size; }
    static int32_t ComputeFixed64Size(uint64_t) { return LittleEndian64Size; }
    static int32_t ComputeSFixed32Size(int32_t) { return LittleEndian32Size; }
    static int32_t ComputeSFixed64Size(int64_t) { return LittleEndian64Size; }

    /// The lowest group first; the caller has made room.
    static void WriteRawVarint64(std::span<uint8_t> bytes, int32_t start, int64_t value);
    /// Moves `start` past the number; throws where it does not end.
    static int64_t ReadRawVarint64(ByteView bytes, int32_t& start);
};

} // namespace qProtobuf
