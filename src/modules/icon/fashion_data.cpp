#include "modules/icon/fashion_data.h"

#include "config/lang.h"
#include "engine/hotfix.h"
#include "modules/player/player_module.h"

namespace TQ {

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
