#include "ui/types.h"

#include "engine/type.h"

void registerUiTypes()
{
    registerTypes({
        // Panels
        // States
        // Dialogs and notices
        // Input
        // Lists, pools and helpers
        // Effects, tweens and adapters
    });
}
