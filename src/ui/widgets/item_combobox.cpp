#include "ui/widgets/item_combobox.h"

#include "engine/hotfix.h"

Ptr<TQ::UI::ItemTileView> ItemCombobox::ListView() const
{
    HOTFIX(ListView);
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

void ItemCombobox::setData(ListRow& row, const Any& item)
{
    HOTFIX(setData, row, item);
    if (auto shown = cast<TQ::UI::ItemComponentBase>(&row))
        shown->SetData(item);
}

void ItemCombobox::Select(int32_t index)
{
    HOTFIX(Select, index);
    if (auto list = ListView())
        list->Select(index, true);
}

void ItemCombobox::showList()
{
    HOTFIX(showList);
    ComboboxView::showList();
    if (currentSr)
        currentSr->CurrentState(1);
}

void ItemCombobox::hideList()
{
    HOTFIX(hideList);
    ComboboxView::hideList();
    if (currentSr)
        currentSr->CurrentState(0);
}
