#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/first_charge.h"
#include "net/messages/reward.h"

namespace TQ {

/// The request for the rewards of the first payment.
class FirstChargeFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 41;
    enum : int16_t { DRAW_REWARD = 1, PUSH_FIRST_CHARGE_DATE = -1 };

    void send_drawReward(int32_t settingId, OnReply<std::vector<NetProto::RewardResult>> onReply);

    REFLECT_DERIVED(FirstChargeFacade, ModuleBase)
};

} // namespace TQ
