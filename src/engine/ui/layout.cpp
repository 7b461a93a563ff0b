/*
 * Computes wanted sizes and places rectangles, one axis per pass. A pass walks from an object down
 * to its children, so a parent has set a child's size before the child divides it among its own.
 * Linear groups ask their children through `layoutSizeOf`, grids use fixed cells, and both write
 * the result with `placeChild`. Changes that need a new pass are reported through
 * `rebuilding::addLayout`.
 */
#include "engine/ui/layout.h"

#include "engine/guard.h"

static auto& groups()
{
    static std::vector<LayoutGroup*> all;
    return all;
}

template <class T>
static bool isActive(T* part)
{
    // The interfaces don't derive from `Component`, so the cast goes across the object; a part
    // that is no component counts as active.
    auto component = dynamic_cast<Component*>(part);
    return !component || component->isActiveAndEnabled();
}

LayoutSize layoutSizeOf(SceneObject& object, int axis)
{
    // The three sizes are picked separately, by the highest priority that gives one. A
    // `LayoutElement` of priority 1 with nothing but a preferred width of 50 beats 80 from a
    // source of priority 0, yet leaves the minimum to that source.
    std::array<float, 3> best{-1, -1, -1};
    std::array<int, 3> priority{INT32_MIN, INT32_MIN, INT32_MIN};
    for (auto source : object.getAll<LayoutSource>()) {
        if (!isActive(source))
            continue;
        LayoutSize size = source->layoutSize(axis);
        float wanted[] = {size.min, size.preferred, size.flexible};
        for (int i = 0; i < 3; ++i)
            if (auto rank = std::pair(source->layoutPriority(), wanted[i]);
                wanted[i] >= 0 && rank > std::pair(priority[i], best[i]))
                std::tie(priority[i], best[i]) = rank;
    }
    LayoutSize all{std::max(best[0], 0.0f), 0, std::max(best[2], 0.0f)};
    // A minimum of 60 with a preferred size of 50 gives 60 for both; the `clamp` in `layOutAcross`
    // needs this order.
    all.preferred = std::max(best[1], all.min);
    return all;
}

bool isLaidOut(SceneObject& object)
{
    auto controllers = object.getAll<LayoutController>();
    return std::ranges::any_of(controllers, [](auto one) { return isActive(one); });
}

void layOutTree(SceneObject& object, int axis)
{
    auto controllers = object.getAll<LayoutController>();
    auto isGroup = [](auto one) { return dynamic_cast<LayoutGroup*>(one) != nullptr; };
    std::ranges::stable_partition(controllers, std::not_fn(isGroup)); // its own size comes first
    for (auto controller : controllers)
        if (isActive(controller))
            guarded([&] { controller->layOut(axis); });
    for (size_t i = 0; i < object.childCount(); ++i)
        if (object.child(i)->activeSelf())
            layOutTree(*object.child(i), axis);
}

LayoutSize LayoutElement::layoutSize(int axis)
{
    return axis ? LayoutSize{minHeight, preferredHeight, flexibleHeight}
                : LayoutSize{minWidth, preferredWidth, flexibleWidth};
}

void LayoutElement::mark()
{
    // Doesn't ask whether the element is active, as the group's does: `onDisabled` calls it too,
    // when its sizes stop counting.
    rebuilding::addLayout(object());
}

void LayoutGroup::mark()
{
    if (isActiveAndEnabled())
        rebuilding::addLayout(object());
}

void LayoutGroup::onEnabled()
{
    groups().push_back(this);
    mark();
}

void LayoutGroup::onDisabled()
{
    // The list holds bare pointers, so a group has to leave it before it goes.
    std::erase(groups(), this);
}

void LayoutGroup::onRectChanged()
{
    if (rebuilding::phase() != RebuildPhase::Layout) // that reaches it anyway
        mark();
}

void LayoutGroup::findChanges()
{
    for (auto group : groups())
        if (std::exchange(group->seen_, group->object().treeVersion()) != group->seen_)
            group->mark();
}

std::vector<SceneObject*> LayoutGroup::laidOutChildren() const
{
    std::vector<SceneObject*> all;
    for (auto child : object().children()) {
        auto element = child->get<LayoutElement>();
        if (child->activeSelf() && child->rect() && !(element && element->ignoreLayout))
            all.push_back(child);
    }
    return all;
}

float LayoutGroup::paddingOf(int axis) const
{
    return axis ? padding.top + padding.bottom : padding.left + padding.right;
}

float LayoutGroup::room(int axis) const
{
    Vector2 size = object().rect()->size();
    return (axis ? size.y : size.x) - paddingOf(axis);
}

float LayoutGroup::alignment(int axis) const
{
    // Anchors are numbered in rows of three from the upper left: 5 gives 1 horizontally and 0.5
    // vertically, the right edge at middle height.
    int place = int(childAlignment);
    return (axis ? place / 3 : place % 3) * 0.5f;
}

void LayoutGroup::placeChild(SceneObject& child, int axis, float start, float size) const
{
    auto& rect = *child.rect();
    Vector2 anchored = rect.anchoredPosition(), delta = rect.size(), pivot = rect.pivot();
    // With other anchors the old position meant something else, so it is dropped. Otherwise the
    // coordinate of the other axis stays as its own pass left it.
    if (rect.anchorMin() != Vector2{0, 1} || rect.anchorMax() != Vector2{0, 1})
        anchored = {};
    if (axis) {
        delta.y = size;
        // Upward is positive and the position is that of the pivot: start 10, size 40 and pivot
        // 0.5 give -30.
        anchored.y = -start - size * (1 - pivot.y);
    } else {
        delta.x = size;
        anchored.x = start + size * pivot.x;
    }
    rect.place({0, 1}, {0, 1}, pivot, anchored, delta);
}

LayoutSize LinearGroup::childSize(SceneObject& child, int axis) const
{
    LayoutSize size;
    if (axis ? controlHeight : controlWidth) {
        size = layoutSizeOf(child, axis);
    } else {
        // A size the group doesn't control is both minimum and preferred, so it isn't shrunk.
        Vector2 now = child.rect()->size();
        size = {axis ? now.y : now.x, axis ? now.y : now.x, 0};
    }
    if (axis ? expandHeight : expandWidth)
        size.flexible = std::max(size.flexible, 1.0f);
    return size;
}

LayoutSize LinearGroup::layoutSize(int axis)
{
    auto children = laidOutChildren();
    LayoutSize all{0, 0, 0};
    for (auto child : children) {
        LayoutSize one = childSize(*child, axis);
        // Along the axis sizes add up, across it the largest counts. Widths of 50 and 70 with
        // spacing 10 and a padding of 5 on both sides make a row 140 wide.
        if (axis == axis_)
            all = {all.min + one.min, all.preferred + one.preferred, all.flexible + one.flexible};
        else
            all = {std::max(all.min, one.min), std::max(all.preferred, one.preferred),
                   std::max(all.flexible, one.flexible)};
    }
    float extra = paddingOf(axis);
    if (axis == axis_ && !children.empty())
        extra += spacing * float(children.size() - 1);
    return {all.min + extra, all.preferred + extra, all.flexible};
}

void LinearGroup::layOut(int axis)
{
    auto children = laidOutChildren();
    if (axis == axis_)
        layOutAlong(children);
    else
        layOutAcross(children);
}

void LinearGroup::layOutAlong(const std::vector<SceneObject*>& children)
{
    LayoutSize all = LinearGroup::layoutSize(axis_);
    // `all` includes the padding, so the room has to include it as well.
    float room = this->room(axis_) + paddingOf(axis_);
    float left = room - all.preferred; // to be shared out
    // 1 keeps the preferred sizes, 0 goes down to the minimum. With minimum 100, preferred 200 and
    // room 150 it is 0.5, so a child between 40 and 80 gets 60.
    float shrink = all.preferred > all.min ? (room - all.min) / (all.preferred - all.min) : 0;
    shrink = std::clamp(shrink, 0.0f, 1.0f);
    float at = axis_ ? padding.top : padding.left;
    if (left > 0 && all.flexible <= 0)
        at += left * alignment(axis_);
    for (auto child : children) {
        LayoutSize wanted = childSize(*child, axis_);
        float cell = wanted.min + (wanted.preferred - wanted.min) * shrink;
        // 40 units left over flexible sizes 1 and 3 become 10 and 30.
        if (left > 0 && all.flexible > 0)
            cell += left * wanted.flexible / all.flexible;
        bool control = axis_ ? controlHeight : controlWidth;
        // A child that isn't controlled keeps its size and is aligned within its cell.
        float size = control ? cell : wanted.preferred;
        placeChild(*child, axis_, at + (cell - size) * alignment(axis_), size);
        at += cell + spacing;
    }
}

void LinearGroup::layOutAcross(const std::vector<SceneObject*>& children)
{
    int axis = 1 - axis_;
    float room = this->room(axis);
    for (auto child : children) {
        LayoutSize wanted = childSize(*child, axis);
        bool control = axis ? controlHeight : controlWidth;
        // Raising the limit to the minimum keeps `clamp` valid in a narrow room. With room 100,
        // minimum 20 and preferred 60 a child gets 60, or 100 if it is flexible.
        float most = wanted.flexible > 0 ? std::max(room, wanted.min) : wanted.preferred;
        float size = control ? std::clamp(room, wanted.min, most) : wanted.preferred;
        float start = axis ? padding.top : padding.left;
        placeChild(*child, axis, start + (room - size) * alignment(axis), size);
    }
}

int32_t GridGroup::columnCount() const
{
    if (columns > 0)
        return columns;
    float step = cellSize.x + spacing.x;
    // The last column has no gap behind it, so one is added to the room: 320 units with cells of
    // 100 and gaps of 10 give 330 / 110 = 3 columns.
    return step > 0 ? std::max(int32_t((room(0) + spacing.x + 0.001f) / step), 1) : 1;
}

LayoutSize GridGroup::layoutSize(int axis)
{
    auto count = int32_t(laidOutChildren().size());
    auto length = [&](int32_t cells) {
        float cell = axis ? cellSize.y : cellSize.x, gap = axis ? spacing.y : spacing.x;
        return cells > 0 ? cells * (cell + gap) - gap + paddingOf(axis) : paddingOf(axis);
    };
    if (axis) {
        // Rounds up: 7 children in 3 columns need 3 rows. Fitted columns depend on the current
        // width, so the horizontal pass has to come first.
        float height = length((count + columnCount() - 1) / columnCount());
        return {height, height, 0};
    }
    // Without fixed columns the width may shrink to one cell and prefers a single row.
    return {length(std::min(count, std::max(columns, 1))), length(columns > 0 ? columns : count),
            0};
}

void GridGroup::layOut(int axis)
{
    auto children = laidOutChildren();
    int32_t across = columnCount(), count = int32_t(children.size());
    int32_t cells = axis ? (count + across - 1) / across : std::min(across, count);
    float cell = axis ? cellSize.y : cellSize.x, step = cell + (axis ? spacing.y : spacing.x);
    float used = cells * step - (axis ? spacing.y : spacing.x);
    float start = axis ? padding.top : padding.left;
    start += (room(axis) - used) * alignment(axis);
    // Counted from 0, child 4 of a grid with 3 columns stands in column 1 of row 1.
    for (int32_t i = 0; i < count; ++i)
        placeChild(*children[i], axis, start + (axis ? i / across : i % across) * step, cell);
}

void SizeFitter::layOut(int axis)
{
    Fit fit = axis ? vertical : horizontal;
    if (fit == Fit::Free || !object().rect())
        return;
    LayoutSize wanted = layoutSizeOf(object(), axis);
    float size = fit == Fit::Min ? wanted.min : wanted.preferred;
    axis ? object().rect()->setHeight(size) : object().rect()->setWidth(size);
}

void SizeFitter::onRectChanged()
{
    // Sizes set in the layout phase, its own among them, mustn't queue it again.
    if (rebuilding::phase() != RebuildPhase::Layout)
        rebuilding::addLayout(object());
}
