#pragma once
#include "engine/scene/routine.h"

namespace TQ {

/// For what follows a reply that cost the player something: blocks the screen until the routine is
/// stopped, or a second tap would pay again. It ends by itself, as what is awaited may never come.
Routine waitBriefly();

} // namespace TQ
