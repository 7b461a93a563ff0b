#pragma once
#include <vector>

class Canvas;

namespace Pool {

/// Scratch lists that one call fills and empties again. Main thread only.
struct Const {
    static inline std::vector<Canvas*> CanvasList;
};

} // namespace Pool
