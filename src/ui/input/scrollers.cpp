/*
 * Shares drags and wheel turns between an inner scroll view and an outer one, and tells callbacks
 * about drags. onBeginDrag() of VHScroller chooses the receiver once and keeps it in isSelf, which
 * the later events of that drag follow. In both classes finger names the pointer that owns the
 * drag, and other pointers are ignored until it ends or the view is disabled.
 */
#include "ui/input/scrollers.h"

#include "engine/reflection/hotfix.h"

void VHScroller::onStart()
{
    HOTFIX(onStart);
    // The search starts at the parent so that this view can't become its own outer one.
    if (!parentScroll && object().parent())
        parentScroll = object().parent()->inParents<ScrollView>();
}

void VHScroller::onDisabled()
{
    HOTFIX(onDisabled);
    if (finger && !isSelf && parentScroll) { // nobody else tells it of the end
        PointerEvent end;
        end.pointerId = *finger;
        parentScroll->onEndDrag(end);
    }
    finger.reset();
    ScrollView::onDisabled();
}

bool VHScroller::wants(Vector2 delta) const
{
    float x = std::abs(delta.x), y = std::abs(delta.y);
    if (isVertical)
        return x < y;
    constexpr float slack = 1e-4f; // rounding
    float position = normalizedPosition().x;
    // A drag of (5, 2) at position 0 goes to the outer view, as there is nothing left to uncover
    // on that side; at 0.5 this view keeps it.
    bool atEnd = delta.x > 0 ? position <= slack : position >= 1 - slack;
    return x > y && !atEnd;
}

void VHScroller::onPotentialDrag(PointerEvent& event)
{
    HOTFIX(onPotentialDrag, event);
    // Both views are prepared, since the receiver is only chosen when the drag begins.
    ScrollView::onPotentialDrag(event);
    if (parentScroll)
        parentScroll->onPotentialDrag(event);
}

void VHScroller::onBeginDrag(PointerEvent& event)
{
    HOTFIX(onBeginDrag, event);
    if (finger && finger != event.pointerId)
        return; // a second one changes nothing
    finger = event.pointerId;
    // Equal movement on both axes goes to the outer view, as wants() compares strictly.
    isSelf = !parentScroll || wants(event.delta);
    if (isSelf)
        ScrollView::onBeginDrag(event);
    else
        parentScroll->onBeginDrag(event);
}

void VHScroller::onDrag(PointerEvent& event)
{
    HOTFIX(onDrag, event);
    if (finger != event.pointerId)
        return;
    if (isSelf)
        ScrollView::onDrag(event);
    else
        parentScroll->onDrag(event);
}

void VHScroller::onEndDrag(PointerEvent& event)
{
    HOTFIX(onEndDrag, event);
    if (finger != event.pointerId)
        return;
    // Reset before the callbacks, so that one which disables this view doesn't send the outer one
    // a second end.
    finger.reset();
    if (isSelf)
        ScrollView::onEndDrag(event);
    else
        parentScroll->onEndDrag(event);
    auto& onEnd = isSelf ? ThisOnEndDragFunction : ParentOnEndDragFunction;
    if (onEnd)
        onEnd();
}

void VHScroller::onScroll(PointerEvent& event)
{
    HOTFIX(onScroll, event);
    if (!parentScroll || !content())
        return ScrollView::onScroll(event);
    Vector2 turned = event.scrollDelta;
    bool isAcross = !vertical && parentScroll->vertical && std::abs(turned.y) > std::abs(turned.x);
    Vector3 before = content()->position(); // changes whichever of the two moves
    isAcross ? parentScroll->onScroll(event) : ScrollView::onScroll(event);
    // If nothing moved, the view tried first had no way to go, and the other one gets the same
    // event.
    if (content()->position() == before)
        isAcross ? ScrollView::onScroll(event) : parentScroll->onScroll(event);
}

void ScrollOnBeginEndDrag::onBeginDrag(PointerEvent& event)
{
    HOTFIX(onBeginDrag, event);
    if (finger && finger != event.pointerId)
        return; // a second one changes nothing
    finger = event.pointerId;
    // The owner hears of the start before the view handles it, and of the end after.
    if (onBegonDrag)
        onBegonDrag();
    ScrollView::onBeginDrag(event);
}

void ScrollOnBeginEndDrag::onEndDrag(PointerEvent& event)
{
    HOTFIX(onEndDrag, event);
    if (finger != event.pointerId)
        return;
    finger.reset();
    ScrollView::onEndDrag(event);
    if (onEndDrag_)
        onEndDrag_();
}

void ScrollOnBeginEndDrag::onDisabled()
{
    HOTFIX(onDisabled);
    // Otherwise the next drag by another finger would be ignored.
    finger.reset();
    ScrollView::onDisabled();
}
