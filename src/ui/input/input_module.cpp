#include "ui/input/input_module.h"

#include "engine/reflection/hotfix.h"
#include "ui/dialogs/dialog_base.h"
#include "ui/input/event_handler.h"
#include "ui/panels/ui_system.h"

namespace TQ::UI {

Ptr<SceneObject> InputModule::PointerOverObject(int32_t pointerId) const
{
    HOTFIX(PointerOverObject, pointerId);
    return pointerOverObject(pointerId);
}

/// What a finger meets is what was drawn last. But another one may have blocked the screen since,
/// and the second tap of two is not meant for what the first one opens or closes.
static bool isPassing(const SceneObject& target)
{
    auto ui = UISystem::instance.get();
    if (ui && ui->Waiting.root && ui->Waiting.root->activeInHierarchy())
        return true;
    if (auto dialog = target.inParents<DialogBase>())
        return dialog->state != DialogBase::State::Show;
    auto panel = target.inParents<UIPanelBase>();
    return panel && (panel->state == UIPanelBase::State::ShowAnim || !panel->isVisible());
}

bool InputModule::execute(SceneObject& target, EventKind kind, EventData& event)
{
    if ((kind == EventKind::PointerClick || kind == EventKind::Submit) && isPassing(target))
        return true;
    return EventHandler::Execute(&target, event, EventHandler::of(kind));
}

Ptr<SceneObject> InputModule::executeHierarchy(SceneObject* root, EventKind kind, EventData& event)
{
    return EventHandler::ExecuteHierarchy(root, event, EventHandler::of(kind));
}

} // namespace TQ::UI
