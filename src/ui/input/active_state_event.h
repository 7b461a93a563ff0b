#pragma once
#include "engine/ui/ui_event.h"

namespace TQ::UI {

/// Tells when its object comes into sight and when it leaves.
class ActiveStateEvent : public Component {
public:
    UiEvent<Ref<ActiveStateEvent>> EnableAction, DisableAction;

    void onEnabled() override;
    void onDisabled() override;

    REFLECT_DERIVED(ActiveStateEvent, Component, EnableAction, DisableAction)
};

} // namespace TQ::UI
