#include "ui/widgets/screen_event.h"

#include "engine/draw/screen.h"
#include "engine/hotfix.h"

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
    GetScreenSize(mWidth, mHeight);
}

void ScreenEvent::onLateUpdate()
{
    int32_t width, height;
    GetScreenSize(width, height);
    if (width == mWidth && height == mHeight)
        return;
    mWidth = width;
    mHeight = height;
    object().send("OnScreenResize");
}

} // namespace TQ::UI
