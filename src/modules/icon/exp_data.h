#pragma once
#include "modules/icon/currency_row_data.h"

namespace TQ {

/// Experience.
class ExpData final : public CurrencyRowData {
public:
    ExpData(int32_t code, int64_t amount)
        : CurrencyRowData(NetProto::RCVEnum::EXP, code, amount, Config::CurrencyConfigLO::Get(ROW))
    {
    }

    std::string GetInfo1() const override;
    std::string GetInfo2() const override;
    std::string GetInfo3() const override;
    UI::IconType GetIconType() const override { return UI::IconType::Exp; }
    int64_t GetOwnedAmount() const override;

    REFLECT_DERIVED(ExpData, CurrencyRowData)

private:
    static constexpr int32_t ROW = 8;
};

} // namespace TQ
