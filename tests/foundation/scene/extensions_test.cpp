/*
 * Covers the helpers that put sprites on renderers, limit or replace listeners on a UiEvent or
 * PointerTrigger, and add a component when it is absent. The listeners work on shared counters, so
 * an expected sum tells which of them were still attached when an event was fired.
 */
#include "engine/scene/object.h"
#include "foundation/needs.h"
#include "foundation/scene/class_extension.h"
#include "foundation/scene/object_extension.h"
#include "test_engine.h"

#include <gtest/gtest.h>

using TQ::ClassExtension;

TEST(ClassExtension, PutsSpritesOnRenderersByName)
{
    TestEngine engine;
    Texture texture(50, 20);
    Sprite sprite(texture);
    needs::loadSprite = [&](SpriteRenderer& renderer, const std::string& name, auto onend) {
        onend(&renderer, name == "hat" ? &sprite : nullptr);
    };
    SpriteRenderer& renderer = SceneObject::create("a").add<SpriteRenderer>();

    ClassExtension::SetSprite(&renderer, "hat", 100);
    EXPECT_EQ(renderer.sprite(), &sprite);
    EXPECT_EQ(renderer.object().localScale(), Vector3(2, 2, 2));
    ClassExtension::SetSprite(&renderer, "none", 50);
    EXPECT_EQ(renderer.sprite(), nullptr);
    // An unknown name takes the sprite off but leaves the scale, although 50 / 50 would have made
    // it 1.
    EXPECT_EQ(renderer.object().localScale(), Vector3(2, 2, 2));
    ClassExtension::SetSprite(&renderer, "hat");
    EXPECT_EQ(renderer.sprite(), &sprite);
    ClassExtension::SetSprite(&renderer, "");
    EXPECT_EQ(renderer.sprite(), nullptr);
    ClassExtension::SetSprite(nullptr, "hat", 100);

    int calls = 0;
    ClassExtension::SetSprite(nullptr, "hat",
                              [&](SpriteRenderer* sr, Sprite* loaded) { calls += !sr && !loaded; });
    EXPECT_EQ(calls, 1);
}

TEST(ObjectExtension, ListenersEndAfterTheirCalls)
{
    UiEvent<int32_t> event;
    int32_t sum = 0;
    ObjectExtension::AddListener(
        event, [&](int32_t i) { sum += i; }, 2);
    for (int32_t i : {1, 10, 100})
        event.fire(i);
    // The limit of 2 lets 1 and 10 through; the listener is gone before 100.
    EXPECT_EQ(sum, 11);
    ObjectExtension::AddListener(
        event, [&](int32_t i) { sum += i; }, -1);
    ObjectExtension::SetListener(event, [&](int32_t i) { sum -= i; });
    event.fire(1);
    // 11 - 1: SetListener has removed the adding listener, which would have kept the sum at 11.
    EXPECT_EQ(sum, 10);
    EXPECT_EQ(ObjectExtension::AddListener(event, nullptr),
              ObjectExtension::AddListener(event, nullptr, 3));

    UiEvent<> click;
    click.authored.resize(2);
    ObjectExtension::SetListener(click, [&] { sum = 0; });
    // SetListener also switches off the listeners authored with the event, here two.
    EXPECT_FALSE(click.authoredOn);
    click.fire();
    EXPECT_EQ(sum, 0);
}

TEST(ObjectExtension, AComponentIsAddedOnce)
{
    TestEngine engine;
    SceneObject& object = SceneObject::create("a");
    auto& renderer = ObjectExtension::GetOrAddComponent<SpriteRenderer>(object);
    // Given a component, the search goes to the object it sits on.
    EXPECT_EQ(&ObjectExtension::GetOrAddComponent<SpriteRenderer>(renderer), &renderer);
    EXPECT_EQ(object.components().size(), 1u);
}

TEST(ObjectExtension, TriggersHearTheEventsOfTheirObject)
{
    TestEngine engine;
    SceneObject& object = SceneObject::create("a");
    auto& trigger = object.add<PointerTrigger>();
    int drops = 0, clicks = 0;
    // Captures the counter by reference and counts just those events that arrive unused.
    auto count = [](int& calls) { return [&](EventData* event) { calls += !event->used; }; };
    ObjectExtension::AddListener(trigger, EventKind::Drop, count(drops), 1);
    ObjectExtension::AddListener(trigger, EventKind::PointerClick, count(clicks));
    ObjectExtension::SetListener(trigger, EventKind::PointerClick, count(clicks));
    // Entries go by kind, so both click calls share one.
    EXPECT_EQ(trigger.entries.size(), 2u);

    PointerEvent event;
    // The second Drop still counts as delivered, though its one-time listener is spent.
    for (auto kind : {EventKind::Drop, EventKind::Drop, EventKind::PointerClick})
        EXPECT_TRUE(deliver(object, kind, event));
    EXPECT_FALSE(deliver(object, EventKind::Scroll, event));
    EXPECT_EQ(drops, 1);
    EXPECT_EQ(clicks, 1);
}
