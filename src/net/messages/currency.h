#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"

namespace TQ::NetProto {

/// A change of one currency.
struct Currency {
    CurrencyType type{};
    int32_t alter = 0;
    int64_t current = 0;
    REFLECT(Currency, type, alter, current)
};

/// The player's currencies.
struct WalletVo {
    OrderedMap<CurrencyType, int32_t> currencyMap;
    REFLECT(WalletVo, currencyMap)
};

} // namespace TQ::NetProto
