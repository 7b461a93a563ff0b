#pragma once
#include "net/messages/cost.h"
#include "net/messages/currency.h"

namespace Config {
struct CostSO;
}
namespace TQ {

/// What listeners of a currency hear. All jade is one balance, of which `type` is the kind that has
/// changed.
struct CurrencyChange {
    NetProto::CurrencyType type{};
    int64_t oldValue = 0;
    int64_t nowValue = 0;
    REFLECT(CurrencyChange, type, oldValue, nowValue)
};

/// How much the player has of each currency, kept in step with all that replies cost and bring.
class WalletInfo : public Referable {
public:
    using CurrencyType = NetProto::CurrencyType;

    explicit WalletInfo(Shared<NetProto::WalletVo> info = nullptr);

    /// All jade is one balance; its event is that of JADE.
    static CurrencyType BalanceOf(CurrencyType kind);
    /// Of any kind of jade: all of it.
    int64_t HasCurrency(CurrencyType kind) const;
    /// 0, with an error in the log, for a cost that is no currency.
    int64_t HasCurrency(const Config::CostSO& cost) const;
    void ChangeCurrency(CurrencyType kind, int32_t change);
    void AddCurrency(const NetProto::CostItemResult& cost);
    void AddCurrency(const NetProto::RewardResult& reward);

    Shared<NetProto::WalletVo> info; // never null
    REFLECT(WalletInfo, info)
};

} // namespace TQ
