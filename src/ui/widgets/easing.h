#pragma once
#include <cstdint>

/// The shape of a movement between 0 and 1.
enum class TweenMethod : int32_t { Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut };

/// What happens at the ends of the way.
enum class TweenStyle : int32_t { Once, Loop, PingPong };

float eased(TweenMethod method, float value, bool steeper = false);

/// How far a tween is on its way from 0 to 1, and how fast it goes on.
struct TweenFactor {
    float mFactor = 0;
    float mAmountPerDelta = 1000; // in a second, negative on the way back
    float mDuration = 0;          // that the amount was computed for

    /// The amount for a duration, in the direction that it has.
    float amountFor(float duration);
    /// True when a tween that runs once has ended; without a duration it does so at once.
    bool advance(float way, float duration, TweenStyle style);
};
