#include "modules/types.h"

#include "modules/armor/armor_common.h"
#include "modules/armor/armor_module.h"
#include "modules/barrack/barrack_data.h"
#include "modules/equip/equip_common.h"
#include "modules/equip/equip_data.h"
#include "modules/features.h"
#include "modules/player/attribute_common.h"
#include "modules/system/google_achievement_module.h"

void registerModuleTypes()
{
    for (auto& feature : features())
        registerTypes({feature.native});
    registerTypes({
        &typeOf<Config::ArmorComcmon>(),
        &typeOf<Config::AttributeCommon>(),
        &typeOf<Config::BarrackCardCommon>(),
        &typeOf<Config::EquipCommon>(),
        &typeOf<TQ::GoogleAchievementFacade>(),
        &typeOf<TQ::GoogleAchievementModule>(),
    });
}
