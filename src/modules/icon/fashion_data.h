#pragma once
#include "config/records/growth/fashion.h"
#include "modules/icon/icon_data.h"
#include "modules/rows.h"

namespace TQ {

/// Clothes, or the look of a weapon.
class FashionData final : public IconDataBase {
public:
    FashionData(int32_t code, int64_t amount)
        : IconDataBase(NetProto::RCVEnum::FASHION, code, amount),
          fashionConfigLO(rowOrEmpty(Config::FashionConfigLO::Get(code)))
    {
    }

    std::string GetIcon() const override; // as the player's own sex wears it
    std::string GetIconBG() const override { return iconBackground(fashionConfigLO->quality); }
    std::string GetTipsBG() const override { return tipsBackground(fashionConfigLO->quality); }
    std::string GetName() const override { return fashionConfigLO->name; }
    std::string GetDesc() const override { return fashionConfigLO->describe; }
    std::string GetInfo1() const override;
    std::string GetInfo2() const override;
    UI::IconType GetIconType() const override { return UI::IconType::Item; }

    Ptr<const Config::FashionConfigLO> fashionConfigLO; // never null
    REFLECT_DERIVED(FashionData, IconDataBase, fashionConfigLO)
};

} // namespace TQ
