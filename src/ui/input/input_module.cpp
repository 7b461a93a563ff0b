#include "ui/input/input_module.h"

#include "engine/reflection/hotfix.h"
#include "ui/input/event_handler.h"

namespace TQ::UI {

Ptr<SceneObject> InputModule::PointerOverObject(int32_t pointerId) const
{
    HOTFIX(PointerOverObject, pointerId);
    return pointerOverObject(pointerId);
}

bool InputModule::execute(SceneObject& target, EventKind kind, EventData& event)
{
    return EventHandler::Execute(&target, event, EventHandler::of(kind));
}

Ptr<SceneObject> InputModule::executeHierarchy(SceneObject* root, EventKind kind, EventData& event)
{
    return EventHandler::ExecuteHierarchy(root, event, EventHandler::of(kind));
}

} // namespace TQ::UI
