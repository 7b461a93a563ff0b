#pragma once
#include "engine/console.h"
#include "engine/ui/scroll_adapter.h"

namespace TQ::UI {

/// One row of such a list: the texts and pictures found in it show one item at a time.
template <class T>
class MyListItemViewsHolder : public RowHolder {
public:
    virtual void SetData(const T&) {}
};

/// The base of the lists whose items are read and scrolled to one by one.
///
///     class ChapterList : public BasicListAdapter<ChapterInfo, ChapterRow> { ... };
///
///     list.Init();
///     list.SetItems(chapters);
template <class T, std::derived_from<MyListItemViewsHolder<T>> Holder>
class BasicListAdapter : public ScrollAdapter {
public:
    ItemStore<T> Data{*this};

    void Init()
    {
        if (!initialize())
            console::error("{0} has no row to copy", object().name());
    }

    void SetItems(std::vector<T> items) { Data.resetItems(std::move(items)); }
    void AddItemsAt(int32_t index, std::vector<T> items)
    {
        Data.insertItems(index, std::move(items));
    }
    void RemoveItemsFrom(int32_t index, int32_t count) { Data.removeItems(index, count); }

    /// Adds that many items after a moment; a list with a source overrides the steps.
    void RetrieveDataAndUpdate(int32_t count)
    {
        start(FetchMoreItemsFromDataSourceAndUpdate(count));
    }

protected:
    virtual Routine FetchMoreItemsFromDataSourceAndUpdate(int32_t count)
    {
        co_await seconds(0.5f);
        OnDataRetrieved(std::vector<T>(std::max(count, 0)));
    }
    virtual void OnDataRetrieved(std::vector<T> items) { Data.insertItemsAtEnd(std::move(items)); }

    std::unique_ptr<RowHolder> CreateViewsHolder(int32_t) override
    {
        return std::make_unique<Holder>();
    }
    void UpdateViewsHolder(RowHolder& holder) override
    {
        T item = Data[holder.itemIndex]; // the row may change the list
        static_cast<Holder&>(holder).SetData(item);
    }

    REFLECT_DERIVED(BasicListAdapter, ScrollAdapter)
};

} // namespace TQ::UI
