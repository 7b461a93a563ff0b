#pragma once
#include "config/records/content/guide.h"

namespace TQ {

/// Whether the player has come so far as an achievement of the platform wants.
bool achieved(GAType type, int32_t condition);

} // namespace TQ
