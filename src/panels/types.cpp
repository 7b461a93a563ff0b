#include "panels/types.h"

void registerPanelTypes()
{
    registerWidgetTypes();
    registerSocialPanelTypes();
    registerBattlePanelTypes();
    registerSkillPanelTypes();
    registerEquipPanelTypes();
    registerPlayerPanelTypes();
    registerSectPanelTypes();
    registerPartnerPanelTypes();
    registerLoginPanelTypes();
    registerModePanelTypes();
    registerActivityPanelTypes();
    registerWelfarePanelTypes();
    registerMainPanelTypes();
    registerShopPanelTypes();
    registerDebugPanelTypes();
}
