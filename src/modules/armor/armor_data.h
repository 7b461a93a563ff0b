#pragma once
#include "config/records/growth/armor.h"
#include "modules/icon/icon_data.h"

namespace TQ {

/// A companion in armour, as an icon shows it.
class ArmorData final : public IconDataBase {
public:
    ArmorData(int32_t code, int64_t amount);

    std::string GetIcon() const override;
    std::string GetIconBG() const override;
    std::string GetName() const override;
    UI::IconType GetIconType() const override;

    Ptr<const Config::ArmorConfigLO> armorConfig; // never null
    REFLECT_DERIVED(ArmorData, IconDataBase, armorConfig)
};

} // namespace TQ
