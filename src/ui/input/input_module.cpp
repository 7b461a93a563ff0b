#include "ui/input/input_module.h"

#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "engine/ui/canvas.h"
#include "engine/ui/screen_points.h"
#include "ui/dialogs/dialog_base.h"
#include "ui/dialogs/dialog_controls.h"
#include "ui/input/click_areas.h"
#include "ui/input/event_handler.h"
#include "ui/panels/panel_header.h"
#include "ui/panels/ui_system.h"
#include "ui/widgets/item_tile_view.h"

namespace TQ::UI {

Ptr<SceneObject> InputModule::PointerOverObject(int32_t pointerId) const
{
    HOTFIX(PointerOverObject, pointerId);
    return pointerOverObject(pointerId);
}

static void remember(auto& last, auto one)
{
    if (last.size() == 100) // more than anybody makes without looking up
        last.erase(last.begin());
    last.push_back(std::move(one));
}

void InputModule::Uncover(double shownAt)
{
    HOTFIX_STATIC(Uncover, shownAt);
    auto events = EventSystem::current();
    if (auto self = events ? events->get<InputModule>() : nullptr)
        remember(self->windows_, Window{float(shownAt), float(Clock::time())});
}

static bool isAwaitingAnswer()
{
    auto ui = UISystem::instance.get();
    return ui && ui->Waiting.root && ui->Waiting.root->activeInHierarchy();
}

/// It covers the rest only when it is there.
static bool isLoadingPanel()
{
    auto ui = UISystem::instance.get();
    return ui && ui->IsLoading();
}

/// What a finger meets is what was drawn last. But another one may have blocked the screen since,
/// and the second tap of two is not meant for what the first one opens or closes.
static bool isPassing(const SceneObject& target)
{
    if (isAwaitingAnswer())
        return true;
    if (auto dialog = target.inParents<DialogBase>())
        return dialog->state != DialogBase::State::Show;
    auto panel = target.inParents<UIPanelBase>();
    return panel && (panel->state == UIPanelBase::State::ShowAnim || !panel->isVisible());
}

/// So does the header, but for its parts such as the purses.
static bool onlyCloses(const SceneObject& target)
{
    auto panel = target.inParents<UIPanelBase>();
    auto is = [&](auto& button) { return button && &button->object() == &target; };
    return target.get<OnClickEventBase>() ||
           (target.inParents<UIPanelHeader>() && !target.inParents<HeaderPart>()) ||
           (panel && (is(panel->closeUbutton) || is(panel->backUbutton)));
}

/// Whether a tap on it changes nothing else than what is open.
static bool isWayOut(const SceneObject& target)
{
    auto answer = target.inParents<Dialog::DButton>();
    return onlyCloses(target) || (answer && answer->onlyCloses());
}

/// How its panel or dialog is shown at present.
struct Presence {
    Ptr<Run> run = nullptr;
    float since = -INFINITY;
};

static Presence presenceOf(const SceneObject& target)
{
    if (auto dialog = target.inParents<DialogBase>())
        return {&dialog->showing, float(dialog->shownAt)};
    if (auto panel = target.inParents<UIPanelBase>())
        return {&panel->showing, float(panel->shownAt)};
    return {};
}

/// On the screen.
static Vector2 middleOf(const SceneObject& target)
{
    return screenPoint::of(target, target.rect() ? target.rect()->rect().center() : Vector2());
}

void InputModule::process()
{
    HOTFIX(process);
    auto now = float(Clock::time());
    if (isAwaitingAnswer()) // to the last clicks
        for (auto& one : clicks_)
            if (now - one.time < reactionTime)
                one.time = now;
    PointerInputModule::process();
}

InputModule::Met InputModule::metAt(SceneObject& target)
{
    auto row = target.inParents<ItemComponentBase>();
    return {&target, presenceOf(target).run, row ? row->subject() : Any()};
}

/// When the player could look at it: neither behind a window, nor in a moment before the next one.
float InputModule::seenFrom(float change) const
{
    HOTFIX(seenFrom, change);
    for (auto& window : windows_)
        if (window.shown < change + reactionTime)
            change = std::max(change, window.gone);
    return change;
}

/// Whether a click has led to it that did more than close something. What came behind a window has
/// only been called from there.
bool InputModule::isCalled(float change) const
{
    HOTFIX(isCalled, change);
    float from = -INFINITY;
    for (auto& window : windows_)
        if (window.shown < change)
            from = std::max(from, window.shown);
    return std::ranges::any_of(clicks_, [&](auto& one) {
        bool isBefore = from < one.made && one.made <= change;
        return !one.isWayOut && isBefore && change - one.time < reactionTime;
    });
}

/// Whether it came by itself, too late to be seen: a screen while the player was dragging, or
/// something else in a row.
bool InputModule::isSurprise(SceneObject& target, float begun) const
{
    HOTFIX(isSurprise, target, begun);
    float shown = presenceOf(target).since;
    bool wasDragging = shown - dragEnd_ < reactionTime &&
                       (clicks_.empty() || clicks_.back().time < std::min(dragEnd_, shown));
    if (wasDragging && begun - shown < reactionTime)
        return true;
    auto row = target.inParents<ItemComponentBase>();
    float change = row ? float(row->changedAt()) : -INFINITY;
    return change >= begun || (begun - seenFrom(change) < reactionTime && !isCalled(change));
}

/// Whether a click there that follows others quickly is about the same as they, whatever was tapped
/// in between.
bool InputModule::meetsTheSame(SceneObject& target, Vector2 point, float begun) const
{
    HOTFIX(meetsTheSame, target, point, begun);
    auto canvas = target.inParents<Canvas>();
    float samePlace = 37.5f * (canvas ? canvas->scaleFactor() : 1); // where two quick taps land
    Met met = metAt(target);
    return std::ranges::all_of(clicks_, [&](auto& last) {
        bool isSecond = begun - last.time < reactionTime &&
                        (last.met.target == met.target || distance(point, last.point) < samePlace);
        return !isSecond || (last.met == met && !isLoadingPanel());
    });
}

bool InputModule::IsMeant(SceneObject& target, Vector2 point, float begun) const
{
    HOTFIX(IsMeant, target, point, begun);
    if (isPassing(target) || isSurprise(target, begun))
        return false;
    return onlyCloses(target) || meetsTheSame(target, point, begun);
}

/// Whether a finger there meets it.
bool InputModule::isReachable(SceneObject& target, Vector2 point) const
{
    HOTFIX(isReachable, target, point);
    PointerEvent finger;
    finger.position = point;
    auto hits = system().hitTest(finger);
    return !hits.empty() && hits[0].object->isBelow(target);
}

bool InputModule::execute(SceneObject& target, EventKind kind, EventData& event)
{
    if (kind == EventKind::EndDrag)
        dragEnd_ = float(Clock::time());
    bool isKey = kind == EventKind::Submit;
    if (isKey || kind == EventKind::PointerClick) {
        auto now = float(Clock::time());
        auto finger = isKey ? nullptr : static_cast<PointerEvent*>(&event);
        Vector2 point = finger ? finger->position : middleOf(target);
        if ((isKey && !isReachable(target, point)) ||
            !IsMeant(target, point, finger ? finger->clickTime : now))
            return true;
        remember(clicks_, Click{metAt(target), point, isWayOut(target), now, now});
    }
    return EventHandler::Execute(&target, event, EventHandler::of(kind));
}

Ptr<SceneObject> InputModule::executeHierarchy(SceneObject* root, EventKind kind, EventData& event)
{
    return EventHandler::ExecuteHierarchy(root, event, EventHandler::of(kind));
}

} // namespace TQ::UI
