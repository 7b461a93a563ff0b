#pragma once
#include "config/records/combat/role.h"

namespace Config {

/// Clothes or the look of a weapon.
struct FashionConfigLO : Table<FashionConfigLO, int32_t> {
    int32_t id = 0;
    TQ::NetProto::FashionType type{};
    AttributeMap propertyStr;
    AttributeMap talentPropertyStr;
    LangText getdes;          // how to get it
    int32_t talentBuffId = 0; // below 1: no talent
    int32_t equipSkill = 0;   // in place of the weapon's
    int32_t storeId = 0;      // of StoreGoodsConfigLO
    LangText name;
    std::string iconFemale;
    std::string iconMale;
    int32_t fashionGetType = 0; // the kind of weapon, EquipConfigLO::subType
    int32_t quality = 0;
    int32_t skinid = 0;
    std::vector<std::optional<TQ::ModelPart>> weaponParts;
    int32_t modelFemaleId = 0; // of RoleSkinLO
    int32_t modelMaleId = 0;
    LangText describe;
    REFLECT(FashionConfigLO, id, type, propertyStr, talentPropertyStr, getdes, talentBuffId,
            equipSkill, storeId, name, iconFemale, iconMale, fashionGetType, quality, skinid,
            weaponParts, modelFemaleId, modelMaleId, describe)
};

} // namespace Config
