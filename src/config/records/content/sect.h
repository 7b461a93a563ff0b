#pragma once
#include "config/rewards.h"
#include "config/table.h"

namespace Config {

/// A group that players join; they call it a base.
struct SectConfigLO : Table<SectConfigLO, int32_t> {
    int32_t id = 0;
    int32_t passDungeonId = 0;
    std::vector<CostSO> exitCostStr;
    std::vector<RewardSO> suppressRewardStr;
    int32_t defaultJobId = 0;
    LangText name;
    std::string bg;
    std::string icon;
    LangText joinTitle;
    LangText describe;
    REFLECT(SectConfigLO, id, passDungeonId, exitCostStr, suppressRewardStr, defaultJobId, name, bg,
            icon, joinTitle, describe)
};

struct SectConfigValueLO : Table<SectConfigValueLO, std::string> {
    std::string id;
    LangText content;
    REFLECT(SectConfigValueLO, id, content)
};

struct SectDonationConfigLO : Table<SectDonationConfigLO, int32_t> {
    int32_t id = 0;
    int32_t maxTimes = 0; // a day
    std::vector<RewardSO> rewardStr;
    std::vector<CostSO> costStr;
    REFLECT(SectDonationConfigLO, id, maxTimes, rewardStr, costStr)
};

/// Row 1 is the ordinary exercise, row 2 the special one.
struct SectExerciseConfigLO : Table<SectExerciseConfigLO, int32_t> {
    int32_t id = 0;
    std::string expNumFormula; // of the player's level
    std::vector<RewardSO> expRewardStr;
    int32_t duration = 0; // in minutes
    std::vector<CostSO> costStr;
    REFLECT(SectExerciseConfigLO, id, expNumFormula, expRewardStr, duration, costStr)
};

/// The jobs of a sect have ids that follow one another.
struct SectJobConfigLO : Table<SectJobConfigLO, int32_t> {
    int32_t id = 0;
    int32_t sectId = 0;
    int32_t nextJobId = 0;
    std::vector<CostSO> costStr; // of rising to it
    std::vector<RewardSO> wageRewardStr;
    int32_t jobSort = 0; // its rank
    LangText name;
    REFLECT(SectJobConfigLO, id, sectId, nextJobId, costStr, wageRewardStr, jobSort, name)
};

struct SectTaskConfigLO : Table<SectTaskConfigLO, int32_t> {
    int32_t id = 0;
    int32_t sectId = 0;
    int32_t duration = 0; // in minutes
    std::vector<RewardSO> rewardStr;
    int32_t jobSort = 0; // the id of the lowest job, not its rank
    LangText name;
    LangText describe;
    int32_t chatId = 0; // what a partner says about it in the end
    REFLECT(SectTaskConfigLO, id, sectId, duration, rewardStr, jobSort, name, describe, chatId)
};

} // namespace Config
