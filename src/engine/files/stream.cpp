/*
 * Moves bytes through memory and file streams, each advancing its position by what was
 * transferred, and drains any stream from where it stands into one buffer.
 */
#include "engine/files/stream.h"

Bytes readAll(Stream& stream)
{
    Bytes bytes;
    for (size_t filled = 0, more = 1; more; filled += more) {
        // There is room left before each read, so an answer of 0 can only mean the end.
        bytes.resize(std::max<size_t>(4096, filled * 2));
        more = stream.read(std::span(bytes).subspan(filled));
        if (!more)
            bytes.resize(filled);
    }
    return bytes;
}

void MemoryStream::seek(int64_t position)
{
    if (position < 0 || size_t(position) > bytes.size())
        throw std::out_of_range("a position outside the stream");
    position_ = size_t(position);
}

size_t MemoryStream::read(std::span<uint8_t> buffer)
{
    size_t count = std::min(buffer.size(), bytes.size() - std::min(position_, bytes.size()));
    std::copy_n(bytes.begin() + ptrdiff_t(position_), count, buffer.begin());
    position_ += count;
    return count;
}

void MemoryStream::write(ByteView data)
{
    // Overwrites in place and grows only past the end: 10 bytes, position 8 and 5 new ones make
    // 13.
    bytes.resize(std::max(bytes.size(), position_ + data.size()));
    std::copy(data.begin(), data.end(), bytes.begin() + ptrdiff_t(position_));
    position_ += data.size();
}

size_t FileStream::read(std::span<uint8_t> buffer)
{
    size_t count = file_.read(position_, buffer);
    position_ += int64_t(count);
    return count;
}

void FileStream::write(ByteView data)
{
    file_.write(position_, data);
    position_ += int64_t(data.size());
}
