/*
 * Declares the icon data of experience, which borrows its looks from the currency table and adds
 * its own amounts.
 */
#pragma once
#include "modules/icon/currency_row_data.h"

namespace TQ {

/// Experience.
class ExpData final : public CurrencyRowData {
public:
    ExpData(int32_t code, int64_t amount);

    std::string GetInfo3() const override;
    UI::IconType GetIconType() const override;
    int64_t GetOwnedAmount() const override;

    REFLECT_DERIVED(ExpData, CurrencyRowData)
};

} // namespace TQ
