/*
 * Checks that the modules are listed by ascending id, with GmModule last.
 */
#include "modules/features.h"

#include <gtest/gtest.h>

TEST(Features, AreMadeByAscendingIds)
{
    auto all = features();
    EXPECT_EQ(all.back().type, "GmModule");
    all.pop_back();
    EXPECT_TRUE(std::ranges::is_sorted(all, {}, &TQ::ModuleFactory::id));
}
