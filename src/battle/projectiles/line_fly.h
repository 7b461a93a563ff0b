#pragma once
#include "engine/math.h"

namespace TQ::Battle {

class LineFly {
public:
    /// Whether there is more than water between two points.
    static bool Linecast(Vector2 start, Vector2 end);
};

} // namespace TQ::Battle
