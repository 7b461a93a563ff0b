/*
 * Turns the optional distances and sizes of a Box into anchors, position and size delta, one axis
 * at a time. spanOf() takes the first case that fits, so two edges outrank a size, and one edge
 * outranks an offset from the middle. Both axes then go to the rectangle in one call.
 */
#include "engine/content/box.h"

#include "engine/scene/transform.h"

namespace {

/// Where a rectangle lies on one axis.
struct Span {
    float anchorMin, anchorMax, position, sizeDelta;
};

/// Null leaves the axis as it is.
std::optional<Span> spanOf(std::optional<float> low, std::optional<float> high,
                           std::optional<float> size, std::optional<float> offset, float pivot,
                           float present)
{
    float length = size.value_or(present);
    // Low 10, high 20 and pivot 0.5 give position -5 and size delta -30: in a parent 100 wide that
    // is from 10 to 80.
    if (low && high)
        return Span{0, 1, *low - pivot * (*low + *high), -(*low + *high)};
    if (low)
        return Span{0, 0, *low + pivot * length, length};
    if (high)
        return Span{1, 1, -*high - (1 - pivot) * length, length};
    if (size || offset)
        return Span{0.5f, 0.5f, offset.value_or(0) + (pivot - 0.5f) * length, length};
    return {};
}

} // namespace

void Box::place(RectTransform& rect) const
{
    Vector2 min = rect.anchorMin(), max = rect.anchorMax(), pivot = rect.pivot();
    Vector2 at = rect.anchoredPosition(), size = rect.sizeDelta();
    Span across =
        spanOf(left, right, width, x, pivot.x, size.x).value_or(Span{min.x, max.x, at.x, size.x});
    Span up =
        spanOf(bottom, top, height, y, pivot.y, size.y).value_or(Span{min.y, max.y, at.y, size.y});
    rect.place({across.anchorMin, up.anchorMin}, {across.anchorMax, up.anchorMax}, pivot,
               {across.position, up.position}, {across.sizeDelta, up.sizeDelta});
}
