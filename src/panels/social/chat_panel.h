#pragma once
#include "engine/ui/input_field.h"
#include "modules/chat/chat_module.h"
#include "panels/social/more_area.h"
#include "ui/widgets/item_list_view_variable_height.h"

namespace TQ::UI {

using ChatMessageData = ItemHeightData<ChatModule::Message>;

/// One conversation at a time. It is shown with a ChatUIData, or with nothing for the world.
class ChatPanel : public UIPanelBase {
public:
    void AddChatMessage(const ChatModule::Message& message);
    void UpdateMessageList();
    void UpdateChatList();

    Ref<Text> channelNameTxt;
    Ref<Button> menuBtn, moreBtn, sendBtn, voiceBtn;
    Ref<ItemListViewVariableHeight> chatMessageList;
    Ref<ItemTileView> chatList; // the conversations
    Ref<InputField> messageIpt;
    Ref<MoreArea> moreArea;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    void MarkRead();
    void ToggleChatList();
    void Send();

    Ref<ChatModule> source; // of what was shown last

    REFLECT_DERIVED(ChatPanel, UIPanelBase, channelNameTxt, menuBtn, moreBtn, sendBtn, voiceBtn,
                    chatMessageList, chatList, messageIpt, moreArea, AddChatMessage,
                    UpdateMessageList, UpdateChatList)
};

} // namespace TQ::UI
