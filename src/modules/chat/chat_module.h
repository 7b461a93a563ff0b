#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/auto_reg_net.h"
#include "net/messages/chat.h"
#include "resources/assets/cartoon.h"

namespace TQ {

/// The requests that carry what the player says.
class ChatFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 23;
    enum : int16_t { COMMAND_SEND = 1, COMMAND_CHAT_TO_OTHER };
    enum : int16_t { COMMAND_TALK = -1, COMMAND_POST = -2 };

    void send_send(const NetProto::MessageVo& message, OnCode onReply);
    void send_chatToOther(int64_t target, const NetProto::MessageVo& message, OnCode onReply);

    REFLECT_DERIVED(ChatFacade, ModuleBase)
};

/// A conversation with its latest message.
struct ChatInfo {
    int64_t targetId = 0; // 0: the world channel
    std::string targetName;
    NetProto::Sex targetSex = NetProto::Sex::MALE;
    int64_t sendTime = 0;
    std::string message;
    REFLECT(ChatInfo, targetId, targetName, targetSex, sendTime, message)
};

/// The conversations with the world and with single players, and the server's announcements.
class ChatModule : public ChatFacade {
public:
    using Message = Shared<NetProto::ContentVo>; // those that are kept have a content
    using Messages = std::vector<Message>;

    enum Channel : int32_t { PRIVATE = -1, WORLD = 3, CARD_HIRE, LOTTERY };
    // Others decide how much comes, so the oldest goes:
    static constexpr size_t MOST_CONVERSATIONS = 100;
    static constexpr size_t MOST_MESSAGES = 200;   // of a conversation
    static constexpr size_t MOST_CHARACTERS = 300; // of a message

    static inline Shared<ChatModule> instance;

    void OnServerSync(const Any& data) override;
    void OnRelease() override;

    /// To the current conversation. The message comes back as a push.
    void SendChat(const std::string& text, Action endAct);

    void InitChatLst();
    void Clear();
    const Messages& GetCurrentMessageList() const;
    const std::vector<QEL::Cartoon::Pointer>& Cartoons();
    // What is unread:
    void AddChatMessageCount(int64_t chatId);
    int32_t GetChatMessageCount(int64_t chatId) const;
    void ClearChatMessageCount(int64_t chatId);
    bool HasChatMessage(bool onlySingle) const;

    void onRec_chat(const Message& message);
    void onRec_post(const Shared<NetProto::PostVo>& post);

    std::vector<ChatInfo> ChatLst; // the world first, then as they began
    OrderedMap<int64_t, int32_t> ChatMessageCountDict;
    OrderedMap<int64_t, Messages> ChatMessageDict;
    int64_t CurrentChatTarget = 0;
    std::string CurrentChatTargetName;
    std::shared_ptr<const void> session = std::make_shared<int>(); // another one for each login

    static constexpr std::tuple outlives{&ChatModule::ChatLst, &ChatModule::ChatMessageDict,
                                         &ChatModule::ChatMessageCountDict, &ChatModule::session};
    static constexpr std::tuple pushes{NetCmd{COMMAND_TALK, &ChatModule::onRec_chat},
                                       NetCmd{COMMAND_POST, &ChatModule::onRec_post}};

private:
    /// None for one that can't be told.
    Ptr<ChatInfo> ConversationOf(const NetProto::ContentVo& message);
    /// Of a private message of the player's own, which does not tell it; id 0: unknown.
    ChatInfo TakeReceiver(const std::string& text);
    bool IsKnown(const NetProto::ContentVo& message) const;
    ChatInfo& Conversation(int64_t id, const std::string& name, NetProto::Sex sex);
    void ForgetQuietest();

    std::vector<ChatInfo> writtenTo; // single players, with messages that did not come back yet
    ChatInfo answered;               // the last one whose message did
    std::vector<QEL::Cartoon::Pointer> cartoons;

    REFLECT_DERIVED(ChatModule, ChatFacade, instance, ChatLst, ChatMessageCountDict,
                    ChatMessageDict, CurrentChatTarget, CurrentChatTargetName, MOST_CHARACTERS,
                    MOST_CONVERSATIONS, MOST_MESSAGES)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::ChatModule);
