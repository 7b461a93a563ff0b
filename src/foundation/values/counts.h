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

/// How many there can be, where a number sizes a list or a loop. What is below 0 or above `most`
/// goes to the log and becomes the nearest of the two.
inline int32_t bounded(int64_t count, int32_t most, std::string_view what)
{
    if (count >= 0 && count <= most) [[likely]]
        return int32_t(count);
    Log::Error("{0} {1} are wanted, from 0 to {2} can be", count, what, most);
    return count < 0 ? 0 : most;
}
