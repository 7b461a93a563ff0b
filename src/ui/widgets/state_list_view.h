#pragma once
#include "engine/ui/list_view.h"
#include "ui/state/state_root.h"

namespace TQ::UI {

/// A row that is selected by its state: 1 is selected. `T` points at what it shows.
template <class T>
class SListViewItem : public ListRow {
public:
    virtual void SetData(const T& data)
    {
        config = data;
        UpdateData();
    }
    virtual void UpdateData() = 0;
    virtual void SetSelect(bool selected)
    {
        if (selectSR)
            selectSR->SetCurrentState(int32_t(selected), false);
    }
    Ptr<State::StateRoot> SSR() const { return selectSR.get(); }
    const Type* plainElementsFrom() const override { return &typeOf<SListViewItem>(); }

    Ref<State::StateRoot> selectSR;
    T config{};

    REFLECT_DERIVED(SListViewItem, ListRow, selectSR)
};

/// What the two lists of such rows share.
template <class View, class Row, class T>
requires std::derived_from<Row, SListViewItem<T>>
class StateSelectingView : public View {
public:
    T selectConfig{}; // the item that was clicked last
    std::function<void(Row&)> OnSelectItem;

    void OnClickSR(Row& row)
    {
        if (!row.SSR())
            return;
        if (row.SSR()->CurrentState() == 1 && !tellsAgain_)
            return;
        selectConfig = row.config;
        for (Ptr<ListRow> one : this->rows())
            if (auto other = cast<Row>(one))
                other->SetSelect(other == &row);
        if (OnSelectItem)
            OnSelectItem(row);
    }

protected:
    explicit StateSelectingView(bool tellsAgain) : tellsAgain_(tellsAgain) {}

    void OnInstantiate(ListRow& object) override
    {
        if (auto row = cast<Row>(&object); row && row->SSR())
            row->SSR()->onClick.add([self = Ref(this), row = Ref(row)] { self->OnClickSR(*row); });
    }
    void SetData(ListRow& object, const Any& item) override
    {
        auto row = cast<Row>(&object);
        if (!row)
            return;
        T data = item.to<T>();
        row->SetData(data);
        row->SetSelect(data == selectConfig);
    }

private:
    const bool tellsAgain_; // of a click on the selected row

public:
    REFLECT_DERIVED(StateSelectingView, View)
};

/// A list; it tells of every click.
template <class Row, class T>
class SListView : public StateSelectingView<ListView, Row, T> {
public:
    SListView() : StateSelectingView<ListView, Row, T>(true) {}
};

/// The same in columns; it tells of a new choice only.
template <class Row, class T>
class STileView : public StateSelectingView<TileView, Row, T> {
public:
    STileView() : StateSelectingView<TileView, Row, T>(false) {}
};

} // namespace TQ::UI
