/*
 * Checks object pooling, the Helper lookups and placements and the UITools functions on small
 * scenes built by hand. Apart from the colour test, which needs no scene, the tests start a
 * TestEngine or TestScreen before they create an object. Where a call should log an error,
 * expectError announces the message just before that call.
 */
#include "engine/draw/sprite_renderer.h"
#include "engine/ui/toggle.h"
#include "engine/ui/ui_test.h"
#include "log_guard.h"
#include "ui/input/hit_testers.h"
#include "ui/widgets/helper.h"
#include "ui/widgets/object_pools.h"
#include "ui/widgets/ui_tools.h"

#include <gtest/gtest.h>

using TQ::UI::Helper;
using TQ::UI::ObjectPools;

TEST(ObjectPools, HandsCopiesOutInTheirOrder)
{
    TestEngine engine;
    SceneObject& home = SceneObject::create("home");
    SceneObject& icon = SceneObject::create("icon", &home);
    icon.setLocalPosition({5, 5, 5});
    int made = 0;
    ObjectPools pool(icon, [&](SceneObject&) { ++made; });
    EXPECT_FALSE(icon.activeSelf());

    // The icon sits at (5, 5, 5), but a copy starts at zero beside it under the same parent, and
    // is switched on although the icon is off.
    SceneObject &first = pool.Get(), &second = pool.Get();
    EXPECT_EQ(first.parent(), &home);
    EXPECT_EQ(first.localPosition(), Vector3());
    EXPECT_TRUE(first.activeSelf());
    pool.FreeAll();
    EXPECT_FALSE(first.activeSelf());
    EXPECT_EQ(&pool.Get(), &first);
    // Free objects wait in a queue. Only the first was out, so it now lines up behind the second,
    // and the next two calls return second, then first. The children of home follow that order
    // too.
    pool.FreeAll(); // the second one was not taken
    EXPECT_EQ(&pool.Get(), &second);
    EXPECT_EQ(&pool.Get(), &first);
    EXPECT_EQ(home.children(), std::vector({&icon, &second, &first}));
    EXPECT_EQ(made, 2);

    pool.Free(first);
    EXPECT_FALSE(first.isDestroyed());
    // The first Free put the object back. It is no longer in use at the second one, which logs an
    // error and destroys it, so the next Get has to make a third copy.
    expectError("ObjectPools not find in used!");
    pool.Free(first);
    EXPECT_TRUE(first.isDestroyed());
    SceneObject& third = pool.Get();
    EXPECT_EQ(made, 3) << "nobody gets the destroyed one";

    pool.Free(third);
    // At this point second is in use and third is free, and both are destroyed. The icon survives,
    // so the pool can still make a fourth copy.
    pool.Release();
    EXPECT_TRUE(second.isDestroyed() && third.isDestroyed());
    EXPECT_FALSE(icon.isDestroyed());
    pool.Get();
    EXPECT_EQ(made, 4);
}

TEST(UIHelper, WritesColours)
{
    EXPECT_EQ(Helper::GetColor({1, 1, 1, 1}), "FFFFFFFF");
    // Channels are cut off, not rounded: 0.5 * 255 = 127.5 gives 7F and 0.1 * 255 = 25.5 gives 19.
    EXPECT_EQ(Helper::GetColor({0.5f, 0, 0.1f, 1}), "7F0019FF");
}

TEST(UIHelper, FindsComponentsByTheirPlace)
{
    TestEngine engine;
    SceneObject& root = SceneObject::create("root");
    SceneObject& child = SceneObject::create("child", &root);
    // The flag asks for an error only when the path leads nowhere. Here the child exists and
    // merely lacks an Image, so null comes back silently.
    EXPECT_EQ(Helper::FindComnpnent<Image>(root, "child", true), nullptr) << "without an error";
    EXPECT_EQ(Helper::FindComnpnent<Image>(root, "other"), nullptr);
    auto& image = child.add<Image>();
    EXPECT_EQ(Helper::FindComnpnent<Image>(root, "child", true), &image);
    expectError("找不到组件Image path=other");
    Helper::FindComnpnent<Image>(root, "other", true);
}

TEST(UIHelper, GivesACanvasItsOwnHitTester)
{
    TestScreen screen;
    SceneObject& canvas = screen.canvas.object();
    auto& own = Helper::CheckHitTester(canvas);
    EXPECT_EQ(&Helper::CheckHitTester(canvas), &own);
    EXPECT_EQ(canvas.getAll<HitTester>().size(), 1u);
}

TEST(UIHelper, FillsTheNewParent)
{
    TestScreen screen;
    SceneObject& panel = screen.add("panel", {100, 100, 300, 200});
    SceneObject& page = screen.add("page", {7, 7, 7, 7});
    page.setLocalScale({3, 3, 3});
    Helper::SetParent(page, &panel);
    EXPECT_EQ(page.rect()->size(), Vector2(300, 200));
    // Equal corners also prove that the scale of 3 is gone, since the size alone would not show
    // it.
    EXPECT_EQ(page.rect()->worldCorners(), panel.rect()->worldCorners());
}

TEST(UIHelper, DrawsEffectsAboveTheirCanvas)
{
    TestScreen screen;
    screen.canvas.sortingOrder = 30;
    SceneObject& button = screen.add("button", {100, 100, 300, 200});
    button.setLayer(5);
    SceneObject& effect = SceneObject::create("glow");
    SceneObject::create("spark", &effect).add<SpriteRenderer>();
    Helper::CreateEffect(button, effect, &screen.canvas, 2);
    screen.engine.frames(2);
    SceneObject* spark = button.find("glow/spark");
    // The layer of the button reaches down to the grandchild, and the sorting order is that of the
    // canvas plus the offset: 30 + 2 = 32.
    EXPECT_EQ(spark->layer(), 5);
    EXPECT_EQ(spark->get<SpriteRenderer>()->sortingOrder, 32);
    EXPECT_EQ(spark->parent()->localPosition(), Vector3());
}

TEST(UITools, MakesAndDestroysObjects)
{
    TestEngine engine;
    SceneObject& parent = SceneObject::create("parent");
    parent.setLayer(5);
    parent.setPosition({1, 2, 3});
    auto& image = UITools::AddChild<Image>(&parent);
    EXPECT_EQ(image.object().name(), "Image");
    EXPECT_EQ(image.object().layer(), 5);
    EXPECT_EQ(image.object().localPosition(), Vector3());
    SceneObject* copy = UITools::AddChild(&parent, &image.object());
    EXPECT_EQ(copy->name(), "Image");
    EXPECT_EQ(UITools::AddChild(&parent, nullptr), nullptr);

    UITools::SetChildLayer(parent, 7);
    EXPECT_EQ(copy->layer(), 7);
    EXPECT_EQ(parent.layer(), 5);
    UITools::Destroy(copy);
    // Destroying the same object twice must do no harm. Given a component, Destroy removes only
    // that, so the object of the image stays behind as the one child.
    UITools::Destroy(copy);
    UITools::Destroy(&image);
    EXPECT_EQ(parent.childCount(), 1u);
    EXPECT_EQ(parent.child(0)->get<Image>(), nullptr);
}

TEST(UITools, KeepsARectangleOnTheScreen)
{
    TestScreen test({1500, 2668}); // two pixels a unit
    SceneObject& pad = test.add("pad", {300, 300, 100, 60});
    // The pad measures 200 x 120 pixels here, so its centre must keep 100 and 60 pixels from the
    // edges: (0, 0) becomes (100, 60) and (1500, 2668) becomes (1400, 2608). A point further
    // inside is left as it is.
    struct {
        Vector2 point, place;
    } cases[] = {{{0, 0}, {100, 60}}, {{700, 900}, {700, 900}}, {{1500, 2668}, {1400, 2608}}};
    pad.rect()->setPivot({0.5f, 0.5f});
    for (auto& [point, place] : cases) {
        UITools::FollowScreenPosition(test.canvas, pad, point);
        EXPECT_NEAR(distance(test.pixelOf(pad), place), 0, 0.1f) << point.x;
    }
}
