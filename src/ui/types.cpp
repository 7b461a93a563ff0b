#include "ui/types.h"

#include "engine/type.h"
#include "ui/input/hit_testers.h"
#include "ui/input/input_module.h"

void registerUiTypes()
{
    registerTypes({
        // Panels
        // States
        // Dialogs and notices
        // Input
        &typeOf<::UI::ColliderHitTester>(),
        &typeOf<::UI::EventMask>(),
        &typeOf<TQ::UI::GraphicHitTester>(),
        &typeOf<TQ::UI::InputModule>(),
        // Lists, pools and helpers
        // Effects, tweens and adapters
    });
}
