#pragma once
#include "config/rewards.h"
#include "config/table.h"

namespace TQ::UI {

/// A tab of the bag.
enum class PackType : int32_t { All, Material, Consumables, Equip };

} // namespace TQ::UI

namespace Config {

/// Something that the bag holds in any number.
struct ItemConfigLO : Table<ItemConfigLO, int32_t> {
    int32_t id = 0;
    LangText name;
    std::string icon;
    int32_t quality = 0;
    bool stack = false;
    int32_t sort = 0;
    int32_t itemType = 0; // 3: a gem, with a row in GemConfigLO
    std::string useDescribe;
    int32_t useLevel = 0;               // the player's lowest
    std::vector<int32_t> operates;      // buttons, of PortalLO
    std::vector<RewardSO> selectReward; // what a box lets the player choose from
    LangText describe;
    LangText access; // how to get it
    REFLECT(ItemConfigLO, id, name, icon, quality, stack, sort, itemType, useDescribe, useLevel,
            operates, selectReward, describe, access)
};

class ItemCommon {
public:
    static TQ::UI::PackType GetPackType(const ItemConfigLO& item);
};

struct ItemUseTypeValueLO : Table<ItemUseTypeValueLO, std::string> {
    std::string id;
    std::string name;
    REFLECT(ItemUseTypeValueLO, id, name)
};

/// How a currency looks, and what else is shown like one. The ids are not those of CurrencyType.
struct CurrencyConfigLO : Table<CurrencyConfigLO, int32_t> {
    int32_t id = 0;
    std::string icon;
    LangText name;
    LangText describe;
    int32_t quality = 0;
    int32_t useLevel = 0;
    REFLECT(CurrencyConfigLO, id, icon, name, describe, quality, useLevel)
};

struct CostConfigLO : Table<CostConfigLO, std::string> {
    std::string id;
    std::vector<CostSO> costStr;
    REFLECT(CostConfigLO, id, costStr)
};

struct CostItemPriceLO : Table<CostItemPriceLO, std::string> {
    std::string id;
    std::string type;
    int32_t code = 0;
    bool exitCost = false;
    int32_t priceTpye = 0;
    float priceAmount = 0;
    REFLECT(CostItemPriceLO, id, type, code, exitCost, priceTpye, priceAmount)
};

/// A potion for a partner.
struct GiftsConfigLO : Table<GiftsConfigLO, int32_t> {
    int32_t id = 0;
    std::vector<CostSO> itemStr; // the first one counts
    int32_t exp = 0;             // the points that it takes away
    REFLECT(GiftsConfigLO, id, itemStr, exp)
};

struct PropertyUpLO : Table<PropertyUpLO, std::string> {
    std::string id;
    std::string target;
    REFLECT(PropertyUpLO, id, target)
};

/// A record for columns.
struct ProbabilityLO : IConfig {
    int32_t DOWNGRADE = 0;
    int32_t SUCCESS = 0;
    int32_t UNCHANGED = 0;
    REFLECT(ProbabilityLO, DOWNGRADE, SUCCESS, UNCHANGED)
};

} // namespace Config
