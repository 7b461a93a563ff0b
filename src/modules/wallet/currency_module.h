#pragma once
#include "config/records/content/exchange.h"
#include "modules/wallet/currency_facade.h"

namespace TQ {

namespace UI {

enum class ExchangeType : int32_t { Gold, Jode };

/// An offer on the exchange screens, with the row of its kind.
struct CurrencyEx {
    UI::ExchangeType ExchangeType{};
    Ptr<const Config::ExchangeGoldConfigLO> ExchangeGoldConfigLO = nullptr;
    Ptr<const Config::ExchangeJodeConfigLO> ExchangeJodeConfigLO = nullptr;
    REFLECT(CurrencyEx, ExchangeType, ExchangeGoldConfigLO, ExchangeJodeConfigLO)
};

} // namespace UI

/// What can be had for jade, and the jade that real money buys.
class CurrencyModule : public CurrencyFacade {
public:
    static inline Shared<CurrencyModule> instance;

    /// Buys the offer of that row of ExchangeGoldConfigLO.
    void SendExchangeGold(int32_t type, Action onDone);

    const std::vector<UI::CurrencyEx>& ExchangeGoldList();
    const std::vector<UI::CurrencyEx>& ExchangeJodeList();

private:
    std::vector<UI::CurrencyEx> exchangeGoldList, exchangeJodeList;

    REFLECT_DERIVED(CurrencyModule, CurrencyFacade, instance)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::CurrencyModule);
