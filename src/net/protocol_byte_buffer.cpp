/*
 * Keeps one position and limit over a byte array for writing and, after a flip, for reading. Bulk
 * writes and reads go through the checks that single values use: a full array grows, while a read
 * past the limit throws.
 */
#include "net/protocol_byte_buffer.h"

#include "engine/text/text.h"

ProtocolByteBuffer& ProtocolByteBuffer::Flip()
{
    limit = position;
    position = 0;
    return *this;
}

ProtocolByteBuffer& ProtocolByteBuffer::Clear()
{
    position = 0;
    limit = capacity;
    return *this;
}

void ProtocolByteBuffer::writeBytes(ByteView bytes, int32_t offset, int32_t count)
{
    uint8_t* to = Room(count); // before the view is taken: it may be empty
    std::ranges::copy(bytes.subspan(offset, count), to);
}

void ProtocolByteBuffer::readBytes(std::span<uint8_t> target, int32_t offset, int32_t count)
{
    auto bytes = readView(count);
    std::ranges::copy(bytes, target.subspan(offset, count).begin());
}

void ProtocolByteBuffer::ResizeChunk(int32_t count)
{
    // Starts at 1 because doubling zero would never end. With capacity 4096, position 4090 and 10
    // more bytes, 4100 are needed and 8192 result.
    int64_t size = std::max(capacity, 1);
    while (size < int64_t(position) + count)
        size *= 2;
    if (size > INT32_MAX)
        throw std::length_error("a message beyond 2 GB");
    chunks.resize(size);
    data_ = chunks.data();
    capacity = int32_t(size);
    limit = 0;
}

void ProtocolByteBuffer::FailRead(int32_t count) const
{
    throw std::out_of_range(
        filled("Position:{0}, Limit:{1} Out of range!!", int64_t(position) + count, limit));
}
