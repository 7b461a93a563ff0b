#pragma once
#include <cstdint>

struct Vector3;

/// Chance that nobody has to repeat. What must come out the same everywhere draws from a generator
/// with a seed instead. Main thread only.
namespace chance {

int32_t between(int32_t first, int32_t end); // without the end
float between(float least, float most);      // both of them, too
Vector3 inBall();                            // no further than 1 from the origin

/// For tests: the same draws from here on.
void seed(uint32_t value);

} // namespace chance
