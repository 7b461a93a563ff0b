/*
 * Fills the rows of the chat: messages in bubbles, and conversations that open ChatPanel when
 * tapped. A message goes to one of two ChatContent sides, depending on its sender, and the bubble
 * is measured at once. Height reads the side and the size chosen there, so SetData must come
 * first.
 */
#include "panels/social/chat_rows.h"

#include "config/player_text.h"
#include "engine/text/parse.h"
#include "engine/time/calendar.h"
#include "foundation/utility/time.h"
#include "modules/chat/chat_module.h"
#include "modules/equip/equip_module.h"
#include "modules/player/player_module.h"
#include "panels/social/chat_ui_data.h"
#include "panels/social/main_chat_area.h"

namespace TQ::UI {

using NetProto::ContentVo;

// Bound once here rather than in SetData; the handlers look up senderId at the tap, so they fit
// whatever the row then shows.
void ChatContent::onCreated()
{
    HOTFIX(onCreated);
    hyper->OnClick.add([self = Ref(this)](const auto& node) { self->OnHyperClick(node.get()); });
    onClick(icon->get<Button>(), this, &ChatContent::ViewSender);
}

void ChatContent::SetData(const ContentVo& said)
{
    HOTFIX(SetData, said);
    senderId = said.content->id;
    icon->SetData(said.sex, said.level);
    name->SetData(said.name, said.sex);
    message->setText(playerText::asMessage(said.content->message));
    FitBubble();
}

void ChatContent::FitBubble()
{
    HOTFIX(FitBubble);
    RectTransform& frame = *bubble->rect();
    // The size delta of a stretched child is its size less its parent's: text 20 narrower than the
    // bubble has -20, so the padding is 20.
    Vector2 padding = -message->rect().sizeDelta();
    // With a padding of 20, text of 120.3 gives 121 + 1 + 20 = 142, and text of 600 is held to 440
    // + 20 = 460 and wraps.
    frame.setWidth(std::min(std::ceil(message->preferredWidth()) + 1, widest) + padding.x);
    // Has to follow the width, since that decides where lines break and so how tall the text is.
    message->UpdateTextHeight();
    // Even an empty message keeps the height of a line.
    frame.setHeight(std::max(message->preferredHeight(), float(message->minLineHeight())) +
                    padding.y);
}

float ChatContent::Height() const
{
    HOTFIX(Height);
    RectTransform& frame = *bubble->rect();
    // The offset below the top is negative, so subtracting adds it: a bubble 60 tall at -30 needs
    // 90.
    return frame.sizeDelta().y - frame.anchoredPosition().y;
}

void ChatContent::ViewSender()
{
    HOTFIX(ViewSender);
    if (PlayerModule::instance->IsSelf(senderId))
        return toast("这是你自己");
    PlayerModule::instance->SendViewOther(senderId);
}

void ChatContent::OnHyperClick(Ptr<QEL::NodeBase> node)
{
    HOTFIX(OnHyperClick, node);
    auto link = cast<QEL::HyperlinkNode>(node);
    // Nodes that are not links, and links that do not hold a number, are ignored.
    if (auto equipId = link ? parseNumber<int64_t>(link->d_link) : std::nullopt)
        EquipModule::instance->SendViewEquip(*equipId);
}

void ChatMessageItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto said = item.as<ContentVo>();
    if (!said || !said->content)
        return;
    bool isOwn = PlayerModule::instance->IsSelf(said->content->id);
    // Height later reads this state to find the side that was filled.
    state->SetCurrentState(isOwn ? 0 : 1, false);
    (isOwn ? self : other)->SetData(*said);
}

float ChatMessageItemComponent::Height() const
{
    HOTFIX(Height);
    return (state->CurrentState() == 0 ? self : other)->Height();
}

void ChatItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto given = item.as<ChatInfo>();
    if (!given)
        return;
    auto& info = *given;
    // The badge must know its conversation before it is updated below.
    if (auto unread = cast<ChatUIChat>(badge->Badge().get()))
        unread->ChatId = info.targetId;
    badge->UpdateBadge();
    if (info.targetId == 0)
        icon->SetIcon("img_icon_sjpd");
    else
        icon->SetData(info.targetSex);
    name->setText(info.targetId == 0 ? Lang::To("世界频道") : info.targetName);
    auto sent = calendar::fieldsOf(XTools::Utility::MsToWallClock(info.sendTime));
    // Both parts are padded to two digits, as in 09:05.
    time->setText(filled("{0:D2}:{1:D2}", sent.hour, sent.minute));
    message->setText(playerText::asMessage(info.message));
    // Id and name are copied into the handler, so it does not lean on the item.
    onClick(btn, [target = ChatUIData{info.targetId, info.targetName}] {
        showPanel("ChatPanel", target);
    });
}

} // namespace TQ::UI
