/*
 * Runs a list whose rows differ in height. Each item is a shared record that holds both the data
 * and the height of its row: the height goes through itemHeight and setItemHeight, while rows and
 * callers get the wrapped data.
 */
#include "ui/widgets/item_list_view_variable_height.h"

#include "engine/reflection/hotfix.h"

namespace TQ::UI {

const Type* ItemHeightComponentBase::plainElementsFrom() const
{
    return &typeOf<ItemHeightComponentBase>();
}

void ItemListViewVariableHeight::Init()
{
    HOTFIX(Init);
    startView();
}

ItemListViewVariableHeight::Record ItemListViewVariableHeight::recordAt(int32_t index) const
{
    if (index >= 0 && index < items().size())
        return items()[index].to<Record>();
    // Logged here once for both dataAt and GetData, which turn the empty record into an empty
    // value.
    Log::Error("{0} has no item {1}, only {2}", object().name(), index, items().size());
    return {};
}

Any ItemListViewVariableHeight::dataAt(int32_t index) const
{
    Record record = recordAt(index);
    return record ? record->Data() : Any();
}

Ptr<ItemHeightComponentBase> ItemListViewVariableHeight::GetComponent(int32_t index) const
{
    HOTFIX(GetComponent, index);
    return cast<ItemHeightComponentBase>(row(index));
}

void ItemListViewVariableHeight::ScrollToBottom()
{
    HOTFIX(ScrollToBottom);
    // The vertical position runs from 1 at the top to 0 at the bottom.
    if (scrollView())
        scrollView()->setVertical(0);
}

void ItemListViewVariableHeight::ScrollToTop()
{
    HOTFIX(ScrollToTop);
    if (scrollView())
        scrollView()->setVertical(1);
}

void ItemListViewVariableHeight::SetData(ListRow& row, const Any& item)
{
    HOTFIX(SetData, row, item);
    // The row is given what the record wraps, so its SetData sees the type that was passed to
    // AddData.
    auto record = item.as<IItemHeightData>();
    if (auto shown = cast<ItemHeightComponentBase>(&row); shown && record)
        shown->SetData(record->Data());
}

float ItemListViewVariableHeight::itemHeight(int32_t index) const
{
    auto record = items()[index].as<IItemHeightData>();
    // An item that is no record counts as 0 high, and setItemHeight ignores it.
    return record ? record->Height : 0;
}

void ItemListViewVariableHeight::setItemHeight(int32_t index, float height)
{
    // Kept in the record and not in the row, so the height stays with the item when the row goes
    // out of sight.
    if (auto record = items()[index].as<IItemHeightData>())
        record->Height = height;
}

} // namespace TQ::UI
