#pragma once
#include "panels/screen.h"
#include "ui/dialogs/dialog_panel.h"

/// For what waits for an answer: the player's or the server's.
namespace TQ::UI {

/// Runs the action if the player agrees. The question closes with the screen that asks.
inline void confirm(const Component& asker, const std::string& title, const std::string& question,
                    std::function<void()> action)
{
    auto dialog = DialogPanel::instance->ShowDoubleBtn(title, question, std::move(action), {});
    if (auto panel = asker.object().inParents<UIPanelBase>())
        dialog->closeWith(&panel->showing);
}

/// A completion that draws: it is dropped if the player has left the screen meanwhile.
template <class Owner, class Action>
std::function<void()> whileShown(Owner* owner, Action action)
{
    return [self = Ref(owner), action] {
        if (self && self->isActiveAndEnabled())
            std::invoke(action, *self);
    };
}

} // namespace TQ::UI
