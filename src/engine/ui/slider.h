#pragma once
#include "engine/ui/control.h"

enum class SlideDirection : int32_t { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

/// What sliders and scrollbars share: a number, and a handle that is dragged along its parent.
class SlidingControl : public Control,
                       public PotentialDragHandler,
                       public DragHandler,
                       public MoveHandler {
public:
    UiEvent<float> onValueChanged;

    float value() const { return value_; }
    void setValue(float value) { set(value, true); }
    void setSilently(float value) { set(value, false); }

    void onPointerDown(PointerEvent& event) override;
    void onPotentialDrag(PointerEvent& event) override { event.useDragThreshold = false; }
    void onDrag(PointerEvent& event) override;
    void onMove(AxisEvent& event) override;
    void onEnabled() override;
    void onFieldChanged(std::string_view name) override;

protected:
    void set(float value, bool notify);
    /// The nearest value that it can have.
    virtual float allowed(float value) const = 0;
    bool isVertical() const { return direction_ >= SlideDirection::BottomToTop; }
    bool isReversed() const { return int(direction_) % 2; }
    /// 0 to 1.
    virtual float place() const = 0;
    virtual void setPlace(float place) = 0;
    virtual float handleSize() const { return 0; } // of the way
    virtual void show() = 0;
    /// Makes it cover that part of its parent along the way.
    void cover(SceneObject* part, float from, float to) const;

    float value_ = 0;
    Ref<SceneObject> handle_;
    SlideDirection direction_ = SlideDirection::LeftToRight;

private:
    std::optional<float> placeUnder(const PointerEvent& event) const;
    float grip_ = 0; // from the pointer to the handle's middle

public:
    REFLECT_DERIVED(SlidingControl, Control, value_, handle_, direction_, onValueChanged)
};

/// Chooses a number between two others.
class Slider : public SlidingControl {
public:
    float minValue() const { return minValue_; }
    float maxValue() const { return maxValue_; }
    void setMinValue(float value);
    void setMaxValue(float value);

protected:
    float allowed(float value) const override;
    float place() const override;
    void setPlace(float place) override;
    void show() override;

private:
    Ref<SceneObject> fill_;
    float minValue_ = 0, maxValue_ = 1;
    bool wholeNumbers_ = false;

public:
    REFLECT_DERIVED(Slider, SlidingControl, fill_, minValue_, maxValue_, wholeNumbers_)
};

/// Shows and moves the part of something larger that is seen. Its value goes from 0 to 1.
class Scrollbar : public SlidingControl {
public:
    float size() const { return size_; } // of the handle, 0 to 1
    void setSize(float size);

protected:
    float allowed(float value) const override { return std::clamp(value, 0.0f, 1.0f); }
    float place() const override { return value_; }
    void setPlace(float place) override { setValue(place); }
    float handleSize() const override { return size_; }
    void show() override;

private:
    float size_ = 0.2f;

public:
    REFLECT_DERIVED(Scrollbar, SlidingControl, size_)
};

DESCRIBED_ONCE(Slider);
DESCRIBED_ONCE(Ref<Slider>);
DESCRIBED_ONCE(Scrollbar);
