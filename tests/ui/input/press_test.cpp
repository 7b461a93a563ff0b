/*
 * Drives press-related components of the interface with simulated input and checks what they
 * report and show. In each test a component is put on an object of an InputScreen, input is fed
 * in, and frames with chosen lengths let the component react before the outcome is compared.
 * Callbacks write to local strings or counters, which are reset between stages so that each
 * expectation covers one stretch only. Durations come from frame count times frame length, except
 * where the real-time clock is set by hand.
 */
#include "engine/draw/material.h"
#include "engine/time/clock.h"
#include "ui/input/button_delay.h"
#include "ui/input/button_press_effect.h"
#include "ui/input/input_screen.h"
#include "ui/input/long_press.h"
#include "ui/input/select_input_event.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

TEST(LongPressEvent, IsNoClick)
{
    // A press ends in one of three ways. If short and lifted on the button, it is a click; if
    // long, it tells down, again and up, even when lifted elsewhere; if short and lifted
    // elsewhere, it tells nothing.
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
    auto& press = test.addImage("button", {0, 0, 100, 100}).object().add<LongPressEvent>();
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
        // (500, 500) lies outside the button, which ends at 100 in both directions.
        test.lift(leaves ? Vector2(500, 500) : Vector2(50, 50));
        // 0.8 seconds pass before the comparison, so news that comes late is still noted and the
        // next press stands apart from this one.
        test.engine.frames(8, 0.1);
        EXPECT_EQ(told, expected) << what;
    }

    told.clear();
    // Switches the component off from within its own callback. The listener that notes "down" was
    // added earlier and is still heard, but neither "again" nor "up" may follow, not even once the
    // component is enabled again with the press still held.
    auto listener = press.onLongPressDown.add([&] { press.setEnabled(false); });
    test.press({50, 50});
    test.engine.frames(10, 0.1);
    listener->end();
    press.setEnabled(true);
    test.engine.frames(10, 0.1);
    EXPECT_EQ(told, "down ");
}

TEST(LongPressEvent, IsOverWithTheMouseButtonEvenIfNoClickCameOfIt)
{
    InputScreen test;
    auto& press = test.addImage("button", {0, 0, 100, 100}).object().add<LongPressEvent>();
    test.addEar("neighbour", {100, 0, 100, 100}, {EventKind::PointerClick});
    int clicks = 0;
    press.onClick.add([&] { ++clicks; });
    test.click({101, 50});
    input::moveMouse({99, 50});
    // The first round holds for 10 * 0.1 = 1 second, the second for 0.1 seconds. If the first
    // press weren't over when its button goes up, the short one after it could not count as a
    // click.
    for (int frames : {10, 1}) { // too close to the last click, and a second later
        input::setMouseButton(0, true);
        test.engine.frames(frames, 0.1);
        input::setMouseButton(0, false);
        test.engine.frames(10, 0.1);
    }
    EXPECT_EQ(clicks, 1);
}

TEST(DowningUpdate, RepeatsInRealTime)
{
    InputScreen test;
    auto& held = test.addImage("button", {0, 0, 100, 100}).object().add<DowningUpdate>();
    int calls = 0;
    held.OnAction = [&] { ++calls; };
    test.engine.frames(1);
    Clock::setRealTime(100);
    // Each step moves the real clock by 0.05 seconds but the frame by only 0.001. Twenty steps are
    // a second of real time and 0.02 seconds of frame time, so calls that come at this pace can't
    // stem from the frame time.
    auto hold = [&](int steps) {
        calls = 0;
        for (int i = 0; i < steps; ++i) {
            Clock::setRealTime(Clock::realTime() + 0.05);
            test.engine.frames(1, 0.001);
        }
        return calls;
    };
    test.press({50, 50});
    // 9 * 0.05 = 0.45 seconds are too short for a first call. The 11 steps after it complete the
    // second and bring 4 to 6 calls.
    EXPECT_EQ(hold(9), 0);
    EXPECT_NEAR(hold(11), 5, 1);
    test.lift({50, 50});
    EXPECT_EQ(hold(20), 0);
    test.press({50, 50});
    // The lift happens while the component is disabled, so being disabled has to end the hold by
    // itself. Otherwise the calls would go on once it is enabled again.
    held.setEnabled(false);
    test.lift({50, 50});
    held.setEnabled(true);
    EXPECT_EQ(hold(20), 0);
}

TEST(ButtonPressEffect, ShrinksWhatIsSeenAndNotWhatIsHit)
{
    InputScreen test;
    auto& button = test.add("button", {300, 300, 100, 100});
    // With the pivot in the middle and the position at 350, the button still covers 300 to 400 but
    // shrinks towards its centre. At a scale of 0.8 it would cover 310 to 390, which leaves out
    // the point at 395 used below.
    button.rect()->setPivot({0.5f, 0.5f});
    button.rect()->setAnchoredPosition({350, 350});
    auto& image = test.addImage("image", {0, 0, 100, 100}, &button);
    // Leaves the button itself to be hit, not the image on it.
    image.setHitTarget(false);
    auto& shown = test.add("shown", {0, 0, 1, 1}, &button);
    shown.setActive(false);
    auto& effect = button.add<ButtonPressEffect>();
    effect.useShow = true;
    effect.obj_show = &shown;
    effect.stateSelect = &button.add<StateRoot>();
    effect.stateSelect->States.resize(3);
    // Starts in the last state, so that a return to it after the lift differs from a fall back to
    // state 0.
    effect.stateSelect->CurrentState(2);
    int selected = 0, deselected = 0;
    effect.onPointerSelect.add([&] { ++selected; });
    effect.onPointerDeselect.add([&] { ++deselected; });
    test.engine.frames(1);

    for (Vector2 point : {Vector2(350, 350), Vector2(395, 350)}) {
        test.press(point);
        EXPECT_EQ(button.localScale(), Vector3(0.8f, 0.8f, 0.8f));
        EXPECT_TRUE(shown.activeSelf());
        EXPECT_EQ(effect.stateSelect->CurrentState(), 1);
        test.press({395, 350}, 1); // would miss the button if its box had shrunk
        EXPECT_EQ(selected, 2);
        test.lift({395, 350}, 1);
        test.lift(point);
        // Both presses were counted as selected, so two deselections must have come as well. The
        // exchange sets the counters to zero for the next point.
        EXPECT_EQ(std::exchange(selected, 0), std::exchange(deselected, 0));
        EXPECT_EQ(button.localScale(), Vector3(1, 1, 1));
        EXPECT_FALSE(shown.activeSelf());
        EXPECT_EQ(effect.stateSelect->CurrentState(), 2);
    }
    test.press({350, 350});
    // The press is still held here. The scale must be back at once, as no frame runs before it is
    // checked.
    button.setActive(false);
    EXPECT_EQ(button.localScale(), Vector3(1, 1, 1));
    test.lift({350, 350});
    button.setActive(true);

    Material grey(Shader::find("UI/Default Grey"));
    // Without the shader the button would not be grey, and the checks below would mean nothing.
    ASSERT_TRUE(grey.shader());
    button.get<Graphic>()->setMaterial(&grey); // an empty one, which it got with the first press
    test.engine.frames(1);
    selected = 0;
    test.press({350, 350});
    EXPECT_EQ(selected, 0);
    effect.isDisableByGrey = false;
    test.press({350, 350}, 1);
    EXPECT_EQ(selected, 1);
}

TEST(ButtonDelay, CountsDownOnTheButton)
{
    InputScreen test;
    auto& button = test.add<Button>("button", {0, 0, 100, 100});
    auto& text = test.addText("确定", {0, 0, 100, 100}, &button.object());
    auto& delay = button.object().add<ButtonDelay>();
    delay.button = &button;
    delay.buttonText = &text;
    delay.sr = &button.object().add<StateRoot>();
    delay.sr->States.resize(2);
    int clicks = 0;
    button.onClick.add([&] { ++clicks; });
    test.engine.frames(1);
    // Samples the label and the state, then lets 2 * 0.25 = 0.5 seconds pass, so four samples lie
    // at 0, 0.5, 1 and 1.5 seconds.
    auto texts = [&](int frames) {
        std::string all;
        for (int i = 0; i < frames; ++i) {
            all += text.text() + std::to_string(delay.sr->CurrentState()) + " ";
            test.engine.frames(2, 0.25);
        }
        return all;
    };
    // The delays lie between two frames, so that rounding doesn't matter.
    delay.SetDelayToInvoke(1.3f);
    // The time left is 1.3, 0.8 and 0.3 seconds, shown rounded to the nearest second as 1, 1 and
    // 0. At 1.5 seconds the delay is over, the label has its own text again and the button has
    // been clicked.
    EXPECT_EQ(texts(4), "1秒0 1秒0 0秒0 确定0 ");
    EXPECT_EQ(clicks, 1);
    delay.SetDelayToInvoke(9);
    // Takes the place of the delay begun just before: the label counts from 1.3 and not from 9.
    // This kind shows state 1 while it runs.
    delay.SetDelayToDisabled(1.3f);
    EXPECT_EQ(texts(4), "1秒1 1秒1 0秒1 确定0 ");
    delay.SetDelayToDisabled(9);
    // Ends the delay early, which has to restore both the label and the state.
    button.object().setActive(false);
    EXPECT_EQ(texts(1), "确定0 ");
    delay.buttonText = nullptr;
    button.object().setActive(true);
    // A delay of zero clicks before the call returns, and it works without a label.
    delay.SetDelayToInvoke(0);
    EXPECT_EQ(clicks, 2);
}

TEST(SelectInputEvent, LiftsTheFieldAboveTheKeyboard)
{
    InputScreen test;
    auto& field = test.addImage("field", {0, 0, 100, 100}).object();
    auto& event = field.add<SelectInputEvent>();
    event.stateRoot = &field.add<StateRoot>();
    auto& root = *event.stateRoot;
    root.States.resize(2);
    auto& lifted = test.add("lifted", {0, 0, 10, 10});
    lifted.setLocalPosition({});
    // Two entries of state data, one for each state of the root.
    root.elements = {{"Pos", &lifted, "", std::vector<State::ElementStateData>(2)}};
    // Sets how high the keyboard reaches, lets one frame react to it and returns how far the
    // object was lifted.
    auto height = [&](float keyboard) {
        input::setKeyboardArea({0, 0, 750, keyboard});
        test.engine.frames(1);
        return lifted.localPosition().y;
    };
    // The second round shows that a selection works again after the field was left.
    for (int i = 0; i < 2; ++i) {
        test.events.select(&field);
        EXPECT_EQ(height(0), 0);
        EXPECT_EQ(height(400), 400);
        EXPECT_EQ(height(300), 300);
        test.events.select(nullptr);
        EXPECT_EQ(height(300), 0) << "though the keyboard is still leaving";
    }
    // The area is set by a free function and not on the InputScreen, so it is cleared by hand for
    // the tests that follow.
    input::setKeyboardArea({});
}
