/*
 * Steps coroutines by hand and compares what they leave in one shared text. Bodies and destructors
 * write to trace, and the loop in the test adds a bar for a step after which the routine goes on,
 * a dot for the one that ended it and the message of an exception that came out. Since trace and
 * the clock outlive a case, both are set back before the next routine starts.
 */
#include "engine/scene/routine.h"

#include <gtest/gtest.h>

namespace {

std::string trace;

struct Leaves {
    const char* name;
    ~Leaves() { trace += std::string("~") + name + " "; }
};

Routine empty()
{
    co_return;
}

Routine inner()
{
    Leaves leaves{"inner"};
    trace += "i1 ";
    co_await nextFrame;
    trace += "i2 ";
}

Routine failing()
{
    Leaves leaves{"failing"};
    co_await nextFrame;
    throw std::runtime_error("broken");
}

Routine nested()
{
    trace += "a ";
    co_await empty();
    trace += "b ";
    co_await inner();
    trace += "c ";
}

Routine catching()
{
    try {
        co_await failing();
    } catch (const std::runtime_error& error) {
        trace += std::string(error.what()) + " ";
    }
    co_await nextFrame;
    trace += "on ";
}

Routine joining()
{
    Routine begun = nested();
    begun.step();
    trace += "joins ";
    // begun already waits inside inner, so the await takes it up there: i2 follows, and a, b and
    // i1 are not run again.
    co_await std::move(begun);
    trace += "joined ";
}

Routine passing()
{
    co_await failing();
    trace += "never ";
}

Routine waiting()
{
    co_await seconds(0.25f);
    trace += "later ";
}

} // namespace

TEST(Routine, RunsItsStepsInOrder)
{
    struct {
        const char* what;
        Routine (*start)();
        int steps; // then it is destroyed
        const char* expected;
    } cases[] = {
        {"an empty one ends in its first step", empty, 2, ". "},
        {"inner ones run as a part, an empty one costs no frame", nested, 3,
         "a b i1 | i2 ~inner c . "},
        {"stopped in the middle: inner first", nested, 1, "a b i1 | ~inner "},
        {"a caught failure", catching, 4, "| ~failing broken | on . "},
        {"one that was stepped before", joining, 3, "a b i1 joins | i2 ~inner c joined . "},
        {"a failure comes out of the step", passing, 3, "| ~failing broken! . "},
        {"never stepped: nothing runs", nested, 0, ""},
        {"game time", waiting, 5, "| | | later . "},
    };
    for (auto& [what, start, steps, expected] : cases) {
        trace.clear();
        Clock::reset();
        {
            // The inner scope destroys the routine before the comparison, so that ~inner of an
            // unfinished one is in the trace.
            Routine routine = start();
            // After an exception the trace does not end in a dot, so the routine is stepped once
            // more and must then report its end.
            for (int i = 0; i < steps && !trace.ends_with(". "); ++i) {
                try {
                    trace += routine.step() ? "| " : ". ";
                } catch (const std::exception& error) {
                    trace += std::string(error.what()) + "! ";
                }
                // waiting needs 0.25: it is still held at 0, 0.1 and 0.2 and goes on at 0.3, in
                // its fourth step.
                Clock::advance(0.1);
            }
        }
        EXPECT_EQ(trace, expected) << what;
    }
}
