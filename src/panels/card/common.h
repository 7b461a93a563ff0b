#pragma once
#include "panels/widgets/common_cost.h"

/// What the barrack's screens share.

namespace TQ::UI {

/// How much the player has of the card store's currency.
void showCommission(const Ref<CommonCost>& shown, bool showX);

} // namespace TQ::UI
