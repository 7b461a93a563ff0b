#include "modules/welfare/welfcare_card_data.h"

#include "engine/reflection/hotfix.h"
#include "modules/rows.h"

namespace TQ {

WelfcareCardData::WelfcareCardData(int32_t code, int64_t amount)
    : IconDataBase(NetProto::RCVEnum::WELFARE_CARD, code, amount),
      welfareCardConfig(rowOrEmpty(Config::WelfareCardConfigLO::Get(code)))
{
    HOTFIX_CTOR(code, amount);
}

std::string WelfcareCardData::GetIcon() const
{
    HOTFIX(GetIcon);
    return welfareCardConfig->icon;
}

std::string WelfcareCardData::GetIconBG() const
{
    HOTFIX(GetIconBG);
    return iconBackground(welfareCardConfig->quality);
}

std::string WelfcareCardData::GetTipsBG() const
{
    HOTFIX(GetTipsBG);
    return tipsBackground(welfareCardConfig->quality);
}

std::string WelfcareCardData::GetName() const
{
    HOTFIX(GetName);
    return welfareCardConfig->name;
}

UI::IconType WelfcareCardData::GetIconType() const
{
    HOTFIX(GetIconType);
    return UI::IconType::WelfcareCard;
}

} // namespace TQ
