/*
 * Shows a fashion by its config row, with an empty row standing in for an unknown code.
 */
#include "modules/icon/fashion_data.h"

#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"

namespace TQ {

FashionData::FashionData(int32_t code, int64_t amount)
    : RowData(NetProto::RCVEnum::FASHION, code, amount),
      fashionConfigLO(rowOrEmpty(Config::FashionConfigLO::Get(code)))
{
    HOTFIX_CTOR(code, amount);
}

RowData::Look FashionData::look() const
{
    auto& row = *fashionConfigLO;
    // The sex is read on each call, not kept from construction. Any value but MALE gets the female
    // icon.
    bool isMale = PlayerModule::instance->GetSex() == NetProto::Sex::MALE;
    return {isMale ? row.iconMale : row.iconFemale, row.name, row.describe, row.quality};
}

// Fashions use the icon style of items, although IconType has a Fashion value.
UI::IconType FashionData::GetIconType() const
{
    HOTFIX(GetIconType);
    return UI::IconType::Item;
}

std::string FashionData::GetInfo1() const
{
    HOTFIX(GetInfo1);
    return Lang::To("类型：时装");
}

std::string FashionData::GetInfo2() const
{
    HOTFIX(GetInfo2);
    return Lang::To("要求：1级");
}

} // namespace TQ
