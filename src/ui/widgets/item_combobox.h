#pragma once
#include "ui/widgets/item_tile_view.h"

/// Shows the chosen item of a list, which a click opens.
class ItemCombobox : public ComboboxView {
public:
    void Init();
    template <std::ranges::input_range C>
    void SetDatas(const C& collection)
    {
        if (auto list = ListView())
            list->SetDatas(collection);
    }
    void Select(int32_t index);

    Ptr<TQ::UI::ItemTileView> ListView() const;
    void ShowList() override;
    void HideList() override;

    Ref<SceneObject> ListCanvas;             // where the opened list is shown
    Ref<TQ::UI::State::StateRoot> currentSr; // 1: it is open

protected:
    void SetData(ListRow& row, const Any& item) override;

    REFLECT_DERIVED(ItemCombobox, ComboboxView, ListCanvas, currentSr)
};
