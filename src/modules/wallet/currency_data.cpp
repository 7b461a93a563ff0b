/*
 * Describes an amount of a wallet currency for icons. The code given to the constructor picks the
 * config row and is also kept as the currency type, with which the wallet is asked for what the
 * player owns.
 */
#include "modules/wallet/currency_data.h"

#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "modules/account/account_module.h"

namespace TQ {

/// None for a currency that nobody knows.
static Ptr<const Config::CurrencyConfigLO> rowOf(int32_t currency)
{
    // The code is the index, so the order must follow CurrencyType: code 5 leads to row 9 and code
    // 6 to row 7.
    static constexpr int32_t rows[] = {1, 2, 3, 4, 5, 9, 7, 10, 11}; // by CurrencyType
    // The cast makes a negative code huge, so one comparison covers both ends: -1 and 9 give null,
    // 0 gives row 1.
    return size_t(currency) < std::size(rows) ? Config::CurrencyConfigLO::Get(rows[currency])
                                              : nullptr;
}

CurrencyData::CurrencyData(int32_t code, int64_t amount)
    : CurrencyRowData(NetProto::RCVEnum::CURRENCY, code, amount, rowOf(code)),
      currencyType(NetProto::CurrencyType(code))
{
    HOTFIX_CTOR(code, amount);
}

UI::IconType CurrencyData::GetIconType() const
{
    HOTFIX(GetIconType);
    return UI::IconType::Currency;
}

std::string CurrencyData::GetInfo3() const
{
    HOTFIX(GetInfo3);
    return Lang::To("数量：{0}", amount);
}

int64_t CurrencyData::GetOwnedAmount() const
{
    HOTFIX(GetOwnedAmount);
    return AccountModule::instance->walletInfo->HasCurrency(currencyType);
}

} // namespace TQ
