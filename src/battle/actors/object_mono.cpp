/*
 * Destroys the linked actor along with this component; OnClick does nothing by itself.
 */
#include "battle/actors/object_mono.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

void ObjectMono::OnClick(const Vector3& point)
{
    HOTFIX(OnClick, point);
}

void ObjectMono::onDestroyed()
{
    HOTFIX(onDestroyed);
    if (target)
        target->Destroy();
}

} // namespace TQ
