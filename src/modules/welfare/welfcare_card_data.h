#pragma once
#include "config/records/content/charge.h"
#include "modules/icon/icon_data.h"
#include "modules/rows.h"

namespace TQ {

/// A welfare card.
class WelfcareCardData final : public IconDataBase {
public:
    WelfcareCardData(int32_t code, int64_t amount)
        : IconDataBase(NetProto::RCVEnum::WELFARE_CARD, code, amount),
          welfareCardConfig(rowOrEmpty(Config::WelfareCardConfigLO::Get(code)))
    {
    }

    std::string GetIcon() const override { return welfareCardConfig->icon; }
    std::string GetIconBG() const override { return iconBackground(welfareCardConfig->quality); }
    std::string GetTipsBG() const override { return tipsBackground(welfareCardConfig->quality); }
    std::string GetName() const override { return welfareCardConfig->name; }
    UI::IconType GetIconType() const override { return UI::IconType::WelfcareCard; }

    Ptr<const Config::WelfareCardConfigLO> welfareCardConfig; // never null
    REFLECT_DERIVED(WelfcareCardData, IconDataBase, welfareCardConfig)
};

} // namespace TQ
