/*
 * Evaluates a curve as a cubic Hermite spline.
 */
#include "engine/animation/curve.h"

#include <algorithm>

float Curve::at(float time) const
{
    auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.end())
        return keys.empty() ? 0 : keys.back().value;
    if (next == keys.begin())
        return next->value;
    const Key &a = next[-1], &b = *next;
    // Here a.time <= time < b.time, so length is above 0. Slopes are per unit of time, hence their
    // factor length.
    float length = b.time - a.time, t = (time - a.time) / length;
    float t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * a.outSlope * length +
           (3 * t2 - 2 * t3) * b.value + (t3 - t2) * b.inSlope * length;
}
