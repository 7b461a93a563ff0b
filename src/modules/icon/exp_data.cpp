/*
 * Shows experience through a row of the currency table: the tips give the amount of this grant,
 * while GetOwnedAmount asks PlayerModule for what the player has.
 */
#include "modules/icon/exp_data.h"

#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "modules/player/player_module.h"

namespace TQ {

// Used whatever the code is, so the code never selects the row.
static constexpr int32_t EXP_ROW = 8;

ExpData::ExpData(int32_t code, int64_t amount)
    : CurrencyRowData(NetProto::RCVEnum::EXP, code, amount, Config::CurrencyConfigLO::Get(EXP_ROW))
{
    HOTFIX_CTOR(code, amount);
}

UI::IconType ExpData::GetIconType() const
{
    HOTFIX(GetIconType);
    return UI::IconType::Exp;
}

std::string ExpData::GetInfo3() const
{
    HOTFIX(GetInfo3);
    return Lang::To("数量：{0}", amount);
}

int64_t ExpData::GetOwnedAmount() const
{
    HOTFIX(GetOwnedAmount);
    return PlayerModule::instance->GetExp();
}

} // namespace TQ
