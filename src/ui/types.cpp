#include "ui/types.h"

#include "engine/type.h"
#include "ui/feedback/marquee_list.h"
#include "ui/feedback/notify_list.h"
#include "ui/input/hit_testers.h"
#include "ui/input/input_module.h"

void registerUiTypes()
{
    registerTypes({
        // Panels
        // States
        // Dialogs and notices
        &typeOf<TQ::UI::MarqueeList>(),
        &typeOf<TQ::UI::NotifyItem>(),
        &typeOf<TQ::UI::NotifyList>(),
        // Input
        &typeOf<::UI::ColliderHitTester>(),
        &typeOf<::UI::EventMask>(),
        &typeOf<TQ::UI::GraphicHitTester>(),
        &typeOf<TQ::UI::InputModule>(),
        // Lists, pools and helpers
        // Effects, tweens and adapters
    });
}
