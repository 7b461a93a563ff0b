/*
 * Keeps the markers on the screen in step with their badges. A marker registers when it is enabled
 * and leaves when it is disabled; in between, the manager has it count again, by type or along
 * with all others. It shows its root object only for a count above 0.
 */
#include "app/markers/badge_manager.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {

void UI::BadgeComponent::onCreated()
{
    HOTFIX(onCreated);
    Badge();
}

Shared<IBadge>& UI::BadgeComponent::Badge()
{
    HOTFIX(Badge);
    // Made on first use. Where the factory gives null, the next call tries again.
    if (!badge)
        badge = BadgeFactory::CreateBadge(type_);
    return badge;
}

void UI::BadgeComponent::onEnabled()
{
    HOTFIX(onEnabled);
    BadgeManager::AddBadgeComponent(*this);
    // Counts at once, since the manager only tells it of later changes.
    UpdateBadge();
}

void UI::BadgeComponent::onDisabled()
{
    HOTFIX(onDisabled);
    BadgeManager::RemoveBadgeComponent(*this);
}

void UI::BadgeComponent::UpdateBadge()
{
    HOTFIX(UpdateBadge);
    // Holds its own share, so the badge outlives a replacement made while it counts.
    auto counted = Badge();
    if (rootObj)
        rootObj->setActive(counted && counted->GetBadgeCount() > 0);
}

void BadgeManager::AddBadgeComponent(UI::BadgeComponent& marker)
{
    HOTFIX_STATIC(AddBadgeComponent, marker);
    Badges.Add(&marker);
}

void BadgeManager::RemoveBadgeComponent(UI::BadgeComponent& marker)
{
    HOTFIX_STATIC(RemoveBadgeComponent, marker);
    Badges.Remove(&marker);
}

/// What it counts may fail, which concerns nobody else.
static void update(UI::BadgeComponent& marker)
{
    Log::Guard([&] { marker.UpdateBadge(); });
}

void BadgeManager::UpdateBadge(BadgeType type)
{
    HOTFIX_STATIC(UpdateBadge, type);
    Badges.ForEach([type](UI::BadgeComponent& marker) {
        if (marker.Type() == type)
            update(marker);
    });
}

void BadgeManager::UpdateAllBadges()
{
    HOTFIX_STATIC(UpdateAllBadges);
    Badges.ForEach(update);
}

} // namespace TQ
