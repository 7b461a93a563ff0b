/*
 * Turns pointer clicks into panel actions. The base class checks that a click was meant for the
 * area itself and then calls OnClick of the derived class, which hides a panel found once in
 * OnInit; the other component toggles a panel by name.
 */
#include "ui/input/click_areas.h"

#include "engine/physics/box_collider_2d.h"
#include "engine/reflection/hotfix.h"
#include "ui/panels/ui_system.h"

namespace TQ::UI {

void OnClickEventBase::onCreated()
{
    HOTFIX(onCreated);
    EmptyGraphic::onCreated();
    if (auto box = get<BoxCollider2D>())
        object().remove(*box);
    // Runs last, when the base is set up and the collider is removed.
    OnInit();
}

void OnClickEventBase::onPointerClick(PointerEvent& event)
{
    HOTFIX(onPointerClick, event);
    // Both the press and the release must hit this very object, so a click that comes up from a
    // child is ignored.
    if (event.current.object == &object() && event.rawPressedObject == &object())
        OnClick();
}

void OnClickHidePanel::OnInit()
{
    HOTFIX(OnInit);
    panelBase = get<UIPanelBase>();
}

void OnClickHidePanel::OnClick()
{
    HOTFIX(OnClick);
    if (panelBase)
        panelBase->Hide(true);
}

void OpenPanel::onPointerClick(PointerEvent& event)
{
    HOTFIX(onPointerClick, event);
    if (panelName.empty())
        return;
    auto panel = UISystem::Get(panelName);
    // A panel that is not found is shown, just like one that is hidden.
    if (panel && panel->isVisible())
        panel->Hide(true);
    else
        UISystem::instance->ShowPanel(panelName);
}

} // namespace TQ::UI
