#pragma once
#include <cstdint>

namespace TQ {

/// What a ray of a battle can meet: one kind, or several as flags.
enum class BlockType : int32_t {
    Null = 0,
    Water = 1,
    Stone = 2,
    Object = 4,
    Wall = 8,
    TopWall = 16,
    Effect = 32
};

} // namespace TQ
