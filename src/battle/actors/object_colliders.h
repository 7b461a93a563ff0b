#pragma once
#include "engine/scene/object.h"

class SkinnedMeshRenderer;
class BoxCollider;

namespace TQ {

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
