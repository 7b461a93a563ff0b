/*
 * Draws the rows in sight with a small pool of objects. Changes of the count, the template or the
 * rectangle go through bindRows(), scrolling goes straight to refresh(); there visibleRange() says
 * which indices are seen, drawRange() hands rows that left to spare_, and drawRow() takes them
 * from there, places and binds them. Positions run along the scroll direction from the content's
 * start, whichever direction that is. Hooks may call back in while drawing: a refresh then just
 * sets again_, and the loop in refresh() goes round once more.
 */
#include "engine/ui/recycling_view.h"

#include "engine/content/clone.h"
#include "engine/time/clock.h"

void RecyclingView::onCreated()
{
    object().addRect();
}

void RecyclingView::onDestroyed()
{
    if (scrolling_)
        scrolling_->end();
}

bool RecyclingView::initialize()
{
    if (initialized_)
        return true;
    if (!scrollView_)
        scrollView_ = object().inChildren<ScrollView>(true);
    // Nothing is marked as done on failure, so a later call looks for the parts again.
    if (!scrollView_ || !scrollView_->content())
        return false;
    if (!rowTemplate_ && content().childCount() > 0)
        rowTemplate_ = content().child(0);
    if (!rowTemplate_ || !rowTemplate_->rect())
        return false;
    initialized_ = true;
    takeTemplate();
    content().addRect();
    scrollView_->horizontal = isHorizontal();
    scrollView_->vertical = !isHorizontal();
    scrolling_ = scrollView_->onValueChanged.add([self = Ref(this)](Vector2) { self->refresh(); });
    return true;
}

void RecyclingView::takeTemplate()
{
    cell_ = rowTemplate_->addRect().size();
    rowTemplate_->setActive(false);
}

void RecyclingView::setRowTemplate(SceneObject* row)
{
    rowTemplate_ = row;
    if (!initialized_ || !row)
        return;
    takeTemplate();
    for (auto& one : std::exchange(drawn_, {}))
        spare_.push_back(one.row);
    for (auto& spare : std::exchange(spare_, {}))
        if (spare)
            spare->destroy();
    bindRows();
}

SceneObject& RecyclingView::content() const
{
    return *scrollView_->content();
}

// Places along the way

static float along(bool horizontal, Vector2 v)
{
    return horizontal ? v.x : v.y;
}

void RecyclingView::measure()
{
    starts_.clear();
    int32_t across = std::max(columns(), 1);
    // With lengths 50 and 30 and a gap of 10, starts_ becomes 0, 60, 100: a start for each line,
    // then the end with its gap, which lengthOf() takes off again. The first row of a line sets
    // the length for the whole line. A negative length for row 0 leaves starts_ empty, and each
    // line then counts as long as the template.
    if (count_ > 0 && rowLength(0) >= 0) {
        float gap = along(isHorizontal(), spacing_), at = 0;
        for (int32_t i = 0; i < count_; i += across) {
            starts_.push_back(at);
            at += std::max(rowLength(i), 0.0f) + gap;
        }
        starts_.push_back(at);
    }
    auto& rect = *content().rect();
    isHorizontal() ? rect.setWidth(contentLength()) : rect.setHeight(contentLength());
}

float RecyclingView::startOf(int32_t index) const
{
    int32_t line = index / std::max(columns(), 1);
    if (!starts_.empty())
        return starts_[std::min<size_t>(line, starts_.size() - 1)];
    return line * (along(isHorizontal(), cell_) + along(isHorizontal(), spacing_));
}

float RecyclingView::lengthOf(int32_t index) const
{
    if (starts_.empty())
        return along(isHorizontal(), cell_);
    size_t line = index / std::max(columns(), 1);
    return line + 1 < starts_.size()
               ? starts_[line + 1] - starts_[line] - along(isHorizontal(), spacing_)
               : 0;
}

float RecyclingView::contentLength() const
{
    return count_ > 0 ? startOf(count_ - 1) + lengthOf(count_ - 1) : 0;
}

float RecyclingView::viewportLength() const
{
    return along(isHorizontal(), scrollView_->viewport().rect()->size());
}

float RecyclingView::position() const
{
    Rect view = scrollView_->viewport().rect()->rect(), all = scrollView_->contentBounds();
    // y points up while positions count downwards, so the vertical one is taken between the upper
    // edges: content top at 300 and viewport top at 0 give 300.
    return isHorizontal() ? view.x - all.x : all.max().y - view.max().y;
}

void RecyclingView::setPosition(float wanted)
{
    float move = wanted - position();
    Vector2 anchored = content().rect()->anchoredPosition();
    scrollView_->stopMovement();
    scrollView_->setContentPosition(isHorizontal() ? Vector2{anchored.x - move, anchored.y}
                                                   : Vector2{anchored.x, anchored.y + move});
    refresh();
}

void RecyclingView::scrollTo(int32_t index, float offset)
{
    if (!initialize() || index < 0 || index >= count_)
        return;
    float last = std::max(contentLength() - viewportLength(), 0.0f);
    setPosition(std::clamp(startOf(index) - offset, 0.0f, last));
}

void RecyclingView::scrollToEnd()
{
    if (initialize())
        setPosition(std::max(contentLength() - viewportLength(), 0.0f));
}

void RecyclingView::reveal(int32_t index)
{
    if (!initialize() || index < 0 || index >= count_)
        return;
    float start = startOf(index), end = start + lengthOf(index), now = position();
    // A row before the view is lined up with its start, one behind it with its end: a row from 500
    // to 550 in a viewport of 300 is scrolled to 250, so that the view ends at 550.
    if (start < now)
        scrollTo(index);
    else if (end > now + viewportLength())
        scrollTo(index, viewportLength() - lengthOf(index));
}

int32_t RecyclingView::nearestRow(float viewportPoint) const
{
    if (!initialized_)
        return -1;
    float point = position() + viewportPoint * viewportLength(), best = INFINITY;
    int32_t nearest = -1;
    auto [first, end] = visibleRange();
    for (int32_t i = first; i < end; ++i) {
        float away = std::abs(startOf(i) + lengthOf(i) / 2 - point);
        if (away < best)
            std::tie(best, nearest) = std::pair(away, i);
    }
    return nearest;
}

/// The first index and the one behind the last; at least one row while there are any.
std::pair<int32_t, int32_t> RecyclingView::visibleRange() const
{
    if (count_ == 0)
        return {0, 0};
    int32_t across = std::max(columns(), 1), lines = (count_ + across - 1) / across;
    // Pulled in by 0.1 at both ends, so a row that just touches the edge isn't counted.
    float from = position() + 0.1f, to = from + viewportLength() - 0.2f; // rounding
    auto lineAt = [&](float place) {
        if (!starts_.empty())
            return int32_t(std::ranges::upper_bound(starts_, place) - starts_.begin()) - 1;
        float step = along(isHorizontal(), cell_) + along(isHorizontal(), spacing_);
        // Clamped before the cast, as a float out of the range of int32_t has no defined result
        // there.
        return step > 0 ? int32_t(std::clamp(std::floor(place / step), -1e9f, 1e9f)) : 0;
    };
    int32_t first = std::clamp(lineAt(from), 0, lines - 1);
    int32_t last = std::clamp(lineAt(to), first, lines - 1);
    return {first * across, std::min((last + 1) * across, count_)};
}

// Rows

Ptr<SceneObject> RecyclingView::rowObject(int32_t index) const
{
    auto at = std::ranges::find(drawn_, index, &Drawn::index);
    return at == drawn_.end() ? nullptr : at->row.get();
}

SceneObject& RecyclingView::makeRow()
{
    SceneObject& row = clone(*rowTemplate_, &content());
    row.setActive(true);
    guarded([&] { rowCreated(row); });
    return row;
}

void RecyclingView::place(SceneObject& row, int32_t index) const
{
    auto& plain = rowTemplate_ ? *rowTemplate_->rect() : *row.rect(); // it may leave a column
    int32_t across = columns();
    Vector2 min = plain.anchorMin(), max = plain.anchorMax(), pivot = plain.pivot();
    Vector2 at = plain.anchoredPosition(), size = plain.sizeDelta();
    float start = startOf(index), length = lengthOf(index);
    float side = (index % std::max(across, 1)) *
                 (along(!isHorizontal(), cell_) + along(!isHorizontal(), spacing_));
    // Along the way, and across it as well in a grid, the anchors are pinned to the left or top;
    // otherwise the template's own anchors stay, so a row may stretch with the content. The
    // anchored position is that of the pivot: in a vertical list, start 60, length 50 and a pivot
    // of 0.5 give y = -85.
    if (isHorizontal() || across > 1) {
        min.x = max.x = 0;
        size.x = isHorizontal() ? length : cell_.x;
        at.x = (isHorizontal() ? start : side) + size.x * pivot.x;
    }
    if (!isHorizontal() || across > 1) {
        min.y = max.y = 1;
        size.y = isHorizontal() ? cell_.y : length;
        at.y = -(isHorizontal() ? side : start) - size.y * (1 - pivot.y);
    }
    row.rect()->place(min, max, pivot, at, size);
}

void RecyclingView::setRowCount(int32_t count)
{
    count_ = std::max(count, 0);
    bindRows();
}

void RecyclingView::bindRows()
{
    bindAll_ = true;
    boundAt_ = Clock::time();
    refresh();
}

void RecyclingView::withoutDrawing(const std::function<void()>& work)
{
    // The former value is put back, so a nested call doesn't end the outer one's hold. Refreshes
    // asked for by `work` just set again_; outside of refresh() it is for the caller to draw
    // afterwards.
    bool before = std::exchange(refreshing_, true);
    guarded(work);
    refreshing_ = before;
}

void RecyclingView::refresh()
{
    if (refreshing_) { // from inside a hook: once more behind it
        again_ = true;
        return;
    }
    if (!initialize())
        return;
    withoutDrawing([this] {
        for (int round = 0; round < 100; ++round) { // a hook may change something each time
            again_ = false;
            if (bindAll_) {
                measure();
                // Fewer or shorter rows may leave the view beyond the content's end; this brings
                // it back. If that moves the content, the scroll listener sets again_, so this
                // round merely unbinds and sorts out rows, and the next one draws.
                scrollView_->setContentPosition(content().rect()->anchoredPosition() +
                                                scrollView_->overshoot());
            }
            drawRange();
            if (!again_ || !scrollView_)
                break;
        }
    });
}

void RecyclingView::drawRange()
{
    auto [first, end] = visibleRange();
    if (std::exchange(bindAll_, false))
        for (auto& one : drawn_)
            one.bound = false;
    for (auto& one : drawn_)
        if (one.index < first || one.index >= end)
            spare_.push_back(one.row);
    std::erase_if(drawn_, [first = first, end = end](auto& one) {
        return !one.row || one.index < first || one.index >= end;
    });
    std::erase(spare_, nullptr); // somebody destroyed it
    for (int32_t index = first; index < end && !again_ && scrollView_; ++index)
        drawRow(index);
    // Done last, so that a row that goes straight from one index to another isn't switched off and
    // on between.
    for (auto& row : spare_)
        if (row)
            row->setActive(false);
}

void RecyclingView::drawRow(int32_t index)
{
    // drawn_ stays sorted by index, which onLateUpdate() relies on when it looks at both ends
    // alone.
    auto at = std::ranges::lower_bound(drawn_, index, {}, &Drawn::index);
    if (at == drawn_.end() || at->index != index)
        at = drawn_.insert(at, {index, takeSpare()});
    if (at->bound)
        return;
    SceneObject& row = *at->row;
    row.setActive(true);
    if (again_) // a hook of the row has changed the items: this one may be gone
        return;
    at->bound = true;
    place(row, index);
    guarded([&] { rowBound(row, index); });
}

SceneObject* RecyclingView::takeSpare()
{
    if (spare_.empty())
        return &makeRow();
    auto row = spare_.front().get(); // in their order: a list that is filled anew keeps its rows
    spare_.erase(spare_.begin());
    return row;
}

void RecyclingView::onRectChanged()
{
    if (initialized_)
        bindRows();
}

void RecyclingView::onLateUpdate()
{
    if (initialized_ && !refreshing_) {
        // Catches what comes without a scroll event, such as a viewport that has changed its size.
        auto [first, end] = visibleRange();
        if (drawn_.empty() ? first != end
                           : drawn_.front().index != first || drawn_.back().index + 1 != end)
            refresh();
    }
}

DESCRIBE(RecyclingView);
