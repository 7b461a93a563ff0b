#pragma once
#include "battle/actors/object_base.h"

namespace TQ {

/// What can be touched in the world.
class IOnClick {
public:
    virtual void OnClick(const Vector3& point) = 0;

protected:
    ~IOnClick() = default;
};

/// Leads from a collider that was hit to its actor; on the root of the actor's model.
class ObjectMono : public Component, public IOnClick {
public:
    void Init(Ptr<IObject> obj) { target = obj; }
    void OnClick(const Vector3& point) override; // a place for scripts
    void onDestroyed() override;

    Ref<IObject> target;
    REFLECT_DERIVED(ObjectMono, Component, target)
};

} // namespace TQ
