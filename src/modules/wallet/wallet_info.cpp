/*
 * Keeps the player's balances per kind of currency and tells listeners of every change made
 * through it. Both AddCurrency overloads end in ChangeCurrency, which alters one entry of the map
 * and fires one event. The three kinds of jade are stored apart but read as one sum, so their
 * events share the id JADE.
 */
#include "modules/wallet/wallet_info.h"

#include "config/rewards.h"
#include "engine/reflection/hotfix.h"
#include "foundation/events/game_events.h"
#include "modules/rows.h"

namespace TQ {

using enum NetProto::CurrencyType;

using NetProto::CurrencyType;

static bool isJade(CurrencyType kind)
{
    return kind == JADE || kind == BIND_JADE || kind == INTER_JADE;
}

WalletInfo::WalletInfo(Shared<NetProto::WalletVo> info)
    : info(info ? std::move(info) : std::make_shared<NetProto::WalletVo>())
{
    HOTFIX_CTOR(this->info);
}

CurrencyType WalletInfo::BalanceOf(CurrencyType kind)
{
    HOTFIX_STATIC(BalanceOf, kind);
    return isJade(kind) ? JADE : kind;
}

int64_t WalletInfo::HasCurrency(CurrencyType kind) const
{
    HOTFIX(HasCurrency, kind);
    // Widened before adding, so three large int32 balances of jade can't overflow the sum.
    auto amount = [this](CurrencyType one) { return int64_t{valueIn(info->currencyMap, one)}; };
    return isJade(kind) ? amount(JADE) + amount(BIND_JADE) + amount(INTER_JADE) : amount(kind);
}

int64_t WalletInfo::HasCurrency(const Config::CostSO& cost) const
{
    HOTFIX(HasCurrency, cost);
    if (cost.type == NetProto::CostType::CURRENCY)
        return HasCurrency(CurrencyType(cost.code));
    Log::Error("消耗类型{0}不是货币", cost.type);
    return 0;
}

void WalletInfo::ChangeCurrency(CurrencyType kind, int32_t change)
{
    HOTFIX(ChangeCurrency, kind, change);
    // With 100 JADE and 50 BIND_JADE, a change of -20 to BIND_JADE is heard under JADE as 150 to
    // 130.
    int64_t before = HasCurrency(kind);
    int32_t& amount = info->currencyMap[kind];
    amount = saturate<int32_t>(int64_t{amount} + change);
    EventSet::Global().FireEvent(BalanceOf(kind), CurrencyChange{kind, before, HasCurrency(kind)});
}

void WalletInfo::AddCurrency(const NetProto::CostItemResult& cost)
{
    HOTFIX(AddCurrency, cost);
    AnyList changes;
    adapt(typeOf<AnyList>(), &changes, cost.contents);
    // Contents that aren't a Currency are passed over.
    for (auto& item : changes)
        if (auto change = item.as<NetProto::Currency>())
            ChangeCurrency(change->type, change->alter);
}

void WalletInfo::AddCurrency(const NetProto::RewardResult& reward)
{
    HOTFIX(AddCurrency, reward);
    ChangeCurrency(CurrencyType(reward.code), reward.amount);
}

} // namespace TQ
