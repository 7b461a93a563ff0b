#pragma once
#include "app/markers/badge_manager.h"
#include "panels/widgets/role_widgets.h"
#include "ui/richtext/symbol_text.h"
#include "ui/richtext/symbol_text_event.h"
#include "ui/widgets/item_list_view_variable_height.h"

namespace TQ::NetProto {
struct ContentVo;
}

namespace TQ::UI {

/// Somebody, and what was said in a bubble that fits it.
class ChatContent : public Component {
public:
    void SetData(const NetProto::ContentVo& said);
    void OnHyperClick(Ptr<QEL::NodeBase> node);
    float Height() const;

    void onCreated() override;

    Ref<RoleIcon> icon; // with a button beside it
    Ref<CommonName> name;
    Ref<QEL::SymbolText> message; // stretches with the bubble
    Ref<QEL::SymbolTextEvent> hyper;
    Ref<SceneObject> bubble; // hangs from the top
    float widest = 440;      // of the text

private:
    void FitBubble();
    void ViewSender();

    int64_t senderId = 0;

    REFLECT_DERIVED(ChatContent, Component, icon, name, message, hyper, bubble, widest)
};

/// A message: the player's own on one side, those of others on the other.
class ChatMessageItemComponent : public ItemHeightComponentBase {
public:
    void SetData(const Any& item) override;
    float Height() const override;

    Ref<StateRoot> state; // 0: own, 1: another player's
    Ref<ChatContent> self, other;
    REFLECT_DERIVED(ChatMessageItemComponent, ItemHeightComponentBase, state, self, other)
};

/// The row of a ChatInfo.
class ChatItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<RoleIcon> icon;
    Ref<Text> name, time, message;
    Ref<BadgeComponent> badge;
    Ref<Button> btn;
    REFLECT_DERIVED(ChatItemComponent, ItemComponentBase, icon, name, time, message, badge, btn)
};

} // namespace TQ::UI
