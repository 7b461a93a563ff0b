#pragma once
#include "config/player_text.h"
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/player.h"

namespace TQ::NetProto {

/// Where a spoken message is kept, and its length.
struct ChatVoiceVo {
    std::string voiceKey;
    int32_t voiceTime = 0;
    REFLECT(ChatVoiceVo, voiceKey, voiceTime)
};

/// One message of the chat.
struct ChatContent {
    int32_t channel = 0;
    int64_t id = 0;
    Shared<ChatVoiceVo> voiceVo;
    std::string message;
    int64_t sendTime = 0;
    MsgType type{};
    Any addition;
    REFLECT(ChatContent, channel, id, voiceVo, message, sendTime, type, addition)
};

/// A chat message together with its author.
struct ContentVo {
    PlayerName name;
    int32_t level = 0;
    Sex sex{};
    Shared<ChatContent> content;
    REFLECT(ContentVo, name, level, sex, content)
};

/// The messages that friends left while the player was away.
struct LeaveMessageVo {
    std::vector<Shared<PlayerBaseVo>> playerBaseVos;
    std::vector<Shared<ChatContent>> contentVos;
    REFLECT(LeaveMessageVo, playerBaseVos, contentVos)
};

/// A chat message on its way to the server.
struct MessageVo {
    int32_t channel = 0;
    Shared<ChatVoiceVo> voiceVo;
    std::string content;
    std::string showData;
    bool filter = false;
    REFLECT(MessageVo, channel, voiceVo, content, showData, filter)
};

/// An announcement with the values that its template inserts.
struct PostVo {
    int32_t id = 0;
    int32_t channel = 0;
    OrderedMap<std::string, Any> content;
    std::string postContent;
    REFLECT(PostVo, id, channel, content, postContent)
};

} // namespace TQ::NetProto
