/*
 * Tracks whether a control is pressed, entered, selected and interactable, and shows the state
 * that counts most as a sprite. Handlers change their flag and call showState(), which works out
 * the sprite from all the flags anew. Button adds clicks, which come to click() from the pointer,
 * from submit or from code.
 */
#include "engine/ui/control.h"

#include "engine/ui/event_system.h"

void Control::setInteractable(bool on)
{
    if (std::exchange(interactable_, on) != on)
        showState();
}

void Control::setStateSprites(const StateSprites& sprites)
{
    stateSprites_ = sprites;
    showState();
}

void Control::showState()
{
    auto image = picture();
    if (!image)
        return;
    auto& sprites = stateSprites_;
    Sprite* wanted = nullptr;
    // The first state that holds decides, even if it has no sprite: pressed and entered without a
    // pressed sprite shows the normal picture, not the highlighted one.
    if (!interactable_)
        wanted = sprites.disabled.get();
    else if (pressed_)
        wanted = sprites.pressed.get();
    else if (selected_)
        wanted = sprites.selected.get();
    else if (entered_)
        wanted = sprites.highlighted.get();
    if (!wanted && !replaced_)
        return;
    // Saved only on leaving the normal picture; going from highlighted to pressed would otherwise
    // store the highlighted sprite as the normal one.
    if (!replaced_)
        normal_ = image->sprite();
    replaced_ = wanted != nullptr;
    image->setSprite(wanted ? Ptr(wanted) : normal_.get());
}

void Control::onPointerDown(PointerEvent& event)
{
    if (!isPrimary(event) || !isUsable())
        return;
    if (auto system = EventSystem::current())
        system->select(&object(), &event);
    pressed_ = true;
    showState();
}

void Control::onPointerUp(PointerEvent& event)
{
    if (isPrimary(event) && std::exchange(pressed_, false))
        showState();
}

void Control::onPointerEnter(PointerEvent&)
{
    entered_ = true;
    showState();
}

void Control::onPointerExit(PointerEvent&)
{
    entered_ = false;
    showState();
}

void Control::onSelect(EventData&)
{
    selected_ = true;
    showState();
}

void Control::onDeselect(EventData&)
{
    selected_ = false;
    showState();
}

void Control::onDisabled()
{
    pressed_ = entered_ = selected_ = false;
    showState();
}

void Button::click()
{
    if (isUsable())
        onClick.fire();
}

void Button::onPointerClick(PointerEvent& event)
{
    if (isPrimary(event))
        click();
}

void Button::onSubmit(EventData&)
{
    click();
}

DESCRIBE(Button);
DESCRIBE(Ref<Button>);
