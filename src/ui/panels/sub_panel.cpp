/*
 * Carries a page through one preparation and then through pairs of showing and hiding, where a
 * repeated call of either kind does nothing. A list row borrows such a page: it takes the page
 * below its own root, shows it, and hides it when other data arrives.
 */
#include "ui/panels/sub_panel.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ::UI {

const Type* SubPanel::plainElementsFrom() const
{
    return &typeOf<SubPanel>();
}

void SubPanel::Init()
{
    HOTFIX(Init);
    Log::Guard([this] {
        OnInit();
        object().setActive(false);
        isShow_ = false;
    });
}

void SubPanel::Show(const Any& args)
{
    HOTFIX(Show, args);
    if (std::exchange(isShow_, true))
        return;
    object().setActive(true);
    Log::Guard([&] { OnShow(args); });
}

void SubPanel::Hide()
{
    HOTFIX(Hide);
    if (!std::exchange(isShow_, false))
        return;
    // Events end before OnHide, so the page's own clean-up runs without its subscriptions.
    Event.Release();
    object().setActive(false);
    Log::Guard([this] { OnHide(); });
}

Ptr<RectTransform> SubPanel::GetBtnRTF() const
{
    HOTFIX(GetBtnRTF);
    return button ? button->object().rect() : nullptr;
}

void SubPanelListItemViewsHolder::SetData(const Ref<SubPanel>& panel)
{
    HOTFIX(SetData, panel);
    // Another row may have taken it meanwhile.
    if (Data && Data->object().parent() == root.get())
        Data->Hide();
    Data = panel;
    if (!Data)
        return;
    Data->object().setParent(root.get());
    Data->object().addRect().setAnchoredPosition({});
    Data->Show();
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::SubPanel);
