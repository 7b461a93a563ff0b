#include "config/records/tables.h"

#include "config/records/growth/armor.h"
#include "config/records/growth/equip.h"

namespace Config {

const std::vector<TableEntry> growthTables = {
    table<ArmorConfigLO>(),
    table<ArmorEnhancePropertyConfigLO>(),
    table<ArmorLevelConfigLO>(),
    table<ArmorStarConfigLO>(),
    table<EquipAdditionAttrsConfigLO>(),
    table<EquipBaseAttrsConfigLO>(),
    table<EquipBasicConfigLO>(),
    table<EquipConfigLO>(),
    table<EquipEnhanceConfigLO>(),
    table<EquipEnhanceFactorConfigLO>(),
    table<EquipQualityAttrsConfigLO>(),
    table<EquipSuitAttrsConfigLO>(),
    table<EquipSuitNameConfigLO>(),
    table<GemConfigLO>(),
};

} // namespace Config
