#pragma once
#include <cmath>
#include <concepts>
#include <limits>
#include <utility>

/// Converts between numbers; what does not fit becomes the nearest end of the range, NaN becomes 0.
template <class To, class From>
requires std::is_arithmetic_v<To> && std::is_arithmetic_v<From>
constexpr To saturate(From value)
{
    using Limits = std::numeric_limits<To>;
    if constexpr (std::floating_point<To> || std::same_as<To, bool>) {
        return To(value);
    } else if constexpr (std::floating_point<From>) {
        if (value != value)
            return 0;
        if (value <= From(Limits::min()))
            return Limits::min();
        return value >= From(Limits::max()) ? Limits::max() : To(value);
    } else if constexpr (std::same_as<From, bool>) {
        return To(value);
    } else {
        if (std::cmp_less(value, Limits::min()))
            return Limits::min();
        return std::cmp_greater(value, Limits::max()) ? Limits::max() : To(value);
    }
}
