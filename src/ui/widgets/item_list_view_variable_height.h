#pragma once
#include "engine/ui/list_view.h"
#include "foundation/log/log.h"

namespace TQ::UI {

/// An item that keeps the height of its row.
class IItemHeightData {
public:
    virtual ~IItemHeightData() = default;
    virtual Any Data() const = 0;

    float Height = 0;

    REFLECT(IItemHeightData, Height)
};

template <class T>
class ItemHeightData : public IItemHeightData {
public:
    explicit ItemHeightData(T data) : data(std::move(data)) {}
    Any Data() const override { return data; }

    T data;
};

/// A row that is as high as its item makes it.
class ItemHeightComponentBase : public ListRow {
public:
    virtual float Height() const { return ListRow::height(); }
    virtual void SetData(const Any& item) = 0;

    float height() const final { return Height(); }
    const Type* plainElementsFrom() const override;

    REFLECT_DERIVED(ItemHeightComponentBase, ListRow)
};

/// A scrolling list of such rows, such as the messages of a chat.
class ItemListViewVariableHeight : public VariableListView {
public:
    using Record = Shared<IItemHeightData>;

    void Init();
    /// The same where the template leaves the row open.
    template <std::derived_from<ItemHeightComponentBase> Row>
    void Init()
    {
        setRowClass(typeOf<Row>());
        Init();
    }

    void Add(Record record) { items().add(Any(std::move(record))); }
    template <class T>
    void AddData(T item)
    {
        Add(std::make_shared<ItemHeightData<T>>(std::move(item)));
    }
    template <std::ranges::input_range C>
    void SetDatas(const C& collection)
    {
        using T = std::ranges::range_value_t<C>;
        ItemList::Items all;
        for (auto& item : collection)
            all.push_back(Record(std::make_shared<ItemHeightData<T>>(item)));
        items().replace(std::move(all));
    }

    /// What a record wraps; an empty one, with an error, if that is no T.
    template <class T>
    T GetData(int32_t index) const
    {
        Record record = recordAt(index);
        if (auto found = cast<ItemHeightData<T>>(record.get()))
            return found->data;
        if (record)
            Log::Error("{0} holds a {1}, no {2}", object().name(), dynamicTypeName(*record),
                       typeName<T>());
        return {};
    }
    Any dataAt(int32_t index) const; // whatever it wraps
    /// Of the selected one.
    template <class T>
    T GetData() const
    {
        return selectedIndex() < 0 ? T() : GetData<T>(selectedIndex());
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
    Ptr<ItemHeightComponentBase> GetComponent(int32_t index) const;
    Ptr<ItemHeightComponentBase> GetComponent() const { return GetComponent(selectedIndex()); }

    void ScrollToBottom();
    void ScrollToTop();

protected:
    void SetData(ListRow& row, const Any& item) override;
    float itemHeight(int32_t index) const override;
    void setItemHeight(int32_t index, float height) override;

private:
    Record recordAt(int32_t index) const;

public:
    REFLECT_DERIVED(ItemListViewVariableHeight, VariableListView, ScrollToBottom, ScrollToTop)
};

} // namespace TQ::UI
