/*
 * Describes an amount of vitality for icons, with a fixed row of the currency table behind it.
 */
#include "modules/vitality/vitality_data.h"

#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "modules/vitality/vitality_module.h"

namespace TQ {

static constexpr int32_t ROW = 6;

// ROW serves as both the code and the key of the config row, so the two cannot drift apart.
VitalityData::VitalityData(int64_t amount)
    : CurrencyRowData(NetProto::RCVEnum::VITALITY, ROW, amount, Config::CurrencyConfigLO::Get(ROW))
{
    HOTFIX_CTOR(amount);
}

UI::IconType VitalityData::GetIconType() const
{
    HOTFIX(GetIconType);
    return UI::IconType::Vitality;
}

std::string VitalityData::GetInfo1() const
{
    HOTFIX(GetInfo1);
    return Lang::To("类型：行动值");
}

int64_t VitalityData::GetOwnedAmount() const
{
    HOTFIX(GetOwnedAmount);
    // Includes the points that time has brought, so it can rise between two calls without any
    // message.
    return VitalityModule::instance->Owned();
}

} // namespace TQ
