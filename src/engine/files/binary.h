#pragma once
#include "engine/files/bytes.h"

#include <bit>
#include <concepts>
#include <cstring>
#include <stdexcept>

/// Binary data as files and peers write them: numbers with the lowest byte first.

static_assert(std::endian::native == std::endian::little);

/// The data end before the value does.
class EndOfStream : public std::runtime_error {
public:
    EndOfStream() : std::runtime_error("the data end too early") {}
};

/// The data are none of what they should be.
class FormatError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Reads values from bytes that outlive it; running past their end throws EndOfStream.
class BinaryReader {
public:
    explicit BinaryReader(ByteView bytes) : bytes_(bytes) {}

    uint8_t readByte()
    {
        if (position_ == bytes_.size()) [[unlikely]]
            throw EndOfStream();
        return bytes_[position_++];
    }

    /// A view into the data. A negative count is more than there is.
    [[gnu::always_inline]] ByteView readBytes(int64_t count)
    {
        if (count < 0 || size_t(count) > left()) [[unlikely]]
            throw EndOfStream();
        position_ += size_t(count);
        return bytes_.subspan(position_ - size_t(count), size_t(count));
    }
    std::string_view readText(int64_t count) { return textOf(readBytes(count)); }

    template <class T>
    requires std::is_arithmetic_v<T> T read()
    {
        if constexpr (std::same_as<T, bool>) {
            return readByte() != 0;
        } else {
            T value;
            std::memcpy(&value, readBytes(sizeof(T)).data(), sizeof(T));
            return value;
        }
    }

    size_t position() const { return position_; }
    size_t left() const { return bytes_.size() - position_; }
    void moveTo(size_t position)
    {
        if (position > bytes_.size())
            throw EndOfStream();
        position_ = position;
    }

private:
    ByteView bytes_;
    size_t position_ = 0;
};

/// Appends values to its bytes.
class BinaryWriter {
public:
    void writeByte(uint8_t byte) { bytes.push_back(byte); }
    void writeBytes(ByteView more) { bytes.insert(bytes.end(), more.begin(), more.end()); }
    void writeText(std::string_view text) { writeBytes(bytesOf(text)); }

    template <class T>
    requires std::is_arithmetic_v<T>
    void write(T value) { writeBytes({reinterpret_cast<const uint8_t*>(&value), sizeof(T)}); }

    Bytes bytes;
};
