/*
 * Sends finger taps through a small screen and compares the order in which interceptors and
 * receivers were reached, as one string. The interceptors are kept in static handlers of
 * EventHandler, so a test has to remove by id what it added, or later tests would meet it.
 * Interceptors and Ear components append to the same Ear::heard, which each click empties before
 * the finger goes down. The last test adds no interceptors and checks which colliders a tap can
 * hit.
 */
#include "engine/physics/box_collider_2d.h"
#include "log_guard.h"
#include "ui/input/input_screen.h"

#include <gtest/gtest.h>

using TQ::UI::EventHandler;
using Handler = EventHandler::Handler;
using enum EventKind;

namespace {

/// Writes down its name, and answers what it was told to.
Handler::Observer observer(std::string name, bool stays = true)
{
    // The name is captured by copy because the callable outlives this call. Answering false takes
    // the interceptor out after that one call, as "once" shows below.
    return [name, stays](SceneObject* go, EventData*) {
        Ear::heard += name + "(" + go->name() + ") ";
        return stays;
    };
}

// Clearing isOutValue ends the event for whoever would come next, receiver included; the returned
// true only keeps the stopper itself registered.
Handler::Filter stopper(std::string name)
{
    return [name](Handler::Data& data) {
        Ear::heard += name + "(" + data.go->name() + ") ";
        data.isOutValue = false;
        return true;
    };
}

} // namespace

TEST(EventHandler, ShowsEventsBeforeTheyArrive)
{
    InputScreen test;
    auto& panel = test.addEar("panel", {0, 0, 400, 400}, {PointerClick});
    test.addEar("button", {0, 0, 100, 100}, {PointerClick}, &panel.object());
    auto& clicks = EventHandler::pointerClickHandler;
    // Empty callables are refused with id 0, so 0 never names a real interceptor and removing it
    // fails.
    EXPECT_EQ(clicks.Add(Handler::Observer(), 0), 0);
    EXPECT_EQ(clicks.Add(Handler::Filter(), 0), 0);
    EXPECT_EQ(clicks.AddEnd(nullptr, 0), 0);
    EXPECT_FALSE(clicks.Remove(0));

    // The second argument is the priority, and higher ones run first: 100, 50, -1, whatever the
    // order of adding.
    int32_t late = clicks.Add(observer("late"), -1);
    int32_t early = clicks.Add(observer("early"), 100);
    int32_t once = clicks.Add(observer("once", false), 50);
    int32_t end = clicks.AddEnd(observer("end"), 0);
    EXPECT_EQ(test.click({50, 50}),
              "early(button) once(button) late(button) button.PointerClick end(button) ");
    // It answered false during the click and so is already gone.
    EXPECT_FALSE(clicks.Remove(once));
    EXPECT_EQ(test.click({200, 50}), "early(panel) late(panel) panel.PointerClick end(panel) ");

    // Priority 0 lies between early (100) and late (-1), so early still hears the click, while
    // late, the button and the end interceptor do not.
    int32_t stop = clicks.Add(stopper("stop"), 0);
    EXPECT_EQ(test.click({50, 50}), "early(button) stop(button) ");
    for (int32_t id : {late, early, end, stop})
        EXPECT_TRUE(clicks.Remove(id)) << id;
    EXPECT_EQ(test.click({50, 50}), "button.PointerClick ");
}

TEST(EventHandler, InterceptorsComeAndGoDuringAnEvent)
{
    InputScreen test;
    test.addEar("button", {0, 0, 100, 100}, {PointerClick});
    auto& clicks = EventHandler::pointerClickHandler;
    std::vector<int32_t> ids;
    ids.push_back(clicks.Add(observer("victim"), 1));
    ids.push_back(clicks.Add(
        [&](SceneObject*, EventData*) {
            Ear::heard += "killer ";
            // The killer (2) runs before the victim (1), which therefore never gets its turn. The
            // new one has priority 3, a place this event has already passed, so it is first heard
            // in the next click.
            clicks.Remove(ids[0]);
            ids.push_back(clicks.Add(observer("new"), 3));
            return false;
        },
        2));
    ids.push_back(clicks.Add(
        [&](SceneObject*, EventData*) -> bool {
            Ear::heard += "thrower ";
            throw std::runtime_error("an interceptor's fault");
        },
        0));
    expectError("an interceptor's fault");
    // The exception ends neither the event nor the registration: the button still hears the click,
    // and the next click meets the thrower again.
    EXPECT_EQ(test.click({50, 50}), "killer thrower button.PointerClick ");
    EXPECT_EQ(test.click({50, 50}), "new(button) thrower button.PointerClick ");

    // One that takes the receiver away:
    ids.push_back(clicks.Add(
        [](SceneObject* go, EventData*) {
            // At priority 9 this runs first; the interceptor at 8 is then still called, but with a
            // null object.
            go->destroyNow();
            return false;
        },
        9));
    ids.push_back(clicks.Add(
        [](SceneObject* go, EventData*) {
            Ear::heard += go ? "there " : "gone ";
            return true;
        },
        8));
    // These are the thrower and the "new" observer, whose id was pushed during the first click.
    // The observer reads go->name(), which it could not do with the null object of the next click.
    for (int i : {2, 3})
        clicks.Remove(ids[i]);
    EXPECT_EQ(test.click({50, 50}), "gone ");
    for (int32_t id : ids)
        clicks.Remove(id);
}

TEST(EventHandler, AStoppedPressBelongsToTheObjectUnderTheFinger)
{
    InputScreen test;
    auto& panel = test.addEar("panel", {0, 0, 400, 400}, {PointerDown, PointerClick});
    auto& image = test.addImage("image", {0, 0, 100, 100}, &panel.object());
    int32_t id = EventHandler::pointerDownHandler.Add(stopper("stop"), 0);
    // Press and lift are sent singly so that the module can be looked at in between; the frame and
    // the clearing are what click would have done.
    test.engine.frames(1);
    Ear::heard.clear();
    test.press({50, 50});
    EXPECT_EQ(Ear::heard, "stop(image) ");
    auto& module = *test.events.get<TQ::UI::InputModule>();
    // The image has no receiver of its own, and an unstopped press would go on to the panel.
    // Stopped, it stays with the image, so the lift brings the panel no click.
    EXPECT_EQ(module.pointer(0)->pressedObject, &image.object());
    EXPECT_EQ(module.PointerOverObject(0), &image.object());
    test.lift({50, 50});
    EXPECT_EQ(Ear::heard, "stop(image) ");
    EXPECT_EQ(module.PointerOverObject(0), nullptr);
    EventHandler::pointerDownHandler.Remove(id);
    EXPECT_EQ(test.click({50, 50}), "panel.PointerDown panel.PointerClick ");
}

TEST(EventHandler, AMaskKeepsEventsFromWhatIsAboveIt)
{
    InputScreen test;
    auto& panel =
        test.addEar("panel", {0, 0, 400, 400}, {PointerDown, PointerClick, PotentialDrag});
    auto& image = test.addImage("image", {0, 0, 100, 100}, &panel.object());
    // Without the mask a click on the image would climb to its parent, the panel. The point (200,
    // 200) lies outside the image and reaches the panel directly.
    image.object().add<UI::EventMask>();
    EXPECT_EQ(test.click({50, 50}), "");
    EXPECT_EQ(test.click({200, 200}), "panel.PointerDown panel.PointerClick ");
}

TEST(HitTesters, FindCollidersThatShowSomething)
{
    InputScreen test;
    // With the canvas tester off, only colliders can be hit.
    test.canvas.get<HitTester>()->setEnabled(false);
    test.camera.object().add<UI::ColliderHitTester>();
    test.engine.frames(1);
    auto& ear = test.addEar("stone", {300, 300, 100, 100}, {PointerClick});
    // The collider is centred on the pivot at (300, 300) and reaches from 275 to 325: 310 hits it,
    // while 390 misses it though still inside the image.
    ear.object().add<BoxCollider2D>().size = {50, 50};
    auto& bare = test.add("bare", {100, 100, 100, 100});
    bare.add<BoxCollider2D>().size = {100, 100};
    EXPECT_EQ(test.click(test.pixelOf(bare)), "");
    EXPECT_EQ(test.click({310, 310}), "stone.PointerClick "); // its pivot is the lower left corner
    EXPECT_EQ(test.click({390, 390}), "");
    ear.object().setLayer(3);
    // Every bit but that of layer 3 stays set, so the camera no longer shows the stone, and what
    // it does not show cannot be hit.
    test.camera.cullingMask = ~(1 << 3);
    EXPECT_EQ(test.click({310, 310}), "");
}
