/*
 * Sends the exchange of jade for gold and lists the offers of two config tables in one common
 * form. Each list is built from its table on first use and then kept in the module.
 */
#include "modules/wallet/currency_module.h"

#include "engine/reflection/hotfix.h"
#include "modules/common/common_module.h"

namespace TQ {

using UI::CurrencyEx;
using UI::ExchangeType;

void CurrencyFacade::send_exchangeGold(int32_t type, OnReply<NetProto::CostAndRewardVo> onReply)
{
    HOTFIX(send_exchangeGold, type, onReply);
    Send(EXCHANGE_GOLD, Params{{"type", type}}, std::move(onReply));
}

void CurrencyModule::SendExchangeGold(int32_t type, Action onDone)
{
    HOTFIX(SendExchangeGold, type, onDone);
    // Touches no state of this module, so the callback needs only onDone. The rewards are shown
    // before it runs.
    send_exchangeGold(type, onSuccess([onDone](const NetProto::CostAndRewardVo& got) {
                          CommonModule::ShowRewardTips(got.rewards);
                          run(onDone);
                      }));
}

const std::vector<CurrencyEx>& CurrencyModule::ExchangeGoldList()
{
    HOTFIX(ExchangeGoldList);
    // An empty list means that it is not built yet, so an empty table is read again at each call.
    // Once filled, the list does not follow later changes of the table.
    if (exchangeGoldList.empty())
        for (auto& [id, row] : Config::ExchangeGoldConfigLO::GetAll())
            exchangeGoldList.push_back({ExchangeType::Gold, row, nullptr});
    return exchangeGoldList;
}

const std::vector<CurrencyEx>& CurrencyModule::ExchangeJodeList()
{
    HOTFIX(ExchangeJodeList);
    // An entry fills only the row pointer of its own kind and leaves the other null, so readers
    // must check ExchangeType first.
    if (exchangeJodeList.empty())
        for (auto& [id, row] : Config::ExchangeJodeConfigLO::GetAll())
            exchangeJodeList.push_back({ExchangeType::Jode, nullptr, row});
    return exchangeJodeList;
}

} // namespace TQ

DESCRIBE(TQ::CurrencyModule);
