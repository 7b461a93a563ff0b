#pragma once
#include "config/rewards.h"
#include "config/table.h"

namespace Config {

/// What kind a running activity is, and how it is named and pictured.
struct ActivityTypeConfigLO : Table<ActivityTypeConfigLO, std::string> {
    std::string id;   // the same as the server's
    std::string type; // "HAPPY_LOTTERY", "LIMIT_BUY"...
    LangText name;
    std::string banner;
    LangText description;
    REFLECT(ActivityTypeConfigLO, id, type, name, banner, description)
};

struct ActivityConfigValueLO : Table<ActivityConfigValueLO, std::string> {
    std::string id;
    std::string content;
    REFLECT(ActivityConfigValueLO, id, content)
};

// The rewards of the activities' periods. The server counts draws under the `id` of a row.

/// For jade that was spent while the activity runs.
struct AccumulationCostConfigLO : Table<AccumulationCostConfigLO, std::string> {
    std::string id;
    std::string activityId;
    int32_t period = 0;
    int32_t costAmount = 0;
    std::vector<RewardSO> reward;
    REFLECT(AccumulationCostConfigLO, id, activityId, period, costAmount, reward)
};

/// What a festival gives in exchange for its tokens.
struct FestivalActivityConfigLO : Table<FestivalActivityConfigLO, std::string> {
    std::string id;
    std::string activityId;
    int32_t period = 0;
    std::vector<RewardSO> reward;
    std::vector<CostSO> cost;
    int32_t limit = 0; // exchanges in the period
    REFLECT(FestivalActivityConfigLO, id, activityId, period, reward, cost, limit)
};

/// For sharing the game: today, or altogether.
struct FacebookShareConfigLO : Table<FacebookShareConfigLO, std::string> {
    std::string id;
    int32_t period = 0;
    int32_t shareTimes = 0;
    std::vector<RewardSO> rewardStr;
    bool daily = false;
    std::string activityId;
    REFLECT(FacebookShareConfigLO, id, period, shareTimes, rewardStr, daily, activityId)
};

/// An offer of an activity that sells a limited number to each player.
struct LimitBuyConfigLO : Table<LimitBuyConfigLO, std::string> {
    std::string id;
    std::string activityId;
    LangText name;
    int32_t period = 0;
    std::vector<RewardSO> reward;
    std::vector<CostSO> cost; // the first one counts
    int32_t limit = 0;        // purchases in the period
    REFLECT(LimitBuyConfigLO, id, activityId, name, period, reward, cost, limit)
};

/// A prize of the lottery. Its rows belong to a period, not to an activity.
struct HappyLotteryConfigLO : Table<HappyLotteryConfigLO, std::string> {
    std::string id;
    int32_t period = 0;
    std::vector<RewardSO> reward;
    REFLECT(HappyLotteryConfigLO, id, period, reward)
};

/// The price of one draw, under the key "PERIOD_1", or of five, under "PERIOD_5".
struct HappyLotteryCostConfigLO : Table<HappyLotteryCostConfigLO, std::string> {
    std::string id;
    int32_t period = 0;
    int32_t times = 0;
    std::vector<CostSO> cost; // the first one counts
    REFLECT(HappyLotteryCostConfigLO, id, period, times, cost)
};

/// A box that opens with the points collected by draws.
struct HappyLotteryIntegralConfigLO : Table<HappyLotteryIntegralConfigLO, std::string> {
    std::string id;
    int32_t period = 0;
    int32_t integral = 0; // the last row of a period has the most
    std::vector<RewardSO> reward;
    REFLECT(HappyLotteryIntegralConfigLO, id, period, integral, reward)
};

struct ArenaGiftRewardLO : IConfig {
    std::vector<int32_t> level;
    std::string rewardId;
    REFLECT(ArenaGiftRewardLO, level, rewardId)
};

} // namespace Config
