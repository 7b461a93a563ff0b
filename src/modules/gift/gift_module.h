#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/reward.h"

namespace TQ {

/// The request that redeems a gift code.
class GiftFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 40;
    enum : int16_t { DRAW = 1 };

    void send_draw(const std::string& code, OnReply<std::vector<NetProto::RewardResult>> onReply);

    REFLECT_DERIVED(GiftFacade, ModuleBase)
};

/// Shows what the codes bring that players type in.
class GiftModule : public GiftFacade {
public:
    static inline Shared<GiftModule> instance;

    void SendDraw(const std::string& code);

    REFLECT_DERIVED(GiftModule, GiftFacade, instance)
};

} // namespace TQ
