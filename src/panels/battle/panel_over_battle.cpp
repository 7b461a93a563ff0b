/*
 * Pauses the battle under the panel's own type as the key, so that hiding one panel doesn't lift
 * another's pause. Derived panels that override OnHide have to call this one.
 */
#include "panels/battle/panel_over_battle.h"

#include "battle/fight_time.h"
#include "foundation/log/log.h"

namespace TQ::UI {

void PanelOverBattle::OnInit()
{
    HOTFIX(OnInit);
}

void PanelOverBattle::PauseBattle()
{
    HOTFIX(PauseBattle);
    FightTime::SetPause(panelType, true);
}

bool PanelOverBattle::ReadArguments(const std::function<void()>& read)
{
    HOTFIX(ReadArguments, read);
    bool isRead = Log::Guard(read);
    if (!isRead)
        Hide(false);
    return isRead;
}

void PanelOverBattle::OnHide()
{
    HOTFIX(OnHide);
    FightTime::SetPause(panelType, false);
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::PanelOverBattle);
