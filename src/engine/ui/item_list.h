/*
 * Wraps a vector so that its items change only through methods that tell one listener what
 * happened. The listener runs after the change, so it finds the new size and items.
 */
#pragma once
#include "engine/reflection/any.h"

/// The items that a list shows. Every change redraws it at once.
class ItemList {
public:
    using Items = std::vector<Any>;
    enum class Change { Replaced, Inserted, Removed, Written };
    /// Gets the place and the number of the items that changed.
    using Listener = std::function<void(Change change, int32_t index, int32_t count)>;
    explicit ItemList(Listener changed) : changed_(std::move(changed)) {}

    int32_t size() const { return int32_t(items_.size()); }
    bool empty() const { return items_.empty(); }
    const Any& operator[](int32_t index) const { return items_[index]; }
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }
    /// The first equal one; -1: there is none.
    int32_t indexOf(const Any& item) const
    {
        auto at = std::ranges::find(items_, item);
        return at == items_.end() ? -1 : int32_t(at - items_.begin());
    }

    // Tells the listener even if the list was empty and stays so.
    void replace(Items items)
    {
        items_ = std::move(items);
        changed_(Change::Replaced, 0, size());
    }
    void clear() { replace({}); }
    void add(Any item) { insert(size(), {std::move(item)}); }
    void add(Items items) { insert(size(), std::move(items)); }
    void insert(int32_t index, Items items)
    {
        if (items.empty())
            return;
        // Out of range goes to the nearer end: in a list of 3, -2 becomes 0 and 9 becomes 3.
        index = std::clamp(index, 0, size());
        items_.insert(items_.begin() + index, std::make_move_iterator(items.begin()),
                      std::make_move_iterator(items.end()));
        // The items were moved out one by one, so `items` still has its old count.
        changed_(Change::Inserted, index, int32_t(items.size()));
    }
    void remove(int32_t index, int32_t count = 1)
    {
        index = std::clamp(index, 0, size());
        // From 3 in a list of 5 at most 2 can go, so a count of 10 becomes 2.
        count = std::clamp(count, 0, size() - index);
        if (count == 0)
            return;
        items_.erase(items_.begin() + index, items_.begin() + index + count);
        changed_(Change::Removed, index, count);
    }
    void set(int32_t index, Any item)
    {
        // Not clamped here: the index has to be that of an existing item.
        items_[index] = std::move(item);
        changed_(Change::Written, index, 1);
    }

private:
    Items items_;
    Listener changed_;
};
