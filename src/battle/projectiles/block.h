#pragma once
#include "battle/actors/object_base.h"
#include "config/block_type.h"
#include "engine/physics/casts.h"

namespace TQ {

constexpr bool contains(BlockType set, BlockType kind)
{
    return (int32_t(set) & int32_t(kind)) == int32_t(kind);
}

/// Says what kind of obstacle a collider is.
class BlockMono : public Component {
public:
    bool isIgnoreObj(Ptr<const IObject> obj) const;
    void AddIgnoreObj(Ptr<IObject> obj);
    bool RemoveIgnoreObj(Ptr<IObject> obj);

    BlockType blockType() const { return type; }

    BlockType type = BlockType::Stone;
    std::vector<Ref<IObject>> ignoreObjs; // no obstacle for these and their allies

    REFLECT_DERIVED(BlockMono, Component, type, blockType)
};

/// What a projectile or a test met.
struct BlockTarget {
    BlockTarget() = default;
    BlockTarget(BlockType type, const RayHit& hit) : type(type), hit(hit) {}
    BlockTarget(Ptr<IObject> obj, const RayHit& hit) : type(BlockType::Object), obj(obj), hit(hit)
    {
    }
    explicit BlockTarget(Ptr<IObject> obj) : type(BlockType::Object), obj(obj) {}
    explicit BlockTarget(Vector2 point) : targetPoint(point) {}

    /// Whether that is still there.
    bool isValid() const;
    Vector2 point() const;

    BlockType type = BlockType::Null;
    Ref<IObject> obj;          // of kind Object
    std::optional<RayHit> hit; // where it came from a ray
    Vector2 targetPoint;       // on the ground
    REFLECT(BlockTarget, type, obj, hit, targetPoint, isValid, point)
};

/// What kind of obstacle a ray has met.
BlockType blockTypeOf(const RayHit& hit);

} // namespace TQ
