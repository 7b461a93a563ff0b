/*
 * Checks the components that fit the interface to the device: notch detection, the notice of a new
 * screen size, pictures and rectangles that follow the screen or a parent, and the resolution
 * chosen on Android. The tests write cutouts, orientation, platform and screen size into the
 * simulated device, run a few frames and read the resulting states or sizes. The notch answer is
 * kept in a static value, so it has to be set back to -1 whenever the cutouts change, or the old
 * answer stays.
 */
#include "engine/draw/screen.h"
#include "engine/platform/device.h"
#include "engine/ui/ui_test.h"
#include "game/test_content.h"
#include "ui/panels/ui_system.h"
#include "ui/widgets/android_resolution.h"
#include "ui/widgets/i_phone_x.h"
#include "ui/widgets/lh_screen.h"
#include "ui/widgets/screen_adapters.h"
#include "ui/widgets/screen_event.h"

#include <gtest/gtest.h>

using namespace TQ::UI;

/// Counts the notices.
struct ResizeCounter : Component {
    // Counts calls of OnScreenResize, which is listed in the reflection macro below so that it can
    // be called by name.
    int count = 0;
    void OnScreenResize() { ++count; }
    REFLECT_DERIVED(ResizeCounter, Component, OnScreenResize)
};

TEST(iPhoneX, TellsNotchesFromHoles)
{
    TestEngine engine;
    // One cutout 100 wide is a hole and one 300 wide a notch. Two of 50 with a gap of 40 count as
    // a notch together, though either alone is narrower than the hole.
    struct {
        std::vector<Rect> cutouts;
        bool notch;
    } cases[] = {
        {{}, false},
        {{{0, 0, 100, 80}}, false},
        {{{0, 0, 300, 80}}, true},
        {{{0, 0, 50, 50}, {90, 0, 50, 50}}, true},
    };
    for (auto& [cutouts, notch] : cases) {
        device::settings().cutouts = cutouts;
        // -1 stands for "not looked yet" and forces a fresh look at the cutouts.
        iPhoneX::isPhoneXValue = -1;
        EXPECT_EQ(iPhoneX::isPhoneX(), notch) << iPhoneX::DebugInfo();
    }
    // The cutouts are gone, but without a reset the answer found before is returned.
    device::settings().cutouts.clear();
    EXPECT_TRUE(iPhoneX::isPhoneX()) << "looked once";
    // The value is static and would otherwise carry over into the next test.
    iPhoneX::isPhoneXValue = -1;
}

TEST(LHScreen, FollowsTheSideOfTheNotch)
{
    TestContent engine;
    device::settings().cutouts = {{0, 0, 300, 80}};
    device::settings().orientation = device::Orientation::LandscapeLeft;
    iPhoneX::isPhoneXValue = -1;
    auto add = [](auto& screen) -> StateRoot& {
        // The side component goes through the states 0, 1 and 2, so three must exist before it is
        // switched on.
        screen.States.resize(3);
        return screen;
    };
    auto& object = SceneObject::create("root");
    // Both components are added while the object is inactive, so that their states are in place
    // when they are enabled.
    object.setActive(false);
    StateRoot &side = add(object.add<iPhoneXLR>()), &notch = add(object.add<iPhoneXSR>());
    object.setActive(true);
    auto frame = [&] {
        engine.frames(1);
        return std::pair(side.CurrentState(), notch.CurrentState());
    };
    // Activation alone does not change the state; the next frame does.
    EXPECT_EQ(side.CurrentState(), 0);
    // The first number tells the side, 1 for LandscapeLeft and 2 for LandscapeRight. The second
    // only tells that there is a notch and stays 1 when the device is turned.
    EXPECT_EQ(frame(), std::pair(1, 1));
    device::settings().orientation = device::Orientation::LandscapeRight;
    EXPECT_EQ(frame(), std::pair(2, 1));
    object.setActive(false);
    device::settings().orientation = device::Orientation::LandscapeLeft;
    EXPECT_EQ(frame(), std::pair(2, 1)) << "disabled";
    device::settings().cutouts.clear();
    // Makes the components see the missing notch, which puts both back to 0 whatever the
    // orientation.
    iPhoneX::isPhoneXValue = -1;
    object.setActive(true);
    EXPECT_EQ(frame(), std::pair(0, 0));
}

TEST(ScreenEvent, TellsEachChangeOnce)
{
    TestScreen test;
    test.canvas.object().add<CanvasScaler>();
    test.canvas.object().add<ScreenEvent>();
    auto& holder = test.add("holder", {0, 0, 80, 200});
    auto& counter = holder.add<ResizeCounter>();
    Texture texture;
    texture.resize(100, 50);
    Sprite sprite(texture);
    auto& image = test.addImage("back", {0, 0, 10, 10}, &holder);
    image.setSprite(&sprite);
    image.object().add<AutoScaling>();
    // Without a change of size no notice is sent, however many frames pass. The image still gets
    // its first size: at a ratio of 2:1, a parent 200 high needs a width of 400.
    test.engine.frames(3);
    EXPECT_EQ(counter.count, 0);
    EXPECT_EQ(image.rect().size(), Vector2(400, 200)) << "covers its parent";

    // Stretches the holder over the canvas, so that its size now follows the screen.
    holder.rect()->setAnchors({0, 0}, {1, 1});
    holder.rect()->setSizeDelta({});
    // The notice must reach inactive objects too, or a hidden panel would open with its old size.
    // Three frames after one change still give a count of 1.
    holder.setActive(false);
    screen::setSize({1334, 1334});
    test.engine.frames(3);
    EXPECT_EQ(counter.count, 1);
    EXPECT_EQ(image.rect().size(), Vector2(2668, 1334)) << "the new size of its parent";
}

TEST(ScreenEvent, ReachesEveryCanvasOfTheInterface)
{
    TestScreen test;
    auto tree = SceneObject::createAsleep("UIRoot");
    auto& system = tree->add<UISystem>();
    std::vector<ResizeCounter*> panels;
    for (auto name : {"Root", "Top"}) {
        auto& canvas = SceneObject::create(name, tree.get());
        canvas.add<Canvas>();
        auto& panel = SceneObject::create("Panel", &canvas);
        panels.push_back(&panel.add<ResizeCounter>());
        // The second pass overwrites the first, so Waiting ends up with the panel under "Top".
        system.Waiting.root = system.Waiting.show = &panel;
    }
    // Woken only when both canvases and Waiting are in place.
    SceneObject::wake(std::move(tree));
    test.engine.frames(2);
    screen::setSize({1334, 1334});
    test.engine.frames(2);
    for (auto panel : panels)
        EXPECT_EQ(panel->count, 1) << panel->object().parent()->name();
}

TEST(AutoScaling, CoversItsParent)
{
    TestScreen test;
    Texture texture;
    texture.resize(100, 50);
    Sprite sprite(texture);
    // The sizes follow from the largest of three scales: width to width, height to height, and 1.
    // A parent of 300 x 100 gives 3, 2 and 1, hence 300 x 150. For 50 x 20 both ratios are below
    // 1, so the picture keeps its own 100 x 50.
    struct {
        Vector2 parent, size;
    } cases[] = {{{300, 100}, {300, 150}}, {{80, 200}, {400, 200}}, {{50, 20}, {100, 50}}};
    for (auto& [parent, size] : cases) {
        auto& holder = test.add("holder", {0, 0, parent.x, parent.y});
        auto& image = test.addImage("back", {0, 0, 10, 10}, &holder);
        image.setSprite(&sprite);
        image.object().add<AutoScaling>().OnScreenResize();
        EXPECT_EQ(image.rect().size(), size);
    }
}

TEST(ScreenAdapters, KeepTheirSizes)
{
    TestScreen test({1000, 1000}); // 1334 x 1334 units
    Texture texture;
    texture.resize(64, 32);
    Sprite sprite(texture);
    auto& image = test.addImage("full", {0, 0, 10, 10});
    image.setSprite(&sprite);
    image.object().add<ScreenFull>().image = &image;
    // Has no texture and therefore no proportions to keep: it becomes exactly as large as the
    // screen, while the 2:1 sprite above grows to 2668 x 1334.
    auto& raw = test.add<RawImage>("raw", {0, 0, 10, 10});
    raw.object().add<ScreenFull>().image = &raw;

    auto& fixed = test.add("fixed", {0, 0, 10, 10});
    fixed.add<ScreenAdaptive>();
    auto& follower = test.add("follower", {100, 100, 10, 10});
    Vector2 place = follower.rect()->anchoredPosition();
    auto& anchor = follower.add<uAnchor>();
    anchor.rect = &fixed;
    anchor.sizeOffset = {6, 50};
    anchor.posOffset = {7, 8};
    // Only the width is taken over, 1334 + 6 = 1340, and only the vertical offset of 8 applies;
    // the 50 and the 7 have no effect.
    anchor.sizeType = uAnchor::SizeType::Width;
    anchor.offsetType = uAnchor::OffsetType::Y;
    test.engine.frames(3);
    EXPECT_EQ(image.rect().size(), Vector2(2668, 1334));
    EXPECT_EQ(raw.rect().size(), Vector2(1334, 1334));
    EXPECT_EQ(fixed.rect()->size(), Vector2(1334, 750));
    EXPECT_EQ(follower.rect()->size(), Vector2(1340, 10));
    // Three frames have passed, so an offset added in each of them would show as 24.
    EXPECT_EQ(follower.rect()->anchoredPosition(), place + Vector2(0, 8)) << "moved once";
    // A target without a rectangle is passed over, and the last size stays.
    anchor.rect = &SceneObject::create("without a rectangle");
    test.engine.frames(1);
    EXPECT_EQ(follower.rect()->size(), Vector2(1340, 10));
}

TEST(AndroidResolution, KeepsTheProportions)
{
    TestEngine engine;
    // The scale is the larger of 1136 / width and 640 / height, with fractions cut off: 2340 x
    // 1080 gives 640 / 1080 and so 1386 x 640. The upright 1080 x 1920 is scaled by 1136 / 1080 to
    // 1136 x 2019. A result of 1 x 1 means that the size was not touched.
    struct {
        int32_t width, height;
        Vector2 set;
    } cases[] = {
        {2340, 1080, {1386, 640}}, {1920, 1080, {1137, 640}},  {1136, 640, {1, 1}},
        {960, 540, {1, 1}},        {1080, 1920, {1136, 2019}},
    };
    for (auto& [width, height, set] : cases) {
        screen::setSize({1, 1});
        AndroidResolution::ImplSetWindows(width, height);
        EXPECT_EQ(screen::size(), set) << width;
    }
    screen::setSize({1, 1});
    device::settings().displaySize = Vector2(2340, 1080);
    AndroidResolution::SetWindows();
    EXPECT_EQ(screen::size(), Vector2(1, 1)) << "a desktop";
    // SetWindows acts on this platform only, and takes the size of the display as its input.
    device::settings().platform = device::Platform::Android;
    AndroidResolution::SetWindows();
    EXPECT_EQ(screen::size(), Vector2(1386, 640));
}
