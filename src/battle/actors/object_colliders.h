#pragma once
#include "engine/object.h"

class SkinnedMeshRenderer;
class BoxCollider;

namespace TQ {

/// An area of another form than a collider's.
class ICustomCollider {
public:
    virtual bool isInArea(const Bounds& bounds) const = 0;

protected:
    ~ICustomCollider() = default;
};

/// A box around its place that grows by a radius.
class RoundCollider : public Component, public ICustomCollider {
public:
    bool isInArea(const Bounds& bounds) const override;

    float radius = 0.5f;
    REFLECT_DERIVED(RoundCollider, Component, radius)
};

/// Keeps a collider upright, on the floor below a model that turns.
class ObjectCollider : public Component {
public:
    void onLateUpdate() override;

    Vector3 offset;
    REFLECT_DERIVED(ObjectCollider, Component, offset)
};

/// Fits a box to a body that brings no collider of its own.
class ObjectCollider1 : public Component {
public:
    void onLateUpdate() override;

    Ref<SkinnedMeshRenderer> skin;
    Ref<BoxCollider> boxCollider;
    REFLECT_DERIVED(ObjectCollider1, Component, skin, boxCollider)
};

} // namespace TQ
