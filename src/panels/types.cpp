#include "panels/types.h"

void registerPanelTypes()
{
    registerWidgetTypes();
    registerSocialPanelTypes();
    registerBattlePanelTypes();
    registerSkillPanelTypes();
    registerLoginPanelTypes();
    registerActivityPanelTypes();
    registerWelfarePanelTypes();
    registerMainPanelTypes();
}
