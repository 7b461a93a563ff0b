/*
 * Registers the types of the main screen in one call and adds tweenScroll as a script member,
 * since the REFLECT list of MainPanel does not name it.
 */
#include "panels/types.h"

#include "engine/script_members.h"
#include "panels/main/common_main.h"
#include "panels/main/main_panel.h"
#include "panels/main/settings.h"
#include "panels/main/test_sub_panel.h"

using namespace TQ::UI;

void registerMainPanelTypes()
{
    registerTypes({
        &typeOf<CommonMain>(),
        &typeOf<HelpPanel>(),
        &typeOf<MainPanel>(),
        &typeOf<SettingPanel>(),
        &typeOf<SocialPage>(),
        &typeOf<SwitchLangCompontent>(),
        &typeOf<SwitchLangTips>(),
        &typeOf<TestSubPanel>(),
    });
    // clang-format off
    members::addMembers<
        &MainPanel::tweenScroll
    >();
    // clang-format on
}
