/*
 * Intercepts drag events ahead of their receivers and redirects those of one finger to a scroll
 * view. BeginDrag decides by direction and remembers the finger; later events of that finger
 * follow it whatever their direction, until EndDrag or unregistering clears it. While a finger is
 * held, drags of others are left alone.
 */
#include "ui/input/drag_filter.h"

#include "engine/reflection/hotfix.h"

namespace TQ::UI {

static constexpr int32_t priority = 100;

void DragFilter::RegisterDragHandler()
{
    HOTFIX(RegisterDragHandler);
    // Registering twice would otherwise leave the first three interceptors in place with their ids
    // lost.
    UnregisterDragHandler();
    // Wraps a method as an interceptor. Once the component is gone it answers false, and the
    // handler then removes it.
    auto call = [this](bool (DragFilter::*method)(Data&)) {
        return [self = Ref(this), method](Data& data) { // one that is gone leaves by itself
            return self && ((*self).*method)(data);
        };
    };
    beginId = EventHandler::beginDragHandler.Add(call(&DragFilter::BeginDrag), priority);
    dragId = EventHandler::dragHandler.Add(call(&DragFilter::OnDrag), priority);
    endId = EventHandler::endDragHandler.Add(call(&DragFilter::EndDrag), priority);
}

void DragFilter::UnregisterDragHandler()
{
    HOTFIX(UnregisterDragHandler);
    // The ids go back to 0, which no interceptor has, so a repeated call removes nothing.
    EventHandler::beginDragHandler.Remove(std::exchange(beginId, 0));
    EventHandler::dragHandler.Remove(std::exchange(dragId, 0));
    EventHandler::endDragHandler.Remove(std::exchange(endId, 0));
    endTaken();
}

/// Of what the finger was on has gone in the middle of it, nobody else tells.
void DragFilter::endTaken()
{
    if (!finger)
        return;
    PointerEvent end;
    // The finger is cleared before the delivery, so that a receiver that unregisters this filter
    // does not cause a second end.
    end.pointerId = *std::exchange(finger, std::nullopt);
    if (targetScroll)
        deliver(*targetScroll, EventKind::EndDrag, end);
}

bool DragFilter::isHorizontal(const Data& data) const
{
    auto pointer = cast<PointerEvent>(data.eventData);
    if (!pointer || !data.go || !data.go->inParents<DragFilter>())
        return false;
    // With a factor of 2, a delta of (9, 4) is horizontal because 9 > 8, while (8, 4) is not.
    return std::abs(pointer->delta.x) > filterFactor * std::abs(pointer->delta.y);
}

void DragFilter::take(EventKind kind, Data& data) const
{
    if (targetScroll)
        deliver(*targetScroll, kind, *data.eventData);
    // Even without a scroll view the event is kept from its receiver.
    data.isOutValue = false;
}

/// Those of other fingers go their own way.
bool DragFilter::isTaken(const Data& data) const
{
    auto pointer = cast<PointerEvent>(data.eventData);
    // An empty finger equals no id, so nothing counts as taken before a drag was accepted.
    return pointer && finger == pointer->pointerId;
}

bool DragFilter::BeginDrag(Data& data)
{
    HOTFIX(BeginDrag, data);
    // A new begin from the finger that is held means its end never arrived; the scroll view gets
    // that end first.
    if (isTaken(data))
        endTaken();
    if (!finger && isHorizontal(data)) {
        finger = cast<PointerEvent>(data.eventData)->pointerId;
        take(EventKind::BeginDrag, data);
    }
    return true;
}

bool DragFilter::OnDrag(Data& data)
{
    HOTFIX(OnDrag, data);
    if (isTaken(data))
        take(EventKind::Drag, data);
    return true;
}

bool DragFilter::EndDrag(Data& data)
{
    HOTFIX(EndDrag, data);
    if (isTaken(data)) {
        // Forgotten before the delivery, for the same reason as in endTaken.
        finger.reset();
        take(EventKind::EndDrag, data);
    }
    return true;
}

} // namespace TQ::UI
