#pragma once
#include "engine/ui/event_kinds.h"
#include "ui/state/state_root.h"

namespace TQ::UI {

/// Lifts what belongs to an input field above the phone's keyboard while the player types.
class SelectInputEvent : public Component, public SelectHandler, public DeselectHandler {
public:
    Ref<State::StateRoot> stateRoot; // in state 1; its elements of kind Pos are lifted

    void onSelect(EventData& event) override;
    void onDeselect(EventData& event) override;
    void onUpdate() override;
    void onDisabled() override;

private:
    void lift(float height);
    void lower();

    bool isActive = false;
    Rect keyboard; // at the last change

public:
    REFLECT_DERIVED(SelectInputEvent, Component, stateRoot)
};

} // namespace TQ::UI
