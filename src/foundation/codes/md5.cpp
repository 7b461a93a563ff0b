#include "foundation/codes/md5.h"

#include "engine/files/digest.h"
#include "engine/files/files.h"
#include "engine/numbers.h"

namespace Md5 {

int32_t GetFileSize(const std::string& path)
{
    return saturate<int32_t>(std::max<int64_t>(0, files::size(path)));
}

std::optional<std::string> GetFileMd5(const std::string& path)
{
    auto digest = md5OfFile(path);
    if (!digest && files::isFile(path))
        throw std::runtime_error(path + " cannot be read");
    return digest;
}

std::string MD5Encode(ByteView bytes)
{
    return bytes.empty() ? std::string() : md5(bytes);
}

std::string MD5Encode(std::string_view text)
{
    return MD5Encode(bytesOf(text));
}

bool IsDigest(std::string_view text)
{
    return text.size() == 32 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

} // namespace Md5
