#pragma once
#include "panels/widgets/common_cost.h"

/// What the barrack's screens share.

namespace TQ::UI {

/// How much of a thing the player has.
void showOwned(const Ref<CommonCost>& shown, NetProto::RCVEnum kind, int32_t code, bool showX);
/// The same for the currency of the card store.
void showCommission(const Ref<CommonCost>& shown, bool showX);

} // namespace TQ::UI
