#pragma once
#include "config/records/growth/item.h"
#include "modules/icon/icon_data.h"
#include "modules/icon/row_or_empty.h"

namespace TQ {

/// Experience.
class ExpData final : public IconDataBase {
public:
    ExpData(int32_t code, int64_t amount)
        : IconDataBase(NetProto::RCVEnum::EXP, code, amount),
          currencyConfigLO(rowOrEmpty(Config::CurrencyConfigLO::Get(ROW)))
    {
    }

    std::string GetIcon() const override { return currencyConfigLO->icon; }
    std::string GetIconBG() const override { return iconBackground(currencyConfigLO->quality); }
    std::string GetTipsBG() const override { return tipsBackground(currencyConfigLO->quality); }
    std::string GetName() const override { return currencyConfigLO->name; }
    std::string GetDesc() const override { return currencyConfigLO->describe; }
    std::string GetInfo1() const override;
    std::string GetInfo2() const override;
    std::string GetInfo3() const override;
    UI::IconType GetIconType() const override { return UI::IconType::Exp; }
    int64_t GetOwnedAmount() const override;

    const Config::CurrencyConfigLO* currencyConfigLO; // never null
    REFLECT_DERIVED(ExpData, IconDataBase, currencyConfigLO)

private:
    static constexpr int32_t ROW = 8;
};

} // namespace TQ
