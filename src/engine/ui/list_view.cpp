/*
 * Keeps the selection, the rows and the measured heights of a scrolling list in step with its
 * items, and lets a combobox open such a list. A change of the items arrives in `itemsChanged`,
 * which moves the selection before it sets the row count. Rows are tied to their list in
 * `rowCreated` and get their item in `rowBound`, first through `take` and then through `SetData`.
 * Listeners and rows may change the list while they are being called, so items are copied
 * beforehand and indices checked again afterwards.
 */
#include "engine/ui/list_view.h"

#include "engine/content/clone.h"
#include "engine/content/plain_elements.h"

void ListRow::onPointerClick(PointerEvent& event)
{
    // The pointer module numbers the mouse buttons downward from MouseLeft, so the other two
    // buttons fail this test and do not select.
    if (event.pointerId >= PointerEvent::MouseLeft && list_)
        list_->select(index_);
}

/// None where nothing tells values of the type apart.
static Any subjectOf(const Type& type, void* value, int depth = 0)
{
    if (++depth > 10) // records may lead to each other
        return {};
    if (type.kind == Kind::Any) {
        auto& held = *static_cast<Any*>(value);
        Any subject = subjectOf(held.type(), held.data(), depth);
        if (!subject.isNone()) // another kind may use the same names
            subject = AnyList{std::string(held.type().name), subject};
        return subject;
    }
    if (type.pointer) {
        void* object = type.pointer->get(value);
        if (!object)
            return {};
        auto& own = type.element().dynamic(object);
        return subjectOf(own, object, depth);
    }
    // In a record of a flag, a number and a text, the number becomes the subject, so a change of
    // the flag or the text leaves the subject equal.
    const Field* first = nullptr;
    type.eachField([&](const Field& field) {
        Kind kind = field.type().kind;
        if (!first && !field.fixed && kind != Kind::Bool && kind != Kind::Enum)
            first = &field;
    });
    // The member may belong to a base, so the object is cast to the member's owner before its
    // place is looked up.
    if (first)
        return subjectOf(first->type(), first->at(castObject(value, type, *first->owner)), depth);
    // Without such a member the value stands for itself, if its type can be compared and is no
    // map.
    return type.equal && !type.map ? Any::copyOf(type, value) : Any();
}

void ListRow::take(int32_t index, Any& item)
{
    Any before = std::exchange(subject_, subjectOf(item.type(), item.data()));
    int32_t old = std::exchange(index_, index);
    if (old < 0 || subject_ == before)
        return;
    // A row that goes from index 3 to 12 while item 3 still has the old subject was merely reused.
    // At an unchanged index, or with the old index past the end, the place itself has changed.
    auto isStillThere = [&] { // and the row has only scrolled on
        if (old == index || old >= list_->items().size())
            return false;
        Any there = list_->items()[old];
        return subjectOf(there.type(), there.data()) == before;
    };
    if (!isStillThere())
        changedAt_ = list_->boundAt();
}

ListView::ListView()
    : items_([this](ItemList::Change change, int32_t index, int32_t count) {
          itemsChanged(change, index, count);
      })
{
}

void ListView::startView()
{
    if (!isInitialized() && initialize())
        setRowCount(items_.size());
}

void ListView::setRowClass(const Type& row)
{
    if (!initialize() || rowTemplate_->get<ListRow>())
        return;
    // The copy stays asleep until the component and its plain elements are in place. Rows made
    // from the former template lack them and are destroyed below.
    auto made = cloneAsleep(*rowTemplate_);
    if (auto component = made->add(row))
        addPlainElements(*component);
    addPlainFonts(*made);
    rowTemplate_->destroy();
    for (auto old : rows())
        old->object().destroy();
    setRowTemplate(&SceneObject::wake(std::move(made), &content()));
}

// Items

void ListView::itemsChanged(ItemList::Change change, int32_t index, int32_t count)
{
    // Done first, so that rows bound for the new count find the selection at its new indices.
    moveSelection(change, index, count);
    setRowCount(items_.size());
}

void ListView::moveSelection(ItemList::Change change, int32_t index, int32_t count)
{
    // Kept items are looked up by value and stay in their order of selection; the others are
    // dropped without an `onDeselect`.
    if (change == ItemList::Change::Replaced) {
        selected_.clear();
        for (auto& item : std::exchange(selectedItems_, {}))
            if (int32_t now = keepSelection ? items_.indexOf(item) : -1; now >= 0) {
                selected_.push_back(now);
                selectedItems_.push_back(item);
            }
    } else if (change == ItemList::Change::Written) {
        // The stored copy follows the item, or a later replacement would look for the old value.
        for (size_t i = 0; i < selected_.size(); ++i)
            if (selected_[i] == index)
                selectedItems_[i] = items_[index];
    } else {
        bool removed = change == ItemList::Change::Removed;
        // Backwards, so that an erasure does not shift entries still to be visited. With 1, 3 and
        // 6 selected, removing three items from index 2 drops 3 and turns 6 into 3; inserting
        // three there gives 1, 6 and 9.
        for (size_t i = selected_.size(); i-- > 0;) {
            int32_t& at = selected_[i];
            if (removed && at >= index && at < index + count) {
                selected_.erase(selected_.begin() + i);
                selectedItems_.erase(selectedItems_.begin() + i);
            } else if (at >= index) {
                at += removed ? -count : count;
            }
        }
    }
}

void ListView::rowCreated(SceneObject& object)
{
    auto row = object.get<ListRow>();
    if (!row)
        row = &object.add<ListRow>();
    row->list_ = this;
    rows_.push_back(row);
    OnInstantiate(*row);
}

void ListView::rowBound(SceneObject& object, int32_t index)
{
    auto row = object.get<ListRow>();
    Any item = items_[index]; // the list may change meanwhile
    // Comes before `SetData`, which can then rely on the row's index, subject and time of change.
    row->take(index, item);
    SetData(*row, item);
}

Ptr<ListRow> ListView::row(int32_t index) const
{
    auto object = rowObject(index);
    return object ? object->get<ListRow>() : nullptr;
}

std::vector<Ptr<ListRow>> ListView::rows() const
{
    std::vector<Ptr<ListRow>> all;
    for (auto& row : rows_)
        if (row)
            all.push_back(row.get());
    return all;
}

// The selection

bool ListView::isSelected(int32_t index) const
{
    return std::ranges::find(selected_, index) != selected_.end();
}

bool ListView::accepts(int32_t index) const
{
    if (index >= 0 && index < items_.size())
        return true;
    // -1 is what `selectedIndex` gives for none, so it is refused without a message.
    if (index != -1)
        console::error("{0} has no item {1} to select, only {2}", object().name(), index,
                       items_.size());
    return false;
}

void ListView::select(int32_t index)
{
    if (!accepts(index) || isSelected(index))
        return;
    if (!multiple && !selected_.empty()) {
        Any item = items_[index];
        deselect(selected_.back());
        // A listener may have filled the list anew or selected something itself.
        bool compares = item == item; // plain records are equal to nothing
        if (index >= items_.size() || (compares && !(items_[index] == item)) || !selected_.empty())
            return;
    }
    // Both vectors grow before the event, so a listener already sees the item as selected.
    selected_.push_back(index);
    selectedItems_.push_back(items_[index]);
    onSelect.fire({index, row(index)});
}

void ListView::deselect(int32_t index)
{
    auto at = std::ranges::find(selected_, index);
    if (at == selected_.end())
        return;
    // Goes first because the offset needs `at`, which the erasure from `selected_` invalidates.
    selectedItems_.erase(selectedItems_.begin() + (at - selected_.begin()));
    selected_.erase(at);
    onDeselect.fire({index, row(index)});
}

/// Rows that stretch across the list stand alone.
int32_t TileView::columns() const
{
    if (!isInitialized() || !rowTemplate_)
        return 1;
    auto& row = *rowTemplate_->rect();
    Vector2 stretch = row.anchorMax() - row.anchorMin();
    if ((isHorizontal() ? stretch.y : stretch.x) > 0)
        return 1;
    Vector2 room = scrollView()->viewport().rect()->size();
    float space = isHorizontal() ? room.y : room.x;
    float gap = isHorizontal() ? spacing_.y : spacing_.x;
    float step = gap + (isHorizontal() ? cellSize().y : cellSize().x);
    // n cells need n - 1 gaps, so one gap is added to the space: 320 wide with cells of 100 and
    // gaps of 10 gives 330 / 110 = 3 columns. The 0.01 keeps a rounding error from losing the last
    // one.
    return step > 0 ? std::max(int32_t((space + gap + 0.01f) / step), 1) : 1;
}

// Rows of different heights

void VariableListView::itemsChanged(ItemList::Change change, int32_t index, int32_t count)
{
    ++changes_;
    // The heights must match the items in number before anything below reads or writes them by
    // index; new ones are 0 until measured.
    if (change == ItemList::Change::Replaced)
        heights_.assign(count, 0);
    else if (change == ItemList::Change::Inserted)
        heights_.insert(heights_.begin() + index, count, 0);
    else if (change == ItemList::Change::Removed)
        heights_.erase(heights_.begin() + index, heights_.begin() + index + count);
    moveSelection(change, index, count); // before the rows that are measured change more
    if (change != ItemList::Change::Removed)
        measureItems(index, count);
    setRowCount(items().size());
}

void VariableListView::onRectChanged()
{
    if (isInitialized()) // texts break elsewhere now
        measureItems();
}

void VariableListView::measureItems()
{
    measureItems(0, items().size());
    setRowCount(items().size());
}

void VariableListView::measureItems(int32_t index, int32_t count)
{
    // `initialize` is asked before the count, so starting with an empty list sets the view up too.
    if (!initialize() || count <= 0)
        return;
    int32_t known = changes_;
    withoutDrawing([&] {
        if (!measuring_)
            measuring_ = &makeRow();
        measuring_->setActive(true);
        auto row = measuring_->get<ListRow>();
        // Binding a row may change the items, after which `i` and the range no longer fit; the
        // counter ends the loop and keeps the stale height from being stored.
        for (int32_t i = index; i < index + count && changes_ == known; ++i) {
            guarded([&] { rowBound(*measuring_, i); });
            rebuilding::layOut(*measuring_);
            if (changes_ == known)
                setItemHeight(i, row->height());
        }
        measuring_->setActive(false);
    });
    if (changes_ != known) // by the row itself
        measureItems(0, items().size());
}

// The combobox

void ComboboxView::startView()
{
    if (std::exchange(started_, true) || !list_)
        return;
    // Remembered before `ShowList` can move the list to another parent, since `HideList` puts it
    // back here.
    home_ = list_->object().parent();
    list_->startView();
    list_->onSelect.add(
        [self = Ref(this)](const ListChoice& choice) { self->selected(choice.index); });
    list_->object().setActive(false);
}

void ComboboxView::selected(int32_t index)
{
    HideList();
    // An earlier listener may have shortened the list, so the index is checked again; `onSelect`
    // fires either way.
    if (current_ && index < list_->items().size()) {
        Any item = list_->items()[index];
        SetData(*current_, item);
    }
    onSelect.fire(index);
}

void ComboboxView::ShowList()
{
    // Lets the list be opened before `onStart` has run.
    startView();
    if (!list_ || std::exchange(open_, true))
        return;
    if (listCanvas)
        list_->object().setParent(listCanvas.get());
    list_->object().moveToBack();
    list_->object().setActive(true);
}

void ComboboxView::HideList()
{
    if (!list_ || !std::exchange(open_, false))
        return;
    list_->object().setActive(false);
    if (home_)
        list_->object().setParent(home_.get());
    else // the screen is gone, but for this
        list_->object().destroy();
}

void ComboboxView::onPointerClick(PointerEvent&)
{
    open_ ? HideList() : ShowList();
}

void ComboboxView::onDisabled()
{
    // A list moved to `listCanvas` is no longer below this object and would otherwise stay open.
    HideList();
}

DESCRIBE(ListView);
DESCRIBE(ListRow);
