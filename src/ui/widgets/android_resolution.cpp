/*
 * Caps the size at which Android draws by shrinking a display beyond W1 by H1 in proportion; other
 * platforms keep theirs.
 */
#include "ui/widgets/android_resolution.h"

#include "engine/draw/screen.h"
#include "engine/platform/device.h"
#include "engine/reflection/hotfix.h"

void AndroidResolution::SetWindows()
{
    HOTFIX_STATIC(SetWindows);
    Vector2 display = device::displaySize();
    if (device::platform() == device::Platform::Android)
        ImplSetWindows(int32_t(display.x), int32_t(display.y));
}

void AndroidResolution::ImplSetWindows(int32_t width, int32_t height)
{
    HOTFIX_STATIC(ImplSetWindows, width, height);
    if (width <= W1 && height <= H1)
        return;
    // At 2400x1080 sw is about 2.11 and sh 1.6875, so the height becomes 640 and the width 1422.
    float sw = float(width) / float(W1), sh = float(height) / float(H1);
    if (sw < sh)
        screen::setSize({float(W1), std::trunc(float(height) / sw)});
    else
        screen::setSize({std::trunc(float(width) / sh), float(H1)});
}
