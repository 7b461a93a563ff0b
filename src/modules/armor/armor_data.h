#pragma once
#include "config/records/growth/armor.h"
#include "modules/icon/icon_data.h"
#include "modules/rows.h"

namespace TQ {

/// A companion in armour, as an icon shows it.
class ArmorData final : public IconDataBase {
public:
    ArmorData(int32_t code, int64_t amount)
        : IconDataBase(NetProto::RCVEnum::ARMOR, code, amount),
          armorConfig(rowOrEmpty(Config::ArmorConfigLO::Get(code)))
    {
    }

    std::string GetIcon() const override { return armorConfig->icon; }
    std::string GetIconBG() const override { return iconBackground(armorConfig->quality); }
    std::string GetName() const override { return armorConfig->name; }
    UI::IconType GetIconType() const override { return UI::IconType::Armor; }

    Ptr<const Config::ArmorConfigLO> armorConfig; // never null
    REFLECT_DERIVED(ArmorData, IconDataBase, armorConfig)
};

} // namespace TQ
