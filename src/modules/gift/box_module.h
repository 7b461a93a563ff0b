#pragma once
#include "app/module/module_base.h"
#include "config/records/content/box.h"
#include "modules/reply.h"
#include "net/messages/box.h"

namespace TQ {

namespace UI {

/// What TreasureRewardPanel is shown with.
struct TreasureReward {
    Ptr<const Config::BoxLevelConfigLO> config;
    Shared<NetProto::BuyBoxResultVo> vo;
    REFLECT(TreasureReward, config, vo)
};

} // namespace UI

/// The request that opens a treasure box.
class BoxFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 32;
    enum : int16_t { BUY = 1 };

    void send_buy(int32_t boxId, int32_t buyCount, OnReply<NetProto::BuyBoxResultVo> onReply);

    REFLECT_DERIVED(BoxFacade, ModuleBase)
};

/// The treasure boxes of the shop, each of them free from time to time.
class BoxModule : public BoxFacade {
public:
    using Offer = Config::BoxLevelConfigLO;

    static inline Shared<BoxModule> instance;

    void OnServerSync(const Any& data) override;

    /// Opens it, free if it can be.
    void SendBuy(const Offer& offer);
    /// The one for everybody, and the one for players of this level.
    std::vector<Ptr<const Offer>> GetBoxes() const;
    /// In milliseconds since 1970; 0 for never.
    int64_t GetLastFreeTime(int32_t boxId) const;
    bool HasFreeBox() const;

    OrderedMap<int32_t, int64_t> freeTimeDict;
    int32_t BuyCount = 0; // in a row; the shop begins anew with 0

private:
    void OnOpened(const Offer& offer, const NetProto::BuyBoxResultVo& result);

    REFLECT_DERIVED(BoxModule, BoxFacade, instance, freeTimeDict, BuyCount)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::BoxModule);
