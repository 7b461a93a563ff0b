#pragma once
#include "app/markers/badge_manager.h"

namespace TQ {

/// Mostly a feature's own badge and those on the way to it:
///
///     updateBadges(BadgeType::TravelBadge, BadgeType::MainUIChallenge);
void updateBadges(std::same_as<BadgeType> auto... badges)
{
    (BadgeManager::UpdateBadge(badges), ...);
}

} // namespace TQ
