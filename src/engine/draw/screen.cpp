#include "engine/draw/screen.h"

static Vector2 current{540, 960};

Vector2 screen::size()
{
    return current;
}

void screen::setSize(Vector2 size)
{
    current = size;
}
