/*
 * Checks that sums, differences and products stop at the limits of their type instead of wrapping
 * around, for each mix of signs near those limits.
 */
#include "foundation/values/counts.h"

#include <gtest/gtest.h>

/// Whatever a server sends, an amount stays on its side of zero.
TEST(Counts, EndWhereTheirRangeEnds)
{
    constexpr int64_t least = std::numeric_limits<int64_t>::min();
    constexpr int64_t most = std::numeric_limits<int64_t>::max();
    struct {
        int64_t a, b, sum, difference, product;
    } cases[] = {
        {7, 3, 10, 4, 21},
        {most, 2, most, most - 2, most},
        {most, -2, most - 2, most, least},
        {least, 2, least + 2, least, least},
        {least, -2, least, least + 2, most},
        {0, least, least, most, 0},
    };
    for (auto& [a, b, sum, difference, product] : cases) {
        SCOPED_TRACE(filled("{0} and {1}", a, b));
        EXPECT_EQ(plus(a, b), sum);
        EXPECT_EQ(minus(a, b), difference);
        EXPECT_EQ(times(a, b), product);
    }
    // The first argument is an int, so the result is held to the int32_t range although the second
    // is 64 bits wide.
    EXPECT_EQ(minus(5, most), std::numeric_limits<int32_t>::min());
}
