/*
 * Compares the screen's size in whole pixels with the remembered one in each late update and sends
 * the message when they differ.
 */
#include "ui/widgets/screen_event.h"

#include "engine/draw/screen.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/canvas.h"

namespace TQ::UI {

void ScreenEvent::GetScreenSize(int32_t& width, int32_t& height)
{
    HOTFIX_STATIC(GetScreenSize, width, height);
    Vector2 size = screen::size();
    width = int32_t(size.x);
    height = int32_t(size.y);
}

void ScreenEvent::onCreated()
{
    HOTFIX(onCreated);
    // Without this the first late update would take the starting size for a change.
    GetScreenSize(mWidth, mHeight);
}

void ScreenEvent::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    int32_t width, height;
    GetScreenSize(width, height);
    if (width == mWidth && height == mHeight)
        return;
    // Remembered before the message goes out, so one change is told once.
    mWidth = width;
    mHeight = height;
    if (auto canvas = get<Canvas>())
        canvas->fit(); // so that they see their new sizes
    object().send("OnScreenResize");
}

} // namespace TQ::UI
