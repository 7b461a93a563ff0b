/*
 * Switches an icon on while a count is above zero. The count comes from a badge made once for the
 * type or, for one chat, from a callback that is asked with the chat's id on each late update.
 */
#include "ui/panels/reddot.h"

#include "app/markers/badge_type.h"
#include "engine/reflection/hotfix.h"

namespace TQ::UI {

static BadgeType badgeOf(ReddotType type)
{
    switch (type) {
    case ReddotType::FriendApply:
        return BadgeType::FriendUIApply;
    case ReddotType::FriendGift:
        return BadgeType::FriendUIGift;
    case ReddotType::TotalCahtMessage:
        return BadgeType::ChatUITotalMessage;
    case ReddotType::SingleChatMessage:
        return BadgeType::MainUISingleMessage;
    default:
        return BadgeType::None;
    }
}

void Reddot::onCreated()
{
    HOTFIX(onCreated);
    badge_ = BadgeFactory::CreateBadge(badgeOf(type));
}

void Reddot::SetChatReddot(int64_t chatId, GetCount getReddotCount)
{
    HOTFIX(SetChatReddot, chatId, getReddotCount);
    ChatId = chatId;
    GetReddotCount = getReddotCount;
}

void Reddot::UpdateByType()
{
    HOTFIX(UpdateByType);
    int32_t count = badge_ ? badge_->GetBadgeCount() : 0;
    // The callback replaces the badge's count for this type; until SetChatReddot has handed one
    // over, the count is 0.
    if (type == ReddotType::ChatMessage)
        count = GetReddotCount ? GetReddotCount(ChatId) : 0;
    icon->setActive(count > 0);
}

} // namespace TQ::UI
