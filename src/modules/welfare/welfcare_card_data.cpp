/*
 * Ties a welfare card's code and amount to its config row, with rowOrEmpty keeping the row usable,
 * and picks the icon type for it.
 */
#include "modules/welfare/welfcare_card_data.h"

#include "engine/reflection/hotfix.h"
#include "modules/rows.h"

namespace TQ {

WelfcareCardData::WelfcareCardData(int32_t code, int64_t amount)
    : RowData(NetProto::RCVEnum::WELFARE_CARD, code, amount),
      welfareCardConfig(rowOrEmpty(Config::WelfareCardConfigLO::Get(code)))
{
    HOTFIX_CTOR(code, amount);
}

UI::IconType WelfcareCardData::GetIconType() const
{
    HOTFIX(GetIconType);
    return UI::IconType::WelfcareCard;
}

} // namespace TQ
