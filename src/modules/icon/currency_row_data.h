#pragma once
#include "config/records/growth/item.h"
#include "modules/icon/icon_data.h"

namespace TQ {

/// What the table of currencies describes: those, experience and vitality.
class CurrencyRowData : public IconDataBase {
public:
    CurrencyRowData(NetProto::RCVEnum type, int32_t code, int64_t amount,
                    Ptr<const Config::CurrencyConfigLO> row);

    std::string GetIcon() const override;
    std::string GetIconBG() const override;
    std::string GetTipsBG() const override;
    std::string GetName() const override;
    std::string GetDesc() const override;
    std::string GetInfo1() const override;
    std::string GetInfo2() const override;

    Ptr<const Config::CurrencyConfigLO> currencyConfigLO; // never null
    REFLECT_DERIVED(CurrencyRowData, IconDataBase, currencyConfigLO)
};

} // namespace TQ
