#include "foundation/codes/custom_random2.h"

int32_t CustomRandom2::next(int bits)
{
    Seed = int64_t((uint64_t(Seed) * multiplier + addend) & mask);
    return int32_t(Seed >> (48 - bits));
}

int32_t CustomRandom2::nextInt(int32_t bound)
{
    if (bound <= 0)
        throw std::out_of_range("bound must be positive");
    int64_t drawn = next(31);
    if ((bound & (bound - 1)) == 0)
        return int32_t(bound * drawn >> 31);
    // The last, incomplete run of remainders would favour small numbers.
    while (drawn - drawn % bound + bound - 1 > std::numeric_limits<int32_t>::max())
        drawn = next(31);
    return int32_t(drawn % bound);
}

int64_t CustomRandom2::nextLong()
{
    auto high = uint64_t(next(32)) << 32;
    return int64_t(high + uint64_t(int64_t(next(32))));
}

double CustomRandom2::nextDouble()
{
    int64_t high = int64_t(next(26)) << 27;
    return double(high + next(27)) * 0x1p-53;
}

void CustomRandom2::nextBytes(std::span<uint8_t> bytes)
{
    uint32_t drawn = 0;
    for (size_t i = 0; i < bytes.size(); ++i, drawn >>= 8) {
        if (i % 4 == 0)
            drawn = nextUInt();
        bytes[i] = uint8_t(drawn);
    }
}
