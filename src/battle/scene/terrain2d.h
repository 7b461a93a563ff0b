#pragma once
#include "engine/scene/object.h"

class PathFinder;
class SpriteRenderer;
class TextRenderer;
namespace Config {
struct DungeonMapConfigLO;
}
namespace TQ {
class TrapBase;
namespace UI::State {
class StateRoot;
}
} // namespace TQ

/// The terrain of a room, from its lower left corner at the origin. Lengths in the template are
/// hundredths of a unit.
class Terrain2D : public Component {
public:
    static constexpr float default_width = 7.5f;
    static constexpr float grid_size = 0.1f;

    float width() const { return default_width; }
    int32_t height() const { return Height; }
    /// Moves the point to where actors may be. True if it was outside.
    bool CheckPosition(Vector2& pos) const;
    /// Nothing stands there.
    bool IsCanMove(Vector2 pos) const;

    /// Anywhere in the room.
    Vector2 RandomPoint() const;
    /// A free one to the upper right of the centre, or the centre itself.
    Vector2 RandomPoint(Vector2 center, float radius) const;
    /// Any within the walls, up to so far away on each axis.
    Vector2 PointRandom(Vector2 center, float radius) const;

    /// Moves the traps on, with the battle clock.
    void UpdateLogic();

    // The room is being fought for, and shows its number:
    void SetLogicConfig(Ptr<const Config::DungeonMapConfigLO> config);
    void SetLogicConfig(int32_t num, bool isEmptyRoom);
    // It is cleared; the portal shows what kind of map comes next:
    void SetLogicEnd(Ptr<const Config::DungeonMapConfigLO> config);
    void SetLogicEnd(int32_t num);

    /// Moves the terrain's pictures behind everything that moves; they keep their order.
    void CheckLayer();
    /// Numbers pictures, which come by their orders, anew from there on.
    void ResetSortingOrder(const std::vector<SpriteRenderer*>& srs, int32_t startSorted);

    // Where one can walk:
    /// "Assets/Tovu/Scene/Room01.object": "Scene/Room01"
    static std::string GetPathfindPath(std::string assetPath);
    /// The smallest power of two that is not below it.
    static int32_t next_p2(int32_t value);
    /// Wherever there is something below. `isNot2`: as a square whose side is a power of two.
    static Shared<PathFinder> GenFindPath(float scene_width, float scene_height, bool isNot2);

    void onCreated() override;

    int32_t Height = 1334;
    int32_t walkLeft = 0, walkRight = 0, walkBottom = 0, walkTop = 0; // margins
    Ref<SceneObject> portal; // none in a room without an exit
    Ref<TextRenderer> level; // the number on the floor
    Ref<TQ::UI::State::StateRoot> logicSR;
    std::vector<Ref<TQ::TrapBase>> traps;

    REFLECT_DERIVED(Terrain2D, Component, Height, walkLeft, walkRight, walkBottom, walkTop, portal,
                    level, logicSR, width, height, IsCanMove, PointRandom, UpdateLogic,
                    default_width, grid_size)
};

DESCRIBED_ONCE(Terrain2D);

namespace TQ {

/// Marks the way out of a room.
class LogicPortal : public Component {
    REFLECT_DERIVED(LogicPortal, Component)
};

/// Older templates carry it.
class NpcNode : public Component {
    REFLECT_DERIVED(NpcNode, Component)
};

} // namespace TQ
