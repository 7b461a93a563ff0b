/*
 * Checks how numbered places in a text are filled, with and without a format, against the expected
 * strings.
 */
#include "engine/text/text.h"

#include <gtest/gtest.h>

TEST(Text, FillsPlacesInAText)
{
    // The calls run while the table is built. 1.005 is stored slightly below its decimal value yet
    // must give 1.01, so rounding has to follow the decimal digits.
    struct {
        std::string filled;
        const char* expected;
    } cases[] = {
        {filled("{0} {1}", 1, "a"), "1 a"},
        {filled("no arguments {0} {"), "no arguments {0} {"},
        {filled("{1}{0}{1}", "a", "b"), "bab"},
        {filled("{0} {1} {x} {", 7), "7 {1} {x} {"},
        {filled("{{{0}}}", 7), "{7}"},
        {filled("{0:D2}:{1:00}:{2:X2}", 5, 7, 255), "05:07:FF"},
        {filled("{0:F1} {0:0.00} {0:0}", 2.25), "2.3 2.25 2"},
        {filled("{0:F2} {1:F2} {2:0.0}", 1.005, 1.005f, 0.45f), "1.01 1.01 0.5"},
        {filled("{0:N0} {1:N0}", 1234567, -999), "1,234,567 -999"},
        {filled("{0} {1} {2}", 0.1f, 1.0f, 16777216.0f), "0.1 1 1.677722E+07"},
        {filled("{0} {1}", true, -0.0), "True 0"},
        {filled("{0:D3}", -5), "-005"},
    };
    for (auto& [filled, expected] : cases)
        EXPECT_EQ(filled, expected);
}
