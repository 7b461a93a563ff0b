/*
 * A click looks up the row of configid and shows its content in the help panel; 0 or an unknown
 * row shows nothing.
 */
#include "ui/input/open_help_panel.h"

#include "config/records/content/describe.h"
#include "engine/reflection/hotfix.h"
#include "ui/panels/ui_system.h"

namespace TQ::UI {

void OpenHelpPanel::onPointerClick(PointerEvent& event)
{
    HOTFIX(onPointerClick, event);
    auto row = configid ? Config::DescribeConfigLO::Get(configid) : nullptr;
    if (row)
        UISystem::instance->ShowPanel("HelpPanel", row->content);
}

} // namespace TQ::UI
