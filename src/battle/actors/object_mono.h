#pragma once
#include "battle/actors/object_base.h"

namespace TQ {

/// Leads from a collider that was hit to its actor; on the root of the actor's model.
class ObjectMono : public Component {
public:
    void Init(IObject* obj) { target = obj; }
    void onDestroyed() override;

    Ref<IObject> target;
    REFLECT_DERIVED(ObjectMono, Component, target)
};

} // namespace TQ
