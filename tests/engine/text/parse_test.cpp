/*
 * Checks number parsing with one table read both as int32_t and as float, then splitting,
 * replacing and comparing without regard to case.
 */
#include "engine/text/parse.h"

#include <gtest/gtest.h>

TEST(Parse, TakesWholeNumbersOnly)
{
    // An empty optional means the text is refused. 2147483648 is one above INT32_MAX, so it fails
    // as a whole number but parses as a float.
    struct {
        const char* text;
        std::optional<int32_t> whole;
        std::optional<float> decimal;
    } cases[] = {
        {"42", 42, 42.0f},
        {" +7\r\n", 7, 7.0f},
        {"-2147483648", INT32_MIN, -2147483648.0f},
        {"1.5", {}, 1.5f},
        {"2147483648", {}, 2147483648.0f},
        {"", {}, {}},
        {"12a", {}, {}},
        {"+-1", {}, {}},
        {"1 2", {}, {}},
        {"nan", {}, {}},
        {"inf", {}, {}},
        {"1e3", {}, 1000.0f},
        {"-", {}, {}},
    };
    for (auto& [text, whole, decimal] : cases) {
        EXPECT_EQ(parseNumber<int32_t>(text), whole) << text;
        EXPECT_EQ(parseNumber<float>(text), decimal) << text;
    }
}

TEST(Parse, SplitsAndKeepsEmptyPieces)
{
    using Pieces = std::vector<std::string_view>;
    // Three separators give four pieces, the last one empty.
    EXPECT_EQ(split("a,,b,", ","), (Pieces{"a", "", "b", ""}));
    EXPECT_EQ(split("", ","), (Pieces{""}));
    EXPECT_EQ(split("甲、乙", "、"), (Pieces{"甲", "乙"}));
    EXPECT_EQ(replaced("aXbXX", "X", "--"), "a--b----");
    EXPECT_TRUE(equalIgnoringCase("FIRE_1", "fire_1"));
    EXPECT_FALSE(equalIgnoringCase("fire", "fir"));
}
