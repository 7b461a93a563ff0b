#include "panels/battle/panel_over_battle.h"

#include "battle/fight_time.h"

namespace TQ::UI {

void PanelOverBattle::PauseBattle()
{
    HOTFIX(PauseBattle);
    FightTime::SetPause(panelType, true);
}

void PanelOverBattle::OnHide()
{
    HOTFIX(OnHide);
    FightTime::SetPause(panelType, false);
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::PanelOverBattle);
