#pragma once
#include "engine/ui/recycling_view.h"

/// Holds one row of a scroll adapter: its object and what was found in it.
class RowHolder {
public:
    virtual ~RowHolder() = default;

    Ref<SceneObject> root;
    int32_t itemIndex = -1;

    /// Once, when the row is new: finds its texts and pictures.
    virtual void CollectViews() {}
};

/// Shows the rows of an item store, each in a holder that the deriving class makes and fills.
class ScrollAdapter : public RecyclingView {
public:
    /// When scrolling comes to rest, a row moves to the middle of the viewport: the nearest one, or
    /// the next one in the direction of a swipe that went a fifth of the way.
    bool snapping = false;
    float snapTime = 0.2f;
    /// Snapping has ended or was broken off; after a jump in the next frame.
    UiEvent<> onSnapEnded;

    void jumpTo(int32_t index, float offset = 0);
    /// With snapping: it is still on its way to the row that will stand in the middle.
    bool isMoving() const { return scrolled_ || snapLeft_ > 0; }
    Ptr<RowHolder> holder(int32_t index) const;

    // The store tells of its changes. The start of the content stays in place, and it keeps moving.
    void itemsReplaced(int32_t count);
    void itemsInserted(int32_t index, int32_t count);
    void itemsRemoved(int32_t index, int32_t count);

    void onLateUpdate() override;

protected:
    virtual std::unique_ptr<RowHolder> CreateViewsHolder(int32_t itemIndex) = 0;
    /// Shows the item with the holder's index.
    virtual void UpdateViewsHolder(RowHolder& holder) = 0;

    void rowBound(SceneObject& row, int32_t index) override;

private:
    void snap();
    int32_t rowAhead() const;
    float snapPlace(int32_t index) const;

    std::unordered_map<Ptr<SceneObject>, std::unique_ptr<RowHolder>> holders_;
    bool scrolled_ = false;  // since the last rest
    int32_t jumpFrame_ = -1; // of a jump that nobody was told of
    float snapLeft_ = 0, snapTarget_ = 0;
    float lastPosition_ = 0;
    bool dragged_ = false;  // in the last frame
    float scrollStart_ = 0; // where it rested, or was taken by a finger

public:
    REFLECT_DERIVED(ScrollAdapter, RecyclingView, snapping, snapTime, onSnapEnded)
};

/// The items of a scroll adapter.
template <class T>
class ItemStore {
public:
    explicit ItemStore(ScrollAdapter& adapter) : adapter_(&adapter) {}

    int32_t count() const { return int32_t(items_.size()); }
    const T& operator[](int32_t index) const { return items_[index]; }
    T& operator[](int32_t index) { return items_[index]; }
    const std::vector<T>& items() const { return items_; }

    void resetItems(std::vector<T> items)
    {
        items_ = std::move(items);
        adapter_->itemsReplaced(count());
    }
    void insertItems(int32_t index, std::vector<T> items)
    {
        index = std::clamp(index, 0, count());
        items_.insert(items_.begin() + index, items.begin(), items.end());
        adapter_->itemsInserted(index, int32_t(items.size()));
    }
    void insertItemsAtEnd(std::vector<T> items) { insertItems(count(), std::move(items)); }
    void removeItems(int32_t index, int32_t number)
    {
        index = std::clamp(index, 0, count());
        number = std::clamp(number, 0, count() - index);
        items_.erase(items_.begin() + index, items_.begin() + index + number);
        adapter_->itemsRemoved(index, number);
    }

private:
    std::vector<T> items_;
    Ref<ScrollAdapter> adapter_;
};
