#include "panels/types.h"

void registerPanelTypes()
{
    registerWidgetTypes();
    registerSocialPanelTypes();
    registerBattlePanelTypes();
    registerSkillPanelTypes();
    registerEquipPanelTypes();
    registerPlayerPanelTypes();
    registerLoginPanelTypes();
    registerModePanelTypes();
    registerActivityPanelTypes();
    registerWelfarePanelTypes();
    registerMainPanelTypes();
}
