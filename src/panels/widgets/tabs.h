#pragma once
#include "panels/screen.h"

namespace TQ::UI {

enum class OpenTab { Stays, ShowsAnew };

/// Each button leads to a state of the root: the first one to `state`, the others to the next ones.
/// A page that the server may have refused should show anew when its tab is tapped again.
inline void bindTabs(const Ref<StateRoot>& root, std::initializer_list<Ref<Button>> buttons,
                     int32_t state = 0, OpenTab open = OpenTab::Stays)
{
    for (auto& button : buttons)
        onClick(button, [root, own = state++, open] {
            open == OpenTab::Stays ? root->CurrentState(own) : void(root->SetState(own));
        });
}

} // namespace TQ::UI
