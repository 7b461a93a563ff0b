#pragma once
#include "engine/scene/object.h"

/// A box on the plane of its object that flat rays hit while it is active.
class BoxCollider2D : public Component {
public:
    Vector2 size{1, 1}; // negative ones count as positive
    Vector2 offset;     // of its middle

    void onEnabled() override;
    void onDisabled() override;

    REFLECT_DERIVED(BoxCollider2D, Component, size, offset)
};

struct RayHit2D {
    Ref<BoxCollider2D> box;
    Vector2 point, normal;
    float distance = 0;
};

/// What a ray meets on the x-y plane, the nearest `most` in order. A box that holds the start is
/// hit there, so that a ray without a direction finds what lies at a point.
std::vector<RayHit2D> castRay2D(Vector2 start, Vector2 direction, float length,
                                int32_t layerMask = -1, size_t most = 10);
