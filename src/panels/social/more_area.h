#pragma once
#include "modules/equip/equip_data.h"
#include "panels/widgets/common_icon.h"
#include "resources/assets/cartoon.h"

namespace TQ::UI {

using OnChatItem = std::function<void(const std::string& text)>;

struct ChatEmojiItem {
    QEL::Cartoon::Pointer emoji;
    OnChatItem onClick;
    REFLECT(ChatEmojiItem, emoji, onClick)
};

/// Hands out the markup of its emoji.
class ChatEmojiItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Text> emoji;
    Ref<Button> btn;
    REFLECT_DERIVED(ChatEmojiItemComponent, ItemComponentBase, emoji, btn)
};

struct ChatEquipItem {
    EquipPtr equip;
    OnChatItem onClick; // not for the link, which is sent at once
    REFLECT(ChatEquipItem, equip, onClick)
};

/// Sends a link to its piece at once.
class ChatEquipItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> icon;
    Ref<Button> btn;
    REFLECT_DERIVED(ChatEquipItemComponent, ItemComponentBase, icon, btn)
};

/// What the player may say beside words: emoji, and links to equipment.
class MoreArea : public Component {
public:
    enum Tab : int32_t { Emoji = 1, Equipment };

    void OnInit();
    /// With what the player has now.
    void Show();
    void OnTabChange();

    Ref<Button> emojiBtn, equipBtn, closeBtn;
    Ref<StateRoot> tabs;
    Ref<ItemTileView> emojiList, equipList;
    OnChatItem OnItemClick;
    REFLECT_DERIVED(MoreArea, Component, emojiBtn, equipBtn, closeBtn, tabs, emojiList, equipList,
                    OnItemClick, OnInit, OnTabChange)
};

} // namespace TQ::UI
