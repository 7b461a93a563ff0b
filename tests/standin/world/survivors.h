#pragma once
#include "standin/world/world.h"

namespace StandIn {

/// The other players of the stand-in's game, the strongest first. Their ids begin at 801.
const std::vector<PlayerBaseVo>& survivors();
/// A Refusal for one that is not among them.
const PlayerBaseVo& survivor(int64_t id);

/// The player's own place in their rankings, counted from 0.
inline constexpr int32_t ownPlace = 127;

} // namespace StandIn
