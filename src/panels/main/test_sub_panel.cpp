/*
 * Drives a page that leaves its work to a CommonMain, which is set up on init, refreshed on show
 * and refreshed again when the level or the activities change.
 */
#include "panels/main/test_sub_panel.h"

#include "panels/screen.h"

namespace TQ::UI {

void TestSubPanel::OnInit()
{
    HOTFIX(OnInit);
    commonMain->OnInit();
    onClick(storeBtn, [] { showPanel("StorePanel"); });
}

void TestSubPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // Holds commonMain itself, not the page.
    auto update = [main = commonMain] { main->UpdateInfo(); };
    Event.Subscribe(EventID::PlayerLevelChange, update);
    Event.Subscribe(EventID::UpdateActivities, update);
    commonMain->OnShow();
    commonMain->UpdateInfo();
}

void TestSubPanel::OnHide()
{
    HOTFIX(OnHide);
}

} // namespace TQ::UI
