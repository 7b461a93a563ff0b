#pragma once
#include "engine/reflection/need.h"

#include <cstdint>

/// What the features ask of the screens.
namespace needs {

/// Shows how much combat power the player has gained since it was last shown.
inline Need<void()> showFightGain{[] {}};
/// The next gain counts from there.
inline Need<void(int32_t fight)> setShownFight{[](int32_t) {}};

} // namespace needs
