/*
 * Hashes files and bytes to MD5 texts of 32 lowercase hex digits. Both ways feed a Digest with
 * `add` and end it with a single call of `text`; a file goes through in chunks, so memory use does
 * not grow with its size.
 */
#include "foundation/md5.h"

#include "engine/files.h"
#include "engine/numbers.h"

#include <openssl/evp.h>

namespace Md5 {
namespace {

class Digest {
public:
    Digest()
    {
        if (!context_ || !EVP_DigestInit_ex(context_.get(), EVP_md5(), nullptr))
            throw std::runtime_error("no MD5 digest");
    }

    void add(ByteView bytes) { EVP_DigestUpdate(context_.get(), bytes.data(), bytes.size()); }

    std::string text()
    {
        std::array<uint8_t, 16> bytes;
        EVP_DigestFinal_ex(context_.get(), bytes.data(), nullptr);
        std::string digits;
        // The high half comes first: 0xA7 gives 10 and 7, thus "a7".
        for (uint8_t byte : bytes)
            digits.append({"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]});
        return digits;
    }

private:
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context_{EVP_MD_CTX_new(),
                                                                     EVP_MD_CTX_free};
};

} // namespace

int32_t GetFileSize(const std::string& path)
{
    return saturate<int32_t>(std::max<int64_t>(0, files::size(path)));
}

std::optional<std::string> GetFileMd5(const std::string& path)
{
    if (!files::isFile(path))
        return {};
    File file(path);
    Digest digest;
    Bytes chunk(64 * 1024);
    int64_t position = 0;
    // 150000 bytes may come as 65536, 65536 and 18928; past `count` the chunk still holds bytes of
    // the read before.
    while (size_t count = file.read(position, chunk)) {
        digest.add(ByteView(chunk).first(count));
        position += int64_t(count);
    }
    return digest.text();
}

std::string MD5Encode(ByteView bytes)
{
    // Empty input yields an empty text, whereas GetFileMd5 hashes an empty file like any other.
    if (bytes.empty())
        return {};
    Digest digest;
    digest.add(bytes);
    return digest.text();
}

std::string MD5Encode(std::string_view text)
{
    return MD5Encode(bytesOf(text));
}

} // namespace Md5
