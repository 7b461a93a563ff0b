#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/reward.h"
#include "net/messages/welfare_card.h"

namespace TQ {

/// The requests about the welfare card.
class WelfareCardFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 38;
    enum : int16_t { LOAD = 1, DRAW_REWARD, BATCH_DRAW_REWARD };
    using OnRewards = OnReply<std::vector<NetProto::RewardResult>>;

    void send_load(OnReply<NetProto::WelfareCardInfoVo> onReply);
    /// The normal reward of a level, or its extra one.
    void send_draw(int32_t level, bool normal, OnRewards onReply);
    void send_batchDraw(OnRewards onReply);

    REFLECT_DERIVED(WelfareCardFacade, ModuleBase)
};

} // namespace TQ
