#pragma once
#include "config/nested_records.h"

/// Lines of dialogue, for columns that hold them.
namespace Config {

struct TaskTalkSingleLO : IConfig {
    bool isLeft = false; // where the speaker stands
    int32_t npcId = 0;
    std::string talk;
    REFLECT(TaskTalkSingleLO, isLeft, npcId, talk)
};

/// What is said when a task is complete, and while it runs.
struct TaskTalkLO : IConfig {
    std::vector<std::optional<TaskTalkSingleLO>> COMPLETE;
    std::vector<std::optional<TaskTalkSingleLO>> VALID;
    REFLECT(TaskTalkLO, COMPLETE, VALID)
};

/// A line of a staged scene.
struct TalkLO : IConfig {
    std::string action;
    float angle = 0;
    bool isLeft = false;
    int32_t modelId = 0;
    std::string name;
    std::string npcId;
    std::optional<VectorLO> point;
    std::string talk;
    float time = 0;
    REFLECT(TalkLO, action, angle, isLeft, modelId, name, npcId, point, talk, time)
};

} // namespace Config
