#pragma once
#include "config/rewards.h"
#include "config/table.h"

/// The crusade, a hunt for a boss whose wounds last from one challenge to the next.
namespace Config {

struct CrusadeBossConfigLO : Table<CrusadeBossConfigLO, int32_t> {
    int32_t id = 0;
    int32_t roskinId = 0;
    AttributeMap initAttr;
    int64_t initHp = 0;
    std::string restChapter; // the room before the boss
    std::string bossChapter;
    LangText bossName;
    REFLECT(CrusadeBossConfigLO, id, roskinId, initAttr, initHp, restChapter, bossChapter, bossName)
};

/// A factor on the boss's attributes, which the server chooses.
struct CrusadeBossRationConfigLO : Table<CrusadeBossRationConfigLO, int32_t> {
    int32_t id = 0;
    float ratio = 0;
    REFLECT(CrusadeBossRationConfigLO, id, ratio)
};

struct CrusadeChallengeRewardConfigLO : Table<CrusadeChallengeRewardConfigLO, std::string> {
    std::string id;
    int32_t bossId = 0;
    int32_t damage = 0;
    std::vector<RewardSO> rewardStr;
    REFLECT(CrusadeChallengeRewardConfigLO, id, bossId, damage, rewardStr)
};

/// A named setting.
struct CrusadeConstantConfigLO : Table<CrusadeConstantConfigLO, std::string> {
    std::string id;
    std::string content;
    REFLECT(CrusadeConstantConfigLO, id, content)
};

struct CrusadeRankConfigLO : Table<CrusadeRankConfigLO, int32_t> {
    int32_t id = 0;
    std::vector<RewardSO> rewardStr;
    int32_t rewardRanking = 0; // the state of the rank's badge
    REFLECT(CrusadeRankConfigLO, id, rewardStr, rewardRanking)
};

/// A buff that the draws may give.
struct CrusadeSkillLO : Table<CrusadeSkillLO, int32_t> {
    int32_t id = 0;
    int32_t baseWeights = 0;
    REFLECT(CrusadeSkillLO, id, baseWeights)
};

} // namespace Config
