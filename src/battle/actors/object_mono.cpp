#include "battle/actors/object_mono.h"

#include "engine/hotfix.h"

namespace TQ {

void ObjectMono::onDestroyed()
{
    HOTFIX(onDestroyed);
    if (target)
        target->Destroy();
}

} // namespace TQ
