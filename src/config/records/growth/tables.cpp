/*
 * Lists the tables of the growth family, with one entry for each record that derives from Table in
 * the growth headers included here. Records for columns, such as HeroPropertyLO, have no entry,
 * since they are no tables. A new table record needs its line added by hand.
 */
#include "config/records/tables.h"

#include "config/records/growth/armor.h"
#include "config/records/growth/attribute.h"
#include "config/records/growth/card.h"
#include "config/records/growth/equip.h"
#include "config/records/growth/fashion.h"
#include "config/records/growth/item.h"
#include "config/records/growth/partner.h"
#include "config/records/growth/pet.h"
#include "config/records/growth/train.h"

namespace Config {

// A const at namespace scope is private to its source file unless it was declared extern first, so
// tables.h must stay included. The vector is filled while the program starts: static initialisers
// in other source files must not count on it.
const std::vector<TableEntry> growthTables = {
    table<ArmorConfigLO>(),
    table<ArmorEnhancePropertyConfigLO>(),
    table<ArmorLevelConfigLO>(),
    table<ArmorStarConfigLO>(),
    table<AttributeConfigLO>(),
    table<BarrackCardConfigLO>(),
    table<BarrackCardSuitAttrsConfigLO>(),
    table<BarrackLotteryTypeConfigLO>(),
    table<BarrackSectCardAttrsConfigLO>(),
    table<CostConfigLO>(),
    table<CostItemPriceLO>(),
    table<CurrencyConfigLO>(),
    table<EquipAdditionAttrsConfigLO>(),
    table<EquipBaseAttrsConfigLO>(),
    table<EquipBasicConfigLO>(),
    table<EquipConfigLO>(),
    table<EquipEnhanceConfigLO>(),
    table<EquipEnhanceFactorConfigLO>(),
    table<EquipQualityAttrsConfigLO>(),
    table<EquipSuitAttrsConfigLO>(),
    table<EquipSuitNameConfigLO>(),
    table<FashionConfigLO>(),
    table<GemConfigLO>(),
    table<GiftsConfigLO>(),
    table<ItemConfigLO>(),
    table<ItemUseTypeValueLO>(),
    table<LevelSettingLO>(),
    table<PartnerConfigLO>(),
    table<PartnerConfigValueLO>(),
    table<PartnerLevelConfigLO>(),
    table<PetConfigLO>(),
    table<PetConfigValueLO>(),
    table<PetLevelConfigLO>(),
    table<PetQualityConfigLO>(),
    table<PropertyUpLO>(),
    table<TrainExpMonsterConfigLO>(),
    table<TrainLevelConfigLO>(),
    table<TrainValueConfigLO>(),
};

} // namespace Config
