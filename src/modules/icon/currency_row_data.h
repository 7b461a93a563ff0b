#pragma once
#include "config/records/growth/item.h"
#include "modules/icon/row_data.h"

namespace TQ {

/// What the table of currencies describes: those, experience and vitality.
class CurrencyRowData : public RowData {
public:
    CurrencyRowData(NetProto::RCVEnum type, int32_t code, int64_t amount,
                    Ptr<const Config::CurrencyConfigLO> row);

    std::string GetInfo1() const override;
    std::string GetInfo2() const override;

    Ptr<const Config::CurrencyConfigLO> currencyConfigLO; // never null

private:
    Look look() const override { return lookOf(*currencyConfigLO); }

    REFLECT_DERIVED(CurrencyRowData, RowData, currencyConfigLO)
};

} // namespace TQ
