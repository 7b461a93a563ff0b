#pragma once
#include "engine/math.h"

#include <functional>

/// What the player looks at, in pixels: the window's inside, or a size that tests and tools choose.
namespace screen {

Vector2 size();
/// With a window, that is resized.
void setSize(Vector2 size);

/// Filled in by the window.
inline std::function<void(Vector2 size)> resizeWindow;

} // namespace screen
