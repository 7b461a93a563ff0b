/*
 * Joins a combobox to an ItemTileView, which holds the items and the selection, and lets currentSr
 * follow the opening and closing of the list. Init sets up the list before it starts the combobox
 * itself.
 */
#include "ui/widgets/item_combobox.h"

#include "engine/reflection/hotfix.h"

Ptr<TQ::UI::ItemTileView> ItemCombobox::ListView() const
{
    HOTFIX(ListView);
    // Null for any other kind of list; Init, SetDatas and Select then leave the list alone.
    return cast<TQ::UI::ItemTileView>(listView());
}

void ItemCombobox::Init()
{
    HOTFIX(Init);
    if (auto list = ListView())
        list->Init();
    startView();
    listCanvas = ListCanvas;
}

void ItemCombobox::SetData(ListRow& row, const Any& item)
{
    HOTFIX(SetData, row, item);
    if (auto shown = cast<TQ::UI::ItemComponentBase>(&row))
        shown->SetData(item);
}

void ItemCombobox::Select(int32_t index)
{
    HOTFIX(Select, index);
    // An index of -1 changes nothing, as the list's Select returns early for it.
    if (auto list = ListView())
        list->Select(index, true);
}

void ItemCombobox::ShowList()
{
    HOTFIX(ShowList);
    ComboboxView::ShowList();
    if (currentSr)
        currentSr->CurrentState(1);
}

void ItemCombobox::HideList()
{
    HOTFIX(HideList);
    ComboboxView::HideList();
    if (currentSr)
        currentSr->CurrentState(0);
}
