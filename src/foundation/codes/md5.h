#pragma once
#include "engine/files/bytes.h"

#include <optional>
#include <string>

/// MD5 digests as 32 lower-case hexadecimal digits.
namespace Md5 {

/// 0 if there is no such file; what does not fit is the largest number.
int32_t GetFileSize(const std::string& path);
/// None if there is no such file.
std::optional<std::string> GetFileMd5(const std::string& path);
/// Of nothing: the empty text.
std::string MD5Encode(ByteView bytes);
std::string MD5Encode(std::string_view text);
/// Whether a text from outside is such a digest, and with that safe as the name of a file.
bool IsDigest(std::string_view text);

} // namespace Md5
