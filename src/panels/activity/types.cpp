/*
 * Passes the type descriptions of the activity panels, their list items and rewards to
 * registerTypes in a single call; nothing else happens here, so the caller decides when they are
 * registered.
 */
#include "panels/types.h"

#include "panels/activity/activity_lottery_panel.h"
#include "panels/activity/activity_main_panel.h"
#include "panels/activity/activity_rewards.h"

using namespace TQ::UI;

void registerActivityPanelTypes()
{
    registerTypes({
        &typeOf<AccumulationCostReward>(),
        &typeOf<ActivityLotteryPanel>(),
        &typeOf<ActivityMainPanel>(),
        &typeOf<ActivityTypeBtnItemComponent>(),
        &typeOf<ActivityTypeRewardItemComponent>(),
        &typeOf<FaceBookShareReward>(),
        &typeOf<FestivalActivityReward>(),
        &typeOf<LimitBuyReward>(),
    });
}
