#pragma once
#include "engine/reflection/reflect.h"

#include <vector>

/// A value over time, smooth between its keys. Outside of them it stays at the first and last one.
class Curve {
public:
    struct Key {
        float time = 0, value = 0;
        float inSlope = 0, outSlope = 0; // before and behind the key

        bool operator==(const Key&) const = default;
        REFLECT(Key, time, value, inSlope, outSlope)
    };

    std::vector<Key> keys; // by time

    bool empty() const { return keys.empty(); }
    float at(float time) const; // 0 without keys
    bool operator==(const Curve&) const = default;

    REFLECT(Curve, keys)
};
