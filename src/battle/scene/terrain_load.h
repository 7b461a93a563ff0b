#pragma once
#include "battle/projectiles/block.h"
#include "battle/scene/terrain2d.h"

namespace TQ {

/// The terrain of the present room, and where one can walk on it.
struct TerrainLoad {
    static inline Ref<Terrain2D> currentTerran; // none between rooms

    /// Replaces the present one. Calls back in any case: without a terrain there is none.
    static void Load(const std::string& assetPath, std::function<void()> onend);
    static void Destroy();

    static bool lsWalker(Vector2 pos);
    /// From `start` to where `distance` is left to the end; empty without a way. What it answers is
    /// valid until the next call.
    static const std::vector<Vector2>& FindPath(Vector2 start, Vector2 end, float distance);
    /// What stands at a point.
    static std::optional<BlockTarget> Raycast(Vector2 target);

    REFLECT(TerrainLoad, currentTerran, Load, Destroy, lsWalker, FindPath)
};

} // namespace TQ
