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

    // By the file's name, in any letter case, with or without ".json":
    /// Null, with an error in the log, for a room that isn't there or can't be read.
    static Ptr<const SceneLogicConfig> Get(const std::string& name);
    static bool Has(const std::string& name);
    static void ForEach(const std::function<void(const std::string& name)>& action);
    /// Logs every room whose terrain is missing.
    static void Check();
    /// Looks anew for rooms in the packs; the first question does it by itself.
    static void Init();
};

/// Vectors as texts, for scripts: "1;2;3", and in lists "1;2;3:4;5;6".
struct SceneLogicHandler {
    using Vectors = std::vector<Vector3>;

    // What can't be read becomes `def`; in texts `def` is left empty.
    Vector3 StringToVector3(const std::string& text, const Vector3& def) const;
    Vectors StringToVector3s(const std::string& text, const Vector3& def) const;
    int32_t StringToInt(const std::string& text, int32_t def) const;
    float StringToFloat(const std::string& text, float def) const;
    static std::string Vector3ToString(const Vector3& v);
    static std::string PositionToString(const Vector3& v, const Vector3& def);
    static std::string PositionToString(const Vectors& list, const Vector3& def);
    static std::string GetDepth(int32_t depth); // two blanks each
    static std::string Concat(char c, const std::vector<std::string>& list);

    REFLECT(SceneLogicHandler, StringToVector3, StringToVector3s, StringToInt, StringToFloat,
            Vector3ToString, GetDepth, Concat)
};
