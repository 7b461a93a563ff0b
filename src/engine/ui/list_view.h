#pragma once
#include "engine/ui/item_list.h"
#include "engine/ui/recycling_view.h"

class ListView;

/// The row of a list. Derive from it and show an item in `ListView::SetData`.
class ListRow : public Component, public PointerDownHandler, public PointerClickHandler {
public:
    int32_t index() const { return index_; } // of its present item
    Ptr<ListView> list() const { return list_.get(); }
    /// What its item is about, whatever else changes in it: the first member of a record that is
    /// neither a flag nor an enumeration.
    const Any& subject() const { return subject_; }
    /// The game time at which something else took this place of the list.
    double changedAt() const { return changedAt_; }
    /// For lists of different heights.
    virtual float height() const { return object().rect()->sizeDelta().y; }

    void onPointerDown(PointerEvent&) override {}      // or the press would belong to what is above
    void onPointerClick(PointerEvent& event) override; // selects it

private:
    friend class ListView;
    void take(int32_t index, Any& item);

    int32_t index_ = -1;
    Ref<ListView> list_;
    Any subject_;
    double changedAt_ = -INFINITY;

public:
    REFLECT_DERIVED(ListRow, Component)
};

/// An item that was selected or deselected, and its row; null out of sight.
struct ListChoice {
    int32_t index = -1;
    Ptr<ListRow> row = nullptr;

    REFLECT(ListChoice, index, row)
};

/// A scrolling list of any number of items with a selection.
///
///     list.items().replace({"a", "b", "c"});
///     list.onSelect.add([&](const ListChoice& choice) { ... });
class ListView : public RecyclingView {
public:
    ListView();

    bool multiple = false;      // several may be selected
    bool keepSelection = false; // of items that are still there after a replacement

    ItemList& items() { return items_; }
    const ItemList& items() const { return items_; }

    /// The one that was selected last; -1: none.
    int32_t selectedIndex() const { return selected_.empty() ? -1 : selected_.back(); }
    const std::vector<int32_t>& selectedIndices() const { return selected_; }
    bool isSelected(int32_t index) const;
    void select(int32_t index);
    void deselect(int32_t index);
    UiEvent<ListChoice> onSelect, onDeselect;

    /// The row that shows the item; null out of sight.
    Ptr<ListRow> row(int32_t index) const;
    std::vector<Ptr<ListRow>> rows() const; // that exist, bound or not
    /// Binds the drawn rows again.
    void updateItems() { bindRows(); }

    /// Rows of a template without a row component get this one, with plain elements for whatever it
    /// shows.
    void setRowClass(const Type& row);
    /// The first call sets the view up; it may be repeated.
    virtual void startView();
    void onStart() override { startView(); }

protected:
    /// Once for each new row.
    virtual void OnInstantiate(ListRow&) {}
    /// Shows an item, at each binding.
    virtual void SetData(ListRow&, const Any&) {}
    virtual void itemsChanged(ItemList::Change change, int32_t index, int32_t count);
    void moveSelection(ItemList::Change change, int32_t index, int32_t count);

    void rowCreated(SceneObject& row) override;
    void rowBound(SceneObject& row, int32_t index) override;

private:
    bool accepts(int32_t index) const;

    ItemList items_;
    std::vector<int32_t> selected_; // in the order of selection
    std::vector<Any> selectedItems_;
    std::vector<Ref<ListRow>> rows_;

public:
    REFLECT_DERIVED(ListView, RecyclingView, multiple, keepSelection, onSelect, onDeselect)
};

/// The same in as many columns as fit.
class TileView : public ListView {
protected:
    int32_t columns() const override;

    REFLECT_DERIVED(TileView, ListView)
};

/// Each row is as high as its item makes it. An item is measured when it comes.
class VariableListView : public ListView {
public:
    /// Measures all items anew.
    void measureItems();
    void startView() override { measureItems(); }
    void onRectChanged() override;

protected:
    float rowLength(int32_t index) const override { return itemHeight(index); }
    void itemsChanged(ItemList::Change change, int32_t index, int32_t count) override;
    // Items may keep their heights themselves:
    virtual float itemHeight(int32_t index) const { return heights_[index]; }
    virtual void setItemHeight(int32_t index, float height) { heights_[index] = height; }

private:
    void measureItems(int32_t index, int32_t count);

    std::vector<float> heights_;
    int32_t changes_ = 0;        // of the items
    Ref<SceneObject> measuring_; // a row that is never seen

public:
    REFLECT_DERIVED(VariableListView, ListView)
};

/// Shows the selected item of a list, which a click opens.
class ComboboxView : public Component, public PointerClickHandler {
public:
    Ptr<ListView> listView() const { return list_.get(); }
    /// The opened list is shown here, above everything else.
    Ref<SceneObject> listCanvas;
    bool isOpen() const { return open_; }

    /// The first call sets the view up; it may be repeated.
    virtual void startView();
    virtual void ShowList();
    virtual void HideList();
    UiEvent<int32_t> onSelect;

    void onStart() override { startView(); }
    void onPointerClick(PointerEvent& event) override;
    void onDisabled() override;

protected:
    /// Shows the selected item.
    virtual void SetData(ListRow&, const Any&) {}

    Ref<ListView> list_;
    Ref<ListRow> current_; // shows the selected item

private:
    void selected(int32_t index);

    Ref<SceneObject> home_; // of the closed list
    bool started_ = false, open_ = false;

public:
    REFLECT_DERIVED(ComboboxView, Component, list_, current_, listCanvas, onSelect)
};

DESCRIBED_ONCE(ListView);
DESCRIBED_ONCE(ListRow);
