#pragma once
#include "engine/files/bytes.h"

/// Byte orders: the frame is big-endian, the stream it is written through little-endian.
struct Converter {
    template <class T>
    static T GetBigEndian(T value)
    {
        return std::endian::native == std::endian::little ? Reversed(value) : value;
    }
    template <class T>
    static T GetLittleEndian(T value)
    {
        return std::endian::native == std::endian::big ? Reversed(value) : value;
    }

private:
    template <class T>
    static T Reversed(T value)
    {
        auto bytes = std::bit_cast<std::array<uint8_t, sizeof(T)>>(value);
        std::ranges::reverse(bytes);
        return std::bit_cast<T>(bytes);
    }
};

namespace Network {

/// A growing stream of bytes that is written at one end and read at the other.
class BitStream {
public:
    BitStream() = default;
    explicit BitStream(Bytes bytes) : mBuffer(std::move(bytes)) {}
    explicit BitStream(int32_t capacity) : mBuffer(capacity) {}
    /// All of the bytes are there to be read.
    static BitStream CreateReader(Bytes bytes);

    int32_t size() const { return int32_t(mBuffer.size()); }
    int32_t WriteRemain() const { return size() - mWritePos; }
    int32_t ReadSize() const { return mWritePos - mReadPos; }
    void ensureCapacity(int32_t count);

    void WriteByte(uint8_t value) { WriteNumber(value); }
    void WriteInt16(int16_t value) { WriteNumber(value); }
    void WriteInt(int32_t value) { WriteNumber(value); }
    void WriteLong(int64_t value) { WriteNumber(value); }
    void Write(ByteView bytes, int32_t offset, int32_t count);
    void Write(ByteView bytes) { Write(bytes, 0, int32_t(bytes.size())); }
    /// The lowest 7 bits first; of a negative value only its low byte.
    void WriteRawVarint32(int32_t value);

    void CheckReadSize(int32_t count) const;
    uint8_t ReadByte() { return ReadNumber<uint8_t>(); }
    int16_t ReadInt16() { return ReadNumber<int16_t>(); }
    int32_t ReadInt32() { return ReadNumber<int32_t>(); }
    int64_t ReadLong() { return ReadNumber<int64_t>(); }

    ByteView Unread() const { return ByteView(mBuffer).subspan(mReadPos, ReadSize()); }
    Bytes GetBytes() const;
    /// Drops what lies before `offset`.
    void Move(int32_t offset);
    void Reset() { mReadPos = mWritePos = 0; }

    Bytes mBuffer;
    int32_t mReadPos = 0;
    int32_t mWritePos = 0;

private:
    template <class T>
    void WriteNumber(T value)
    {
        ensureCapacity(sizeof(T));
        value = Converter::GetLittleEndian(value);
        std::memcpy(mBuffer.data() + mWritePos, &value, sizeof(T));
        mWritePos += sizeof(T);
    }
    template <class T>
    T ReadNumber()
    {
        CheckReadSize(sizeof(T));
        T value;
        std::memcpy(&value, mBuffer.data() + mReadPos, sizeof(T));
        mReadPos += sizeof(T);
        return Converter::GetLittleEndian(value);
    }
};

} // namespace Network
