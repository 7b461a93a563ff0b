#pragma once
#include "config/rewards.h"

/// Sums of attributes:
///
///     AttributeMap all = level;
///     all += equipment;
///     float attack = valueOf(all, "ATTACK"); // 0 if there is none

namespace Config {

inline AttributeMap& operator+=(AttributeMap& sum, const AttributeMap& more)
{
    for (auto& [name, value] : more)
        sum[name] += value;
    return sum;
}

inline float valueOf(const AttributeMap& attributes, std::string_view name)
{
    auto found = attributes.find(name);
    return found == attributes.end() ? 0 : found->second;
}

} // namespace Config
