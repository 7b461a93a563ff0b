/*
 * Keeps the screen size in whole pixels, at least 1 each way, unless `resizeWindow` answers
 * otherwise.
 */
#include "engine/draw/screen.h"

static Vector2 current{540, 960};

Vector2 screen::size()
{
    return current;
}

void screen::setSize(Vector2 size)
{
    current = {std::max(std::round(size.x), 1.0f), std::max(std::round(size.y), 1.0f)};
    if (resizeWindow)
        current = resizeWindow(current);
}
