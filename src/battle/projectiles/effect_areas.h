#pragma once
#include "engine/scene/object.h"

/// Components for the templates of effects around an actor.
namespace TQ {

/// An area of an effect that is no box.
class ICustomCollider : public Component {
public:
    virtual bool isInArea(const Bounds& bounds) = 0;
};

class RoundCollider : public ICustomCollider {
public:
    bool isInArea(const Bounds& bounds) override;

    float radius = 0.5f;
    REFLECT_DERIVED(RoundCollider, Component, radius)
};

/// Says more about an effect.
class EffectConfigInfo : public Component {
public:
    bool isRot = false; // it turns around its owner
    REFLECT_DERIVED(EffectConfigInfo, Component, isRot)
};

/// Two things that turn around the same point.
class RotEffectCombine : public Component {
public:
    void Reset();
    void onCreated() override { Reset(); }
    void onUpdate() override;

    Ref<SceneObject> root, left, right;
    float speed = 0;    // degrees a second
    float distance = 0; // from the point

private:
    float angle = 0;

    REFLECT_DERIVED(RotEffectCombine, Component, root, left, right, speed, distance, Reset)
};

} // namespace TQ
