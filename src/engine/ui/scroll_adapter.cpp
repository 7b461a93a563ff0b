/*
 * Gives each row object of the recycling view a holder that stays with it from item to item, and
 * can bring a row to the middle when scrolling ends. Changes of the store end in setRowCount(),
 * which binds the drawn rows anew. Snapping runs once a frame after the base class has drawn: it
 * notes movement, waits until the view is slow enough, picks a row and glides there over snapTime.
 */
#include "engine/ui/scroll_adapter.h"

#include "engine/time/clock.h"

Ptr<RowHolder> ScrollAdapter::holder(int32_t index) const
{
    auto at = holders_.find(rowObject(index));
    return at == holders_.end() ? nullptr : at->second.get();
}

void ScrollAdapter::rowBound(SceneObject& row, int32_t index)
{
    auto& holder = holders_[&row];
    if (!holder || !holder->root) { // or of a destroyed row that lay at the same place
        holder = CreateViewsHolder(index);
        holder->root = &row;
        holder->itemIndex = index;
        holder->CollectViews();
    }
    holder->itemIndex = index;
    UpdateViewsHolder(*holder);
}

void ScrollAdapter::itemsReplaced(int32_t count)
{
    setRowCount(count);
}

void ScrollAdapter::itemsInserted(int32_t, int32_t count)
{
    setRowCount(rowCount() + count);
}

void ScrollAdapter::itemsRemoved(int32_t, int32_t count)
{
    setRowCount(rowCount() - count);
}

void ScrollAdapter::jumpTo(int32_t index, float offset)
{
    scrollTo(index, offset);
    snapLeft_ = 0;
    scrolled_ = false;
    jumpFrame_ = snapping ? Clock::frameCount() : -1;
    // Taken after the scroll, so snap() doesn't see the jump as movement and pull away from it.
    if (isInitialized())
        lastPosition_ = position();
}

float ScrollAdapter::snapPlace(int32_t index) const
{
    float middle = startOf(index) + lengthOf(index) / 2 - viewportLength() / 2;
    return std::clamp(middle, 0.0f, std::max(contentLength() - viewportLength(), 0.0f));
}

void ScrollAdapter::onLateUpdate()
{
    RecyclingView::onLateUpdate();
    if (jumpFrame_ >= 0 && jumpFrame_ != Clock::frameCount()) {
        jumpFrame_ = -1;
        onSnapEnded.fire();
    }
    if (snapping && isInitialized())
        snap();
}

int32_t ScrollAdapter::rowAhead() const
{
    constexpr float rest = 0.3f; // of the row, from a fifth of the way to its half
    int32_t nearest = nearestRow(0.5f);
    float way = position() - scrollStart_;
    if (nearest < 0 || way == 0)
        return nearest;
    // A row of 100 in a viewport of 400 gives 0.5 + 0.3 * 100 / 400 = 0.575, 30 units ahead of the
    // middle. From a centred row without spacing, a swipe of a little over 20 thus reaches the
    // next one.
    return nearestRow(0.5f + std::copysign(rest, way) * lengthOf(nearest) / viewportLength());
}

void ScrollAdapter::snap()
{
    auto& view = *scrollView();
    float now = position(), before = std::exchange(lastPosition_, now);
    bool moved = std::abs(now - before) > 0.01f;
    if (view.isDragging() && !dragged_)
        scrollStart_ = before;
    dragged_ = view.isDragging();
    if (dragged_) {
        scrolled_ = true;
        if (std::exchange(snapLeft_, 0) > 0) // taken in the middle of it
            onSnapEnded.fire();
        return;
    }
    if (snapLeft_ <= 0) {
        if (!scrolled_ && moved)
            scrollStart_ = before;
        scrolled_ |= moved;
        float speed = length(view.velocity());
        int32_t row = rowAhead();
        if (!scrolled_ || row < 0 || speed > viewportLength())
            return;
        scrolled_ = false;
        snapTarget_ = snapPlace(row);
        snapLeft_ = std::max(snapTime, 0.001f);
    }
    // This makes an even speed: with 0.2 s left and frames of 0.05 s the parts are 1/4, 1/3, 1/2
    // and 1 of what remains.
    float time = Clock::unscaledDeltaTime(), part = std::min(time / snapLeft_, 1.0f);
    snapLeft_ -= time;
    setPosition(now + (snapTarget_ - now) * part);
    lastPosition_ = position();
    if (snapLeft_ <= 0) {
        snapLeft_ = 0;
        onSnapEnded.fire();
    }
}
