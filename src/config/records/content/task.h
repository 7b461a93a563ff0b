/*
 * Holds plain rows of task data: achievements, task types, task templates, colours and random
 * tasks. Each table record hands Table its own type and the type of its id, and the latter must
 * agree with the id it declares. Nothing here computes or resolves anything: ids that point to
 * other rows are bare numbers. Each record repeats its fields in REFLECT, so a new field has to be
 * added there as well.
 */
#pragma once
#include "config/rewards.h"
#include "config/table.h"

namespace Config {

/// An achievement.
struct TaskConfigLO : Table<TaskConfigLO, int32_t> {
    int32_t id = 0;
    std::string type;      // a name of TQ::UI::AchievementType
    int32_t preTaskId = 0; // 0: open from the start
    LangText name;
    bool showProgress = false;
    int32_t totalProgress = 0;
    // RewardSO::ReadRewardSOs makes such a list from text: "1_20_5,1_21_2" gives two rewards.
    std::vector<RewardSO> finishFixedRewards;
    REFLECT(TaskConfigLO, id, type, preTaskId, name, showProgress, totalProgress,
            finishFixedRewards)
};

struct TaskTypeConfigLO : Table<TaskTypeConfigLO, std::string> {
    std::string id;
    std::string name;
    REFLECT(TaskTypeConfigLO, id, name)
};

struct TaskTemplateConfigLO : Table<TaskTemplateConfigLO, int32_t> {
    int32_t id = 0;
    std::string type;
    LangText title;
    LangText content;
    LangText description;
    std::vector<RewardSO> finishFixedRewards;
    REFLECT(TaskTemplateConfigLO, id, type, title, content, description, finishFixedRewards)
};

struct TaskColorConfigLO : Table<TaskColorConfigLO, std::string> {
    std::string id;
    std::string color;
    REFLECT(TaskColorConfigLO, id, color)
};

// It has no id and is no table of its own: a row of RandomTaskContentConfigLO holds it.
struct TargetContent : IConfig {
    int32_t afterProgress = 0;
    std::string intellType;
    int32_t intellValue = 0;
    bool isAuto = false;
    std::string itemInfo;
    int32_t mapId = 0;
    int32_t petId = 0;
    int32_t portalId = 0;
    int32_t portalNpcId = 0;
    REFLECT(TargetContent, afterProgress, intellType, intellValue, isAuto, itemInfo, mapId, petId,
            portalId, portalNpcId)
};

struct RandomTaskContentConfigLO : Table<RandomTaskContentConfigLO, int32_t> {
    int32_t id = 0;
    LangText content;
    int32_t targetType = 0;
    std::vector<int32_t> targetNpcId;
    // An absent content is distinct from one whose fields are all 0.
    std::optional<TargetContent> targetContent;
    int32_t publishNpcId = 0;
    int32_t submitNpcId = 0;
    int32_t publishTalkId = 0;
    int32_t executeTalkId = 0;
    int32_t submitTalkId = 0;
    REFLECT(RandomTaskContentConfigLO, id, content, targetType, targetNpcId, targetContent,
            publishNpcId, submitNpcId, publishTalkId, executeTalkId, submitTalkId)
};

} // namespace Config
