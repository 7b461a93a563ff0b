/*
 * Computes MD5 through OpenSSL, over bytes in memory or a file taken piece by piece. Data are
 * added in order and the text is taken once, last, because that finishes the context.
 */
#include "engine/files/digest.h"

#include "engine/files/files.h"

#include <openssl/evp.h>

namespace {

class Md5Digest {
public:
    Md5Digest() { EVP_DigestInit_ex(context_.get(), EVP_md5(), nullptr); }

    void add(ByteView bytes) { EVP_DigestUpdate(context_.get(), bytes.data(), bytes.size()); }

    std::string text()
    {
        uint8_t digest[16];
        EVP_DigestFinal_ex(context_.get(), digest, nullptr);
        std::string text;
        // High half first: 0x3f gives "3" from the shift and "f" from the mask.
        for (uint8_t byte : digest)
            text += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
        return text;
    }

private:
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context_{EVP_MD_CTX_new(),
                                                                     EVP_MD_CTX_free};
};

} // namespace

std::string md5(ByteView bytes)
{
    Md5Digest digest;
    digest.add(bytes);
    return digest.text();
}

std::optional<std::string> md5OfFile(const std::string& path)
{
    try {
        File file(path);
        Md5Digest digest;
        Bytes buffer(1 << 16);
        int64_t position = 0;
        // One buffer of 64 KiB serves a file of whatever size. Zero bytes read mean the end, so an
        // empty file gets the digest of no data.
        while (size_t got = file.read(position, buffer)) {
            digest.add({buffer.data(), got});
            position += int64_t(got);
        }
        return digest.text();
    } catch (const std::system_error&) {
        return {};
    }
}
