/*
 * Moves a content rectangle behind a viewport by drag, wheel, scrollbars and code, and lets it run
 * on or spring back afterwards. These moves end in setContentPosition(), which holds locked axes,
 * updates the bars and then tells the listeners. overshoot() is the common measure: what has to be
 * added to bring the content back to the edges, zero when nothing needs correcting. A drag sets
 * the position at once and onLateUpdate() derives the speed from it; once the finger is gone,
 * moveOn() uses up that speed on each axis.
 */
#include "engine/ui/scroll_view.h"

#include "engine/time/clock.h"
#include "engine/ui/screen_points.h"

static float& on(int axis, Vector2& v)
{
    return axis ? v.y : v.x;
}

static float on(int axis, const Vector2& v)
{
    return axis ? v.y : v.x;
}

Rect ScrollView::contentBounds() const
{
    if (!content_ || !content_->rect())
        return {};
    if (content_->parent() == &viewport() && content_->localRotation() == Quaternion()) {
        Rect own = content_->rect()->rect(); // exact, also for very long content
        Vector2 scale = content_->localScale().xy(), at = content_->localPosition().xy();
        Vector2 min = at + own.min() * scale, size = own.size() * scale;
        return {min.x, min.y, size.x, size.y};
    }
    auto corners = content_->rect()->worldCorners();
    Matrix4 toView = viewport().localToWorld().inverse();
    Vector3 a = toView.point(corners[0]), b = toView.point(corners[2]);
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

Vector2 ScrollView::overshoot(Vector2 delta) const
{
    Rect bounds = contentBounds(), view = viewport().rect()->rect();
    // In a view from 0 to 100, content from 20 to 200 gives -20 and content from -150 to 80 gives
    // 20.
    auto gap = [](float min, float max, float low, float high, bool top) {
        if (max - min <= high - low) // all fits: it stays at the left or the top
            return top ? high - max : low - min;
        return min > low ? low - min : max < high ? high - max : 0;
    };
    Vector2 min = bounds.min() + delta, max = bounds.max() + delta;
    return {horizontal ? gap(min.x, max.x, view.x, view.max().x, false) : 0,
            vertical ? gap(min.y, max.y, view.y, view.max().y, true) : 0};
}

// The position

float ScrollView::normalized(int axis) const
{
    Rect bounds = contentBounds(), view = viewport().rect()->rect();
    float hidden = on(axis, bounds.size()) - on(axis, view.size());
    float before = on(axis, view.min()) - on(axis, bounds.min());
    // With 300 units hidden and 75 of them before the view this is 0.25; vertically 0 is the
    // bottom and 1 the top. With next to nothing hidden it is 0 or 1, without a division.
    return hidden > 0.01f ? before / hidden : before > 0.01f ? 1 : 0;
}

Vector2 ScrollView::normalizedPosition() const
{
    if (!content_)
        return {};
    // A layout that still waits may change the content's size, so it is done before measuring.
    rebuilding::settle(*content_);
    return {normalized(0), normalized(1)};
}

void ScrollView::setNormalizedPosition(Vector2 position)
{
    setNormalized(0, position.x);
    setNormalized(1, position.y);
}

void ScrollView::setNormalized(int axis, float position)
{
    if (!content_ || !content_->rect())
        return;
    rebuilding::settle(*content_);
    Rect bounds = contentBounds(), view = viewport().rect()->rect();
    float hidden = std::max(on(axis, bounds.size()) - on(axis, view.size()), 0.0f);
    Vector2 anchored = content_->rect()->anchoredPosition();
    if (hidden > 0)
        on(axis, anchored) += on(axis, view.min()) - position * hidden - on(axis, bounds.min());
    else
        on(axis, anchored) += on(axis, overshoot());
    on(axis, velocity_) = 0;
    setContentPosition(anchored);
}

void ScrollView::setContentPosition(Vector2 anchored)
{
    // Taken before the early returns, so the mark counts for this one call and can't make a later
    // jump look like a drag.
    bool isDrag = std::exchange(followingDrag_, false);
    if (!content_ || !content_->rect())
        return;
    Vector2 old = content_->rect()->anchoredPosition();
    anchored = {horizontal ? anchored.x : old.x, vertical ? anchored.y : old.y};
    if (distance(anchored, old) < 1e-3f)
        return;
    content_->rect()->setAnchoredPosition(anchored);
    if (dragging_ && !isDrag) { // it goes on from there, and the jump is no speed
        contentStart_ += anchored - old;
        lastPosition_ += anchored - old;
    }
    showBars();
    onValueChanged.fire({normalized(0), normalized(1)});
}

// Dragging

void ScrollView::onPotentialDrag(PointerEvent& event)
{
    constexpr float aimable = 200;         // units a second
    if (distance(velocity_, {}) > aimable) // the finger only stops it
        event.eligibleForClick = false;
    stopMovement();
}

void ScrollView::onBeginDrag(PointerEvent& event)
{
    if (event.pointerId < PointerEvent::MouseLeft || !content_ || !content_->rect() ||
        (dragging_ && draggedBy_ != event.pointerId))
        return;
    auto start = screenPoint::toLocal(viewport(), event.position, event.pressCamera());
    if (!start)
        return;
    dragging_ = true;
    draggedBy_ = event.pointerId;
    dragStart_ = *start;
    contentStart_ = lastPosition_ = content_->rect()->anchoredPosition();
}

/// Over the edge the content follows ever less.
static float stretched(float over, float room)
{
    if (room <= 0)
        return 0;
    // Grows towards `room` and doesn't reach it: 100 over in a view of 400 gives (1 - 1 / 1.1375)
    // * 400, about 48.
    return (1 - 1 / (std::abs(over) * 0.55f / room + 1)) * room * (over < 0 ? -1 : 1);
}

void ScrollView::onDrag(PointerEvent& event)
{
    if (!dragging_ || draggedBy_ != event.pointerId || !content_)
        return;
    auto now = screenPoint::toLocal(viewport(), event.position, event.pressCamera());
    if (!now)
        return;
    Vector2 wanted = contentStart_ + *now - dragStart_;
    Vector2 over = overshoot(wanted - content_->rect()->anchoredPosition());
    // First back to the edge, then out again by the damped part; `over` points inwards, hence the
    // minus. A drag to 100 beyond the edge of a 400 view thus ends about 48 beyond it.
    wanted += over;
    Vector2 room = viewport().rect()->size();
    if (elastic)
        wanted -= Vector2{stretched(over.x, room.x), stretched(over.y, room.y)};
    followingDrag_ = true;
    setContentPosition(wanted);
}

void ScrollView::onEndDrag(PointerEvent& event)
{
    if (draggedBy_ == event.pointerId)
        dragging_ = false;
}

void ScrollView::onScroll(PointerEvent& event)
{
    if (!content_ || !content_->rect())
        return;
    Vector2 turned = event.scrollDelta;
    if (!vertical && std::abs(turned.y) > std::abs(turned.x))
        turned.x = -turned.y; // down leads on, as it does elsewhere
    Vector2 step = turned * -scrollSensitivity;
    Vector2 over = overshoot(step);
    setContentPosition(content_->rect()->anchoredPosition() + step + over);
}

void ScrollView::onLateUpdate()
{
    if (!content_ || !content_->rect())
        return;
    Vector2 position = content_->rect()->anchoredPosition();
    float time = Clock::unscaledDeltaTime();
    if (dragging_ && inertia && time > 0) {
        Vector2 speed = (position - lastPosition_) / time;
        // Blends in the new speed by a share that grows with the frame time, 0.4 at 0.02 s, so a
        // single jerky frame doesn't set the throw.
        velocity_ = lerp(velocity_, speed, std::min(time * 20, 1.0f));
    } else if (!dragging_) {
        for (int axis : {0, 1})
            moveOn(axis, time, position);
        setContentPosition(position);
    }
    // Read back, as a locked axis, a tiny step or a listener may have left it elsewhere than
    // `position`.
    lastPosition_ = content_->rect()->anchoredPosition();
    Rect view = viewport().rect()->rect();
    Vector2 size = content_->rect()->size();
    if (lastSize_ != size || lastView_ != view) {
        lastSize_ = size;
        lastView_ = view;
        showBars();
    }
}

void ScrollView::moveOn(int axis, float time, Vector2& position)
{
    float& speed = on(axis, velocity_);
    float over = on(axis, overshoot(position - content_->rect()->anchoredPosition()));
    if (std::abs(over) > 0.05f && elastic) { // a damped spring without a swing
        // The critically damped solution, with -over as the way beyond the edge. For 10 beyond,
        // speed 0, elasticity 0.1 and 0.05 s: pull 20, push 200, left (10 + 10) / e, about 7.4. As
        // it is solved for the time and not stepped, long frames don't make it swing.
        float pull = 2 / std::max(elasticity, 0.01f), decay = std::exp(-pull * time);
        float push = speed - pull * over;
        float left = (-over + push * time) * decay;
        speed = (speed - push * pull * time) * decay;
        if (std::abs(left) < 0.1f) {
            left = 0;
            speed = 0;
        }
        on(axis, position) += over + left;
        return;
    }
    if (std::abs(over) > 0) {
        on(axis, position) += over;
        speed = 0;
    }
    if (speed == 0)
        return;
    // `deceleration` is the part of the speed that remains after a second: 0.25 leaves half after
    // 0.5 s, whatever the frame rate.
    speed = inertia ? speed * std::pow(std::clamp(deceleration, 0.0f, 1.0f), time) : 0;
    if (std::abs(speed) < 1)
        speed = 0;
    on(axis, position) += speed * time;
    if (!elastic) {
        float beyond = on(axis, overshoot(position - content_->rect()->anchoredPosition()));
        on(axis, position) += beyond;
        if (beyond != 0)
            speed = 0;
    }
}

// Scrollbars

void ScrollView::onEnabled()
{
    for (int axis : {0, 1})
        if (auto& bar = axis ? verticalBar_ : horizontalBar_)
            barListeners_[axis] = bar->onValueChanged.add([self = Ref(this), axis](float value) {
                if (!self->showingBars_)
                    self->setNormalized(axis, value);
            });
}

void ScrollView::onDisabled()
{
    dragging_ = false;
    stopMovement();
    // onEnabled() adds new ones each time, so these must end or one move of a bar would arrive
    // twice.
    for (auto& listener : barListeners_)
        if (listener)
            listener->end();
}

void ScrollView::showBars()
{
    // Values set here come back through the bar's onValueChanged; the listener from onEnabled()
    // ignores them while this is set. The former value is restored, as another listener of the bar
    // may lead here again.
    bool before = std::exchange(showingBars_, true);
    for (int axis : {0, 1}) {
        auto& bar = axis ? verticalBar_ : horizontalBar_;
        if (!bar)
            continue;
        float whole = on(axis, contentBounds().size());
        bar->setSize(whole > 0 ? on(axis, viewport().rect()->size()) / whole : 1);
        bar->setValue(normalized(axis)); // others follow it, too
    }
    showingBars_ = before;
}
