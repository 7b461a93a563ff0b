#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/cost.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// An exercise of the sect begins.
struct BeginExerciseVo {
    int32_t exerciseId = 0;
    int64_t exerciseFinishTime = 0;
    int32_t exerciseLevel = 0;
    std::vector<CostItemResult> costItemResults;
    int32_t exerciseTimes = 0;
    REFLECT(BeginExerciseVo, exerciseId, exerciseFinishTime, exerciseLevel, costItemResults,
            exerciseTimes)
};

/// The rewards of an exercise, and the next one.
struct DrawExerciseRewardVo {
    int32_t exerciseId = 0;
    int64_t exerciseFinishTime = 0;
    int32_t exerciseLevel = 0;
    std::vector<RewardResult> rewardResults;
    REFLECT(DrawExerciseRewardVo, exerciseId, exerciseFinishTime, exerciseLevel, rewardResults)
};

/// The running task of the sect.
struct SectTaskVo {
    int64_t taskFinishTime = 0;
    int32_t taskId = 0;
    REFLECT(SectTaskVo, taskFinishTime, taskId)
};

/// The rewards of a sect task, and the next one.
struct DrawTaskRewardVo {
    Shared<SectTaskVo> sectTaskVo;
    std::vector<RewardResult> rewardResults;
    REFLECT(DrawTaskRewardVo, sectTaskVo, rewardResults)
};

/// The outcome of a donation to the sect.
struct SectDonationVo {
    std::vector<RewardResult> rewardResults;
    std::vector<CostItemResult> costItemResults;
    int32_t donationTimes = 0;
    int32_t donationId = 0;
    REFLECT(SectDonationVo, rewardResults, costItemResults, donationTimes, donationId)
};

/// What leaving the sect cost.
struct SectExitVo {
    std::vector<CostItemResult> costItemResults;
    int32_t sectJob = 0;
    int32_t sectId = 0;
    REFLECT(SectExitVo, costItemResults, sectJob, sectId)
};

/// The player's sect as it stands at login.
struct SectInfoVo {
    int32_t sectId = 0;
    int32_t jobId = 0;
    bool drawWage = false;
    OrderedMap<int32_t, int32_t> donationMap;
    int32_t taskId = 0;
    int64_t taskFinishTime = 0;
    int32_t exerciseId = 0;
    int64_t exerciseFinishTime = 0;
    int32_t exerciseLevel = 0;
    int32_t suppressTimes = 0;
    int32_t exerciseTimes = 0;
    std::vector<int32_t> unlockSectIds;
    int64_t resetTime = 0;
    REFLECT(SectInfoVo, sectId, jobId, drawWage, donationMap, taskId, taskFinishTime, exerciseId,
            exerciseFinishTime, exerciseLevel, suppressTimes, exerciseTimes, unlockSectIds,
            resetTime)
};

/// The player has joined a sect.
struct SectJoinVo {
    int32_t sectId = 0;
    int32_t jobId = 0;
    REFLECT(SectJoinVo, sectId, jobId)
};

/// The player has risen in the sect.
struct SectUpgradeJobVo {
    std::vector<CostItemResult> costItemResults;
    int32_t jobId = 0;
    REFLECT(SectUpgradeJobVo, costItemResults, jobId)
};

} // namespace TQ::NetProto
