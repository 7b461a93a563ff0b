/*
 * Gives tests a screen on which a finger's path runs through the game's own input module and hit
 * tester and comes back as text. Each Ear appends what it takes to one static string. The string
 * is emptied by the constructor and by each swipe, so a test that calls press and lift itself has
 * to clear it on its own.
 */
#pragma once
#include "engine/platform/input.h"
#include "engine/ui/ui_test.h"
#include "ui/input/event_handler.h"
#include "ui/input/hit_testers.h"
#include "ui/input/input_module.h"

/// Writes down the events that it takes.
class Ear : public Component, public AnyEventHandler {
public:
    static inline std::string heard;
    std::set<EventKind> kinds;

    bool handles(EventKind kind) const override { return kinds.contains(kind); }
    void onEvent(EventKind kind, EventData&) override
    {
        heard += object().name() + "." + toText(kind) + " ";
    }
    REFLECT_DERIVED(Ear, Component)
};

/// A screen with the input module and the hit tester of the game.
struct InputScreen : TestScreen {
    InputScreen()
    {
        // The engine's module and tester come off first, so that they do not answer beside the
        // game's own.
        events.object().remove(*events.get<PointerInputModule>());
        events.object().add<TQ::UI::InputModule>().forceModuleActive = true;
        canvas.object().remove(*canvas.get<CanvasHitTester>());
        canvas.object().add<TQ::UI::GraphicHitTester>();
        Ear::heard.clear();
    }

    Ear& addEar(std::string_view name, const Rect& place, std::set<EventKind> kinds,
                SceneObject* parent = nullptr)
    {
        auto& ear = addImage(name, place, parent).object().add<Ear>();
        ear.kinds = std::move(kinds);
        return ear;
    }
    /// A finger goes that way; answers what was heard.
    std::string swipe(const std::vector<Vector2>& way)
    {
        // Objects just added or moved get a frame to settle before the finger comes; the clearing
        // follows it, so nothing heard in that frame is counted.
        engine.frames(1);
        Ear::heard.clear();
        // The way needs at least one point. With just one, as in click, the loop is skipped and
        // the finger goes down and up in the same place.
        press(way[0]);
        for (size_t i = 1; i < way.size(); ++i)
            move(way[i]);
        lift(way.back());
        return Ear::heard;
    }
    std::string click(Vector2 point) { return swipe({point}); }
};
