#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"

namespace TQ::NetProto {

/// A player's attributes, module by module.
struct PlayerProperty {
    int32_t fight = 0;
    int32_t skillFight = 0;
    OrderedMap<Property, double> propertyMap;
    OrderedMap<std::string, std::string> moduleProperty;
    REFLECT(PlayerProperty, fight, skillFight, propertyMap, moduleProperty)
};

} // namespace TQ::NetProto
