/*
 * Checks a system that keeps a title on the screen over an actor of the scene, and a bar whose
 * second image trails the first. The title tests wire a camera, a canvas and the system by hand,
 * bind an actor to a title, change the actor, step a frame and look at the result. The bar test
 * moves time in quarter steps, so that places along the way can be compared with plain fractions.
 */
#include "battle/models/title_base.h"
#include "battle/models/title_parts.h"
#include "engine/draw/screen.h"
#include "engine/ui/ui_test.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace TQ;

namespace {

/// A battle seen by a camera whose view is 8 units high, below the titles.
struct Titles {
    TestScreen test;
    Camera& eye = SceneObject::create("eye").add<Camera>();
    SceneObject& root = SceneObject::create("titles");
    Canvas& canvas = root.add<Canvas>();
    Title2DSystem& system = root.add<Title2DSystem>();
    SceneObject& actor = SceneObject::create("actor");
    SceneObject& title = SceneObject::create("title");

    // The camera stands at z = -10, so the depth of an actor before it is its z plus 10.
    Titles()
    {
        eye.orthographicSize = 4;
        eye.transform().setPosition({0, 0, -10});
        system.mainCamera = &eye;
        system.canvas = &canvas;
    }
    Vector2 place()
    {
        test.engine.frames(1);
        return title.rect()->anchoredPosition();
    }
};

} // namespace

TEST(Title2DSystem, HidesWhatTheCameraCannotSee)
{
    Titles titles;
    titles.system.Bind(titles.actor, titles.title, {0, 1, 0});
    const Vector2 hidden{-10000, -10000};
    // Bound 1 above the actor, the title lies on the camera's axis when y is -1, so depth alone
    // decides: 99.9 shows and 100 does not, 0.1 shows and 0 does not. An inactive actor hides its
    // title even at a depth that shows.
    struct {
        Vector3 at;
        bool active;
        bool isSeen;
    } cases[] = {
        {{0, -1, 0}, true, true},     {{0, -1, 0}, false, false},  {{0, -1, 89.9f}, true, true},
        {{0, -1, 90}, true, false},   {{0, -1, -10}, true, false}, {{0, -1, -20}, true, false},
        {{0, -1, -9.9f}, true, true},
    };
    for (auto& [at, active, isSeen] : cases) {
        titles.actor.setPosition(at);
        titles.actor.setActive(active);
        Vector2 middle = screen::size() / 2 / titles.canvas.scaleFactor();
        EXPECT_LT(distance(titles.place(), isSeen ? middle : hidden), 0.01f) << at.z << active;
    }
}

TEST(Title2DSystem, ForgetsWhatIsGoneAndRests)
{
    Titles titles;
    EXPECT_FALSE(titles.system.isEnabled());
    titles.system.Bind(titles.actor, titles.title, {});
    expectError("repate!");
    // The same actor may not be bound twice: this call must log the error announced above.
    titles.system.Bind(titles.actor, SceneObject::create("second"), {});
    EXPECT_TRUE(titles.system.isEnabled());
    titles.actor.destroy();
    titles.test.engine.frames(1);
    EXPECT_FALSE(titles.system.isEnabled());
    auto& other = SceneObject::create("other");
    titles.system.Bind(other, titles.title, {});
    EXPECT_TRUE(titles.system.Remove(other));
    EXPECT_FALSE(titles.system.Remove(other));
}

TEST(ProgressBar, TheBackFollowsInItsTime)
{
    TestScreen test;
    auto& front = test.addImage("front", {0, 0, 100, 10});
    auto& back = test.addImage("back", {0, 0, 100, 10});
    auto& bar = SceneObject::create("bar").add<ProgressBar>();
    bar.first = &front;
    bar.second = &back;
    bar.time = 1;
    bar.setValue(1);
    test.engine.frames(2, 0.25);
    EXPECT_FALSE(bar.isEnabled()) << "it is there already";
    // The front jumps without a frame, while the back needs the whole time: after 0.5 of 1 it is
    // halfway from 1 to 0.5, at 0.75.
    bar.setValue(0.5f);
    EXPECT_EQ(front.fillAmount(), 0.5f);
    test.engine.frames(2, 0.25);
    EXPECT_FLOAT_EQ(back.fillAmount(), 0.75f);
    bar.setValue(0.25f); // a second hit
    // The new value starts a full run from 0.75, so the back is still short of 0.25 after 0.75 and
    // there after 1.
    test.engine.frames(3, 0.25);
    EXPECT_GT(back.fillAmount(), 0.25f);
    test.engine.frames(1, 0.25);
    EXPECT_EQ(back.fillAmount(), 0.25f);
    bar.setValue(1); // healed
    test.engine.frames(4, 0.25);
    EXPECT_EQ(back.fillAmount(), 1);
    EXPECT_FALSE(bar.isEnabled());
}
