#pragma once
#include <cstdint>

namespace threads {

/// A small number for the calling thread: 1 for the first one that asks, then 2 ...
int32_t id();

} // namespace threads
