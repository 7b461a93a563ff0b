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
    registerCardPanelTypes();
    registerPetPanelTypes();
    registerLoginPanelTypes();
    registerModePanelTypes();
    registerActivityPanelTypes();
    registerWelfarePanelTypes();
    registerMainPanelTypes();
    registerShopPanelTypes();
    registerDebugPanelTypes();
}
