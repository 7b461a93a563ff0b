#pragma once
#include "engine/files/bytes.h"

#include <optional>
#include <string>

/// MD5 digests as 32 lower-case hexadecimal digits.
std::string md5(ByteView bytes);
/// None if the file cannot be read.
std::optional<std::string> md5OfFile(const std::string& path);
