/*
 * Numbers the payment messages of one module and declares the two requests, whose replies go to
 * the callback passed in.
 */
#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/order.h"

namespace TQ {

/// The requests about payments.
class OrderFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 47;
    // Requests count up from 1, so COMMAND_CHARGE_RECORD is 2; the negative pushes cannot collide
    // with them.
    enum : int16_t {
        COMMAND_CREATE_ORDER = 1,
        COMMAND_CHARGE_RECORD,
        PUSH_CHARGE_COMPLETE = -1,
        PUSH_ADD_CURRENCY = -2,
        PUSH_REDUCE_CURRENCY = -3
    };
    using ChargeRecord = OrderedMap<std::string, int32_t>;

    void send_order(const std::string& goodsId, OnReply<NetProto::OrderVo> onReply);
    void send_getChargeRecord(std::function<void(const ChargeRecord&)> onReply);

    REFLECT_DERIVED(OrderFacade, ModuleBase)
};

} // namespace TQ
