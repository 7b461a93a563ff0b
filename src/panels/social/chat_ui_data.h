#pragma once
#include "engine/reflection/any.h"

namespace TQ::UI {

/// The conversation that the ChatPanel is shown with.
struct ChatUIData {
    int64_t playerId = 0; // 0: the world channel
    std::string playerName;
    REFLECT(ChatUIData, playerId, playerName)
};

} // namespace TQ::UI
