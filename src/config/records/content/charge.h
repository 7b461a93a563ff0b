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

} // namespace Config
