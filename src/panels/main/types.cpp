#include "panels/types.h"

#include "panels/main/common_main.h"
#include "panels/main/main_panel.h"

using namespace TQ::UI;

void registerMainPanelTypes()
{
    registerTypes({
        &typeOf<CommonMain>(),
        &typeOf<MainPanel>(),
        &typeOf<SocialPage>(),
    });
}
