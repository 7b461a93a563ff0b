#pragma once
#include <cstdint>

/// The shape of a movement between 0 and 1.
enum class TweenMethod : int32_t { Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut };

float eased(TweenMethod method, float value, bool steeper = false);
