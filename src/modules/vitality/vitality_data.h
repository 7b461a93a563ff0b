/*
 * Declares the icon data for vitality, which knows its own currency row and so needs only an
 * amount.
 */
#pragma once
#include "modules/icon/currency_row_data.h"

namespace TQ {

/// An amount of vitality.
class VitalityData final : public CurrencyRowData {
public:
    // Explicit, so a bare number never turns into vitality unnoticed.
    explicit VitalityData(int64_t amount = 0);

    std::string GetInfo1() const override;
    UI::IconType GetIconType() const override;
    int64_t GetOwnedAmount() const override;

    REFLECT_DERIVED(VitalityData, CurrencyRowData)
};

} // namespace TQ
