/*
 * Hands the type descriptions of the widget classes to registerTypes in one list, so that this is
 * the one place to extend when a widget header gains a class.
 */
#include "panels/types.h"

#include "panels/widgets/attributes.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"
#include "panels/widgets/fight_tips.h"
#include "panels/widgets/player_cards.h"
#include "panels/widgets/rewards.h"
#include "panels/widgets/role_widgets.h"

using namespace TQ::UI;

void registerWidgetTypes()
{
    // The classes are named one by one and nothing collects them by itself: a new one needs its
    // line here and its header above. What is passed are the addresses of the descriptions, not
    // copies.
    registerTypes({
        &typeOf<AttributeCompontent>(),
        &typeOf<AttributeItem>(),
        &typeOf<AttributePanel>(),
        &typeOf<CommonCost>(),
        &typeOf<CommonIcon>(),
        &typeOf<CommonName>(),
        &typeOf<CommonPlayerEquip>(),
        &typeOf<CommonPlayerInfo>(),
        &typeOf<EquipIcon>(),
        &typeOf<FightTips>(),
        &typeOf<ItemIcon>(),
        &typeOf<PetIcon>(),
        &typeOf<PlayerAttributeItemComponent>(),
        &typeOf<RewardCompontent>(),
        &typeOf<RewardItemComponent>(),
        &typeOf<RewardPreviewCompontent>(),
        &typeOf<RewardPreviewTips>(),
        &typeOf<RewardSelectItemComponent>(),
        &typeOf<RewardTips>(),
        &typeOf<RoleIcon>(),
        &typeOf<RoleInfo>(),
        &typeOf<SkillIcon>(),
    });
}
