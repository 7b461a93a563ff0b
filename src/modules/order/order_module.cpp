/*
 * Gets an order from the server, passes it on to the payment SDK, and keeps the record of goods
 * bought that decides whether a first reward is due. The login fills that record and a completed
 * charge replaces it.
 */
#include "modules/order/order_module.h"

#include "app/sdk/unite_sdk.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

void OrderFacade::send_order(const std::string& goodsId, OnReply<NetProto::OrderVo> onReply)
{
    HOTFIX(send_order, goodsId, onReply);
    Send(COMMAND_CREATE_ORDER, Params{{"goodsId", goodsId}}, std::move(onReply));
}

void OrderFacade::send_getChargeRecord(std::function<void(const ChargeRecord&)> onReply)
{
    HOTFIX(send_getChargeRecord, onReply);
    Send(COMMAND_CHARGE_RECORD, {}, std::move(onReply));
}

void OrderModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    // May stay null, which both readers below check for.
    chargeRecordLoginInfo = recordOf<NetProto::ChargeRecordLoginInfo>(data);
}

void OrderModule::CreateOrder(const std::string& goodsId)
{
    HOTFIX(CreateOrder, goodsId);
    // Payment can only start in the reply, since the serial and the goods come from the server's
    // order.
    send_order(goodsId, onSuccess([](const NetProto::OrderVo& order) {
                   UniteSDK::current->Pay(filled("{0}", order.serial), order.goods);
               }));
}

bool OrderModule::IsFirshReward(const std::string& goodsId) const
{
    HOTFIX(IsFirshReward, goodsId);
    // Only the key counts: goods listed with the number 0 would still be taken as bought.
    return !chargeRecordLoginInfo || !chargeRecordLoginInfo->chargeRecord.contains(goodsId);
}

void OrderModule::onRec_chargeComplete(const NetProto::ChargePushVo& content)
{
    HOTFIX(onRec_chargeComplete, content);
    if (!chargeRecordLoginInfo)
        return;
    // The push brings the whole record, so it replaces the map instead of adding to it. This has
    // to precede the event, or listeners asking IsFirshReward would get the old answer.
    chargeRecordLoginInfo->chargeRecord = content.record;
    Event.fireEvent(EventID::OnRefreshStore);
}

void OrderModule::onRec_addCurrency(const std::vector<NetProto::RewardResult>& rewardResults)
{
    HOTFIX(onRec_addCurrency, rewardResults);
}

void OrderModule::onRec_reduceCurrency(const std::vector<NetProto::CostItemResult>& costResults)
{
    HOTFIX(onRec_reduceCurrency, costResults);
}

} // namespace TQ

DESCRIBE(TQ::OrderModule);
