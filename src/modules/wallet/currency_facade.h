#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/cost.h"

namespace TQ {

/// The request that exchanges jade for gold.
class CurrencyFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 1;
    enum : int16_t { EXCHANGE_GOLD = 1 };

    void send_exchangeGold(int32_t type, OnReply<NetProto::CostAndRewardVo> onReply);

    REFLECT_DERIVED(CurrencyFacade, ModuleBase)
};

} // namespace TQ
