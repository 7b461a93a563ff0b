#pragma once
#include "config/records/growth/card.h"
#include "modules/icon/row_data.h"

namespace TQ {

/// A card and how many of it the player has.
struct PackCard {
    Ptr<const Config::BarrackCardConfigLO> lo;
    int32_t amount = 0;
    bool canReslove = false; // its tips offer to take it apart
    REFLECT(PackCard, lo, amount, canReslove)
};

/// A card, as an icon shows it.
class BarrackData final : public RowData {
public:
    BarrackData(int32_t code, int64_t amount);

    std::string GetIconBG() const override;
    UI::IconType GetIconType() const override;
    int64_t GetOwnedAmount() const override;

    Ptr<const Config::BarrackCardConfigLO> lo; // never null

private:
    Look look() const override { return lookOf(*lo); }

    REFLECT_DERIVED(BarrackData, RowData, lo)
};

/// The sprite behind a card's picture.
inline std::string cardFrameOf(int32_t quality)
{
    return filled("img_ka_kuang_{0}", quality);
}

} // namespace TQ

namespace Config {

/// What the tables say of cards and their suits.
class BarrackCardCommon {
public:
    /// How many of its suits are active.
    static int32_t GetActiveCount(Ptr<const BarrackCardConfigLO> card);
    /// "(甲、乙)"
    static std::string GetSuitCardNames(Ptr<const BarrackCardSuitAttrsConfigLO> suit);

    REFLECT(BarrackCardCommon)
};

} // namespace Config

DESCRIBED_ONCE(TQ::PackCard);
DESCRIBED_ONCE(TQ::BarrackData);
