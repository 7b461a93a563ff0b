#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"

namespace TQ::NetProto {

/// The player's wardrobe as it stands at login.
struct FashionLoginInfo {
    OrderedMap<int32_t, int32_t> wardrobe;
    OrderedMap<FashionType, int32_t> wear;
    REFLECT(FashionLoginInfo, wardrobe, wear)
};

} // namespace TQ::NetProto
