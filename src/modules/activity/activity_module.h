#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/auto_reg_net.h"
#include "net/messages/activity.h"
#include "net/messages/chat.h"

namespace TQ {

using ActivityPtr = Shared<NetProto::ActivityVo>;

/// The requests about timed activities.
class ActivityFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 42;
    enum : int16_t {
        COMMAND_ACTIVITY = 1,
        COMMAND_ACTIVITY_LIST,
        COMMAND_DRAW_ITEM_REWARD,
        COMMAND_BUY_GOODS,
        ITEM_EXCHANGE,
        COMMAND_CLIENT_TRIGGER_EVENT,
        PUSH_ACTIVITY_PROGRESS = -1,
        PUSH_GLOBAL_ACTIVITY_STATE = -2,
        PUSH_GLOBAL_REFRESH = -3,
        PUSH_ACTIVITY_REWARD = -4,
        PUSH_DROP_ACTIVITY_ITEM = -5
    };

    void send_getActivity(const std::string& activityId, OnReply<NetProto::ActivityVo> onReply);
    void send_getActivities(OnReply<std::vector<ActivityPtr>> onReply);
    void send_drawItemReward(const std::string& activityId, const std::string& itemId,
                             OnReply<NetProto::DrawRewardResultVo> onReply);
    void send_buyGoods(const std::string& activityId, const std::string& goodsId, int32_t times,
                       const std::string& otherParams,
                       OnReply<NetProto::ActivityBuyGoodsVo> onReply);
    void send_clientTriggerEvent(const std::string& activityId, const std::string& otherParams,
                                 OnCode onReply);

    REFLECT_DERIVED(ActivityFacade, ModuleBase)
};

/// The activities that the server runs now, and what the player has drawn and bought in them.
class ActivityModule : public ActivityFacade {
public:
    /// Gets the row of the last prize, and all that was won.
    using OnLottery = std::function<void(const std::string& row,
                                         const std::vector<NetProto::RewardResult>& rewards)>;

    static inline Shared<ActivityModule> instance;

    void OnServerSync(const Any& data) override;

    void SendDrawItemReward(const std::string& activityId, const std::string& itemId);
    void SendBuyGoods(const std::string& activityId, const std::string& goodsId, int32_t times);
    /// Shows and fires nothing: the screen does, once its wheel stands.
    void SendBuyLottery(const std::string& activityId, const std::string& goodsId, int32_t times,
                        OnLottery onEnd);

    /// The first one of that kind, such as "HAPPY_LOTTERY"; null without one.
    ActivityPtr GetActivityByType(std::string_view type) const;
    /// One beside the lottery.
    bool HasActivity(bool& hasHappyLottery) const;
    bool IsActivityLotteryFree() const;
    bool HasActivityLotteryRewardGet() const;
    bool HasActivityRewardGet() const;
    int32_t GetLotteryIntegral() const;

    /// The first one with that id.
    void Remove(const std::string& activityId);
    /// The oldest line goes when there are many.
    void AddLog(Shared<NetProto::PostVo> post);

    void onRec_pushActivityProgress(const OrderedMap<std::string, Any>& contents);
    void onRec_globalActivityStateChange(const NetProto::GlobalActivityNewStateVo& change);
    void onRec_globalRefresh();
    /// No command leads here.
    void onRec_pushActivityReward(const NetProto::ActivityRewardVo& reward);

    std::vector<ActivityPtr> CurrentActivities;    // none of them null
    bool isRefreshing = false;                     // they are on their way anew
    std::vector<Shared<NetProto::PostVo>> LogList; // what players won in the lottery

    static constexpr std::tuple outlives{&ActivityModule::LogList};

    static constexpr std::tuple pushes{
        NetCmd{PUSH_ACTIVITY_PROGRESS, &ActivityModule::onRec_pushActivityProgress},
        NetCmd{PUSH_GLOBAL_ACTIVITY_STATE, &ActivityModule::onRec_globalActivityStateChange},
        NetCmd{PUSH_GLOBAL_REFRESH, &ActivityModule::onRec_globalRefresh}};

private:
    ActivityPtr Find(const std::string& activityId) const;
    void Take(const std::vector<ActivityPtr>& activities);

    REFLECT_DERIVED(ActivityModule, ActivityFacade, instance, CurrentActivities, LogList,
                    isRefreshing)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::ActivityModule);
DESCRIBED_ONCE(TQ::NetProto::ActivityVo);
