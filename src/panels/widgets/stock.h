#pragma once
#include "config/records/content/store.h"
#include "panels/screen.h"

namespace TQ::UI {

/// What the screens of the stores share.

/// How often the player may still buy the goods.
int32_t stockOf(const Config::StoreGoodsConfigLO& goods);
/// Tells how long it is until there is more of them.
Routine showResetTime(Ref<Text> clock);

} // namespace TQ::UI
