#pragma once
#include "config/rewards.h"
#include "config/table.h"

namespace Config {

/// What it costs to fill a store with new goods by hand.
struct StoreConfigLO : Table<StoreConfigLO, std::string> {
    std::string id;                    // a name of TQ::StoreRefreshType
    std::vector<CostSO> refreshCost;   // one a step
    std::vector<int32_t> refreshTimes; // up to which each of them goes
    REFLECT(StoreConfigLO, id, refreshCost, refreshTimes)
};

/// An article of a store.
struct StoreGoodsConfigLO : Table<StoreGoodsConfigLO, int32_t> {
    int32_t id = 0;
    std::string type;   // the store
    int32_t openLv = 0; // the player's lowest level
    int32_t sectId = 0; // -1: for everybody
    int32_t quality = 0;
    std::vector<RewardSO> goodsStr;
    std::vector<CostSO> trueCostStr;
    int32_t price = 0;    // before the discount
    int32_t discount = 0; // 0: none
    int32_t limit = 0;    // of purchases
    REFLECT(StoreGoodsConfigLO, id, type, openLv, sectId, quality, goodsStr, trueCostStr, price,
            discount, limit)
};

/// An answer that the player may give when asked to rate the game.
struct StoreScoreAnswerConfigLO : Table<StoreScoreAnswerConfigLO, std::string> {
    std::string id;
    std::vector<RewardSO> rewardStr;
    LangText content;
    REFLECT(StoreScoreAnswerConfigLO, id, rewardStr, content)
};

struct StoreScoreConstantConfigLO : Table<StoreScoreConstantConfigLO, std::string> {
    std::string id;
    LangText content;
    REFLECT(StoreScoreConstantConfigLO, id, content)
};

struct MallContentLO : IConfig {
    std::string amount;
    std::string code;
    std::string content;
    std::string type;
    REFLECT(MallContentLO, amount, code, content, type)
};

} // namespace Config
