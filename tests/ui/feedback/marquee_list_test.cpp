/*
 * Steps a MarqueeList by hand and reads the place of its one text object. Queued texts take turns
 * on that object, and the list hides itself when none is left. Init must run after the text and
 * startX are set.
 */
#include "test_engine.h"
#include "ui/feedback/marquee_list.h"

#include "engine/text/text.h"

#include <gtest/gtest.h>

using TQ::UI::MarqueeList;

namespace {

struct FixedText : Text {
    // A fixed width keeps the positions independent of fonts. The text runs on to -100, 10 further
    // than its width.
    float preferredWidth() override { return 90; }
    REFLECT_DERIVED(FixedText, Text)
};

/// A band from 0 to 200 over which texts of a width of 100 run within three seconds.
struct Marquee : testing::Test {
    Marquee()
    {
        auto& text = SceneObject::create("Text", &list.object());
        text.addRect().setAnchoredPosition({0, 7});
        list.text = &text.add<FixedText>();
        list.startX = 200;
        list.Init();
    }
    std::string shown() const
    {
        if (!list.object().activeSelf())
            return "hidden";
        Vector2 place = list.text->rect().anchoredPosition();
        return filled("{0} at {1:F0},{2:F0}", list.text->text(), place.x, place.y);
    }

    TestEngine client;
    MarqueeList& list = SceneObject::create("List").add<MarqueeList>();
};

} // namespace

TEST_F(Marquee, TextsFollowEachOther)
{
    EXPECT_EQ(shown(), "hidden");
    list.AddText("a");
    list.AddText("b");
    EXPECT_EQ(shown(), "a at 200,7");
    // A text covers 300 units in 3 seconds, so 10 frames of 0.1 move it from 200 to 100.
    struct {
        int frames;
        const char* shown;
    } steps[] = {{10, "a at 100,7"},
                 {20, "a at -100,7"},
                 {1, "b at 200,7"},
                 {30, "b at -100,7"},
                 {1, "hidden"}};
    for (auto& [frames, expected] : steps) {
        client.frames(frames, 0.1);
        EXPECT_EQ(shown(), expected);
    }
}

TEST_F(Marquee, GoesOnAfterItWasSwitchedOff)
{
    list.AddText("a");
    list.AddText("b");
    list.object().setActive(false);
    EXPECT_EQ(shown(), "hidden");
    // Switching off drops the running "a", but "b" stays queued: the new text runs first and "b"
    // follows it.
    list.AddText("c");
    EXPECT_EQ(shown(), "c at 200,7");
    client.frames(31, 0.1);
    EXPECT_EQ(shown(), "b at 200,7");
}
