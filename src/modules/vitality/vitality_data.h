#pragma once
#include "config/records/growth/item.h"
#include "modules/icon/icon_data.h"

namespace TQ {

/// An amount of vitality.
class VitalityData final : public IconDataBase {
public:
    explicit VitalityData(int64_t amount = 0);

    std::string GetIcon() const override { return currencyConfigLO->icon; }
    std::string GetIconBG() const override { return iconBackground(currencyConfigLO->quality); }
    std::string GetTipsBG() const override { return tipsBackground(currencyConfigLO->quality); }
    std::string GetName() const override { return currencyConfigLO->name; }
    std::string GetDesc() const override { return currencyConfigLO->describe; }
    std::string GetInfo1() const override;
    std::string GetInfo2() const override;
    UI::IconType GetIconType() const override { return UI::IconType::Vitality; }
    int64_t GetOwnedAmount() const override;

    const Config::CurrencyConfigLO* currencyConfigLO; // never null
    REFLECT_DERIVED(VitalityData, IconDataBase, currencyConfigLO)
};

} // namespace TQ
