#pragma once
#include "config/needs.h"

namespace TQ {

/// What the buttons of a thing's tips must know of it. Throws for what is no icon data.
needs::Belonging belongingOf(const Any& iconData);

} // namespace TQ
