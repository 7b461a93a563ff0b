#pragma once
#include "battle/projectiles/block.h"
#include "battle/scene/terrain2d.h"

struct Cell;

namespace TQ {

/// The terrain of the present room, and where one can walk on it.
struct TerrainLoad {
    static inline Ref<Terrain2D> currentTerran; // none between rooms

    /// Replaces the present one. Calls back in any case: without a terrain there is none.
    static void Load(const std::string& assetPath, std::function<void()> onend);
    static void Destroy();

    /// Where one can walk on the present terrain, from its file or from what stands there.
    static void InitPathFind(const std::string& assetPath);
    /// From such a file: width and height, then one bit for each cell, 1 where one can walk.
    static Shared<PathFinder> CreatePathFinder(const Bytes& bytes);
    /// False for a cell outside.
    static bool GetIndexByPathFind(Vector2 pos, Cell& index);
    static bool lsWalker(Vector2 pos);
    /// The nearest place where one can walk.
    static Vector2 GetNearWalker(Vector2 pos);
    /// From `start` to where `distance` is left to the end; empty without a way. What it answers is
    /// valid until the next call.
    static const std::vector<Vector2>& FindPath(Vector2 start, Vector2 end, float distance);
    /// What stands at a point.
    static std::optional<BlockTarget> Raycast(Vector2 target);

    REFLECT(TerrainLoad, currentTerran, Load, Destroy, lsWalker, FindPath)
};

} // namespace TQ
