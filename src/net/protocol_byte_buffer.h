#pragma once
#include "engine/files/bytes.h"

/// The big-endian buffer that message bodies are written into and read from.
class ProtocolByteBuffer {
public:
    explicit ProtocolByteBuffer(int32_t capacity = 0) : capacity(capacity), chunks(capacity) {}
    ProtocolByteBuffer(ProtocolByteBuffer&&) = delete; // `data_` may point into it
    /// Reads the bytes where they are: they must outlive the buffer.
    static ProtocolByteBuffer Wrap(ByteView bytes) { return ProtocolByteBuffer(bytes); }

    int32_t Remaining() const { return limit - position; }
    ProtocolByteBuffer& Flip();
    ProtocolByteBuffer& Clear();
    void Mark() { mark = position; }
    void Reset() { position = std::exchange(mark, -1); }
    void Rewind() { position = 0; }
    /// From the start to the limit.
    ByteView Written() const { return {data_, size_t(limit)}; }

    void writeByte(uint8_t value) { *Room(1) = value; }
    void writeShort(uint16_t value) { WriteBig(value); }
    void writeFloat(float value) { WriteBig(std::bit_cast<uint32_t>(value)); }
    void writeDouble(double value) { WriteBig(std::bit_cast<uint64_t>(value)); }
    void writeBytes(ByteView bytes, int32_t offset, int32_t count);
    void writeBytes(ByteView bytes) { writeBytes(bytes, 0, int32_t(bytes.size())); }

    uint8_t readByte() { return *Next(1); }
    uint16_t readShort() { return ReadBig<uint16_t>(); }
    float readFloat() { return std::bit_cast<float>(ReadBig<uint32_t>()); }
    double readDouble() { return std::bit_cast<double>(ReadBig<uint64_t>()); }
    void readBytes(std::span<uint8_t> target, int32_t offset, int32_t count);
    /// Where up to `count` bytes may be written; `wrote` tells how far it went.
    uint8_t* begin(int32_t count)
    {
        uint8_t* to = Room(count);
        position -= count;
        return to;
    }
    void wrote(const uint8_t* end) { position = int32_t(end - chunks.data()); }
    const uint8_t* unread() const { return data_ + position; }
    /// The next bytes where they lie.
    ByteView readView(int32_t count) { return {Next(count), size_t(count)}; }

    int32_t position = 0;
    int32_t limit = 0;
    int32_t capacity;
    int32_t mark = -1;
    Bytes chunks; // empty in a buffer that wraps bytes

private:
    explicit ProtocolByteBuffer(ByteView bytes)
        : limit(int32_t(bytes.size())), capacity(limit), data_(bytes.data())
    {
    }

    uint8_t* Room(int32_t count)
    {
        if (uint32_t(count) > uint32_t(capacity - position)) [[unlikely]]
            ResizeChunk(count);
        return chunks.data() + std::exchange(position, position + count);
    }
    const uint8_t* Next(int32_t count)
    {
        if (uint32_t(count) > uint32_t(limit - position)) [[unlikely]]
            FailRead(count);
        return data_ + std::exchange(position, position + count);
    }
    template <class T>
    void WriteBig(T value)
    {
        uint8_t* to = Room(sizeof(T));
        for (int shift = int(sizeof(T)) * 8 - 8; shift >= 0; shift -= 8)
            *to++ = uint8_t(value >> shift);
    }
    template <class T>
    T ReadBig()
    {
        const uint8_t* from = Next(sizeof(T));
        T value = 0;
        for (size_t i = 0; i < sizeof(T); ++i)
            value = T(uint64_t(value) << 8 | from[i]);
        return value;
    }
    void ResizeChunk(int32_t count);
    [[noreturn]] void FailRead(int32_t count) const;

    const uint8_t* data_ = chunks.data();
};
