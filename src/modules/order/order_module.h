#pragma once
#include "modules/order/order_facade.h"
#include "net/auto_reg_net.h"
#include "net/messages/cost.h"

namespace TQ {

/// Turns a wish to pay into an order at the platform's store, and knows what was bought so far.
/// What the player gets for it comes as rewards of the server's pushes.
class OrderModule : public OrderFacade {
public:
    static inline Shared<OrderModule> instance;

    void OnServerSync(const Any& data) override;

    /// Of a row of ChargeGoodsConfigLO.
    void CreateOrder(const std::string& goodsId);
    /// Those goods were never bought, so that their first reward is still due.
    bool IsFirshReward(const std::string& goodsId) const;

    void onRec_chargeComplete(const NetProto::ChargePushVo& content);
    void onRec_addCurrency(const std::vector<NetProto::RewardResult>& rewardResults);
    void onRec_reduceCurrency(const std::vector<NetProto::CostItemResult>& costResults);

    Shared<NetProto::ChargeRecordLoginInfo> chargeRecordLoginInfo; // none before the login

    static constexpr std::tuple pushes{
        NetCmd{PUSH_CHARGE_COMPLETE, &OrderModule::onRec_chargeComplete},
        NetCmd{PUSH_ADD_CURRENCY, &OrderModule::onRec_addCurrency},
        NetCmd{PUSH_REDUCE_CURRENCY, &OrderModule::onRec_reduceCurrency}};
    REFLECT_DERIVED(OrderModule, OrderFacade, instance, chargeRecordLoginInfo)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::OrderModule);
