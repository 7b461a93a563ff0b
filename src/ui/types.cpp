#include "ui/types.h"

#include "engine/type.h"
#include "ui/feedback/marquee_list.h"
#include "ui/feedback/notify_list.h"
#include "ui/input/hit_testers.h"
#include "ui/input/input_module.h"
#include "ui/panels/sub_panel.h"
#include "ui/widgets/circle_layout.h"
#include "ui/widgets/match_position.h"
#include "ui/widgets/target_followers.h"
#include "ui/widgets/tq_tree_view.h"

void registerUiTypes()
{
    registerTypes({
        // Panels
        // States
        // Dialogs and notices
        &typeOf<TQ::UI::MarqueeList>(), &typeOf<TQ::UI::NotifyItem>(),
        &typeOf<TQ::UI::NotifyList>(),
        // Input
        &typeOf<::UI::ColliderHitTester>(), &typeOf<::UI::EventMask>(),
        &typeOf<TQ::UI::GraphicHitTester>(), &typeOf<TQ::UI::InputModule>(),
        // Lists, pools and helpers
        &typeOf<Movra::UI::CircleLayout>(), &typeOf<Movra::UI::MatchPosition>(),
        &typeOf<TQ::UI::SubPanel>(), &typeOf<TQ::UI::SubPanelListAdapter>(),
        &typeOf<TQ::UI::TargetAnchorPosition>(), &typeOf<TQ::UI::TargetRectSize>(),
        &typeOf<TQ::UI::TargetSizeFitter>(), &typeOf<TQ::UI::TQTreeView>(),
        &typeOf<TQ::UI::TQTreeViewItemBase>(),
        // Effects, tweens and adapters
    });
}
