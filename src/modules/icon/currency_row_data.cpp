/*
 * Gives the tips' lines that the things described by the currency table share. The row is handed
 * in by the derived class rather than looked up by code, and rowOrEmpty lets the methods read it
 * unchecked.
 */
#include "modules/icon/currency_row_data.h"

#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "modules/rows.h"

namespace TQ {

CurrencyRowData::CurrencyRowData(NetProto::RCVEnum type, int32_t code, int64_t amount,
                                 Ptr<const Config::CurrencyConfigLO> row)
    : RowData(type, code, amount), currencyConfigLO(rowOrEmpty(row))
{
}

std::string CurrencyRowData::GetInfo1() const
{
    HOTFIX(GetInfo1);
    return Lang::To("类型：货币");
}

std::string CurrencyRowData::GetInfo2() const
{
    HOTFIX(GetInfo2);
    return Lang::To("要求：{0}级", currencyConfigLO->useLevel);
}

} // namespace TQ
