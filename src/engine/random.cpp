/*
 * Draws numbers and points from one shared generator, seeded by the system's random device until
 * seed() sets its state.
 */
#include "engine/random.h"

#include "engine/math.h"

#include <algorithm>
#include <random>

namespace chance {

static std::mt19937& generator()
{
    static std::mt19937 only{std::random_device()()};
    return only;
}

int32_t between(int32_t first, int32_t end)
{
    // The distribution includes both its ends, hence end - 1. An empty range such as 5 to 5 gives
    // 5.
    return std::uniform_int_distribution(first, std::max(first, end - 1))(generator());
}

float between(float least, float most)
{
    float part = float(generator()() >> 8) / float(0xffffff); // every step that a float tells apart
    return least + (most - least) * part;
}

Vector3 inBall()
{
    for (;;) {
        Vector3 point(between(-1.0f, 1.0f), between(-1.0f, 1.0f), between(-1.0f, 1.0f));
        // Points in the cube's corners are drawn again, which keeps the ball evenly filled.
        if (dot(point, point) <= 1)
            return point;
    }
}

void seed(uint32_t value)
{
    generator().seed(value);
}

} // namespace chance
