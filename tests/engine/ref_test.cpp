/*
 * Checks that a Ref is empty once its object has ended, by destructor or by endLife, and that
 * using it then throws Gone, which guarded turns into false and a warning.
 */
#include "engine/guard.h"
#include "engine/ref.h"

#include <gtest/gtest.h>

namespace {

struct Thing : Referable {
    int value = 7;
    using Referable::endLife;
};

} // namespace

TEST(Ref, TestsAsNoneFromTheMomentOfDestruction)
{
    Ref<Thing> ref;
    {
        Thing thing;
        ref = &thing;
        EXPECT_EQ(ref->value, 7);
        Thing copy = thing; // a life of its own
        EXPECT_FALSE(ref == Ref(&copy));
    }
    EXPECT_FALSE(ref);
    EXPECT_THROW(ref->value++, Gone);
    Thing next; // takes the slot again
    EXPECT_TRUE(Ref(&next));
    // The old ref must not take the new thing in the same slot for its own.
    EXPECT_FALSE(ref);
    next.endLife();
    EXPECT_FALSE(Ref(&next));
}

TEST(Ref, LateCallbacksEndWithOneWarningAPlace)
{
    int warnings = 0;
    auto ear =
        console::listen([&](auto& entry) { warnings += entry.level == console::Level::Warning; });
    Ref<Thing> gone;
    bool ended = true;
    for (int i = 0; i < 3; ++i)
        ended &= guarded([&] { gone->value++; });
    EXPECT_FALSE(ended);
    // The same place fails three times but warns once.
    EXPECT_EQ(warnings, 1);
}
