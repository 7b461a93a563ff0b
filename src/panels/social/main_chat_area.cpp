/*
 * Keeps the newest chat message in a strip: each UpdateChatMessage overwrites name, text and
 * channel state, and a new ChatModule session empties them when the strip is shown.
 */
#include "panels/social/main_chat_area.h"

#include "config/player_text.h"
#include "modules/chat/chat_module.h"

namespace TQ::UI {

void MainChatArea::OnInit()
{
    HOTFIX(OnInit);
    Clear();
}

void MainChatArea::Clear()
{
    HOTFIX(Clear);
    channel->CurrentState(0);
    commonName->SetData("");
    contentTxt->setText("");
}

void MainChatArea::OnShow()
{
    HOTFIX(OnShow);
    // The weak pointer doesn't keep an old session alive; once that is gone, lock gives null,
    // which differs from a running session.
    if (session.lock() != ChatModule::instance->session) {
        session = ChatModule::instance->session;
        Clear();
    }
    // Without this, each further OnShow would add another subscription.
    Event.Release();
    Event.Subscribe(
        EventID::UpdateChatMessage,
        [self = Ref(this)](const ChatModule::Message& message) { self->Show(*message); });
}

void MainChatArea::Show(const NetProto::ContentVo& message)
{
    HOTFIX(Show, message);
    commonName->SetData(message.name + ":", message.sex);
    contentTxt->setText(playerText::asMessage(message.content->message));
    channel->CurrentState(message.content->channel == ChatModule::WORLD ? 1 : 2);
}

} // namespace TQ::UI
