#pragma once
#include "engine/reflection/reflect.h"

#include <cstdint>
#include <span>

/// A generator whose numbers depend on the seed alone: the same battle on every device.
class CustomRandom2 {
public:
    explicit CustomRandom2(int64_t start) : Seed((start ^ multiplier) & mask) {}

    int32_t nextInt() { return next(32); }
    uint32_t nextUInt() { return uint32_t(next(32)); }
    /// A number from 0 up to, not including, the bound, which must be positive.
    int32_t nextInt(int32_t bound);
    int64_t nextLong();
    bool nextBoolean() { return next(1) != 0; }
    float nextFloat() { return float(next(24)) * 0x1p-24f; }
    double nextDouble();
    void nextBytes(std::span<uint8_t> bytes);

    /// The state, kept as it is to go on from it later; writing it does not scramble.
    int64_t Seed;

private:
    int32_t next(int bits);

    static constexpr int64_t multiplier = 0x5DEECE66D;
    static constexpr int64_t addend = 11;
    static constexpr int64_t mask = (int64_t{1} << 48) - 1;

    REFLECT(CustomRandom2, Seed, nextLong, nextDouble, nextBoolean, nextUInt)
};
