/*
 * Fills the rows of a scrolling list, keeps their selected marks in step with the selection and
 * reports when the list reaches its end. Init starts the view and adds the handlers; from then on
 * selection events reach the shown row through OnSelectComponent and OnDeselectComponent. The
 * typed getters of the header all read items through one function, which tells a wrong type from a
 * missing item.
 */
#include "ui/widgets/item_tile_view.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ::UI {

const Type* ItemComponentBase::plainElementsFrom() const
{
    return &typeOf<ItemComponentBase>();
}

void ItemComponentBase::SetSelected(bool selected)
{
    HOTFIX(SetSelected, selected);
    if (stateSelected)
        stateSelected->CurrentState(selected);
}

void ItemTileView::Init()
{
    HOTFIX(Init);
    startView();
    // The exchange gives the old value, so a second Init does not add the handlers again, which
    // would make them run twice. Without a scroll view the flag stays false, and a later Init can
    // still add them.
    if (!scrollView() || std::exchange(listening, true))
        return;
    // Turning this on after Init adds no handlers. Turning it off later does work, since the
    // handlers check it again.
    if (useSelectedEffect) {
        onSelect.add([self = Ref(this)](const ListChoice& choice) {
            self->OnSelectComponent(choice.index, choice.row);
        });
        onDeselect.add([self = Ref(this)](const ListChoice& choice) {
            self->OnDeselectComponent(choice.index, choice.row);
        });
    }
    scrollView()->onValueChanged.add(
        [self = Ref(this)](Vector2 position) { self->OnScrollValueChange(position); });
}

// Items

bool ItemTileView::read(int32_t index, const Type& type, void* value) const
{
    if (index < 0 || index >= items().size()) {
        Log::Error("{0} has no item {1}, only {2}", object().name(), index, items().size());
        // True means only that the type was not wrong: for a missing or none item, value stays as
        // the caller set it. GetData thus logs no second error, and TryGetData gives true with an
        // empty T.
        return true;
    }
    return items()[index].isNone() || items()[index].into(type, value);
}

void ItemTileView::logWrongType(int32_t index, const Type& wanted) const
{
    Log::Error("ItemTileView获取数据类型失败:源{0},打算获取{1}", items()[index].type().name,
               wanted.name);
}

void ItemTileView::SetData(ListRow& row, const Any& item)
{
    HOTFIX(SetData, row, item);
    auto shown = cast<ItemComponentBase>(&row);
    if (!shown)
        return;
    shown->SetData(item);
    // A row may have shown another item before, so its mark is set afresh from the selection and
    // not only by events.
    if (useSelectedEffect)
        shown->SetSelected(isSelected(row.index()));
}

Ptr<ItemComponentBase> ItemTileView::GetComponent(int32_t index) const
{
    HOTFIX(GetComponent, index);
    return cast<ItemComponentBase>(row(index));
}

// The selection

void ItemTileView::Select(int32_t index, bool scrollTo)
{
    HOTFIX(Select, index, scrollTo);
    // No item, as when a value is looked up in vain: the present selection stays.
    if (index == -1)
        return;
    select(index);
    if (scrollTo)
        reveal(index);
}

void ItemTileView::Select(const Any& value, bool scrollTo)
{
    HOTFIX(Select, value, scrollTo);
    Select(GetIndex(value), scrollTo);
}

void ItemTileView::SelectLastSelectedIndex()
{
    HOTFIX(SelectLastSelectedIndex);
    // With none selected, max turns -1 into 0, the first item. An empty list has no such item and
    // is left alone.
    if (!items().empty())
        Select(std::max(SelectedIndex(), 0), true);
}

void ItemTileView::DeselectIndicies(std::vector<int32_t> indicies)
{
    HOTFIX(DeselectIndicies, indicies);
    // The indices are the call's own copy, so deselecting cannot change the list under the loop,
    // even when DeselectAll passes the selection itself.
    for (int32_t index : indicies)
        deselect(index);
}

void ItemTileView::DeselectAll()
{
    HOTFIX(DeselectAll);
    DeselectIndicies(selectedIndices());
}

void ItemTileView::OnSelectComponent(int32_t index, Ptr<ListRow> row)
{
    HOTFIX(OnSelectComponent, index, row);
    if (auto shown = cast<ItemComponentBase>(row); shown && useSelectedEffect)
        shown->SetSelected(true);
}

void ItemTileView::OnDeselectComponent(int32_t index, Ptr<ListRow> row)
{
    HOTFIX(OnDeselectComponent, index, row);
    if (auto shown = cast<ItemComponentBase>(row); shown && useSelectedEffect)
        shown->SetSelected(false);
}

// Scrolling

void ItemTileView::ScrollToBottom()
{
    HOTFIX(ScrollToBottom);
    if (scrollView())
        scrollView()->setVertical(0);
}

void ItemTileView::ScrollToTop()
{
    HOTFIX(ScrollToTop);
    if (scrollView())
        scrollView()->setVertical(1);
}

void ItemTileView::OnScrollValueChange(Vector2 position)
{
    HOTFIX(OnScrollValueChange, position);
    // The position is 0 at the bottom and negative when the list is pulled over it.
    if (position.y > 0 || items().empty() || !onScrollOverBottom)
        return;
    auto& all = *content().rect();
    float view = scrollView()->viewport().rect()->size().y;
    // Content of 1000 in a view of 400 rests at its end with an anchored y of 600, which gives 0.
    // Pulled on to 650, it gives 50.
    onScrollOverBottom(std::abs(all.size().y - all.anchoredPosition().y - view));
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::ItemTileView);
DESCRIBE(Ref<TQ::UI::ItemTileView>);
DESCRIBE(TQ::UI::ItemComponentBase);
