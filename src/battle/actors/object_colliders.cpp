/*
 * Corrects colliders late in the frame, putting them at z 0 whatever the height of the model they
 * follow.
 */
#include "battle/actors/object_colliders.h"

#include "engine/draw/skinned_mesh_renderer.h"
#include "engine/physics/collider.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

void ObjectCollider::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    auto parent = object().parent();
    Vector3 place = parent ? parent->position() : Vector3();
    object().setRotation({});
    // The offset does not turn with the parent: (3, 4, 1) and an offset of (0, 0.5, 0) give (3,
    // 4.5, 0).
    object().setPosition({place.x + offset.x, place.y + offset.y, 0});
}

void ObjectCollider1::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    if (!skin || !boxCollider)
        return;
    Bounds bounds = skin->localBounds();
    object().setRotation(skin->transform().rotation());
    boxCollider->set(bounds.center, bounds.size);
    object().setPosition({skin->transform().position().xy(), 0});
}

} // namespace TQ
