/*
 * Gives icons the picture, background and name of an armour, read from the config row that the
 * constructor looks up by code.
 */
#include "modules/armor/armor_data.h"

#include "engine/reflection/hotfix.h"
#include "modules/rows.h"

namespace TQ {

ArmorData::ArmorData(int32_t code, int64_t amount)
    : IconDataBase(NetProto::RCVEnum::ARMOR, code, amount),
      armorConfig(rowOrEmpty(Config::ArmorConfigLO::Get(code)))
{
    HOTFIX_CTOR(code, amount);
}

std::string ArmorData::GetIcon() const
{
    HOTFIX(GetIcon);
    return armorConfig->icon;
}

std::string ArmorData::GetIconBG() const
{
    HOTFIX(GetIconBG);
    return iconBackground(armorConfig->quality);
}

std::string ArmorData::GetName() const
{
    HOTFIX(GetName);
    return armorConfig->name;
}

UI::IconType ArmorData::GetIconType() const
{
    HOTFIX(GetIconType);
    return UI::IconType::Armor;
}

} // namespace TQ
