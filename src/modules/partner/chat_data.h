#pragma once
#include "engine/reflection/any.h"

namespace TQ {

enum class ChatType : int32_t { PARTNER, TASK, ADVENTURE };

namespace UI {

/// A line of the log that the partners' screens show.
struct ChatData {
    ChatType Type{};
    std::string ChatContent;
    REFLECT(ChatData, Type, ChatContent)
};

} // namespace UI
} // namespace TQ
