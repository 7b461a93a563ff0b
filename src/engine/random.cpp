#include "engine/random.h"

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
    return std::uniform_int_distribution(first, std::max(first, end - 1))(generator());
}

float between(float least, float most)
{
    float part = float(generator()() >> 8) / float(0xffffff); // every step that a float tells apart
    return least + (most - least) * part;
}

} // namespace chance
