/*
 * Writes and reads 64-bit numbers in groups of seven bits, where the high bit of a byte says that
 * another follows: 300 becomes AC 02.
 */
#include "net/compute_size.h"

namespace qProtobuf {

void ComputeSize::WriteRawVarint64(std::span<uint8_t> bytes, int32_t start, int64_t value)
{
    auto left = uint64_t(value);
    for (; left >= 0x80; left >>= 7)
        bytes[start++] = uint8_t(left | 0x80);
    bytes[start] = uint8_t(left);
}

int64_t ComputeSize::ReadRawVarint64(ByteView bytes, int32_t& start)
{
    uint64_t value = 0;
    // Ten groups cover 64 bits; a number still unfinished after them is refused.
    for (int shift = 0; shift < 70; shift += 7) {
        if (start < 0 || size_t(start) >= bytes.size())
            throw EndOfStream();
        uint8_t group = bytes[start++];
        value |= uint64_t(group & 0x7F) << shift;
        if (group < 0x80)
            return int64_t(value);
    }
    throw FormatError("InvalidProtocolBufferException");
}

} // namespace qProtobuf
