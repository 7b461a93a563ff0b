#pragma once
#include "foundation/log/log.h"

/// Arithmetic on counts and levels that come from a server or a table, which may hold any number.

/// a + b as an A; what does not fit becomes the nearest end of the range.
template <std::integral A, std::integral B>
constexpr A plus(A a, B b)
{
    A sum{};
    if (__builtin_add_overflow(a, b, &sum))
        return b < 0 ? std::numeric_limits<A>::min() : std::numeric_limits<A>::max();
    return sum;
}

template <std::integral A, std::integral B = int>
constexpr void increase(A& a, B by = 1)
{
    a = plus(a, by);
}

/// a - b in the same way.
template <std::integral A, std::integral B>
constexpr A minus(A a, B b)
{
    A rest{};
    if (__builtin_sub_overflow(a, b, &rest))
        return b < 0 ? std::numeric_limits<A>::max() : std::numeric_limits<A>::min();
    return rest;
}

/// a * b in the same way.
template <std::integral A, std::integral B>
constexpr A times(A a, B b)
{
    A product{};
    if (__builtin_mul_overflow(a, b, &product))
        return (a < 0) != (b < 0) ? std::numeric_limits<A>::min() : std::numeric_limits<A>::max();
    return product;
}

/// How many there can be, where a number sizes a list or a loop. What is below 0 or above `most`
/// goes to the log and becomes the nearest of the two.
inline int32_t bounded(int64_t count, int32_t most, std::string_view what)
{
    if (count >= 0 && count <= most) [[likely]]
        return int32_t(count);
    Log::Error("{0} {1} are wanted, from 0 to {2} can be", count, what, most);
    return count < 0 ? 0 : most;
}
