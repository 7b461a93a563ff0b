/*
 * Subscribes an action to the events that tell of a change in what the player owns: one event for
 * a given thing, or a whole set for the things that are paid with.
 */
#include "modules/means.h"

#include "modules/wallet/wallet_info.h"

namespace TQ {

using NetProto::CurrencyType;
using NetProto::RCVEnum;

static EventID eventOf(RCVEnum kind)
{
    switch (kind) {
    case RCVEnum::VITALITY:
        return EventID::OnRefreshVitality;
    case RCVEnum::BARRACK_CARD:
        return EventID::UpdateBarrackSuits;
    // Items and the kinds not named above share the bag's event.
    default:
        return EventID::UpdatePackItem;
    }
}

void onMeansChange(EventAgent& event, const IIconData& thing, const std::function<void()>& action)
{
    if (thing.type == RCVEnum::CURRENCY)
        event.Subscribe(WalletInfo::BalanceOf(CurrencyType(thing.code)), action);
    else
        event.Subscribe(eventOf(thing.type), action);
}

void onMeansChange(EventAgent& event, const std::function<void()>& action)
{
    // Steps through the numeric values, so the enumerators must run without gaps from GOLD to
    // CRUSADE_MEDAL, both included.
    for (auto kind = CurrencyType::GOLD; kind <= CurrencyType::CRUSADE_MEDAL;
         kind = CurrencyType(int32_t(kind) + 1))
        event.Subscribe(kind, action);
    for (auto kind : {RCVEnum::ITEM, RCVEnum::VITALITY, RCVEnum::BARRACK_CARD})
        event.Subscribe(eventOf(kind), action);
}

} // namespace TQ
