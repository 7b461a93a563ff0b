/*
 * Moves bytes through one buffer with separate read and write positions, growing it on demand.
 */
#include "net/bit_stream.h"

#include "engine/text/text.h"

namespace Network {

BitStream BitStream::CreateReader(Bytes bytes)
{
    BitStream stream(std::move(bytes));
    // Without this the bytes would count as free room and reads would throw.
    stream.mWritePos = stream.size();
    return stream;
}

void BitStream::ensureCapacity(int32_t count)
{
    // At least doubles, so many small writes seldom reallocate.
    if (WriteRemain() < count)
        mBuffer.resize(std::max(size_t(size()) * 2, size_t(size()) + count));
}

void BitStream::Write(ByteView bytes, int32_t offset, int32_t count)
{
    ensureCapacity(count);
    std::ranges::copy(bytes.subspan(offset, count), mBuffer.begin() + mWritePos);
    mWritePos += count;
}

void BitStream::WriteRawVarint32(int32_t value)
{
    // 300 becomes 0xAC 0x02.
    for (; value >= 0x80; value >>= 7)
        WriteByte(uint8_t(value | 0x80));
    WriteByte(uint8_t(value));
}

void BitStream::CheckReadSize(int32_t count) const
{
    if (ReadSize() < count)
        throw std::out_of_range(
            filled("CheckReadSize size:{0} {1}", int64_t(mReadPos) + count, mWritePos));
}

Bytes BitStream::GetBytes() const
{
    ByteView unread = Unread();
    return Bytes(unread.begin(), unread.end());
}

void BitStream::Move(int32_t offset)
{
    // Copying forwards is right for this overlap, as the target lies before the source.
    std::copy(mBuffer.begin() + offset, mBuffer.begin() + mWritePos, mBuffer.begin());
    mReadPos = 0;
    mWritePos -= offset;
}

} // namespace Network
