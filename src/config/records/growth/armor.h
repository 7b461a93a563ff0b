#pragma once
#include "config/rewards.h"
#include "config/table.h"

namespace Config {

/// A companion that fights beside the hero.
struct ArmorConfigLO : Table<ArmorConfigLO, int32_t> {
    int32_t id = 0;
    AttributeMap wearProperty;
    int32_t skinId = 0; // of RoleSkinLO
    LangText name;
    std::string icon;
    int32_t quality = 0;
    LangText access; // how to get it
    REFLECT(ArmorConfigLO, id, wearProperty, skinId, name, icon, quality, access)
};

/// A level, which all armour of the player shares, and the cost of rising from it.
struct ArmorLevelConfigLO : Table<ArmorLevelConfigLO, int32_t> {
    int32_t id = 0;
    std::vector<CostSO> upCost;
    AttributeMap systemProperty;
    LangText name;
    LangText callname;
    REFLECT(ArmorLevelConfigLO, id, upCost, systemProperty, name, callname)
};

/// The stars of one armour, from 0, and the cost of the next.
struct ArmorStarConfigLO : Table<ArmorStarConfigLO, int32_t> {
    int32_t id = 0;
    int32_t armorId = 0;
    int32_t level = 0;
    std::vector<CostSO> upStartCost;
    AttributeMap property;
    REFLECT(ArmorStarConfigLO, id, armorId, level, upStartCost, property)

    /// By armour and level.
    using Stars = std::map<std::pair<int32_t, int32_t>, Ptr<const ArmorStarConfigLO>>;
    static const Stars& ArmorStarDict();
    /// How many steps an armour has.
    static const std::map<int32_t, int32_t>& ArmorStartCountDict();
    static void InitArmorStarDict(); // fills both, if they are empty
    static void OnAllLoadEnd();
};

/// A step of one of the lines in which the armour is enhanced.
struct ArmorEnhancePropertyConfigLO : Table<ArmorEnhancePropertyConfigLO, int32_t> {
    int32_t id = 0;
    std::string enhanceType; // the line
    int32_t level = 0;
    std::vector<CostSO> enhanceCost;
    AttributeMap enhanceProperty;
    int32_t armorLv = 0; // the level of the armour that opens it
    REFLECT(ArmorEnhancePropertyConfigLO, id, enhanceType, level, enhanceCost, enhanceProperty,
            armorLv)

    using Lines = OrderedMap<std::string, std::vector<Ptr<const ArmorEnhancePropertyConfigLO>>>;
    static const Lines& ArmorEnhanceTypeDict();
    static void InitArmorEnhanceTypeDict(); // fills it, if it is empty
    static void OnAllLoadEnd();
};

} // namespace Config
