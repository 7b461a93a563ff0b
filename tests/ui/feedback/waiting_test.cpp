/*
 * Runs one Waiting object through a list of steps in which each builds on the count left by the
 * one before, so their order matters. The root blocks input at once, and the spinner joins only
 * after a delay. Notices can lift the block without changing the count.
 */
#include "log_guard.h"
#include "ui/feedback/waiting.h"
#include "ui/test_app.h"

#include <gtest/gtest.h>

TEST(Waiting, BlocksAtOnceAndSpinsOnceItTakesLong)
{
    // Logged by the one Hide that has no matching Show.
    expectError("Waiting count:-1");
    TestApp client;
    TQ::UI::Waiting waiting;
    waiting.root = &SceneObject::create("Waiting");
    waiting.show = &SceneObject::create("Spinner", waiting.root.get());
    waiting.Init();
    auto shown = [&] {
        return std::string(waiting.root->activeSelf() ? "blocked" : "free") +
               (waiting.show->activeSelf() ? ", spinning" : "");
    };
    EXPECT_EQ(shown(), "free");

    enum { Show, Hide, Wait, Lift, Lower };
    struct {
        const char* what;
        int step;
        int frames;
        const char* shown;
    } steps[] = {
        {"a short wait", Show, 0, "blocked"},
        {"goes on", Wait, 2, "blocked"},
        {"ends", Hide, 0, "free"},
        {"and leaves no timer", Wait, 10, "free"},
        {"a long wait", Show, 4, "blocked"},
        {"joined by another", Show, 2, "blocked, spinning"},
        {"which ends", Hide, 0, "blocked, spinning"},
        {"as the first does", Hide, 0, "free"},
        {"one hide too many", Hide, 0, "free"},
        {"takes the next show", Show, 10, "free"},
        {"but not the one after", Show, 0, "blocked"},
        {"a notice lifts it", Lift, 0, "free"},
        {"for whoever waits", Show, 0, "free"},
        {"until it is answered", Lower, 0, "blocked"},
        {"a second notice", Lift, 0, "free"},
        {"outlives", Hide, 0, "free"},
        {"all waits", Hide, 0, "free"},
        {"and blocks nothing then", Lower, 0, "free"},
    };
    for (auto& [what, step, frames, expected] : steps) {
        if (step == Show)
            waiting.Show();
        if (step == Hide)
            waiting.Hide();
        if (step == Lift)
            waiting.Lift();
        if (step == Lower)
            waiting.Lower();
        client.frames(frames, 0.1);
        EXPECT_EQ(shown(), expected) << what;
    }
}
