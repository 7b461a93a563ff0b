#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/cost.h"

namespace TQ::NetProto {

/// The boss that a continued challenge meets.
struct ContinueChallengeVo {
    int32_t currentBossConfigId = 0;
    int64_t bossRemainderHp = 0;
    int64_t ratioConfigId = 0;
    REFLECT(ContinueChallengeVo, currentBossConfigId, bossRemainderHp, ratioConfigId)
};

/// The crusade's boss and the player's attempts at it.
struct CrusadeBossInfoVo {
    int32_t currentBossConfigId = 0;
    int64_t bossRemainderHp = 0;
    int64_t ratioConfigId = 0;
    bool open = false;
    int64_t nextStartDate = 0;
    int64_t currentEndDate = 0;
    int32_t dailyBuyTimes = 0;
    int32_t useTimes = 0;
    int32_t leaveBuyTimes = 0;
    int64_t dailyAccumulativeDamage = 0;
    int32_t randomSkillTimes = 0;
    REFLECT(CrusadeBossInfoVo, currentBossConfigId, bossRemainderHp, ratioConfigId, open,
            nextStartDate, currentEndDate, dailyBuyTimes, useTimes, leaveBuyTimes,
            dailyAccumulativeDamage, randomSkillTimes)
};

/// What further attempts cost.
struct CrusadeBuyTimesVo {
    std::vector<CostItemResult> costResult;
    REFLECT(CrusadeBuyTimesVo, costResult)
};

/// The boss that a new challenge meets.
struct CrusadeChallengeBossVo {
    int32_t currentBossConfigId = 0;
    int64_t bossRemainderHp = 0;
    int64_t ratioConfigId = 0;
    REFLECT(CrusadeChallengeBossVo, currentBossConfigId, bossRemainderHp, ratioConfigId)
};

/// What is left of the boss after a fight.
struct CrusadeFightEndVo {
    int64_t remainHp = 0;
    int64_t damage = 0;
    REFLECT(CrusadeFightEndVo, remainHp, damage)
};

/// The crusade's part of a starting fight.
struct CrusadeFightModuleParams {
    int64_t endFightTime = 0;
    int32_t bossConfigId = 0;
    int64_t bossLeaveHp = 0;
    int64_t ratioConfigId = 0;
    REFLECT(CrusadeFightModuleParams, endFightTime, bossConfigId, bossLeaveHp, ratioConfigId)
};

/// The crusade's boss has changed.
struct CrusadeUpdateBossInfoVo {
    int32_t currentBossConfigId = 0;
    int64_t bossRemainderHp = 0;
    int64_t ratioConfigId = 0;
    bool open = false;
    int64_t nextStartDate = 0;
    int64_t currentEndDate = 0;
    REFLECT(CrusadeUpdateBossInfoVo, currentBossConfigId, bossRemainderHp, ratioConfigId, open,
            nextStartDate, currentEndDate)
};

} // namespace TQ::NetProto
