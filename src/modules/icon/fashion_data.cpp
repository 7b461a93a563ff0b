#include "modules/icon/fashion_data.h"

#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"

namespace TQ {

FashionData::FashionData(int32_t code, int64_t amount)
    : IconDataBase(NetProto::RCVEnum::FASHION, code, amount),
      fashionConfigLO(rowOrEmpty(Config::FashionConfigLO::Get(code)))
{
    HOTFIX_CTOR(code, amount);
}

std::string FashionData::GetIconBG() const
{
    HOTFIX(GetIconBG);
    return iconBackground(fashionConfigLO->quality);
}

std::string FashionData::GetTipsBG() const
{
    HOTFIX(GetTipsBG);
    return tipsBackground(fashionConfigLO->quality);
}

std::string FashionData::GetName() const
{
    HOTFIX(GetName);
    return fashionConfigLO->name;
}

std::string FashionData::GetDesc() const
{
    HOTFIX(GetDesc);
    return fashionConfigLO->describe;
}

UI::IconType FashionData::GetIconType() const
{
    HOTFIX(GetIconType);
    return UI::IconType::Item;
}

std::string FashionData::GetIcon() const
{
    HOTFIX(GetIcon);
    bool isMale = PlayerModule::instance->GetSex() == NetProto::Sex::MALE;
    return isMale ? fashionConfigLO->iconMale : fashionConfigLO->iconFemale;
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
