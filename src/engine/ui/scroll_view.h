#pragma once
#include "engine/ui/slider.h"

/// Moves content that is larger than its viewport: by dragging, with inertia and an elastic edge,
/// by the wheel, and by scrollbars.
class ScrollView : public Component,
                   public PotentialDragHandler,
                   public BeginDragHandler,
                   public DragHandler,
                   public EndDragHandler,
                   public ScrollHandler {
public:
    bool horizontal = false, vertical = true;
    bool elastic = true;          // may be dragged over the edge and comes back
    float elasticity = 0.1f;      // about the seconds that this takes
    bool inertia = true;          // goes on after the release
    float deceleration = 0.135f;  // what is left of the speed after a second
    float scrollSensitivity = 60; // units for a step of the wheel

    Ptr<SceneObject> content() const { return content_.get(); }
    void setContent(SceneObject* content) { content_ = content; }
    SceneObject& viewport() const { return viewport_ ? *viewport_ : object(); }

    /// x: 0 left to 1 right; y: 0 bottom to 1 top. Settles the content's layout first.
    Vector2 normalizedPosition() const;
    void setNormalizedPosition(Vector2 position);
    void setHorizontal(float position) { setNormalized(0, position); }
    void setVertical(float position) { setNormalized(1, position); }
    UiEvent<Vector2> onValueChanged; // the normalized position

    Vector2 velocity() const { return velocity_; } // units a second
    void stopMovement() { velocity_ = {}; }
    bool isDragging() const { return dragging_; }
    /// Moves the content; everything does it through here.
    virtual void setContentPosition(Vector2 anchored);

    void onPotentialDrag(PointerEvent& event) override;
    void onBeginDrag(PointerEvent& event) override;
    void onDrag(PointerEvent& event) override;
    void onEndDrag(PointerEvent& event) override;
    void onScroll(PointerEvent& event) override;
    void onCreated() override { object().addRect(); }
    void onEnabled() override;
    void onDisabled() override;
    void onLateUpdate() override;

    /// How far the content must move, after moving by `delta`, to leave no gap.
    Vector2 overshoot(Vector2 delta = {}) const;
    Rect contentBounds() const; // in the viewport's space

private:
    void setNormalized(int axis, float position);
    float normalized(int axis) const;
    void moveOn(int axis, float time, Vector2& position);
    void showBars();

    Ref<SceneObject> content_, viewport_;
    Ref<Scrollbar> horizontalBar_, verticalBar_;
    std::shared_ptr<UiListener> barListeners_[2];
    Vector2 velocity_;
    bool dragging_ = false, showingBars_ = false;
    bool followingDrag_ = false;       // the next change of the position
    int32_t draggedBy_ = 0;            // the pointer: a second finger changes nothing
    Vector2 dragStart_, contentStart_; // the pointer and the content when the drag began
    Vector2 lastPosition_;
    Vector2 lastSize_;
    Rect lastView_;

public:
    REFLECT_DERIVED(ScrollView, Component, content_, viewport_, horizontal, vertical, elastic,
                    elasticity, inertia, deceleration, scrollSensitivity, horizontalBar_,
                    verticalBar_, onValueChanged)
};
