/*
 * Plays a pointer against an immediate-mode GUI, where the controls are called again on every pass
 * and report their state by return value. Tool hands each pass to a function that the test
 * supplies, and point() moves the mouse, runs a frame and then makes a pass. GUI places count from
 * the top while the mouse and pictures count from the bottom, so y is turned over between them.
 */
#include "engine/draw/gui.h"

#include "engine/draw/screen.h"
#include "engine/draw/window.h"
#include "engine/files/files.h"
#include "engine/platform/input.h"
#include "engine/scene/object.h"
#include "engine/text/text.h"
#include "engine/ui/font.h"
#include "test_engine.h"

#include <gtest/gtest.h>

namespace {

struct Tool : Component, gui::User {
    // Must be set before the first pass, because calling an empty std::function throws.
    std::function<void()> calls;
    void onGui() override { calls(); }
    REFLECT_DERIVED(Tool, Component)
};

/// Puts the pointer down or up at a place that counts from the top, and passes.
void point(float x, float y, bool down)
{
    input::moveMouse({x, screen::size().y - y});
    input::setMouseButton(0, down);
    Engine::current().frame(1.0 / 30);
    gui::pass();
}

} // namespace

TEST(Gui, ButtonsTakeWhatBeginsAndEndsOnThem)
{
    TestEngine engine;
    auto& tool = SceneObject::create("tool").add<Tool>();
    int presses = 0;
    tool.calls = [&] { presses += gui::button({100, 40, 50, 20}, "Go"); };
    const struct {
        float x, y, endX, endY;
        // The button covers x from 100 to 150, so the cases are inside to inside, inside to
        // outside and outside to inside. Only the first is a press.
        int presses;
    } cases[] = {{110, 50, 140, 45, 1}, {110, 50, 10, 50, 0}, {10, 50, 110, 50, 0}};
    for (auto& one : cases) {
        presses = 0;
        point(one.x, one.y, true);
        EXPECT_EQ(presses, 0);
        point(one.endX, one.endY, false);
        // A second pass with the button still up must not count the press again.
        point(one.endX, one.endY, false);
        EXPECT_EQ(presses, one.presses) << one.x << " to " << one.endX;
    }
    // A call that throws would betray a pass that reaches a disabled tool.
    tool.calls = [] { throw std::runtime_error("odd"); };
    tool.setEnabled(false);
    gui::pass();
}

TEST(DrawGui, ShowsButtonsAndScrollsThroughLabels)
{
    TestEngine engine;
    screen::setSize({300, 200});
    Window window;
    auto font = Font::load(*files::read("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"));
    auto& tool = SceneObject::create("tool").add<Tool>();
    Vector2 position;
    tool.calls = [&] {
        gui::button({200, 10, 80, 30}, "清除全部");
        // Far too small for its text, which has to be cut at the edge; the pixels below it are
        // compared with the background later.
        gui::button({230, 50, 20, 12}, "清除全部");
        gui::setColor({1, 1, 0});
        // The caller keeps the position: it goes in and comes back changed on each pass.
        position = gui::beginScroll({0, 0, 180, 100}, position);
        for (int i = 0; i < 20; ++i)
            gui::label(filled("line {0} 文字", i), 170);
        gui::endScroll();
    };
    engine.frames(2);
    EXPECT_EQ(position.y, 0);
    input::moveMouse({50, 150});
    input::scrollMouse({0, -3});
    engine.frames(1);
    // Three steps of the wheel make 30 pixels. Dragging from 90 up to 50 then adds 40, which gives
    // 70.
    EXPECT_EQ(position.y, 30);
    point(50, 90, true);
    point(50, 50, true);
    EXPECT_EQ(position.y, 70);
    point(50, -9000, true);
    EXPECT_GT(position.y, 100) << "the end of the list";
    EXPECT_LT(position.y, 1000);
    point(50, 90, false);

    Pixels picture = window.picture();
    if (const char* folder = std::getenv("PICTURES"))
        files::write(folder + std::string("/gui.png"), encodePng(picture));
    EXPECT_EQ(picture.at(205, 200 - 15), Color32(69, 69, 69)) << "the button";
    for (int x = 230; x < 250; ++x)
        for (int y = 62; y < 70; ++y)
            EXPECT_EQ(picture.at(x, 199 - y), picture.at(190, 1)) << "letters below their button";
    auto isYellow = [&](int fromY, int toY) { // counted from the top
        // Smoothed edges of yellow letters keep red equal to green with no blue, so dark shades
        // count too, down to 100.
        for (int y = fromY; y < toY; ++y)
            for (int x = 0; x < 180; ++x)
                if (Color32 c = picture.at(x, 199 - y); c.r > 100 && c.g == c.r && c.b == 0)
                    return true;
        return false;
    };
    EXPECT_TRUE(isYellow(0, 100));
    EXPECT_FALSE(isYellow(100, 200)) << "outside of the scrolling area";
    screen::setSize({540, 960});
}
