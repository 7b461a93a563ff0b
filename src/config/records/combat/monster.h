#pragma once
#include "config/rewards.h"
#include "config/table.h"
#include "foundation/codes/custom_random2.h"
#include "foundation/values/netreward.h"
#include "resources/assets/preload.h"

namespace Config {

/// A monster. What it drops is rolled here and counted by the server, so the order of the random
/// numbers is fixed.
struct MonsterConfigLO : Table<MonsterConfigLO, int32_t>, TQ::IPreload {
    int32_t id = 0;
    int32_t model = 0; // of RoleSkinLO
    LangText name;
    int32_t addition = 0;
    bool isBoss = false;
    bool isRepel = false;
    AttributeMap factors;                // on the attributes of its level; 1 for all others
    std::vector<int32_t> rewardGroupIds; // these three belong together, place by place
    std::vector<int32_t> rewardRates;
    std::vector<int32_t> rewardTimes;
    std::vector<int32_t> skillids;
    std::string ai_id;
    int32_t mpReward = 0;
    REFLECT(MonsterConfigLO, id, model, name, addition, isBoss, isRepel, factors, rewardGroupIds,
            rewardRates, rewardTimes, skillids, ai_id, mpReward)

    static constexpr int32_t max_rate = 10000;

    std::vector<TQ::NetProto::Reward> ComputeReward(CustomRandom2& random) const;
    void Preload(TQ::AssetCache& cache, Set& sets) const override;
};

/// One of the rewards that a group of drops may give.
struct MonsterRewardConfigLO : Table<MonsterRewardConfigLO, int32_t> {
    int32_t id = 0;
    int32_t groupId = 0;
    TQ::NetProto::RewardType rewardTypeCode{};
    int32_t baseId = 0;
    std::string content;
    int32_t minCount = 0;
    int32_t maxCount = 0;
    int32_t weight = 0; // 0 or less: never
    REFLECT(MonsterRewardConfigLO, id, groupId, rewardTypeCode, baseId, content, minCount, maxCount,
            weight, groups)

    using Group = std::vector<Ptr<const MonsterRewardConfigLO>>;

    /// What can drop, by ascending ids.
    static inline OrderedMap<int32_t, Group>& groups = *new OrderedMap<int32_t, Group>;
    static void OnAllLoadEnd();

    /// None for a group that can drop nothing.
    static std::optional<TQ::NetProto::Reward> Reward(CustomRandom2& random, int32_t groupId);
};

/// How a monster moves and when it casts.
struct MonsterAIConfigLO : Table<MonsterAIConfigLO, std::string> {
    std::string id;
    float fireSkillMinDis = 0;
    float fireSkillMaxDis = 0;
    float patrolDis = 0;
    float chaseDis = 0;
    float interval_skill = 0; // seconds
    int32_t die_fire_skillid = 0;
    bool isStealth = false;
    REFLECT(MonsterAIConfigLO, id, fireSkillMinDis, fireSkillMaxDis, patrolDis, chaseDis,
            interval_skill, die_fire_skillid, isStealth)
};

} // namespace Config
