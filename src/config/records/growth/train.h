#pragma once
#include "config/rewards.h"
#include "config/table.h"

namespace Config {

/// What the player beats on the training ground.
struct TrainExpMonsterConfigLO : Table<TrainExpMonsterConfigLO, int32_t> {
    int32_t id = 0;
    int32_t nextId = 0;
    int32_t type = 0; // the group, as levels name it
    int32_t addExp = 0;
    std::string color; // of the text about that
    REFLECT(TrainExpMonsterConfigLO, id, nextId, type, addExp, color)
};

struct TrainLevelConfigLO : Table<TrainLevelConfigLO, int32_t> {
    int32_t id = 0;
    int32_t monsterType = 0;
    int32_t needExp = 0; // 0: the highest level
    AttributeMap propertyStr;
    bool specialLv = false;      // an evolution
    std::vector<CostSO> costStr; // the first one counts
    LangText name;
    LangText var; // the stage
    REFLECT(TrainLevelConfigLO, id, monsterType, needExp, propertyStr, specialLv, costStr, name,
            var)
};

struct TrainValueConfigLO : Table<TrainValueConfigLO, std::string> {
    std::string id;
    std::string contnet;
    REFLECT(TrainValueConfigLO, id, contnet)
};

} // namespace Config
