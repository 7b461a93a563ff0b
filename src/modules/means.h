#pragma once
#include "foundation/events/game_events.h"
#include "modules/icon/icon_data.h"

namespace TQ {

/// Runs it whenever the player may have got more or less of the thing.
void onMeansChange(EventAgent& event, const IIconData& thing, const std::function<void()>& action);
/// The same for all that things are paid with.
void onMeansChange(EventAgent& event, const std::function<void()>& action);

} // namespace TQ
