/*
 * Offers emoji and equipment in two tabbed lists. OnTabChange builds the items of the current tab
 * from the chat or equipment module, each with a copy of OnItemClick. An emoji row passes its
 * markup to that handler, while an equipment row sends its link through ChatModule itself.
 */
#include "panels/social/more_area.h"

#include "modules/chat/chat_module.h"
#include "modules/equip/equip_module.h"
#include "panels/widgets/tabs.h"

namespace TQ::UI {

void ChatEmojiItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto data = item.as<ChatEmojiItem>();
    if (!data || !data->emoji)
        return;
    // The same markup is drawn in the row and handed out: an emoji named smile gives #smile.
    std::string markup = "#" + data->emoji->name;
    emoji->setText(markup);
    onClick(btn, [markup, handOut = data->onClick] {
        if (handOut)
            handOut(markup);
    });
}

void ChatEquipItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto data = item.as<ChatEquipItem>();
    if (!data || !data->equip)
        return;
    EquipPtr equip = data->equip;
    icon->SetData(equip);
    onClick(btn, [equip] {
        // A piece named Sword with id 57 becomes #hSword{57}#h.
        ChatModule::instance->SendChat(
            "#h" + equip->GetName4SymbolText() + "{" + std::to_string(equip->Vo->id) + "}#h", {});
    });
}

void MoreArea::OnInit()
{
    HOTFIX(OnInit);
    emojiList->Init();
    equipList->Init();
    // Set before the listener is added, so this call doesn't fill a list yet.
    tabs->SetState(Emoji);
    tabs->onStateChange.add([self = Ref(this)] { self->OnTabChange(); });
    bindTabs(tabs, {emojiBtn, equipBtn}, Emoji);
    onClick(closeBtn, [self = Ref(this)] { setShown(self, false); });
}

void MoreArea::Show()
{
    HOTFIX(Show);
    object().setActive(true);
    // Opening again changes no tab, so the list has to be filled here to show what the player has
    // now.
    OnTabChange();
}

void MoreArea::OnTabChange()
{
    HOTFIX(OnTabChange);
    ItemList::Items items;
    if (tabs->CurrentState() == Emoji) {
        // OnItemClick is copied into each item, so a handler assigned later reaches the rows only
        // with the next fill.
        for (auto& emoji : ChatModule::instance->Cartoons())
            items.push_back(ChatEmojiItem{emoji, OnItemClick});
        emojiList->SetDatas(items);
    } else if (tabs->CurrentState() == Equipment) {
        for (auto& equip : EquipModule::instance->GetAll(false))
            items.push_back(ChatEquipItem{equip, OnItemClick});
        equipList->SetDatas(items);
    }
}

} // namespace TQ::UI
