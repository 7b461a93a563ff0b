#pragma once
#include "engine/ui/event_kinds.h"
#include "engine/ui/ui_event.h"
#include "ui/state/state_root.h"

class Graphic;

namespace TQ::UI {

/// Shrinks a button while it is pressed. What the player can hit keeps its size.
class ButtonPressEffect : public Component, public PointerDownHandler, public PointerUpHandler {
public:
    bool useScale = true;
    Vector3 scaleSize{0.8f, 0.8f, 0.8f};
    bool useShow = false; // shows these two while it is pressed
    Ref<SceneObject> obj_show;
    Ref<State::StateRoot> stateSelect; // in state 1
    bool isDisableByGrey = true;       // does nothing while the target is grey
    bool ignoreExRaycast = false;      // what can be hit shrinks, too
    UiEvent<> onPointerSelect, onPointerDeselect;

    /// Its own object where none is set.
    SceneObject& ScaleTarget() const { return scaleTarget ? *scaleTarget : object(); }
    void SetScaleTarget(Ptr<SceneObject> target) { scaleTarget = target; }

    void OnPress();
    void Recover();
    /// The target has another graphic.
    void SetGraphicDirty();

    void onCreated() override;
    void onPointerDown(PointerEvent& event) override;
    void onPointerUp(PointerEvent& event) override;
    void onDisabled() override;

private:
    SceneObject& RaycastBox();
    bool targetIsGery() const;
    void scaleBox(Vector2 by);

    Ref<SceneObject> scaleTarget;
    Vector3 originalScale;
    Vector2 RaycastBox_OriginalSize;
    std::optional<bool> obj_show_state; // before the press
    std::optional<int32_t> stateSelect_state;

public:
    REFLECT_DERIVED(ButtonPressEffect, Component, useScale, scaleTarget, scaleSize, useShow,
                    obj_show, stateSelect, isDisableByGrey, ignoreExRaycast, onPointerSelect,
                    onPointerDeselect, OnPress, Recover, SetGraphicDirty)
};

} // namespace TQ::UI
