#include "engine/clock.h"
#include "input_screen.h"
#include "ui/input/long_press.h"

#include <gtest/gtest.h>

TEST(LongPressEvent, IsNoClick)
{
    struct {
        const char* what;
        int frames; // of a tenth of a second
        bool leaves;
        const char* told;
    } cases[] = {
        {"a click", 3, false, "click "},
        {"a long press", 10, false, "down again again again again again up "},
        {"a click after it", 1, false, "click "},
        {"a long press that leaves", 7, true, "down again up "},
        {"a click after that", 1, false, "click "},
        {"a press that leaves early", 3, true, ""},
    };
    InputScreen test;
    auto& press = test.addImage("button", {0, 0, 100, 100}).object().add<TQ::UI::LongPressEvent>();
    std::string told;
    press.onClick.add([&] { told += "click "; });
    press.onLongPressDown.add([&] { told += "down "; });
    press.onLongPress.add([&] { told += "again "; });
    press.onLongPressUp.add([&] { told += "up "; });
    test.engine.frames(1);
    for (auto& [what, frames, leaves, expected] : cases) {
        told.clear();
        test.press({50, 50});
        test.engine.frames(frames, 0.1);
        test.lift(leaves ? Vector2(500, 500) : Vector2(50, 50));
        test.engine.frames(8, 0.1);
        EXPECT_EQ(told, expected) << what;
    }

    told.clear();
    auto listener = press.onLongPressDown.add([&] { press.setEnabled(false); });
    test.press({50, 50});
    test.engine.frames(10, 0.1);
    listener->end();
    press.setEnabled(true);
    test.engine.frames(10, 0.1);
    EXPECT_EQ(told, "down ");
}

TEST(DowningUpdate, RepeatsInRealTime)
{
    InputScreen test;
    auto& held = test.addImage("button", {0, 0, 100, 100}).object().add<TQ::UI::DowningUpdate>();
    int calls = 0;
    held.OnAction = [&] { ++calls; };
    test.engine.frames(1);
    Clock::setRealTime(100);
    auto hold = [&](int steps) {
        calls = 0;
        for (int i = 0; i < steps; ++i) {
            Clock::setRealTime(Clock::realTime() + 0.05);
            test.engine.frames(1, 0.001);
        }
        return calls;
    };
    test.press({50, 50});
    EXPECT_EQ(hold(9), 0);
    EXPECT_NEAR(hold(11), 5, 1);
    test.lift({50, 50});
    EXPECT_EQ(hold(20), 0);
    test.press({50, 50});
    held.setEnabled(false);
    test.lift({50, 50});
    held.setEnabled(true);
    EXPECT_EQ(hold(20), 0);
}
