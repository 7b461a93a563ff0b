#include "panels/types.h"

void registerPanelTypes()
{
    registerWidgetTypes();
    registerLoginPanelTypes();
}
