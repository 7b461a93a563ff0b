#include "modules/features.h"

#include "modules/armor/armor_module.h"
#include "modules/equip/equip_module.h"
#include "modules/item/item_module.h"
#include "modules/player/player_module.h"

using namespace TQ;

std::vector<ModuleFactory> features()
{
    return {
        module<PlayerModule>(),
        module<ItemModule>(),
        module<EquipModule>(),
        module<ArmorModule>(),
    };
}
