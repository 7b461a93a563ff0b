#pragma once
#include "standin/world/world.h"

namespace StandIn {

/// As it drops, for any player.
EquipVo newPiece(int64_t id, int64_t owner, int32_t baseId);

} // namespace StandIn
