/*
 * Checks how a UiEvent calls its listeners: the authored ones, found by method name on a
 * component, and then those added from code. Listeners write to one shared text, so its content
 * shows who was called and in what order. The second test ends listeners and the event itself in
 * the middle of a firing.
 */
#include "engine/scene/object.h"
#include "engine/ui/ui_event.h"
#include "log_guard.h"
#include "test_engine.h"

#include <gtest/gtest.h>

namespace UiEvents {

std::string eventHeard;

struct AuthoredEar : Component {
    void hear() { eventHeard += "hear "; }
    void hearNumber(float number) { eventHeard += filled("{0} ", number); }
    REFLECT_DERIVED(AuthoredEar, Component, hear, hearNumber)
};

} // namespace UiEvents

using namespace UiEvents;

TEST(UiEvent, TellsTheListenersOfContentAndCode)
{
    TestEngine engine;
    eventHeard.clear();
    AuthoredEar& ear = SceneObject::create("ear").add<AuthoredEar>();
    UiEvent<float> event;
    // An empty stored argument lets the fired 1.5 through, while a stored 7 takes its place;
    // hear() has no parameter and drops the number.
    event.authored = {{&ear, "hear", {}}, {&ear, "hearNumber", {}}, {&ear, "hearNumber", 7.0f}};
    // Added before the second code listener to show that an exception is logged and the firing
    // goes on.
    event.add([](float) { throw std::runtime_error("a bad listener"); });
    auto second = event.add([](float number) { eventHeard += filled("code{0} ", number); });
    expectError("a bad listener");
    event.fire(1.5f);
    EXPECT_EQ(std::exchange(eventHeard, {}), "hear 1.5 7 code1.5 ");

    UiEvent<float> copy = event;
    second->end();
    event.removeAll();
    // The copy was made before this switch and keeps its own, so its authored listeners still
    // answer below.
    event.authoredOn = false;
    event.fire(2);
    EXPECT_EQ(eventHeard, "");
    copy.authored.resize(1);
    copy.fire(2);
    EXPECT_EQ(std::exchange(eventHeard, {}), "hear ");
    // The authored entry outlives its component; firing then skips it.
    ear.object().destroy();
    copy.fire(2);
    EXPECT_EQ(eventHeard, "");
}

TEST(UiEvent, AListenerMayEndItselfAndTheEvent)
{
    auto event = std::make_unique<UiEvent<>>();
    int calls = 0;
    Shared<UiListener> later;
    // The first call adds 1, ends the listener worth 10 before its turn and destroys the event.
    // The third still adds 100, giving 101, so the firing may not depend on the event's own
    // memory.
    event->add([&] {
        ++calls;
        later->end();
        event.reset();
    });
    later = event->add([&] { calls += 10; });
    event->add([&] { calls += 100; });
    event->fire();
    EXPECT_EQ(calls, 101);
}
