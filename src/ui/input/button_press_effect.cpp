/*
 * Scales a target down on pointer down and puts it back on pointer up or when the component is
 * disabled. OnPress also switches an optional object and state and remembers what they were;
 * Recover takes those records to undo it. A child box is scaled the opposite way, so that the area
 * that can be hit stays as large as before.
 */
#include "ui/input/button_press_effect.h"

#include "engine/draw/material.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/layout.h"
#include "ui/widgets/empty_graphic.h"

namespace TQ::UI {

/// Covers the button as its rearmost child.
SceneObject& ButtonPressEffect::RaycastBox()
{
    if (auto present = object().find("RaycastBox"))
        return *present;
    SceneObject& box = SceneObject::create("RaycastBox", &object());
    // Keeps a layout group on the button from placing the box among its other children.
    box.add<LayoutElement>().ignoreLayout = true;
    box.moveToFront();
    box.add<EmptyGraphic>();
    box.addRect().place({0, 0}, {1, 1}, {0.5f, 0.5f}, {}, {});
    box.setLocalScale(object().localScale());
    return box;
}

void ButtonPressEffect::onCreated()
{
    HOTFIX(onCreated);
    // Taken once, here: Recover returns to this scale and overwrites one that was set later.
    originalScale = ScaleTarget().localScale();
    if (!ignoreExRaycast)
        RaycastBox_OriginalSize = RaycastBox().localScale().xy();
}

bool ButtonPressEffect::targetIsGery() const
{
    HOTFIX(targetIsGery);
    auto graphic = ScaleTarget().get<Graphic>();
    // A target without a graphic gets an empty one, so asking can add a component.
    if (!graphic)
        graphic = &ScaleTarget().add<EmptyGraphic>();
    auto material = graphic->renderedMaterial();
    if (!material || !material->shader())
        return false;
    std::string shader = material->shader()->name();
    // Lower case lets both spellings match in any case. The unsigned char matters, as tolower is
    // undefined for negative values other than EOF.
    std::ranges::transform(shader, shader.begin(), [](unsigned char c) { return std::tolower(c); });
    return shader.find("gray") != shader.npos || shader.find("grey") != shader.npos;
}

void ButtonPressEffect::SetGraphicDirty()
{
    HOTFIX(SetGraphicDirty); // nothing is kept of it
}

void ButtonPressEffect::scaleBox(Vector2 by)
{
    // The box is a child of this object, so it shrinks only if this object is the one that is
    // scaled. With another target there is nothing to make up for.
    if (ignoreExRaycast || &ScaleTarget() != &object())
        return;
    Vector2 size = RaycastBox_OriginalSize;
    auto& box = RaycastBox();
    // At a scale of 0.8 a box of size 1 becomes 1.25, and 0.8 * 1.25 is 1 again. Neither part of
    // the scale may be 0.
    box.setLocalScale({size.x / by.x, size.y / by.y, box.localScale().z});
}

void ButtonPressEffect::OnPress()
{
    HOTFIX(OnPress);
    if (isDisableByGrey && targetIsGery())
        return;
    onPointerSelect.fire();
    if (useScale) {
        ScaleTarget().setLocalScale(originalScale * scaleSize);
        scaleBox(scaleSize.xy());
    }
    if (!useShow)
        return;
    if (obj_show) {
        // A second press without a release keeps the first record; otherwise it would store the
        // pressed state as the one to return to.
        obj_show_state = obj_show_state.value_or(obj_show->activeSelf());
        obj_show->setActive(true);
    }
    if (stateSelect) {
        stateSelect_state = stateSelect_state.value_or(stateSelect->CurrentState());
        stateSelect->CurrentState(1);
    }
}

void ButtonPressEffect::Recover()
{
    HOTFIX(Recover);
    // Fires on every call, even if no press came before, as when the component is disabled at
    // rest.
    onPointerDeselect.fire();
    if (useScale) {
        ScaleTarget().setLocalScale(originalScale);
        scaleBox({1, 1});
    }
    // Taking the record out lets the next press make a new one, and a second Recover leaves the
    // object alone.
    auto active = std::exchange(obj_show_state, {});
    if (active && obj_show)
        obj_show->setActive(*active);
    auto state = std::exchange(stateSelect_state, {});
    if (state && stateSelect)
        stateSelect->CurrentState(*state);
}

void ButtonPressEffect::onPointerDown(PointerEvent& event)
{
    HOTFIX(onPointerDown, event);
    OnPress();
}

void ButtonPressEffect::onPointerUp(PointerEvent& event)
{
    HOTFIX(onPointerUp, event);
    Recover();
}

void ButtonPressEffect::onDisabled()
{
    HOTFIX(onDisabled);
    Recover();
}

} // namespace TQ::UI
