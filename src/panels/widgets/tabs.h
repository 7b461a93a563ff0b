#pragma once
#include "panels/screen.h"

namespace TQ::UI {

/// Each button leads to a state of the root: the first one to `state`, the others to the next ones.
inline void bindTabs(const Ref<StateRoot>& root, std::initializer_list<Ref<Button>> buttons,
                     int32_t state = 0)
{
    for (auto& button : buttons)
        onClick(button, [root, own = state++] { root->CurrentState(own); });
}

} // namespace TQ::UI
