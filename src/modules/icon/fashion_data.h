#pragma once
#include "config/records/growth/fashion.h"
#include "modules/icon/row_data.h"

namespace TQ {

/// Clothes, or the look of a weapon.
class FashionData final : public RowData {
public:
    FashionData(int32_t code, int64_t amount);

    std::string GetInfo1() const override;
    std::string GetInfo2() const override;
    UI::IconType GetIconType() const override;

    Ptr<const Config::FashionConfigLO> fashionConfigLO; // never null

private:
    Look look() const override; // as the player's own sex wears it

    REFLECT_DERIVED(FashionData, RowData, fashionConfigLO)
};

} // namespace TQ
