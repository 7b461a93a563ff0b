#pragma once
#include "engine/math.h"

/// What the player looks at, in pixels: the window's inside, or a size that tests and tools choose.
namespace screen {

Vector2 size();
/// With a window, that is resized.
void setSize(Vector2 size);

} // namespace screen
