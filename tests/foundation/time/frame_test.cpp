/*
 * Drives frame timers and a message queue by calling Update by hand, with the clock set by the
 * tests. TimerFrame runs its actions and functions on Update, TimerMgrObj has separate updates and
 * late updates and counts frames, MsgDispatcher runs posted messages on the thread that updates
 * it, and TimeCheck measures spans. Many callbacks write to frameHeard, where run() ends each
 * frame with a bar, so order and frame can be read from one string.
 */
#include "engine/time/clock.h"
#include "foundation/time/dispatcher.h"
#include "foundation/time/frame_timer.h"
#include "foundation/time/time_check.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using XTools::TimerFrame;
using XTools::TimerMgrObj;

namespace {

std::string frameHeard;

std::string run(TimerFrame& frames, int count)
{
    frameHeard.clear();
    while (count--) {
        frames.Update();
        frameHeard += "|";
    }
    return frameHeard;
}

} // namespace

TEST(TimerFrame, RunsActionsOnceAndFunctionsWhileTheyWant)
{
    TimerFrame frames;
    frames.Add([] { frameHeard += "once "; });
    frames.Add([](std::string text) { frameHeard += text; }, "stored ");
    frames.Add([left = 3]() mutable {
        frameHeard += "f";
        // A returned true asks for another frame: left goes from 3 to 2, 1 and 0, which gives
        // three calls.
        return --left > 0;
    });
    frames.Add(std::function<bool()>());
    EXPECT_EQ(run(frames, 4), "once stored f|f|f||");
}

TEST(TimerFrame, SurvivesWhatCallbacksDo)
{
    expectError("ends");
    expectError("stays");
    TimerFrame frames;
    TimerFrame::FramePointer neighbour, failing, own;
    frames.Add([&] { neighbour->bCannel = true; });
    neighbour = frames.Add([] { return frameHeard += "never", true; });
    // Cancels itself and adds another action during the Update; the held value read afterwards
    // shows that the running closure stays alive.
    own = frames.Add([&, held = std::make_shared<int>(7)] {
        own->bCannel = true;
        frames.Add([] { frameHeard += "added "; });
        frameHeard += std::to_string(*held) + " ";
        return true;
    });
    frames.Add([]() -> bool {
        frameHeard += "a ";
        throw std::runtime_error("ends");
    });
    failing = frames.Add(
        [](int32_t) -> bool {
            frameHeard += "b ";
            throw std::runtime_error("stays");
        },
        1);
    // "a" ends with its exception, while "b", added with an argument, is called again. What was
    // added in frame one runs in frame two, ahead of "b".
    EXPECT_EQ(run(frames, 2), "7 a b |added b |");
    failing->bCannel = true;
    EXPECT_EQ(run(frames, 1), "|");
    TimerFrame::FramePointer later = frames.Add([] { return frameHeard += "later ", true; });
    failing->bCannel = neighbour->bCannel = true; // kept too long, they harm nobody
    EXPECT_EQ(run(frames, 2), "later |later |");
}

TEST(TimerFrame, MayBeUpdatedByACallback)
{
    TimerFrame frames;
    frames.Add([&] {
        frameHeard += "a";
        frames.Update();
        return true;
    });
    frames.Add([] { return frameHeard += "b", true; });
    // The inner Update runs "b", so the outer one does not run it again, and "a" is not entered
    // twice.
    EXPECT_EQ(run(frames, 2), "ab|ab|");
}

TEST(TimerMgrObj, CountsFrames)
{
    Clock::setRealTime(0);
    TimerMgrObj::CreateInstance();
    auto timer = TimerMgrObj::Instance();
    int32_t told = 0;
    expectError("no counter"); // which costs the frame nothing
    timer->OnUpdateFPS = [&](int32_t fps) {
        told = fps;
        throw std::runtime_error("no counter");
    };
    int32_t updates = 0;
    timer->AddUpdate([&] { return ++updates, true; });
    timer->AddUpdate([] { frameHeard += "update "; });
    timer->AddLateUpdate([] { frameHeard += "late "; });
    frameHeard.clear();
    for (int i = 1; i <= 60; ++i) {
        EXPECT_EQ(told, 0);
        // Dividing instead of adding up steps makes the sixtieth value exactly 1, the full second
        // after which the frames are reported.
        Clock::setRealTime(i / 60.0);
        timer->Update();
        timer->LateUpdate();
    }
    EXPECT_EQ(told, 60);
    EXPECT_EQ(updates, 60);
    EXPECT_EQ(TimerMgrObj::Fps, 60);
    EXPECT_EQ(TimerMgrObj::frameCount, 60);
    EXPECT_EQ(TimerMgrObj::realtimeSinceStartup(), 1);
    EXPECT_EQ(frameHeard, "update late ");
    TimerMgrObj::ReleaseInstance();
    Clock::reset();
}

TEST(MsgDispatcher, RunsWhatThreadsPostInTheirOrder)
{
    expectError("posted");
    frameHeard.clear();
    MsgDispatcher dispatcher;
    dispatcher.Update();
    dispatcher.Message([] { throw std::runtime_error("posted"); });
    dispatcher.Message(
        [&](std::string a, int32_t b) {
            frameHeard += a + std::to_string(b);
            // A message posted by a message waits for the next Update.
            dispatcher.Message([] { frameHeard += " next"; });
        },
        "x", 7);
    dispatcher.Update();
    EXPECT_EQ(frameHeard, "x7");
    dispatcher.Update();
    EXPECT_EQ(frameHeard, "x7 next");

    std::array<std::vector<int>, 2> order;
    {
        std::vector<std::jthread> threads;
        for (auto& own : order)
            threads.emplace_back([&] {
                for (int i = 0; i < 1000; ++i)
                    dispatcher.Message([&own](int value) { own.push_back(value); }, i);
            });
        // Updates while the threads still post. The messages run on this thread alone, so the
        // vectors need no lock.
        for (int i = 0; i < 100; ++i)
            dispatcher.Update();
    }
    // Takes what was posted after the last of the hundred updates; the threads are joined by now.
    dispatcher.Update();
    for (auto& own : order)
        EXPECT_TRUE(own.size() == 1000 && std::is_sorted(own.begin(), own.end()));
}

TEST(TimeCheck, ReadsTheTimeSinceItsStart)
{
    Clock::setRealTime(1);
    calendar::set({calendar::unixEpoch});
    TimeCheck check(true);
    Clock::setRealTime(3);
    EXPECT_NEAR(check.delayLast(), 2, 1e-3);
    Clock::setRealTime(6);
    // delayLast counts from its previous call, 6 - 3, while renew counts from the start, 6 - 1,
    // and begins anew for the 250 ms.
    EXPECT_NEAR(check.delayLast(), 3, 1e-3);
    EXPECT_NEAR(check.renew(), 5, 1e-3);
    Clock::setRealTime(6.25);
    EXPECT_NEAR(check.delayMS(), 250, 0.1);
    calendar::reset();
    Clock::reset();
}
