#pragma once
#include "config/records/growth/fashion.h"
#include "modules/icon/icon_data.h"

namespace TQ {

/// Clothes, or the look of a weapon.
class FashionData final : public IconDataBase {
public:
    FashionData(int32_t code, int64_t amount);

    std::string GetIcon() const override; // as the player's own sex wears it
    std::string GetIconBG() const override;
    std::string GetTipsBG() const override;
    std::string GetName() const override;
    std::string GetDesc() const override;
    std::string GetInfo1() const override;
    std::string GetInfo2() const override;
    UI::IconType GetIconType() const override;

    Ptr<const Config::FashionConfigLO> fashionConfigLO; // never null
    REFLECT_DERIVED(FashionData, IconDataBase, fashionConfigLO)
};

} // namespace TQ
