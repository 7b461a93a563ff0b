/*
 * Checks the bit sets that BitHelp::Create picks by size, then their storage. The first test runs
 * the same steps on each size through the common interface; the second looks at the stored values
 * and bytes of single kinds.
 */
#include "foundation/codes/bit_set.h"

#include <gtest/gtest.h>

using namespace CommonBase;

TEST(BitSet, EveryKindKeepsItsFlags)
{
    struct {
        // Sizes up to 32 are rounded up to a fixed width, so 1 gives 8 flags and 9 gives 16; 33
        // stays exactly 33.
        int32_t size, count;
    } cases[] = {{1, 8}, {9, 16}, {32, 32}, {33, 33}};
    for (auto& [size, count] : cases) {
        auto bits = BitHelp::Create(size);
        EXPECT_EQ(bits->Count(), count);
        bits->Set(count - 1, true);
        EXPECT_TRUE((*bits)[count - 1]);
        EXPECT_FALSE(bits->Get(0));
        auto copy = bits->Clone();
        // Clearing the original must leave the clone's flag set, so the two share no storage.
        bits->Set(count - 1, false);
        EXPECT_TRUE(bits->isZero());
        EXPECT_FALSE(copy->isZero());
        copy->SetAll(true);
        EXPECT_TRUE(copy->Get(0));
        copy->SetZero();
        EXPECT_TRUE(copy->isZero());
        EXPECT_THROW(bits->Get(count), std::out_of_range);
        EXPECT_THROW(bits->Set(-1, true), std::out_of_range);
    }
}

TEST(BitSet, StoresThemFromTheLowestBit)
{
    enum class Flag : int32_t { Last = 7 };
    Int8Bit eight;
    eight.Set(Flag::Last, true);
    // Flag 7 is 1 << 7, or 0x80.
    EXPECT_EQ(eight.value, 0x80);
    Int32Bit many;
    many.Set(31, true);
    // Flag 31 is the sign bit of the signed value.
    EXPECT_EQ(many.value, INT32_MIN);
    ArrayBit ten(10);
    ten.Set(9, true);
    // Ten flags take two bytes; flag 9 lies in byte 9 / 8 = 1 at bit 9 % 8 = 1, which is worth 2.
    EXPECT_EQ(ten.GetBytes(), (Bytes{0, 2}));
    try {
        ten.Get(10);
        ADD_FAILURE() << "position 10 of 10";
    } catch (const std::out_of_range& error) {
        EXPECT_STREQ(error.what(), "ArrayBit Index Range! pos:10/10");
    }
    EXPECT_TRUE(BitHelp::Get(0x81, 7));
    EXPECT_EQ(BitHelp::Set(0x81, 0, false), 0x80);
    // A position outside the byte changes nothing here, where the classes throw.
    EXPECT_EQ(BitHelp::Set(0, 9, true), 0);
}
