#pragma once
#include "engine/files/stream.h"

#include <array>

/// The Tiny Encryption Algorithm on blocks of 8 bytes, in place. What is left over behind the last
/// whole block stays plain.
namespace Encrypt {

using Key = std::array<uint32_t, 4>;

/// The key of the build. Whoever writes the packs uses the same.
Key default_key();

/// The standard cipher with 32 cycles.
namespace Tea {
void encrypt(std::span<uint8_t> bytes, const Key& key = default_key());
void decrypt(std::span<uint8_t> bytes, const Key& key = default_key());
/// Enciphers a region of the stream in place, chunk by chunk through the work buffer, which has
/// room for 8 bytes at least.
void EncryptStream(Stream& stream, int64_t start, int64_t lenght, std::span<uint8_t> buffer);
} // namespace Tea

/// A shorter one with 16 cycles.
namespace Tea16 {
void encrypt(std::span<uint8_t> bytes, const Key& key = default_key());
void decrypt(std::span<uint8_t> bytes, const Key& key = default_key());
} // namespace Tea16

/// Deciphers what it reads from a stream.
class DecryptInputBuffer {
public:
    explicit DecryptInputBuffer(Stream& stream, int32_t bufferSize = 4096);

    void Fill();
    /// Fills the whole buffer, or answers 0 because the stream ends before.
    size_t ReadRawBuffer(std::span<uint8_t> buffer);

    int32_t RawLength() const { return int32_t(rawLength_); }
    const Bytes& RawData() const { return rawData_; }

private:
    Stream& inputStream_;
    Bytes rawData_;
    size_t rawLength_ = 0;
    size_t available_ = 0;
};

/// Reads an enciphered stream as plain bytes. Ask it for exactly what is there: a read beyond the
/// end answers 0.
class TeaStream final : public Stream {
public:
    explicit TeaStream(Stream& stream) : baseInputStream_(stream), inf_(stream) {}

    bool canRead() const override { return baseInputStream_.canRead(); }
    bool canSeek() const override { return false; }
    int64_t length() const override { return baseInputStream_.length(); }
    int64_t position() const override
    {
        return baseInputStream_.position();
    } // up to a buffer ahead
    void seek(int64_t) override { throw std::logic_error("Seek not supported"); }
    size_t read(std::span<uint8_t> buffer) override { return inf_.ReadRawBuffer(buffer); }
    void write(ByteView) override
    {
        throw std::logic_error("InflaterInputStream Write not supported");
    }
    void flush() override { baseInputStream_.flush(); }
    void close() override { baseInputStream_.close(); }

private:
    Stream& baseInputStream_;
    DecryptInputBuffer inf_;
};

/// Enciphers pieces of any length on their way into a stream.
class EncryptInputBuffer {
public:
    explicit EncryptInputBuffer(Stream& stream) : inputStream_(stream) {}

    void WriteRawBuffer(ByteView buffer);
    /// Writes what waits for a whole block as it is.
    void Full();

private:
    Stream& inputStream_;
    Bytes waiting_;
};

} // namespace Encrypt
