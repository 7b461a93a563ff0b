/*
 * Shows one conversation and sends what the player types into it. OnRefresh stores the target in
 * ChatModule, and the message list and the read marks follow from that, so it must be set before
 * they are updated. Afterwards messages are appended one by one as events arrive, while the list
 * of conversations is refilled as a whole.
 */
#include "panels/social/chat_panel.h"

#include "app/markers/badge_manager.h"
#include "config/shield_config.h"
#include "engine/reflection/adapt.h"
#include "panels/social/chat_ui_data.h"
#include "panels/social/main_chat_area.h"

namespace TQ::UI {

void ChatPanel::OnInit()
{
    HOTFIX(OnInit);
    moreArea->OnInit();
    // What is picked goes to the end of the text, behind anything already typed.
    moreArea->OnItemClick = [input = messageIpt](auto& text) {
        input->setText(input->text() + text);
    };
    chatMessageList->Init();
    chatList->Init();
    onClick(menuBtn, this, &ChatPanel::ToggleChatList);
    onClick(moreBtn, [self = Ref(this)] {
        self->moreArea->Show();
        self->chatMessageList->ScrollToBottom(); // which ends above it now
    });
    onClick(sendBtn, this, &ChatPanel::Send);
}

void ChatPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(
        EventID::UpdateChatMessage,
        [self = Ref(this)](const ChatModule::Message& message) { self->AddChatMessage(message); });
    Event.Subscribe(EventID::UpdateChatList, [self = Ref(this)] {
        // Marked first, so that the rows drawn next do not count the open conversation as unread.
        self->MarkRead();
        if (self->chatList->isActiveAndEnabled())
            self->UpdateChatList();
    });
    // A draft survives closing and reopening the panel as long as the module is the same one.
    if (source != ChatModule::instance.get()) // another login
        messageIpt->setText("");
    source = ChatModule::instance.get();
    OnRefresh(args);
}

void ChatPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    auto& chat = *ChatModule::instance;
    auto target = fit<ChatUIData>(args);
    chat.CurrentChatTarget = target ? target->playerId : 0;
    // The target is read only if its id is not 0, which rules out the null case; data with id 0
    // also means the world.
    chat.CurrentChatTargetName = chat.CurrentChatTarget ? target->playerName : Lang::To("世界频道");
    channelNameTxt->setText(chat.CurrentChatTargetName);
    MarkRead();
    setShown(chatList, false);
    setShown(moreArea, false);
    UpdateMessageList();
    UpdateChatList();
}

/// What the player sees is read.
void ChatPanel::MarkRead()
{
    HOTFIX(MarkRead);
    auto& chat = *ChatModule::instance;
    chat.ClearChatMessageCount(chat.CurrentChatTarget);
    BadgeManager::UpdateAllBadges();
}

void ChatPanel::UpdateMessageList()
{
    HOTFIX(UpdateMessageList);
    chatMessageList->SetDatas(ChatModule::instance->GetCurrentMessageList());
    chatMessageList->ScrollToBottom();
}

void ChatPanel::UpdateChatList()
{
    HOTFIX(UpdateChatList);
    chatList->SetDatas(ChatModule::instance->ChatLst);
}

/// One of another conversation is passed over.
void ChatPanel::AddChatMessage(const ChatModule::Message& message)
{
    HOTFIX(AddChatMessage, message);
    auto& kept = ChatModule::instance->GetCurrentMessageList();
    // The module must have put the message at the end of its own list before the event comes, or
    // it is not shown here.
    if (kept.empty() || kept.back() != message)
        return;
    chatMessageList->Add(std::make_shared<ChatMessageData>(message));
    ItemList& rows = chatMessageList->items();
    // Drops from the front what the module no longer keeps: with 101 rows and 100 kept messages,
    // one row goes.
    rows.remove(0, rows.size() - int32_t(kept.size()));
    chatMessageList->ScrollToBottom();
}

void ChatPanel::ToggleChatList()
{
    HOTFIX(ToggleChatList);
    bool opens = !chatList->isActiveAndEnabled();
    setShown(chatList, opens);
    // Updates are skipped while the list is hidden, so it is filled again on opening.
    if (opens)
        UpdateChatList();
}

void ChatPanel::Send()
{
    HOTFIX(Send);
    // Refused text stays in the field, where the player can change it.
    if (ShieldConfig::isMatch(messageIpt->text()))
        return toast("文本中包含敏感字符");
    // The field is emptied in the callback and not here, so the text remains until SendChat calls
    // back.
    ChatModule::instance->SendChat(messageIpt->text(),
                                   [input = messageIpt] { input->setText(""); });
}

} // namespace TQ::UI
