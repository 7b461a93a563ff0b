/*
 * Hands the type descriptors of the player screens to registerTypes in a single call. The list is
 * written by hand, so a new panel or component that needs registering has to be added here as well
 * as declared in its header.
 */
#include "panels/types.h"

#include "panels/player/armor_panel.h"
#include "panels/player/fashion_panel.h"
#include "panels/player/player_info_panel.h"
#include "panels/player/player_panel.h"

using namespace TQ::UI;

void registerPlayerPanelTypes()
{
    registerTypes({
        &typeOf<ArmorEnhanceComponent>(),
        &typeOf<ArmorEnhancePage>(),
        &typeOf<ArmorLevelUpPage>(),
        &typeOf<ArmorPanel>(),
        &typeOf<ArmorUpStarComponent>(),
        &typeOf<ArmorUpStarPage>(),
        &typeOf<FashionComponent>(),
        &typeOf<FashionPanel>(),
        &typeOf<FashionTalentPanel>(),
        &typeOf<PackItemComponent>(),
        &typeOf<PlayerAttributePanel>(),
        &typeOf<PlayerInfoPanel>(),
        &typeOf<PlayerPanel>(),
        &typeOf<RoleRewardPanel>(),
    });
}
