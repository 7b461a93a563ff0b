#include "ui/input/event_handler.h"

#include "engine/input.h"
#include "engine/ui/ui_test.h"
#include "log_guard.h"
#include "ui/input/hit_testers.h"
#include "ui/input/input_module.h"

#include <gtest/gtest.h>

using TQ::UI::EventHandler;
using Data = EventHandler::Handler::Data;

namespace {

std::string heard;

/// Writes down the events that it takes.
class Ear : public Component, public AnyEventHandler {
public:
    std::set<EventKind> kinds;

    bool handles(EventKind kind) const override { return kinds.contains(kind); }
    void onEvent(EventKind kind, EventData&) override
    {
        heard += object().name() + "." + toText(kind) + " ";
    }
    REFLECT_DERIVED(Ear, Component)
};

/// A button in a panel, with the input module of the game.
struct InputScreen : TestScreen {
    InputScreen()
    {
        events.object().remove(*events.get<PointerInputModule>());
        events.object().add<TQ::UI::InputModule>().forceModuleActive = true;
        canvas.object().remove(*canvas.get<CanvasHitTester>());
        canvas.object().add<TQ::UI::GraphicHitTester>();
        panel.object().add<Ear>().kinds = {EventKind::PointerClick, EventKind::PointerDown};
        button.object().add<Ear>().kinds = {EventKind::PointerClick};
        engine.frames(2);
        heard.clear();
    }
    std::string click(Vector2 point)
    {
        heard.clear();
        press(point);
        lift(point);
        return heard;
    }

    Image& panel = addImage("panel", {0, 0, 400, 400});
    Image& button = addImage("button", {0, 0, 100, 100}, &panel.object());
};

} // namespace

TEST(EventHandler, IsSilentByDefault)
{
    InputScreen test;
    EXPECT_EQ(test.click({50, 50}), "panel.PointerDown ");
    EXPECT_EQ(test.click({200, 50}), "panel.PointerDown panel.PointerClick ");
}
