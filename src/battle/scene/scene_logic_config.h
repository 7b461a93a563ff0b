#pragma once
#include "engine/math.h"

/// A room of a battle: its terrain, where the hero enters and the monsters that come. One file each
/// below "Data/room/".
struct SceneLogicConfig {
    struct BornData {
        Vector2 position;
        REFLECT(BornData, position)
    };
    struct Npc {
        int32_t npcid = 0; // of MonsterConfigLO
        Vector2 position;
        float patrolRadius = 1;
        float speed = 1;
        REFLECT(Npc, npcid, position, patrolRadius, speed)
    };
    /// Monsters that come together.
    struct BatchNpc {
        std::vector<Npc> npcs;
        REFLECT(BatchNpc, npcs)
    };

    std::string resPath;            // the template of the terrain
    std::vector<BornData> BornList; // never empty
    std::vector<BatchNpc> batchs;   // may be none
    REFLECT(SceneLogicConfig, resPath, BornList, batchs)

    // By the file's name, in any letter case, with or without ".json".
    /// Null, with an error in the log, for a room that isn't there or can't be read.
    static const SceneLogicConfig* Get(const std::string& name);
    static bool Has(const std::string& name);
    static void ForEach(const std::function<void(const std::string& name)>& action);
    /// Logs every room whose terrain is missing.
    static void Check();
    /// Forgets all rooms, for tests that bring others.
    static void Reset();
};
