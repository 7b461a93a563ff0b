/*
 * Supplies the arithmetic of tweens: eased bends a linear factor into a curve, while TweenFactor
 * moves such a factor along and handles the ends of the way. The speed from amountFor carries the
 * direction in its sign, which advance flips when a ping-pong tween turns.
 */
#include "ui/widgets/easing.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

static float bounce(float x)
{
    if (x < 0.363636f)
        return 7.5685f * x * x;
    if (x < 0.727272f)
        return 7.5625f * (x - 0.545454f) * (x - 0.545454f) + 0.75f;
    if (x < 0.90909f)
        return 7.5625f * (x - 0.818181f) * (x - 0.818181f) + 0.9375f;
    return 7.5625f * (x - 0.9545454f) * (x - 0.9545454f) + 0.984375f;
}

float eased(TweenMethod method, float v, bool steeper)
{
    constexpr float pi = std::numbers::pi_v<float>;
    switch (method) {
    case TweenMethod::EaseIn: {
        float value = 1 - std::sin((1 - v) * pi / 2);
        return steeper ? value * value : value;
    }
    case TweenMethod::EaseOut: {
        float value = std::sin(v * pi / 2);
        return steeper ? 1 - (1 - value) * (1 - value) : value;
    }
    case TweenMethod::EaseInOut: {
        float value = v - std::sin(v * 2 * pi) / (2 * pi);
        if (!steeper)
            return value;
        // Squares the distance left to the nearer end, in either half: v = 0.25 gives about 0.091
        // plain and 0.017 here.
        float side = value * 2 - 1, rest = 1 - std::abs(side);
        return std::copysign(1 - rest * rest, side) * 0.5f + 0.5f;
    }
    case TweenMethod::BounceIn:
        return bounce(v);
    case TweenMethod::BounceOut:
        // The same curve turned by half a circle, so its rebounds lie near 0 instead of 1.
        return 1 - bounce(1 - v);
    default:
        return v;
    }
}

float TweenFactor::amountFor(float duration)
{
    // Recomputed only for a new duration, keeping the sign: 0.5 seconds gives 2, or -2 on the way
    // back.
    if (std::exchange(mDuration, duration) != duration && duration != 0)
        mAmountPerDelta = std::copysign(1 / duration, mAmountPerDelta);
    return duration == 0 ? 1000 : mAmountPerDelta;
}

bool TweenFactor::advance(float way, float duration, TweenStyle style)
{
    mFactor += duration == 0 ? 1 : way;
    bool left = mFactor < 0 || mFactor > 1;
    if (style == TweenStyle::Once && (duration == 0 || left)) {
        mFactor = std::clamp(mFactor, 0.0f, 1.0f);
        return true;
    }
    // Keeps the overshoot, so 1.25 goes on at 0.25 and -0.25 at 0.75.
    if (style == TweenStyle::Loop && left)
        mFactor -= std::floor(mFactor);
    if (style == TweenStyle::PingPong && left) {
        // Reflects the overshoot: 1.25 becomes 0.75 and -0.25 becomes 0.25.
        float beyond = std::abs(mFactor) - std::floor(std::abs(mFactor));
        mFactor = mFactor > 1 ? 1 - beyond : beyond;
        mAmountPerDelta = -mAmountPerDelta;
    }
    return false;
}
