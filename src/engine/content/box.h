#pragma once
#include "engine/reflection/any.h"

class RectTransform;

/// Where a rectangle lies in its parent's, as templates and scripts write it. Distances to opposite
/// edges stretch it; one distance and a size hold it at that edge; `x` and `y` count from the
/// middle.
struct Box {
    std::optional<float> left, right, top, bottom, width, height, x, y;

    /// An axis that the box says nothing of stays as it is.
    void place(RectTransform& rect) const;
    REFLECT(Box, left, right, top, bottom, width, height, x, y)
};
