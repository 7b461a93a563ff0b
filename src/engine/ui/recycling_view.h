#pragma once
#include "engine/ui/scroll_view.h"

/// Shows a long row of equal objects and keeps one only for each that is seen. They are copies of
/// one template and are handed on while the view scrolls.
class RecyclingView : public Component {
public:
    enum class Direction : int32_t { Vertical, Horizontal };

    /// What the first call does and every later one may do again; answers whether there is a
    /// template. Until then data is only kept.
    bool initialize();
    bool isInitialized() const { return initialized_; }
    Ptr<ScrollView> scrollView() const { return scrollView_.get(); }
    /// Rows that were made before are dropped.
    void setRowTemplate(SceneObject* row);
    int32_t rowCount() const { return count_; }
    /// The game time at which all rows were bound anew. Those that scroll into sight later show
    /// what has been there since.
    double boundAt() const { return boundAt_; }

    /// Null for what is out of sight.
    Ptr<SceneObject> rowObject(int32_t index) const;
    /// How many rows exist at all.
    size_t rowObjectCount() const { return drawn_.size() + spare_.size(); }
    /// Scrolls no further than it must for the row to be seen as a whole.
    void reveal(int32_t index);
    /// At once: the row's start stands `offset` units behind the start of the viewport.
    void scrollTo(int32_t index, float offset = 0);
    void scrollToEnd();
    /// The row that is nearest to a point of the viewport, 0 being its start and 1 its end; -1:
    /// there are none.
    int32_t nearestRow(float viewportPoint) const;

    void onCreated() override;
    void onDestroyed() override;
    void onRectChanged() override;
    void onLateUpdate() override;

protected:
    /// Once for each new object.
    virtual void rowCreated(SceneObject&) {}
    /// Each time one gets an index.
    virtual void rowBound(SceneObject& row, int32_t index) = 0;
    /// Its length along the way if rows differ; negative: that of the template.
    virtual float rowLength(int32_t) const { return -1; }
    /// Side by side.
    virtual int32_t columns() const { return 1; }

    void setRowCount(int32_t count); // and binds all anew
    void bindRows();                 // the drawn ones
    void refresh();                  // draws what is seen now
    SceneObject& makeRow();          // a new one, with its hook
    /// Hooks that `work` calls may change the items and scroll; nothing is drawn until it is over.
    void withoutDrawing(const std::function<void()>& work);

    SceneObject& content() const;
    bool isHorizontal() const { return direction_ == Direction::Horizontal; }
    Vector2 cellSize() const { return cell_; }
    /// Where the row begins along the way, and its length.
    float startOf(int32_t index) const;
    float lengthOf(int32_t index) const;
    float contentLength() const;
    float viewportLength() const;
    float position() const; // of the viewport's start
    void setPosition(float position);

    Ref<SceneObject> rowTemplate_; // none: the first child of the content
    Ref<ScrollView> scrollView_;   // none: the first one on the object or below
    Direction direction_ = Direction::Vertical;
    Vector2 spacing_;

private:
    struct Drawn {
        int32_t index;
        Ref<SceneObject> row;
        bool bound = false;
    };
    void takeTemplate();
    void measure();
    std::pair<int32_t, int32_t> visibleRange() const;
    void place(SceneObject& row, int32_t index) const;
    void drawRange();
    void drawRow(int32_t index);
    SceneObject* takeSpare();

    bool initialized_ = false;
    int32_t count_ = 0;
    double boundAt_ = 0;
    Vector2 cell_;
    std::vector<float> starts_; // of each line, and the end of all; only if lengths differ
    std::vector<Drawn> drawn_;  // by index
    std::vector<Ref<SceneObject>> spare_;
    bool refreshing_ = false, again_ = false, bindAll_ = false;
    std::shared_ptr<UiListener> scrolling_;

public:
    REFLECT_DERIVED(RecyclingView, Component, rowTemplate_, scrollView_, direction_, spacing_)
};

DESCRIBED_ONCE(RecyclingView);
