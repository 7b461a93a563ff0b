#pragma once
#include "config/records/growth/item.h"
#include "modules/icon/icon_data.h"
#include "modules/rows.h"

namespace TQ {

/// What the table of currencies describes: those, experience and vitality.
class CurrencyRowData : public IconDataBase {
public:
    CurrencyRowData(NetProto::RCVEnum type, int32_t code, int64_t amount,
                    Ptr<const Config::CurrencyConfigLO> row)
        : IconDataBase(type, code, amount), currencyConfigLO(rowOrEmpty(row))
    {
    }

    std::string GetIcon() const override { return currencyConfigLO->icon; }
    std::string GetIconBG() const override { return iconBackground(currencyConfigLO->quality); }
    std::string GetTipsBG() const override { return tipsBackground(currencyConfigLO->quality); }
    std::string GetName() const override { return currencyConfigLO->name; }
    std::string GetDesc() const override { return currencyConfigLO->describe; }

    Ptr<const Config::CurrencyConfigLO> currencyConfigLO; // never null
    REFLECT_DERIVED(CurrencyRowData, IconDataBase, currencyConfigLO)
};

} // namespace TQ
