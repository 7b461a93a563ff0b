#include "panels/types.h"

#include "panels/login/login_panel.h"

using namespace TQ::UI;

void registerLoginPanelTypes()
{
    registerTypes({
        &typeOf<LoginPanel>(),
    });
}
