/*
 * Passes the component's enabling and disabling on as two events, each with the component itself
 * as argument.
 */
#include "ui/input/active_state_event.h"

#include "engine/reflection/hotfix.h"

namespace TQ::UI {

void ActiveStateEvent::onEnabled()
{
    HOTFIX(onEnabled);
    EnableAction.fire(this);
}

void ActiveStateEvent::onDisabled()
{
    HOTFIX(onDisabled);
    DisableAction.fire(this);
}

} // namespace TQ::UI
