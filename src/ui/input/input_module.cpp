#include "ui/input/input_module.h"

#include "engine/reflection/hotfix.h"
#include "ui/input/event_handler.h"
#include "ui/panels/ui_system.h"

namespace TQ::UI {

Ptr<SceneObject> InputModule::PointerOverObject(int32_t pointerId) const
{
    HOTFIX(PointerOverObject, pointerId);
    return pointerOverObject(pointerId);
}

/// What a finger meets is what was drawn last. But another one may have blocked the screen since,
/// and a panel that is closing has done its work.
static bool isOver(const SceneObject& target)
{
    auto ui = UISystem::instance.get();
    bool isBlocked = ui && ui->Waiting.root && ui->Waiting.root->activeInHierarchy();
    auto panel = target.inParents<UIPanelBase>();
    return isBlocked || (panel && !panel->isVisible());
}

bool InputModule::execute(SceneObject& target, EventKind kind, EventData& event)
{
    if ((kind == EventKind::PointerClick || kind == EventKind::Submit) && isOver(target))
        return true;
    return EventHandler::Execute(&target, event, EventHandler::of(kind));
}

Ptr<SceneObject> InputModule::executeHierarchy(SceneObject* root, EventKind kind, EventData& event)
{
    return EventHandler::ExecuteHierarchy(root, event, EventHandler::of(kind));
}

} // namespace TQ::UI
