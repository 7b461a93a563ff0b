#include "panels/types.h"

#include "panels/login/login_panel.h"

void registerPanelTypes()
{
    registerTypes({
        &typeOf<TQ::UI::LoginPanel>(),
    });
}
