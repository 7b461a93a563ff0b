#pragma once
#include "engine/scene/object.h"

namespace TQ::UI {

/// Calls `OnScreenResize` on every component of its object and below when the screen has another
/// size. It stands on each root canvas.
class ScreenEvent : public Component {
public:
    static void GetScreenSize(int32_t& width, int32_t& height); // pixels

    void onCreated() override;
    void onLateUpdate() override;

private:
    int32_t mWidth = 0, mHeight = 0;

    REFLECT_DERIVED(ScreenEvent, Component, GetScreenSize)
};

} // namespace TQ::UI
