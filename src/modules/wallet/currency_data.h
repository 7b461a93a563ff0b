/*
 * Declares the icon data for an amount of a currency chosen by its code.
 */
#pragma once
#include "modules/icon/currency_row_data.h"

namespace TQ {

/// An amount of a currency.
class CurrencyData final : public CurrencyRowData {
public:
    CurrencyData(int32_t code, int64_t amount);

    std::string GetInfo3() const override;
    UI::IconType GetIconType() const override;
    int64_t GetOwnedAmount() const override;

    // Cast from the code without a check, so an unknown code is kept as it came.
    NetProto::CurrencyType currencyType;
    REFLECT_DERIVED(CurrencyData, CurrencyRowData, currencyType)
};

} // namespace TQ
