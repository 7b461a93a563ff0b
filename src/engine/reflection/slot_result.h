#pragma once
#include "engine/reflection/hotfix.h"

namespace hotfix {

/// Of a method that answers a number, a text or a flag; null for all others.
const Type* plainResultOf(const Slot& slot);

} // namespace hotfix
