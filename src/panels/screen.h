#pragma once
#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/text.h"
#include "ui/panels/ui_panel_base.h"
#include "ui/state/state_root.h"
#include "ui/widgets/item_tile_view.h"

/// What every screen is written with.

namespace TQ::UI {

void showPanel(std::string_view name, const Any& args = {});
void hidePanel(std::string_view name);
/// The text is translated here.
void toast(std::string_view text);

/// An element that the template leaves out is passed over.
template <class T>
void setShown(const Ref<T>& element, bool isShown)
{
    if (!element)
        return;
    if constexpr (std::derived_from<T, Component>)
        element->object().setActive(isShown);
    else
        element->setActive(isShown);
}

/// By its name; empty: none.
void setSprite(const Ref<Image>& image, const std::string& name);

/// What a click does from now on, in place of whatever code had bound before.
void onClick(const Ref<Button>& button, std::function<void()> action);
/// The same with a method of the owner, or a function that takes the owner:
///
///     onClick(getAllBtn, this, &EmailPanel::DrawAll);
///     onClick(btn_Read, this, [id](auto& self) { self.Read(id); });
template <class Owner, class Action>
void onClick(const Ref<Button>& button, Owner owner, Action action)
{
    onClick(button, [self = Ref(owner), action] { std::invoke(action, *self); });
}

/// Runs the pass at once and then after each interval of real time, until it answers false.
/// Whoever starts it ends it by being hidden.
Routine repeated(float interval, std::function<bool()> pass);

/// "01:02:03", without whole days; nothing less than zero.
std::string clockText(int64_t seconds);

} // namespace TQ::UI
