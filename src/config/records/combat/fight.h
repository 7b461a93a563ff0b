#pragma once
#include "config/rewards.h"
#include "config/table.h"

namespace Config {

/// The revivals in one kind of fight.
struct FightConfigLO : Table<FightConfigLO, TQ::NetProto::FightType> {
    TQ::NetProto::FightType id{};
    int32_t reviveCount = 0;
    std::vector<CostSO> reviveCostStrs; // the player pays one of them
    REFLECT(FightConfigLO, id, reviveCount, reviveCostStrs)
};

// Records for the columns of battle scripts.

struct EnemyLO : IConfig {
    std::string model;
    std::string name;
    std::string type;
    REFLECT(EnemyLO, model, name, type)
};

struct PickBattleEnemyLO : IConfig {
    std::string enemy;
    int32_t index = 0;
    std::string rewardId;
    REFLECT(PickBattleEnemyLO, enemy, index, rewardId)
};

/// What somebody says in a battle.
struct BubbleLO : IConfig {
    int32_t coord = 0;
    std::string coordType;
    float duration = 0;
    bool isMajor = false;
    int32_t round = 0;
    std::string sayContent;
    int32_t wave = 0;
    REFLECT(BubbleLO, coord, coordType, duration, isMajor, round, sayContent, wave)
};

struct ScriptSectionDataLO : IConfig {
    std::string reward;
    int32_t star = 0;
    REFLECT(ScriptSectionDataLO, reward, star)
};

} // namespace Config
