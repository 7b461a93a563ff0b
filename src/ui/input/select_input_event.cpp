/*
 * Moves a state root to state 1 while its field is selected and the keyboard is up, and back to
 * state 0 on deselection or disabling.
 */
#include "ui/input/select_input_event.h"

#include "engine/platform/input.h"
#include "engine/reflection/hotfix.h"

namespace TQ::UI {

void SelectInputEvent::onSelect(EventData& event)
{
    HOTFIX(onSelect, event);
    isActive = true;
    // Forgetting the last area makes the same keyboard lift the field again after a new selection.
    keyboard = {};
}

void SelectInputEvent::onDeselect(EventData& event)
{
    HOTFIX(onDeselect, event);
    lower();
}

void SelectInputEvent::lower()
{
    if (std::exchange(isActive, false) && stateRoot)
        stateRoot->CurrentState(0);
}

void SelectInputEvent::onUpdate()
{
    HOTFIX(onUpdate);
    Rect area = input::keyboardArea();
    if (!isActive || !stateRoot || area.height == 0 || area == keyboard)
        return;
    keyboard = area;
    lift(area.height);
}

void SelectInputEvent::lift(float height)
{
    // The height has to be in the data of state 1 before that state is set below.
    for (auto& element : stateRoot->elements)
        if (element.type() == State::Type::Pos && element.stateData.size() >= 2)
            element.stateData[1].vector3 = {0, height, 0};
    stateRoot->SetCurrentState(1, false);
}

void SelectInputEvent::onDisabled()
{
    HOTFIX(onDisabled);
    lower();
}

} // namespace TQ::UI
