#include "panels/types.h"

void registerPanelTypes()
{
    registerWidgetTypes();
    registerSocialPanelTypes();
    registerBattlePanelTypes();
    registerSkillPanelTypes();
    registerEquipPanelTypes();
    registerLoginPanelTypes();
    registerActivityPanelTypes();
    registerWelfarePanelTypes();
    registerMainPanelTypes();
}
