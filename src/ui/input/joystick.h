#pragma once
#include "engine/ui/event_kinds.h"
#include "ui/panels/ui_panel_base.h"

namespace TQ::UI {

/// Stands where the player puts a finger down and steers the local hero, as the keys W, A, S and D
/// do.
class Joystick : public Component,
                 public PointerDownHandler,
                 public DragHandler,
                 public PointerUpHandler {
public:
    /// Once the screen has its layout.
    void Init();

    /// Degrees from the right, against the clock: above 0 up to 360, and 0 for no direction.
    static float Angle(Vector2 offset);
    /// Shows a direction.
    void SetAngle(float angle);
    float CheckAngle(float value) const;

    void BeginMove();
    void EndMove();
    void AddPlayerAngle(float angle);

    void onPointerDown(PointerEvent& event) override;
    void onDrag(PointerEvent& event) override;
    void onPointerUp(PointerEvent& event) override;
    void onUpdate() override;
    void onDisabled() override;

    static inline float threshold = 25; // the thumb goes no farther from the middle

    Ref<UIPanelBase> panel;
    Ref<SceneObject> root, oriented, thumob; // the base; on it what points, and the thumb
    int32_t minValue = 10;                   // pixels that the finger must move first
    float rotDetal = 360;                    // degrees a second, of the keys

private:
    bool isSteering() const;
    void reset();

    float angle = 0;
    Vector2 startPosition; // of the base while nobody touches it
    float oriented_radius = 118;
    bool isPointerDown = false, isDraging = false;
    int32_t finger = 0; // the one that is down
    Vector2 pointerDownPos;
    float offsetMagnitude = 0; // the farthest that the finger got
    bool isMoving = false;     // the hero was told to walk

public:
    REFLECT_DERIVED(Joystick, Component, panel, root, oriented, thumob, minValue, rotDetal,
                    threshold)
};

} // namespace TQ::UI
