/*
 * Each copy is either in `useds`, while a caller shows it, or hidden in `Pools`. Get moves one
 * from the front of `Pools` to the end of `useds` and clones the template when none is waiting;
 * Free and FreeAll hide copies and queue them at the back. After FreeAll the same copies therefore
 * come out again in the same order.
 */
#include "ui/widgets/object_pools.h"

#include "engine/content/clone.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ::UI {

ObjectPools::ObjectPools(SceneObject& temp, std::function<void(SceneObject&)> OnCreate)
    : template_(&temp), OnCreate(std::move(OnCreate))
{
    temp.setActive(false);
    // The parameter has been moved from by now, so the member is passed.
    HOTFIX_CTOR(temp, this->OnCreate);
}

SceneObject& ObjectPools::Get()
{
    HOTFIX(Get);
    std::erase(Pools, nullptr); // somebody destroyed them
    Ref<SceneObject> copy;
    if (!Pools.empty()) {
        copy = Pools.front();
        Pools.pop_front();
        copy->moveToBack(); // a layout shows them in the order in which they were taken
    } else {
        copy = &clone(*template_, template_->parent());
        copy->setLocalPosition({});
        copy->setLocalRotation({});
        copy->setLocalScale({1, 1, 1});
        // Runs before the copy is activated below, and not again when the copy is reused.
        if (OnCreate)
            OnCreate(*copy);
    }
    copy->setActive(true);
    useds.push_back(copy);
    return *copy;
}

void ObjectPools::Free(SceneObject& object)
{
    HOTFIX(Free, object);
    auto at = std::ranges::find(useds, &object);
    // A copy that is freed twice also ends here, since the first call took it out of `useds`.
    if (at == useds.end()) {
        Log::Error("ObjectPools not find in used!");
        object.destroy();
        return;
    }
    useds.erase(at);
    object.setActive(false);
    Pools.push_back(&object);
}

void ObjectPools::FreeAll()
{
    HOTFIX(FreeAll);
    for (auto& copy : std::exchange(useds, {}))
        if (copy) {
            copy->setActive(false);
            Pools.push_back(copy);
        }
}

void ObjectPools::ForEach(const std::function<void(SceneObject&, int32_t)>& action) const
{
    HOTFIX(ForEach, action);
    int32_t index = 0;
    for (auto& copy : CloneUsed()) // which the action may free
        action(*copy, index++);
}

void ObjectPools::Release()
{
    HOTFIX(Release);
    // The list is emptied before the first copy is destroyed. The template stays, so Get can clone
    // again.
    for (auto& copy : std::exchange(useds, {}))
        if (copy)
            copy->destroy();
    for (auto& copy : std::exchange(Pools, {}))
        if (copy)
            copy->destroy();
}

} // namespace TQ::UI
