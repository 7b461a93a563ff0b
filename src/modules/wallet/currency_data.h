#pragma once
#include "config/records/growth/item.h"
#include "modules/icon/icon_data.h"

namespace TQ {

/// An amount of a currency.
class CurrencyData final : public IconDataBase {
public:
    CurrencyData(int32_t code, int64_t amount);

    std::string GetIcon() const override { return currencyConfigLO->icon; }
    std::string GetIconBG() const override { return iconBackground(currencyConfigLO->quality); }
    std::string GetTipsBG() const override { return tipsBackground(currencyConfigLO->quality); }
    std::string GetName() const override { return currencyConfigLO->name; }
    std::string GetDesc() const override { return currencyConfigLO->describe; }
    std::string GetInfo1() const override;
    std::string GetInfo2() const override;
    std::string GetInfo3() const override;
    UI::IconType GetIconType() const override { return UI::IconType::Currency; }
    int64_t GetOwnedAmount() const override;

    NetProto::CurrencyType currencyType;
    const Config::CurrencyConfigLO* currencyConfigLO; // never null
    REFLECT_DERIVED(CurrencyData, IconDataBase, currencyType, currencyConfigLO)
};

} // namespace TQ
