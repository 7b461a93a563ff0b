#pragma once
#include "config/table.h"

namespace Config {

// What the shop gives for jade or real money. The store ids name products of the platforms' stores.

/// A gift pack for the players of one level bracket.
struct ExchangeGiftConfigLO : Table<ExchangeGiftConfigLO, int32_t> {
    int32_t id = 0; // the player's level / 10
    LangText introduce;
    int32_t openLevel = 0;
    std::string iosStoreId;
    std::string androidStoreId; // a ChargeGoodsConfigLO, as below
    std::string webStoreId;
    REFLECT(ExchangeGiftConfigLO, id, introduce, openLevel, iosStoreId, androidStoreId, webStoreId)
};

struct ExchangeGoldConfigLO : Table<ExchangeGoldConfigLO, int32_t> {
    int32_t id = 0;
    int32_t costJode = 0;
    std::string rewardGold; // a formula of the player's level
    LangText name;
    std::string icon;
    REFLECT(ExchangeGoldConfigLO, id, costJode, rewardGold, name, icon)
};

struct ExchangeJodeConfigLO : Table<ExchangeJodeConfigLO, int32_t> {
    int32_t id = 0;
    LangText name;
    std::string icon;
    bool recommended = false;
    std::string iosStoreId;
    std::string androidStoreId;
    std::string webStoreId;
    REFLECT(ExchangeJodeConfigLO, id, name, icon, recommended, iosStoreId, androidStoreId,
            webStoreId)
};

} // namespace Config
