#pragma once
#include <compare>
#include <cstdint>

/// A calendar moment in ticks of 100 ns since 0001-01-01.
struct DateTime {
    int64_t ticks = 0;

    auto operator<=>(const DateTime&) const = default;
};
