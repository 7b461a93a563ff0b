#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// One task and its progress.
struct TaskVo {
    int32_t taskId = 0;
    int32_t progress = 0;
    TaskState state{};
    REFLECT(TaskVo, taskId, progress, state)
};

/// The player's tasks as they stand at login.
struct TaskInfoVo {
    std::vector<Shared<TaskVo>> currents;
    std::vector<int32_t> finisheds;
    REFLECT(TaskInfoVo, currents, finisheds)
};

/// A task has made progress.
struct TaskRefreshVo {
    int64_t id = 0;
    int32_t taskId = 0;
    int32_t progress = 0;
    TaskState state{};
    REFLECT(TaskRefreshVo, id, taskId, progress, state)
};

/// Tasks that are gone.
struct TaskRemovedVo {
    std::vector<int32_t> currentTaskIds;
    std::vector<int32_t> finishedTaskIds;
    REFLECT(TaskRemovedVo, currentTaskIds, finishedTaskIds)
};

/// The rewards of a task.
struct TaskRewardVo {
    int64_t id = 0;
    int32_t taskId = 0;
    std::vector<RewardResult> rewardsResult;
    REFLECT(TaskRewardVo, id, taskId, rewardsResult)
};

} // namespace TQ::NetProto
