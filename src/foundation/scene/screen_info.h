#pragma once
#include "engine/reflection/reflect.h"

#include <string>

/// The sizes that the debug page shows, in pixels: of the screen and of the whole display.
struct ScreenInfo {
    static constexpr int32_t default_width = 540, default_height = 960;

    static inline int32_t width = 0, height = 0;
    static inline int32_t srcWidth = 0, srcHeight = 0;

    /// At start-up.
    static void Init();
    static void GetResolution(int32_t& width, int32_t& height);
    static std::string toString();

    REFLECT(ScreenInfo, width, height, srcWidth, srcHeight, Init, toString, default_width,
            default_height)
};
