#pragma once
#include <cstdint>
#include <string_view>

/// The 32-bit hash of a name, counted over its UTF-16 units up to the first zero.
int32_t nameHash(std::string_view name);
