#pragma once
#include "engine/math.h"
#include "engine/ui/event_kinds.h"

namespace UI {

/// Shrinks a button while it is pressed.
class ButtonScale : public Component,
                    public PointerEnterHandler,
                    public PointerExitHandler,
                    public PointerDownHandler,
                    public PointerUpHandler,
                    public SelectHandler,
                    public DeselectHandler {
public:
    Ref<SceneObject> tweenTarget;         // none: its own object
    static inline Vector3 hover{1, 1, 1}; // factors
    Vector3 pressed{0.95f, 0.95f, 0.95f};
    float duration = 0;          // seconds of each change
    bool isDisableByGrey = true; // does nothing while the target looks grey

    static bool IsHighlighted(const SceneObject& go);
    void OnHover(bool isOver);
    void OnPress(bool isPressed);

    void onStart() override;
    void onEnabled() override;
    void onDisabled() override;
    void onPointerEnter(PointerEvent&) override;
    void onPointerExit(PointerEvent&) override;
    void onPointerDown(PointerEvent&) override;
    void onPointerUp(PointerEvent&) override;
    void onSelect(EventData&) override {}
    void onDeselect(EventData&) override;

private:
    bool isValid() const;
    void scaleTo(const Vector3& factor);

    Vector3 mScale; // of the target at the start
    bool mStarted = false;
    bool isPointerDown = false;

    REFLECT_DERIVED(ButtonScale, Component, tweenTarget, hover, pressed, duration, isDisableByGrey,
                    IsHighlighted, OnHover, OnPress)
};

} // namespace UI
