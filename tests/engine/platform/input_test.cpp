/*
 * Feeds made-up touches, mouse buttons, keys and SDL events into the input module and checks what
 * it reports in the same frame and after engine.frames has moved on. Presses, releases and typed
 * keys are news for one frame, while held keys and buttons last until their release. The fixture
 * brings an engine for each test, and its touches helper turns the touch state into one line of
 * text, so a single comparison covers finger, phase, place and order.
 */
#include "test_engine.h"

#include "engine/platform/input.h"
#include "engine/text/text.h"

#include <SDL.h>
#include <gtest/gtest.h>

using input::Key;
using input::Touch;

namespace {

struct Input : testing::Test {
    /// "0 began 10;" with x as the place.
    std::string touches()
    {
        // The phase is used as the index, so this order has to follow the enum behind touch.phase.
        const char* names[] = {"began", "moved", "rests", "ended", "canceled"};
        std::string text;
        for (auto& touch : input::touches())
            text += filled("{0} {1} {2};", touch.fingerId, names[touch.phase], touch.position.x);
        return text;
    }

    TestEngine engine;
};

} // namespace

TEST_F(Input, TouchesShowEveryPhaseForAFrame)
{
    // The ids 700 and 701 come out as fingers 0 and 1. A move in the frame of the beginning does
    // not show: the touch still began at 1, not at 2.
    input::setTouch(700, Touch::Began, {1, 1});
    input::setTouch(700, Touch::Moved, {2, 1});
    input::setTouch(701, Touch::Began, {9, 1}, true);
    input::setTouch(5, Touch::Moved, {9, 1}); // never began
    EXPECT_EQ(touches(), "0 began 1;1 began 9;");
    EXPECT_TRUE(input::touches()[1].indirect);
    engine.frames(1);
    // Finger 1 gets no event in this frame, so it rests where it was.
    input::setTouch(700, Touch::Moved, {3, 1});
    EXPECT_EQ(touches(), "0 moved 3;1 rests 9;");
    input::setTouch(700, Touch::Ended, {4, 1});
    // A touch that begins in the frame in which the same id ended has to wait: this frame shows
    // the end at 4, the next one the beginning at 5. It gets finger 0 again but now stands behind
    // finger 1.
    input::setTouch(700, Touch::Began, {5, 1});
    EXPECT_EQ(touches(), "0 ended 4;1 rests 9;");
    EXPECT_EQ(input::pointerPosition(), Vector2(4, 1));
    engine.frames(1);
    EXPECT_EQ(touches(), "1 rests 9;0 began 5;");
}

TEST_F(Input, ATapWithinOneFrameIsNotLost)
{
    // Two taps make four events in one frame. They are shown one phase a frame, so the list is
    // empty only at the fifth look.
    for (int x = 1; x < 3; ++x) {
        input::setTouch(0, Touch::Began, {float(x), 0});
        input::setTouch(0, Touch::Ended, {float(x), 0});
    }
    for (auto shown : {"0 began 1;", "0 ended 1;", "0 began 2;", "0 ended 2;", ""}) {
        EXPECT_EQ(touches(), shown);
        engine.frames(1);
    }
    input::setMouseButton(0, true);
    input::setMouseButton(0, false);
    // Mouse buttons are not spread over frames as touches are: one frame reports both the press
    // and the release, while held is already false.
    EXPECT_TRUE(input::isMousePressed(0) && input::isMouseReleased(0) && !input::isMouseHeld(0));
    engine.frames(1);
    EXPECT_FALSE(input::isMousePressed(0) || input::isMouseReleased(0));
}

TEST_F(Input, KeysMakeAxesButtonsAndTexts)
{
    EXPECT_EQ(input::axis("Horizontal"), 0);
    input::setKey(Key::Left, true);
    EXPECT_EQ(input::axis("Horizontal"), -1);
    EXPECT_TRUE(input::isAxisPressed("Horizontal"));
    EXPECT_FALSE(input::isAxisPressed("Vertical"));
    engine.frames(1);
    EXPECT_FALSE(input::isAxisPressed("Horizontal"));
    input::setKey(Key::D, true);
    // Left gives -1 and D gives +1, which cancel out; releasing Left leaves the +1.
    EXPECT_EQ(input::axis("Horizontal"), 0);
    input::setKey(Key::Left, false);
    EXPECT_EQ(input::axis("Horizontal"), 1);
    EXPECT_TRUE(input::isKeyReleased(Key::Left));
    input::setKey(Key::Escape, true);
    EXPECT_TRUE(input::isButtonPressed("Cancel"));
    EXPECT_FALSE(input::isButtonPressed("Submit"));
    EXPECT_EQ(input::axis("Unknown"), 0);

    engine.frames(1);
    input::setKey(Key::Control, true);
    input::setKey(Key::V, true);
    input::setKey(Key::V, true); // repeats
    input::type("中");
    // Control, V, the repeated V and the text make four entries. Index 2 is the repeat, which
    // still knows that Control is down.
    ASSERT_EQ(input::typed().size(), 4u);
    EXPECT_TRUE(input::typed()[2].key == Key::V && input::typed()[2].control);
    EXPECT_EQ(input::typed()[3].text, "中");
    engine.frames(1);
    EXPECT_TRUE(input::typed().empty());
}

TEST_F(Input, TakesTheEventsOfAWindow)
{
    EXPECT_FALSE(input::hasMouse());
    SDL_Event event{};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_MIDDLE;
    event.button.state = SDL_PRESSED;
    event.button.x = 7;
    input::handle(event);
    // Buttons count from 0 here, yet the middle one is 2, the same number that SDL gives it.
    EXPECT_TRUE(input::hasMouse() && input::isMouseHeld(2));
    EXPECT_EQ(input::pointerPosition().x, 7);

    event = {};
    event.type = SDL_KEYDOWN;
    event.key.state = SDL_PRESSED;
    event.key.keysym.scancode = SDL_SCANCODE_Q; // where a French keyboard has its A
    event.key.keysym.sym = SDLK_a;
    input::handle(event);
    // The key follows the symbol and not the scancode, so the letter printed on the keyboard
    // counts.
    EXPECT_TRUE(input::isKeyHeld(Key::A));
    event.key.keysym.scancode = SDL_SCANCODE_AC_BACK;
    event.key.keysym.sym = SDLK_AC_BACK;
    input::handle(event);
    EXPECT_TRUE(input::isKeyPressed(Key::Escape));
    engine.frames(1);
    Engine::current().shutDown();
    EXPECT_FALSE(input::hasMouse() || input::isKeyHeld(Key::A)) << "the next engine begins anew";
}
