/*
 * Treats the state of the tab as the page's visibility: 1 is written for visible and 0 for not,
 * and every state but 0 reads as visible.
 */
#include "ui/panels/tabbed_pages.h"

#include "engine/reflection/hotfix.h"

namespace TQ::UI {

Ptr<StateRoot> PageWithTab::ToggleBtn() const
{
    HOTFIX(ToggleBtn);
    return stateRoot.get();
}

void PageWithTab::SetVisible(bool visible)
{
    HOTFIX(SetVisible, visible);
    stateRoot->CurrentState(visible ? 1 : 0);
}

bool PageWithTab::IsVisible() const
{
    HOTFIX(IsVisible);
    return stateRoot->CurrentState() != 0;
}

} // namespace TQ::UI
