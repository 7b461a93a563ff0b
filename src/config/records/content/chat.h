#pragma once
#include "config/table.h"

namespace Config {

/// A line that partners and finished tasks say in the chat.
struct ChatConfigLO : Table<ChatConfigLO, int32_t> {
    int32_t id = 0;
    std::string type; // a name of TQ::ChatType
    LangText content;
    REFLECT(ChatConfigLO, id, type, content)
};

struct ChatChannelConfigLO : Table<ChatChannelConfigLO, int32_t> {
    int32_t id = 0;
    int32_t chatChannel = 0;
    std::string verifyId;
    bool allowSend = false;
    int32_t time = 0;
    REFLECT(ChatChannelConfigLO, id, chatChannel, verifyId, allowSend, time)
};

} // namespace Config
