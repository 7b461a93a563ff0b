/*
 * Supplies what an icon shows for a card, and answers from the tables how many of a card's suits
 * are active and which cards a suit costs. Held counts and active suits are asked of BarrackModule
 * at the time of the call, so its instance must exist by then.
 */
#include "modules/barrack/barrack_data.h"

#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "modules/barrack/barrack_module.h"
#include "modules/rows.h"

namespace TQ {

BarrackData::BarrackData(int32_t code, int64_t amount)
    : RowData(NetProto::RCVEnum::BARRACK_CARD, code, amount),
      lo(rowOrEmpty(Config::BarrackCardConfigLO::Get(code)))
{
    HOTFIX_CTOR(code, amount);
}

UI::IconType BarrackData::GetIconType() const
{
    HOTFIX(GetIconType);
    return UI::IconType::Barrack;
}

std::string BarrackData::GetIconBG() const
{
    HOTFIX(GetIconBG);
    return cardFrameOf(lo->quality);
}

int64_t BarrackData::GetOwnedAmount() const
{
    // The count the player holds now, not the amount that the constructor passed on to RowData.
    HOTFIX(GetOwnedAmount);
    return BarrackModule::instance->GetCardCount(code);
}

} // namespace TQ

namespace Config {

int32_t BarrackCardCommon::GetActiveCount(Ptr<const BarrackCardConfigLO> card)
{
    HOTFIX_STATIC(GetActiveCount, card);
    return int32_t(std::ranges::count_if(
        card->belong, [](int32_t suit) { return TQ::BarrackModule::instance->IsActive(suit); }));
}

std::string BarrackCardCommon::GetSuitCardNames(Ptr<const BarrackCardSuitAttrsConfigLO> suit)
{
    HOTFIX_STATIC(GetSuitCardNames, suit);
    std::string names;
    // A cost whose code has no card row is skipped, and the separator goes in once a name already
    // stands before it.
    for (auto& cost : suit->costCards)
        if (auto card = BarrackCardConfigLO::Get(cost.code))
            names += (names.empty() ? "" : Lang::To("、")) + card->name.text();
    return Lang::To("({0})", names);
}

} // namespace Config

DESCRIBE(TQ::PackCard);
DESCRIBE(TQ::BarrackData);
