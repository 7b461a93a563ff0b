/*
 * Sorts incoming chat into conversations, keeps their messages and unread counts, and passes posts
 * on to the logs and the marquee. A message goes through onRec_chat to ConversationOf, which finds
 * or makes its entry in ChatLst, then into ChatMessageDict and the unread counts, and last the
 * events are fired. Id 0 stands for the world channel throughout. SendChat notes the receiver of
 * each private message in writtenTo, and TakeReceiver uses these notes to place the player's own
 * messages when they come in.
 */
#include "modules/chat/chat_module.h"

#include "config/lang.h"
#include "config/player_text.h"
#include "config/records/content/post.h"
#include "engine/reflection/hotfix.h"
#include "modules/activity/activity_module.h"
#include "modules/barrack/barrack_module.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"
#include "modules/system/server_time.h"
#include "resources/assets/sprites_load.h"
#include "ui/panels/ui_system.h"

namespace TQ {

using NetProto::ContentVo;
using NetProto::MessageVo;
using NetProto::PostVo;
using NetProto::Sex;

void ChatFacade::send_send(const MessageVo& message, OnCode onReply)
{
    HOTFIX(send_send, message, onReply);
    Send(COMMAND_SEND, Params{{"message", message}}, std::move(onReply));
}

void ChatFacade::send_chatToOther(int64_t target, const MessageVo& message, OnCode onReply)
{
    HOTFIX(send_chatToOther, target, message, onReply);
    Send(COMMAND_CHAT_TO_OTHER, Params{{"target", target}, {"message", message}},
         std::move(onReply));
}

void ChatModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    InitChatLst();
    auto messages = recordsOf<ContentVo>(data);
    // The known ones are taken out before any is added, so messages of this batch are not compared
    // with each other. Null entries pass through here and are dropped by onRec_chat.
    std::erase_if(messages, [this](auto& message) { return message && IsKnown(*message); });
    for (auto& message : messages)
        onRec_chat(message);
}

void ChatModule::OnRelease()
{
    HOTFIX(OnRelease);
    Clear();
}

void ChatModule::Clear()
{
    HOTFIX(Clear);
    ChatMessageCountDict.clear();
    ChatLst.clear();
    ChatMessageDict.clear();
}

void ChatModule::InitChatLst()
{
    HOTFIX(InitChatLst);
    // Does nothing if conversations are left from before, so a renewed sync keeps them.
    if (ChatLst.empty())
        Conversation(0, Lang::To("世界频道"), Sex::MALE).sendTime = serverTimeStamp();
}

void ChatModule::SendChat(const std::string& text, Action endAct)
{
    HOTFIX(SendChat, text, endAct);
    auto onSent = onSuccess([endAct] { run(endAct); });
    if (CurrentChatTarget == 0)
        return send_send({.channel = WORLD, .content = text}, onSent);
    if (writtenTo.size() >= MOST_MESSAGES)
        writtenTo.erase(writtenTo.begin());
    // Noted before the request goes out, so that the receiver is known however soon the message
    // comes back. The text is clipped the same way as in TakeReceiver, or the two would not match.
    writtenTo.push_back({.targetId = CurrentChatTarget,
                         .targetName = CurrentChatTargetName,
                         .message = playerText::clipped(text, MOST_CHARACTERS)});
    send_chatToOther(CurrentChatTarget, {.channel = PRIVATE, .content = text},
                     [self = Ref(this), text, onSent](int32_t code) {
                         // A refused message will not come back, so its note is removed; left
                         // there, it could be taken for the receiver of a later one.
                         if (code != 0)
                             self->TakeReceiver(text);
                         onSent(code);
                     });
}

const ChatModule::Messages& ChatModule::GetCurrentMessageList() const
{
    HOTFIX(GetCurrentMessageList);
    // Gives the returned reference something lasting to point to when the conversation has no
    // messages yet.
    static const Messages none;
    auto found = ChatMessageDict.find(CurrentChatTarget);
    return found == ChatMessageDict.end() ? none : found->second;
}

const std::vector<QEL::Cartoon::Pointer>& ChatModule::Cartoons()
{
    HOTFIX(Cartoons);
    // Loaded at the first call and then kept; the reference stays valid as long as the module
    // does.
    if (cartoons.empty())
        CartoonLoad::GetAllCartoon(cartoons);
    return cartoons;
}

// What is unread

void ChatModule::AddChatMessageCount(int64_t chatId)
{
    HOTFIX(AddChatMessageCount, chatId);
    ++ChatMessageCountDict[chatId];
}

int32_t ChatModule::GetChatMessageCount(int64_t chatId) const
{
    HOTFIX(GetChatMessageCount, chatId);
    return valueIn(ChatMessageCountDict, chatId);
}

void ChatModule::ClearChatMessageCount(int64_t chatId)
{
    HOTFIX(ClearChatMessageCount, chatId);
    // The check keeps a conversation without a count from getting an entry.
    if (ChatMessageCountDict.contains(chatId))
        ChatMessageCountDict[chatId] = 0;
}

bool ChatModule::HasChatMessage(bool onlySingle) const
{
    HOTFIX(HasChatMessage, onlySingle);
    return std::ranges::any_of(ChatMessageCountDict, [&](auto& unread) {
        // With onlySingle the world channel, id 0, is left out, so just private messages count.
        return unread.second > 0 && !(onlySingle && unread.first == 0);
    });
}

// What comes

void ChatModule::onRec_chat(const Message& message)
{
    HOTFIX(onRec_chat, message);
    if (!message || !message->content)
        return;
    auto& content = *message->content;
    // Clipped in place before anything else reads it, as the preview, the stored message and the
    // comparison in IsKnown all rely on the short form.
    content.message = playerText::clipped(content.message, MOST_CHARACTERS);

    auto conversation = ConversationOf(*message);
    // One of the player's own messages whose receiver cannot be told is dropped here.
    if (!conversation)
        return;
    // ForgetQuietest goes by this time to choose which conversation to drop.
    conversation->sendTime = content.sendTime;
    conversation->message = content.message;
    Messages& kept = ChatMessageDict[conversation->targetId];
    // Drops the oldest message once the limit is reached, so the list does not grow past it.
    if (kept.size() >= MOST_MESSAGES)
        kept.erase(kept.begin());
    kept.push_back(message);
    if (!PlayerModule::instance->IsSelf(content.id))
        AddChatMessageCount(conversation->targetId);
    // Both events come after the list, the messages and the count are up to date, since listeners
    // may read them at once.
    Event.fireEvent(EventID::UpdateChatList);
    Event.FireEvent(EventID::UpdateChatMessage, message);
}

Ptr<ChatInfo> ChatModule::ConversationOf(const ContentVo& message)
{
    HOTFIX(ConversationOf, message);
    if (message.content->channel == WORLD)
        return &Conversation(0, Lang::To("世界频道"), Sex::MALE);
    // The sender of such a message is the player, so its id does not tell the partner; the
    // receiver comes from the notes in writtenTo instead.
    if (PlayerModule::instance->IsSelf(message.content->id)) {
        auto receiver = TakeReceiver(message.content->message);
        return receiver.targetId == 0
                   ? nullptr
                   : &Conversation(receiver.targetId, receiver.targetName, message.sex);
    }
    ChatInfo& conversation = Conversation(message.content->id, message.name, message.sex);
    // If the player began the conversation, it still carries the player's own sex, which the
    // partner's first answer corrects here.
    conversation.targetSex = message.sex;
    return &conversation;
}

/// The server may have changed the words, but keeps the order. What another device has sent went
/// most likely to the open conversation.
ChatInfo ChatModule::TakeReceiver(const std::string& text)
{
    HOTFIX(TakeReceiver, text);
    // With no note waiting, the open private conversation is taken, or else the receiver found
    // last.
    if (writtenTo.empty())
        return CurrentChatTarget ? ChatInfo{CurrentChatTarget, CurrentChatTargetName} : answered;
    // Among equal texts the first match is the oldest, which fits the order of sending. If the
    // words were changed, the oldest note is taken: with "a" to 7 and "b" to 9 waiting, a text
    // that matches neither goes to 7.
    auto sent = std::ranges::find(writtenTo, playerText::clipped(text, MOST_CHARACTERS),
                                  &ChatInfo::message);
    if (sent == writtenTo.end())
        sent = writtenTo.begin();
    // Moved out before the erase, which ends the life of the note, and kept for a later message
    // that finds no note waiting.
    answered = std::move(*sent);
    writtenTo.erase(sent);
    return answered;
}

/// From before the line was lost.
bool ChatModule::IsKnown(const ContentVo& message) const
{
    HOTFIX(IsKnown, message);
    auto isSame = [&other = message.content](const Message& kept) {
        // Needs no null check, because onRec_chat stores no message without content. The other
        // text is clipped first, since the kept one already is.
        auto& one = kept->content;
        return other && one->id == other->id && one->sendTime == other->sendTime &&
               one->message == playerText::clipped(other->message, MOST_CHARACTERS);
    };
    return std::ranges::any_of(ChatMessageDict, [&](auto& conversation) {
        return std::ranges::any_of(conversation.second, isSame);
    });
}

/// A new one looks like whoever began it, until the partner answers.
ChatInfo& ChatModule::Conversation(int64_t id, const std::string& name, Sex sex)
{
    HOTFIX(Conversation, id, name, sex);
    // A known conversation is returned as it stands; the name and sex given here serve a new one.
    if (auto known = std::ranges::find(ChatLst, id, &ChatInfo::targetId); known != ChatLst.end())
        return *known;
    // Room is made before the new entry goes in, so that the new one cannot be the one chosen to
    // go.
    if (ChatLst.size() >= MOST_CONVERSATIONS)
        ForgetQuietest();
    return ChatLst.emplace_back(ChatInfo{id, name, sex});
}

/// Never the world, or the one that the player looks at.
void ChatModule::ForgetQuietest()
{
    HOTFIX(ForgetQuietest);
    // False sorts before true, so the two protected kinds come last, and among the others the
    // lowest time wins. With the world at 10, the open one at 20 and others at 40 and 30, the one
    // at 30 goes. This protects them only while a third conversation exists.
    auto quietest = std::ranges::min_element(ChatLst, {}, [&](auto& one) {
        return std::pair(one.targetId == 0 || one.targetId == CurrentChatTarget, one.sendTime);
    });
    // The id is read through the iterator, so the entry in ChatLst must be the last of the three
    // to go.
    ChatMessageDict.erase(quietest->targetId);
    ChatMessageCountDict.erase(quietest->targetId);
    ChatLst.erase(quietest);
}

static void announce(const std::string& text)
{
    // Without a UI system the text is dropped, not kept for later.
    if (auto system = UI::UISystem::instance.get())
        system->MarqueeList->AddText(text);
}

void ChatModule::onRec_post(const Shared<PostVo>& post)
{
    HOTFIX(onRec_post, post);
    if (!post)
        return;
    // The channel decides which log keeps the post; a post of another channel goes into neither
    // but is still announced below.
    if (post->channel == LOTTERY) {
        ActivityModule::instance->AddLog(post);
        Event.fireEvent(EventID::UpdateLotteryLog);
    } else if (post->channel == CARD_HIRE) {
        BarrackModule::instance->AddLog(post);
        Event.fireEvent(EventID::UpdateBarrackLog);
    }
    // Text sent with the post comes first. Without it, the row for the post's id supplies a
    // template that is filled from the content, and with no row either, nothing is announced.
    if (!post->postContent.empty())
        announce(Lang::To(post->postContent));
    else if (auto row = Config::PostConfigLO::TryGetValue(post->id))
        announce(Config::PostConfigLO::ToHBContent(row->template_.text(), post->content));
}

} // namespace TQ

DESCRIBE(TQ::ChatModule);
