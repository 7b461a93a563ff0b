/*
 * Declares the row data by which a welfare card is shown, its look being taken from its config
 * row.
 */
#pragma once
#include "config/records/content/charge.h"
#include "modules/icon/row_data.h"

namespace TQ {

/// A welfare card.
class WelfcareCardData final : public RowData {
public:
    WelfcareCardData(int32_t code, int64_t amount);

    UI::IconType GetIconType() const override;

    Ptr<const Config::WelfareCardConfigLO> welfareCardConfig; // never null

private:
    // Dereferences without a check, relying on the constructor to set the row.
    Look look() const override { return lookOf(*welfareCardConfig); }

    REFLECT_DERIVED(WelfcareCardData, RowData, welfareCardConfig)
};

} // namespace TQ
