#pragma once
#include "engine/reflection/reflect.h"

#include <cstdint>

/// Lets large Android displays draw fewer pixels.
class AndroidResolution {
public:
    static constexpr int32_t W1 = 1136, H1 = 640, MUL = 1;

    static void SetWindows();
    /// Keeps the proportions; one side gets its bound, the other one at least its own.
    static void ImplSetWindows(int32_t width, int32_t height);

    REFLECT(AndroidResolution, W1, H1, MUL, SetWindows, ImplSetWindows)
};
