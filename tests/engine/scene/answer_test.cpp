/*
 * Checks that a routine can wait for an Answer until a plain callback delivers it, with or without
 * a value; step returns true while the routine has more to do.
 */
#include "engine/scene/answer.h"

#include <gtest/gtest.h>

static std::function<void(const char*)> callback;

static Routine askTwice(std::string* heard)
{
    Answer<std::string> name;
    callback = name;
    co_await name;
    *heard += *name;
    Answer<> end;
    callback = end;
    co_await end;
    *heard += "!";
}

TEST(Answer, LetsARoutineWaitForACallback)
{
    std::string heard;
    Routine routine = askTwice(&heard);
    EXPECT_TRUE(routine.step());
    EXPECT_TRUE(routine.step()) << "nobody has answered";
    callback("yes");
    EXPECT_TRUE(routine.step());
    EXPECT_EQ(heard, "yes");
    // Empties the static before the call, so nothing of the answer stays behind.
    std::exchange(callback, nullptr)("again");
    EXPECT_FALSE(routine.step());
    EXPECT_EQ(heard, "yes!");
}
