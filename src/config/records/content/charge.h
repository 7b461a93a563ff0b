#pragma once
#include "config/rewards.h"
#include "config/table.h"

namespace Config {

/// What a player buys in the platform's store.
struct ChargeGoodsConfigLO : Table<ChargeGoodsConfigLO, std::string> {
    std::string id;       // of the store's product
    int32_t discount = 0; // the price in cents
    std::vector<RewardSO> firstRewardStr;
    std::vector<RewardSO> firstExtraRewardStr;
    std::vector<RewardSO> rewardStr;
    LangText describe;
    LangText name;
    REFLECT(ChargeGoodsConfigLO, id, discount, firstRewardStr, firstExtraRewardStr, rewardStr,
            describe, name)
};

/// The gift for the first purchase ever, drawn on several days.
struct FirstChargeConfigLO : Table<FirstChargeConfigLO, int32_t> {
    int32_t id = 0; // the number of the draw, from 1
    std::vector<RewardSO> rewards;
    int32_t fashionId = 0; // 0: none
    REFLECT(FirstChargeConfigLO, id, rewards, fashionId)
};

/// A card that gives attributes once it is bought.
struct WelfareCardConfigLO : Table<WelfareCardConfigLO, int32_t> {
    int32_t id = 0;
    AttributeMap propertyStr;
    LangText name;
    std::string icon;
    int32_t quality = 0;
    REFLECT(WelfareCardConfigLO, id, propertyStr, name, icon, quality)
};

/// The store's products behind the names that the client asks for.
struct WelfareCardConfigValueLO : Table<WelfareCardConfigValueLO, std::string> {
    std::string id;
    std::string iosStoreId;
    std::string androidStoreId;
    REFLECT(WelfareCardConfigValueLO, id, iosStoreId, androidStoreId)
};

/// What a level of a card gives.
struct WelfareCardLevelConfigLO : Table<WelfareCardLevelConfigLO, int32_t> {
    int32_t id = 0;
    int32_t welfareCardId = 0;
    int32_t level = 0;      // 0 has no rewards
    int32_t upgradeExp = 0; // to the next level
    std::vector<RewardSO> normalRewardStr;
    std::vector<RewardSO> extraRewardStr; // only for who bought the card
    REFLECT(WelfareCardLevelConfigLO, id, welfareCardId, level, upgradeExp, normalRewardStr,
            extraRewardStr)
};

} // namespace Config
