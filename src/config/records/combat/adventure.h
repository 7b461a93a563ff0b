#pragma once
#include "config/rewards.h"
#include "config/table.h"

/// The adventure, a climb through numbered levels of one room each.
namespace Config {

/// A named setting.
struct AdventureConstantConfigLO : Table<AdventureConstantConfigLO, std::string> {
    std::string id;
    std::string content;
    REFLECT(AdventureConstantConfigLO, id, content)
};

struct AdventureLevelConfigLO : Table<AdventureLevelConfigLO, int32_t> {
    int32_t id = 0;
    std::vector<RewardSO> reward;
    AttributeMap baseAtts;
    std::vector<std::string> resPaths; // one of these rooms is played
    int32_t skillNum = 0;              // how many skills the player draws before it
    REFLECT(AdventureLevelConfigLO, id, reward, baseAtts, resPaths, skillNum)
};

struct AdventureRankRewardConfigLO : Table<AdventureRankRewardConfigLO, int32_t> {
    int32_t id = 0;
    std::vector<RewardSO> reward;
    int32_t rewardRanking = 0; // the state of the rank's badge
    REFLECT(AdventureRankRewardConfigLO, id, reward, rewardRanking)
};

/// A buff that the draws may give.
struct AdventureSkillLO : Table<AdventureSkillLO, int32_t> {
    int32_t id = 0;
    int32_t baseWeights = 0;
    REFLECT(AdventureSkillLO, id, baseWeights)
};

} // namespace Config
