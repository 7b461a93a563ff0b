#include "foundation/codes/tea.h"

#include "foundation/build_settings.h"

namespace Encrypt {
namespace {

constexpr uint32_t delta = 0x9E3779B9;

template <int cycles>
void encryptBlock(uint32_t& y, uint32_t& z, const Key& k)
{
    uint32_t sum = 0;
    for (int i = 0; i < cycles; ++i) {
        sum += delta;
        y += ((z << 4) + k[0]) ^ (z + sum) ^ ((z >> 5) + k[1]);
        z += ((y << 4) + k[2]) ^ (y + sum) ^ ((y >> 5) + k[3]);
    }
}

template <int cycles>
void decryptBlock(uint32_t& y, uint32_t& z, const Key& k)
{
    uint32_t sum = delta * cycles;
    for (int i = 0; i < cycles; ++i) {
        z -= ((y << 4) + k[2]) ^ (y + sum) ^ ((y >> 5) + k[3]);
        y -= ((z << 4) + k[0]) ^ (z + sum) ^ ((z >> 5) + k[1]);
        sum -= delta;
    }
}

template <void (*change)(uint32_t&, uint32_t&, const Key&)>
void eachBlock(std::span<uint8_t> bytes, const Key& key)
{
    for (size_t i = 0; i + 8 <= bytes.size(); i += 8) {
        uint32_t words[2];
        std::memcpy(words, &bytes[i], 8);
        change(words[0], words[1], key);
        std::memcpy(&bytes[i], words, 8);
    }
}

} // namespace

Key default_key()
{
    Key key{};
    std::copy_n(buildSettings.teaKey.begin(), std::min<size_t>(4, buildSettings.teaKey.size()),
                key.begin());
    return key;
}

void Tea::encrypt(std::span<uint8_t> bytes, const Key& key)
{
    eachBlock<encryptBlock<32>>(bytes, key);
}

void Tea::decrypt(std::span<uint8_t> bytes, const Key& key)
{
    eachBlock<decryptBlock<32>>(bytes, key);
}

void Tea16::encrypt(std::span<uint8_t> bytes, const Key& key)
{
    eachBlock<encryptBlock<16>>(bytes, key);
}

void Tea16::decrypt(std::span<uint8_t> bytes, const Key& key)
{
    eachBlock<decryptBlock<16>>(bytes, key);
}

void Tea::EncryptStream(Stream& stream, int64_t start, int64_t lenght, std::span<uint8_t> buffer)
{
    if (buffer.size() < 8)
        throw std::invalid_argument("EncryptStream needs a buffer of 8 bytes or more");
    auto whole = buffer.first(buffer.size() / 8 * 8);
    for (int64_t end = start + lenght; start < end;) {
        auto chunk = whole.first(size_t(std::min<int64_t>(int64_t(whole.size()), end - start)));
        stream.seek(start);
        if (stream.read(chunk) != chunk.size())
            throw std::runtime_error("EncryptStream lenght not Enough");
        encrypt(chunk);
        stream.seek(start);
        stream.write(chunk);
        start += int64_t(chunk.size());
    }
}

DecryptInputBuffer::DecryptInputBuffer(Stream& stream, int32_t bufferSize)
    : inputStream_(stream), rawData_(size_t(std::max(bufferSize, 1024)) / 8 * 8)
{
}

void DecryptInputBuffer::Fill()
{
    rawLength_ = 0;
    std::span<uint8_t> buffer = rawData_;
    while (size_t more = inputStream_.read(buffer.subspan(rawLength_)))
        rawLength_ += more;
    available_ = rawLength_;
    Tea::decrypt(buffer.first(rawLength_));
}

size_t DecryptInputBuffer::ReadRawBuffer(std::span<uint8_t> buffer)
{
    for (size_t done = 0; done < buffer.size();) {
        if (!available_)
            Fill();
        if (!available_)
            return 0;
        size_t count = std::min(buffer.size() - done, available_);
        std::copy_n(&rawData_[rawLength_ - available_], count, &buffer[done]);
        available_ -= count;
        done += count;
    }
    return buffer.size();
}

void EncryptInputBuffer::WriteRawBuffer(ByteView buffer)
{
    waiting_.insert(waiting_.end(), buffer.begin(), buffer.end());
    auto blocks = std::span(waiting_).first(waiting_.size() / 8 * 8);
    Tea::encrypt(blocks);
    inputStream_.write(blocks);
    waiting_.erase(waiting_.begin(), waiting_.begin() + ptrdiff_t(blocks.size()));
}

void EncryptInputBuffer::Full()
{
    inputStream_.write(waiting_);
    waiting_.clear();
}

} // namespace Encrypt
