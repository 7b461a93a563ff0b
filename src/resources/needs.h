#pragma once
#include "engine/need.h"

#include <cstdint>

/// What resources ask of the floors above.
namespace needs {

/// The player's language in the device's numbering, from the settings.
inline Need<int32_t()> language{[] { return 40; }};
inline Need<void(int32_t code)> saveLanguage{[](int32_t) {}};

} // namespace needs
