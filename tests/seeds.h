#pragma once
#include <gtest/gtest.h>

#include <cstdlib>

// Of the tests that do something else with each seed: SEEDS=100-199 tries others than the usual.

inline auto seeds(uint32_t last = 6)
{
    uint32_t first = 1;
    if (const char* range = std::getenv("SEEDS");
        range && sscanf(range, "%u-%u", &first, &last) < 2)
        last = first;
    return testing::Range(first, last + 1);
}

/// How long they go on, if the variable says so: MOVES=5000.
inline int32_t lengthBy(const char* variable, int32_t usual)
{
    const char* count = std::getenv(variable);
    return count ? std::atoi(count) : usual;
}
