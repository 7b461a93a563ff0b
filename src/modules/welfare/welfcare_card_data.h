#pragma once
#include "config/records/content/charge.h"
#include "modules/icon/icon_data.h"

namespace TQ {

/// A welfare card.
class WelfcareCardData final : public IconDataBase {
public:
    WelfcareCardData(int32_t code, int64_t amount);

    std::string GetIcon() const override;
    std::string GetIconBG() const override;
    std::string GetTipsBG() const override;
    std::string GetName() const override;
    UI::IconType GetIconType() const override;

    Ptr<const Config::WelfareCardConfigLO> welfareCardConfig; // never null
    REFLECT_DERIVED(WelfcareCardData, IconDataBase, welfareCardConfig)
};

} // namespace TQ
