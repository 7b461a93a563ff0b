#pragma once
#include "engine/math.h"

#include <functional>

/// What the player looks at, in pixels: the window's inside, or a size that tests and tools choose.
namespace screen {

Vector2 size();
/// With a window, that is resized, if the platform allows it.
void setSize(Vector2 size);

/// Filled in by the window: answers the size that it has then.
inline std::function<Vector2(Vector2 wanted)> resizeWindow;

} // namespace screen
