#pragma once
#include "engine/ui/list_view.h"
#include "ui/state/state_root.h"

namespace TQ::UI {

/// The row of the screens' lists. Derive from it and show an item:
///
///     void MailRow::SetData(const Any& item)
///     {
///         title->setText(item.as<Mail>()->title);
///     }
class ItemComponentBase : public ListRow {
public:
    /// State 1 marks the row as selected.
    virtual void SetSelected(bool selected);
    virtual void SetData(const Any& item) = 0;

    const Type* plainElementsFrom() const override;

    Ref<State::StateRoot> stateSelected;

    REFLECT_DERIVED(ItemComponentBase, ListRow, stateSelected)
};

/// The scrolling list or grid of the screens.
///
///     list->Init();                                 // once
///     list->SetDatas(mails);                        // shared pointers, Refs or values
///     auto mail = list->GetData<std::shared_ptr<Mail>>();
///
/// `onSelect` tells of the player's choice.
class ItemTileView : public TileView {
public:
    void Init();
    /// The same where the template leaves the row open.
    template <std::derived_from<ItemComponentBase> Row>
    void Init()
    {
        setRowClass(typeOf<Row>());
        Init();
    }

    /// Replaces all items; what was selected is forgotten without an event.
    template <std::ranges::input_range C>
    void SetDatas(const C& collection)
    {
        items().replace(listOf(collection));
    }
    template <std::ranges::input_range C>
    void AddDatas(const C& collection)
    {
        items().add(listOf(collection));
    }

    /// An item as a T; an empty one where there is none, also with an error if it is no T.
    template <class T>
    T GetData(int32_t index) const
    {
        T value{};
        if (!read(index, typeOf<T>(), &value))
            logWrongType(index, typeOf<T>());
        return value;
    }
    /// Of the selected item.
    template <class T>
    T GetData() const
    {
        return SelectedIndex() < 0 ? T() : GetData<T>(SelectedIndex());
    }
    /// All selected ones in the order of their selection.
    template <class T>
    std::vector<T> GetDatas() const
    {
        std::vector<T> all;
        for (int32_t index : selectedIndices())
            all.push_back(GetData<T>(index));
        return all;
    }
    /// False if it is no T.
    template <class T>
    bool TryGetData(int32_t index, T& value) const
    {
        value = T();
        return read(index, typeOf<T>(), &value);
    }
    /// The selected ones up to the first that is no T.
    template <class T>
    bool TryGetDatas(std::vector<T>& all) const
    {
        all.clear();
        T value{};
        for (int32_t index : selectedIndices()) {
            if (!TryGetData(index, value))
                return false;
            all.push_back(value);
        }
        return true;
    }
    template <class T>
    std::vector<T> GetDataSource() const
    {
        std::vector<T> all;
        for (int32_t index = 0; index < items().size(); ++index)
            all.push_back(GetData<T>(index));
        return all;
    }

    /// The row that shows the item; null out of sight.
    Ptr<ItemComponentBase> GetComponent(int32_t index) const;
    Ptr<ItemComponentBase> GetComponent() const { return GetComponent(SelectedIndex()); }
    int32_t GetIndex(const Any& value) const { return items().indexOf(value); }

    int32_t SelectedIndex() const { return selectedIndex(); } // -1: none
    void Select(int32_t index, bool scrollTo = false);
    void Select(const Any& value, bool scrollTo = false);
    /// The first one if none is selected.
    void SelectLastSelectedIndex();
    void DeselectIndicies(std::vector<int32_t> indicies);
    void DeselectAll();
    void ScrollToBottom();
    void ScrollToTop();

    void OnSelectComponent(int32_t index, Ptr<ListRow> row);
    void OnDeselectComponent(int32_t index, Ptr<ListRow> row);
    void OnScrollValueChange(Vector2 position);

    bool useSelectedEffect = true; // rows show whether they are selected
    /// While the list rests at its end or is pulled over it, by so many units.
    std::function<void(float)> onScrollOverBottom;

protected:
    void SetData(ListRow& row, const Any& item) override;

private:
    template <class C>
    static ItemList::Items listOf(const C& collection)
    {
        return ItemList::Items(std::ranges::begin(collection), std::ranges::end(collection));
    }
    bool read(int32_t index, const Type& type, void* value) const;
    void logWrongType(int32_t index, const Type& wanted) const;

    bool listening = false;

public:
    REFLECT_DERIVED(ItemTileView, TileView, useSelectedEffect, SelectedIndex,
                    SelectLastSelectedIndex, DeselectAll, ScrollToBottom, ScrollToTop, GetIndex,
                    onScrollOverBottom)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::ItemTileView);
DESCRIBED_ONCE(Ref<TQ::UI::ItemTileView>);
DESCRIBED_ONCE(TQ::UI::ItemComponentBase);
