#include "panels/types.h"

void registerPanelTypes()
{
    registerWidgetTypes();
    registerSocialPanelTypes();
    registerLoginPanelTypes();
    registerActivityPanelTypes();
    registerWelfarePanelTypes();
    registerMainPanelTypes();
}
