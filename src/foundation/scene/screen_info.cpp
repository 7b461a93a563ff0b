/*
 * Reads the sizes of screen and display, cuts them to whole numbers and keeps them in static
 * fields for toString.
 */
#include "foundation/scene/screen_info.h"

#include "engine/draw/screen.h"
#include "engine/platform/device.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/text.h"

void ScreenInfo::Init()
{
    HOTFIX_STATIC(Init);
    GetResolution(width, height);
}

// The parameters hide the fields of the same name: a caller gets the screen size in its own
// variables, while the display size goes to the static fields. Init passes the fields themselves.
void ScreenInfo::GetResolution(int32_t& width, int32_t& height)
{
    HOTFIX_STATIC(GetResolution, width, height);
    Vector2 display = device::displaySize(), size = screen::size();
    srcWidth = int32_t(display.x);
    srcHeight = int32_t(display.y);
    width = int32_t(size.x);
    height = int32_t(size.y);
}

std::string ScreenInfo::toString()
{
    HOTFIX_STATIC(toString);
    return filled("srcW:{0} srcH:{1} w:{2} h:{3}", srcWidth, srcHeight, width, height);
}
