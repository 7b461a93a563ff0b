/*
 * Turns the state of fingers, mouse and keys into events for scene objects. `process` serves the
 * selected object first, with its update, a move step or submit and cancel, and then reads the
 * touches, or the mouse if there are none. A pointer's state lives in a record in `pointers_`,
 * which `record` refreshes with position and hit before `press`, `release`, `enter` and `drag` act
 * on it. Handlers may destroy objects or clear the records in the middle of this, which is why
 * references and shared records are held across the calls.
 */
#include "engine/ui/pointer_input.h"

#include "engine/draw/screen.h"
#include "engine/platform/input.h"
#include "engine/time/clock.h"

// In seconds, measured from press to press.
static constexpr float doubleClickTime = 0.3f;

Ptr<PointerEvent> PointerInputModule::pointer(int32_t pointerId) const
{
    // Looks up without inserting, since an empty entry would make `record` take the pointer for a
    // fresh one.
    auto at = pointers_.find(pointerId);
    return at == pointers_.end() ? nullptr : at->second.get();
}

Ptr<SceneObject> PointerInputModule::pointerOverObject(int32_t pointerId) const
{
    auto known = pointer(pointerId);
    return known ? known->enteredObject.get() : nullptr;
}

bool PointerInputModule::isSupported() const
{
    return forceModuleActive || input::hasMouse() || input::hasTouch();
}

bool PointerInputModule::shouldActivate() const
{
    if (!isActiveAndEnabled())
        return false;
    // The two mouse positions differ only if `updateModule` has seen the mouse move, so this
    // answer depends on that call coming first.
    return forceModuleActive || input::isButtonPressed(submitButton) ||
           input::isButtonPressed(cancelButton) || input::axis(horizontalAxis) != 0 ||
           input::axis(verticalAxis) != 0 || mousePosition_ != lastMousePosition_ ||
           input::isMousePressed(0) || !input::touches().empty();
}

void PointerInputModule::updateModule()
{
    lastMousePosition_ = std::exchange(mousePosition_, input::mousePosition());
}

void PointerInputModule::activate()
{
    // Both are set alike, so that the way the mouse went before activation does not count as a
    // move.
    mousePosition_ = lastMousePosition_ = input::mousePosition();
    auto selected = system().selected();
    system().select(selected ? selected : system().firstSelected.get());
}

void PointerInputModule::deactivate()
{
    clearSelection();
}

void PointerInputModule::clearSelection()
{
    // The map is emptied before the exits are sent, so a handler that asks for a pointer finds
    // none, while the loop still owns the old records.
    for (auto& [id, pointer] : std::exchange(pointers_, {}))
        enter(*pointer, nullptr);
    system().select(nullptr);
}

bool PointerInputModule::execute(SceneObject& target, EventKind kind, EventData& event)
{
    return deliver(target, kind, event);
}

Ptr<SceneObject> PointerInputModule::executeHierarchy(SceneObject* root, EventKind kind,
                                                      EventData& event)
{
    // The way up is noted before the first event, because a handler may destroy objects or move
    // them to another parent. Those destroyed meanwhile are skipped, and a null root gives an
    // empty chain.
    std::vector<Ref<SceneObject>> chain;
    for (auto object = root; object; object = object->parent())
        chain.push_back(object);
    for (auto& object : chain)
        if (object && execute(*object, kind, event))
            return object.get();
    return nullptr;
}

void PointerInputModule::process()
{
    EventData event;
    sendUpdateToSelected(event);
    // One event that is used up ends the chain: a selected object that uses its update gets no
    // move, and a used move holds back submit and cancel.
    if (system().sendsNavigationEvents && !event.used && !sendMove())
        sendSubmit();
    if (!processTouches() && input::hasMouse())
        processMouse();
}

// Pointers

PointerInputModule::Record PointerInputModule::record(int32_t pointerId, Vector2 position,
                                                      bool pressed, const PointerEvent* samePlace)
{
    Record& known = pointers_[pointerId];
    bool fresh = !known;
    if (fresh) {
        known = std::make_shared<PointerEvent>();
        known->pointerId = pointerId;
    }
    known->used = false;
    // A fresh or newly pressed pointer has no way behind it; otherwise a move from x 100 to 130
    // gives 30.
    known->delta = fresh || pressed ? Vector2() : position - known->position;
    known->position = position;
    // Another button at the same place takes over the hit and spares a second hit test.
    if (samePlace) {
        known->current = samePlace->current;
        return known;
    }
    auto hits = system().hitTest(*known);
    known->current = hits.empty() ? Hit() : hits.front();
    return known;
}

bool PointerInputModule::processTouches()
{
    auto touches = input::touches();
    for (auto& touch : touches) {
        if (touch.indirect)
            continue;
        bool pressed = touch.phase == input::Touch::Began;
        bool released = touch.phase == input::Touch::Ended || touch.phase == input::Touch::Canceled;
        // This copy of the shared pointer keeps the record alive if a handler clears the map.
        Record known = record(touch.fingerId, touch.position, pressed);
        PointerEvent& pointer = *known;
        if (pressed)
            press(pointer);
        if (!released) {
            enter(pointer, pointer.current.object.get());
            drag(pointer);
            continue;
        }
        release(pointer);
        executeHierarchy(pointer.enteredObject.get(), EventKind::PointerExit, pointer);
        // The next touch with this id starts with a fresh record, while its click count goes on in
        // `lastClicks_`.
        pointers_.erase(touch.fingerId);
    }
    // Indirect touches count here too, so the mouse is not read while there are any.
    return !touches.empty();
}

void PointerInputModule::processMouse()
{
    Record left;
    const Vector2 place = input::mousePosition();
    for (int button = 0; button < 3; ++button) {
        int32_t id = PointerEvent::MouseLeft - button;
        bool pressed = input::isMousePressed(button), released = input::isMouseReleased(button);
        Vector2 start = pressed ? input::mousePressPosition(button) : place;
        Record known = record(id, start, pressed, start == place ? left.get() : nullptr);
        if (pressed)
            press(*known);
        // A button pressed at x 10 with the mouse now at 40 is pressed at 10 first; this second
        // record then yields a delta of 30, which `drag` can act on.
        if (start != place) // and moved on in the same frame
            known = record(id, place, false, left.get());
        left = left ? left : known;
        PointerEvent& pointer = *known;
        if (released) {
            release(pointer);
            // The release may have happened over something other than what was entered, so the old
            // objects are left completely and the new ones entered afresh.
            if (pointer.current.object != pointer.enteredObject) {
                enter(pointer, nullptr);
                enter(pointer, pointer.current.object.get());
            }
        }
        // Hovering follows the record of the left button alone, and a locked cursor hovers over
        // nothing.
        if (button == 0)
            enter(pointer, input::isCursorLocked() ? nullptr : pointer.current.object.get());
        drag(pointer);
    }
    if (input::mouseScroll() == Vector2())
        return;
    left->scrollDelta = input::mouseScroll();
    executeHierarchy(handlerOf(left->current.object.get(), EventKind::Scroll), EventKind::Scroll,
                     *left);
}

void PointerInputModule::press(PointerEvent& pointer)
{
    SceneObject* under = pointer.current.object.get();
    pointer.eligibleForClick = true;
    pointer.delta = {};
    pointer.dragging = false;
    pointer.useDragThreshold = true;
    pointer.pressPosition = pointer.position;
    pointer.pressed = pointer.current;
    // A press outside the selected object clears the selection before PointerDown, whose handler
    // may then select something itself.
    if (handlerOf(under, EventKind::Select) != system().selected())
        system().select(nullptr, &pointer);
    // A finger has not hovered before, so its object is entered ahead of the press.
    if (pointer.enteredObject != under)
        enter(pointer, under);

    SceneObject* pressed = executeHierarchy(under, EventKind::PointerDown, pointer);
    // An object that handles clicks but not presses still becomes the pressed one, or `release`
    // would find nothing to click.
    if (!pressed)
        pressed = handlerOf(under, EventKind::PointerClick);
    Click& last = lastClicks_[pointer.pointerId];
    double now = Clock::time();
    // Presses on one object at 1.0, 1.2 and 1.6 seconds count 1, 2 and 1, as the last gap of 0.4
    // is too long.
    bool again = pressed && last.object == pressed && now - last.time < doubleClickTime;
    last = {pressed, now, again ? last.count + 1 : 1};
    pointer.clickCount = last.count;
    pointer.clickTime = float(now);
    pointer.pressedObject = pointer.lastPressedObject = pressed;
    pointer.rawPressedObject = under;
    pointer.dragObject = handlerOf(under, EventKind::Drag);
    // The threshold flag was set above, so the handler can still turn it off for this press.
    if (pointer.dragObject)
        execute(*pointer.dragObject, EventKind::PotentialDrag, pointer);
}

void PointerInputModule::release(PointerEvent& pointer)
{
    if (pointer.pressedObject)
        execute(*pointer.pressedObject, EventKind::PointerUp, pointer);
    SceneObject* under = pointer.current.object.get();
    // Handlers are compared rather than the objects hit, so pressing a button's text and releasing
    // over its picture is still a click.
    SceneObject* clicked = handlerOf(under, EventKind::PointerClick);
    if (clicked && pointer.pressedObject == clicked && pointer.eligibleForClick) {
        for (auto& [id, other] : pointers_) // several fingers on one button are one click
            if (other->pressedObject == clicked)
                other->eligibleForClick = false;
        execute(*clicked, EventKind::PointerClick, pointer);
    } else if (pointer.dragObject && pointer.dragging) {
        // Drop comes before EndDrag, while `dragObject` is still set for the receiver to read.
        executeHierarchy(under, EventKind::Drop, pointer);
    }
    pointer.eligibleForClick = false;
    pointer.pressedObject = pointer.rawPressedObject = nullptr;
    if (pointer.dragObject && pointer.dragging)
        execute(*pointer.dragObject, EventKind::EndDrag, pointer);
    pointer.dragging = false;
    pointer.dragObject = nullptr;
}

/// A finger trembles by the same way on every phone, but by more pixels on a sharp one.
static float sharpness()
{
    Vector2 size = screen::size();
    // A screen 1125 pixels across its short side gives 1.5, so a threshold of 10 becomes 15
    // pixels; below 750 it stays as it is.
    return std::max(std::min(size.x, size.y) / 750, 1.0f);
}

void PointerInputModule::drag(PointerEvent& pointer)
{
    if (!pointer.moved() || input::isCursorLocked() || !pointer.dragObject)
        return;
    // Measured from the place of the press, so a slow movement adds up over the frames until it
    // reaches the threshold.
    float way = distance(pointer.pressPosition, pointer.position);
    if (!pointer.dragging &&
        (!pointer.useDragThreshold || way >= system().dragThreshold * sharpness())) {
        execute(*pointer.dragObject, EventKind::BeginDrag, pointer);
        pointer.dragging = true;
    }
    // The BeginDrag handler may have cleared the drag object or the flag's pointer state, so both
    // are asked again.
    if (!pointer.dragging || !pointer.dragObject)
        return;
    if (pointer.pressedObject != pointer.dragObject) { // a press that became a drag is no click
        // PointerUp is sent now, because `release` will find no pressed object. Where the pressed
        // object is itself the dragged one, it stays pressed.
        if (pointer.pressedObject)
            execute(*pointer.pressedObject, EventKind::PointerUp, pointer);
        pointer.eligibleForClick = false;
        pointer.pressedObject = pointer.rawPressedObject = nullptr;
    }
    if (pointer.dragObject)
        execute(*pointer.dragObject, EventKind::Drag, pointer);
}

void PointerInputModule::enter(PointerEvent& pointer, SceneObject* object)
{
    // Null goes on even if nothing seems entered: the entered object may have been destroyed while
    // those above it still wait for their exit.
    if (pointer.enteredObject == object && object)
        return;
    // What is above both objects stays entered.
    auto isKept = [object](auto& one) { return one && object && object->isBelow(*one); };
    // Going from one button to another on the same panel, the first gets an exit, the panel stays
    // in the list without an event, and the second is entered.
    auto old = std::exchange(pointer.entered, {});
    for (auto& one : old)
        if (isKept(one))
            pointer.entered.push_back(one);
        else if (one)
            deliver(*one, EventKind::PointerExit, pointer);
    pointer.enteredObject = object;
    std::vector<Ref<SceneObject>> fresh;
    // `entered` runs from the innermost object outwards, so its front is the nearest one kept, and
    // the climb stops there.
    for (auto at = object; at && (pointer.entered.empty() || pointer.entered.front() != at);
         at = at->parent())
        fresh.push_back(at);
    // The list is complete before the first PointerEnter, in case a handler leads back here.
    pointer.entered.insert(pointer.entered.begin(), fresh.begin(), fresh.end());
    for (auto& one : fresh)
        if (one)
            deliver(*one, EventKind::PointerEnter, pointer);
}

// The keys

void PointerInputModule::sendUpdateToSelected(EventData& event)
{
    if (auto selected = system().selected())
        execute(*selected, EventKind::UpdateSelected, event);
}

bool PointerInputModule::sendMove()
{
    Vector2 move{input::axis(horizontalAxis), input::axis(verticalAxis)};
    if (move == Vector2()) {
        // Letting go resets the count, so the next push does not wait for `repeatDelay`.
        moveCount_ = 0;
        return false;
    }
    double now = Clock::time(), waited = now - lastMoveTime_;
    bool same = dot(move, lastMove_) > 0;
    bool allowed = input::isAxisPressed(horizontalAxis) || input::isAxisPressed(verticalAxis);
    // With the default values a held key steps at once, again after half a second and then about
    // every tenth of a second. The lower bound of 0.1 avoids a division by zero.
    if (!allowed)
        allowed = waited > (same && moveCount_ == 1 ? repeatDelay
                                                    : 1 / std::max(inputActionsPerSecond, 0.1f));
    if (!allowed)
        return false;
    AxisEvent event;
    // The stronger axis wins, and a tie goes to the vertical one: (0.7, -0.9) becomes (0, -1). A
    // push of (0.5, 0.5) is too weak and leaves count and time untouched.
    if (std::max(std::abs(move.x), std::abs(move.y)) >= 0.6f)
        event.move = std::abs(move.x) > std::abs(move.y) ? Vector2{std::copysign(1.0f, move.x), 0}
                                                         : Vector2{0, std::copysign(1.0f, move.y)};
    if (event.move != Vector2()) {
        if (auto selected = system().selected())
            execute(*selected, EventKind::Move, event);
        moveCount_ = same ? moveCount_ + 1 : 1;
        lastMoveTime_ = now;
        lastMove_ = move;
    }
    return event.used;
}

bool PointerInputModule::sendSubmit()
{
    EventData event;
    auto send = [&](const std::string& button, EventKind kind) {
        // The selection is asked for anew at each button, since the submit handler may have
        // changed it before cancel is sent.
        if (auto selected = system().selected(); selected && input::isButtonPressed(button))
            execute(*selected, kind, event);
    };
    send(submitButton, EventKind::Submit);
    send(cancelButton, EventKind::Cancel);
    return event.used;
}
