/*
 * Pins the numbers that CustomRandom2 draws, which follow the algorithm of java.util.Random. Known
 * seeds are checked against fixed results for each kind of draw, then the redrawing for awkward
 * bounds and the resuming from a stored Seed.
 */
#include "foundation/codes/custom_random2.h"
#include "hex.h"

#include <gtest/gtest.h>

/// Battles are resumed from the state, so these numbers may never change.
TEST(CustomRandom2, DrawsTheNumbersOfItsSeed)
{
    // A new generator for each check, so each number is the first draw of its seed.
    auto fresh = [](int64_t seed = 0) { return CustomRandom2(seed); };
    EXPECT_EQ(fresh().Seed, 0x5DEECE66D);
    EXPECT_EQ(fresh().nextInt(), -1155484576);
    // The same 32 bits as the line above, read unsigned: -1155484576 + 2^32.
    EXPECT_EQ(fresh().nextUInt(), 3139482720u);
    EXPECT_EQ(fresh().nextInt(10), 0);
    EXPECT_EQ(fresh().nextInt(16), 11);
    EXPECT_EQ(fresh().nextInt(1), 0);
    EXPECT_EQ(fresh().nextLong(), -4962768465676381896);
    EXPECT_TRUE(fresh().nextBoolean());
    EXPECT_FLOAT_EQ(fresh().nextFloat(), 0.73096776f);
    EXPECT_DOUBLE_EQ(fresh().nextDouble(), 0.730967787376657);
    EXPECT_EQ(fresh(42).nextInt(), -1170105035);
    EXPECT_EQ(fresh(-1).nextInt(1000), 913);

    Bytes bytes(6);
    fresh().nextBytes(bytes);
    // Each draw gives four bytes, lowest first: 0xBB20B460 becomes 60 B4 20 BB, and the second
    // draw fills the last two.
    EXPECT_EQ(hex(bytes), "60 B4 20 BB 38 51");
}

TEST(CustomRandom2, DrawsAgainWhereARemainderWouldBeFavoured)
{
    CustomRandom2 random(0), drawn(0);
    // The bound is 2^30 + 1, so 31-bit draws from the bound upwards do not fill a whole range and
    // are refused. The first two, 1569741360 and 1785505948, are too high; the third fits.
    EXPECT_EQ(random.nextInt(1073741825), 516548029);
    int draws = 0;
    // Steps a twin generator until the states meet, which counts the draws; the limit of 10 ends
    // the loop if they never do.
    while (drawn.Seed != random.Seed && draws < 10)
        drawn.nextInt(), ++draws;
    EXPECT_EQ(draws, 3);
}

TEST(CustomRandom2, GoesOnFromAWrittenState)
{
    CustomRandom2 one(7), other(0);
    one.nextInt();
    // Seed is the entire state, so copying it makes the other generator go on from the same place
    // despite its different start.
    other.Seed = one.Seed;
    EXPECT_EQ(one.nextLong(), other.nextLong());
    EXPECT_THROW(one.nextInt(0), std::out_of_range);
}
