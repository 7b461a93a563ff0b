/*
 * Passes each step of a panel's life on to an object of a script type. Init, Show and OnEvent are
 * invoked outright, while the other steps are only tried, so a script may lack them. Where a step
 * may take several frames, the script's answer is wrapped in a routine that the panel then waits
 * for.
 */
#include "ui/panels/ui_hot_panel.h"

#include "engine/reflection/hotfix.h"

namespace TQ::UI {

Routine hotRoutine(Any answer)
{
    auto routine = answer.as<Routine>();
    // An answer that is no routine gives null here, so the loop is never entered.
    while (routine && routine->resume())
        co_await nextFrame;
}

void UIHotPanel::onAfterLoad()
{
    HOTFIX(onAfterLoad);
    UIPanelBase::onAfterLoad();
    customizeData.OnAfterDeserialize(*this);
}

void UIHotPanel::onDestroyed()
{
    HOTFIX(onDestroyed);
    // The script hears of the end before the base begins its own clean-up; without an instance
    // there is nobody to tell.
    if (!refType().instance.isNone())
        refType().TryInvokeMethod("Destroy");
    UIPanelBase::onDestroyed();
}

void UIHotPanel::OnInit()
{
    HOTFIX(OnInit);
    PanelType = refType().type.fullName;
    refType().InvokeMethod("Init");
}

void UIHotPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    refType().InvokeMethod("Show", args);
}

Routine UIHotPanel::OnInitSync()
{
    HOTFIX(OnInitSync);
    return hotRoutine(refType().TryInvokeMethod("InitSync"));
}

void UIHotPanel::OnBeginPlayAnimShow()
{
    HOTFIX(OnBeginPlayAnimShow);
    refType().TryInvokeMethod("BeginPlayAnimShow");
}

void UIHotPanel::OnEndPlayAnimShow()
{
    HOTFIX(OnEndPlayAnimShow);
    refType().TryInvokeMethod("EndPlayAnimShow");
}

void UIHotPanel::OnBeginPlayAnimHide()
{
    HOTFIX(OnBeginPlayAnimHide);
    refType().TryInvokeMethod("BeginPlayAnimHide");
}

void UIHotPanel::OnEndPlayAnimHide()
{
    HOTFIX(OnEndPlayAnimHide);
    refType().TryInvokeMethod("EndPlayAnimHide");
}

Routine UIHotPanel::OnShowSync(Any args)
{
    HOTFIX(OnShowSync, args);
    return hotRoutine(refType().TryInvokeMethod("ShowSync", args));
}

void UIHotPanel::OnHide()
{
    HOTFIX(OnHide);
    refType().TryInvokeMethod("Hide");
}

void UIHotPanel::OnEvent(const std::string& name)
{
    HOTFIX(OnEvent, name);
    refType().InvokeMethod("OnEvent", name);
}

} // namespace TQ::UI
