#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/cost.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// What a purchase in an activity cost and brought.
struct ActivityBuyGoodsVo {
    std::vector<CostItemResult> costResults;
    std::vector<RewardResult> rewardResults;
    Any addition;
    REFLECT(ActivityBuyGoodsVo, costResults, rewardResults, addition)
};

/// The prizes that an activity's lottery drew.
struct ActivityLotteryVo {
    Any content;
    std::vector<std::string> lotteryId;
    REFLECT(ActivityLotteryVo, content, lotteryId)
};

/// The rewards drawn from one item of an activity.
struct ActivityRewardVo {
    std::string activityId;
    std::string item;
    std::vector<RewardResult> rewardResults;
    REFLECT(ActivityRewardVo, activityId, item, rewardResults)
};

/// An activity with its times and what the player drew from it.
struct ActivityVo {
    std::string id;
    DateTime startTime;
    DateTime rewardTime;
    DateTime endTime;
    int32_t period = 0;
    Any content;
    OrderedMap<std::string, DateTime> drawDate;
    OrderedMap<std::string, int32_t> drawTimes;
    REFLECT(ActivityVo, id, startTime, rewardTime, endTime, period, content, drawDate, drawTimes)
};

/// The rewards of a draw.
struct DrawRewardResultVo {
    std::vector<RewardResult> rewardResults;
    REFLECT(DrawRewardResultVo, rewardResults)
};

/// The player's shares and the reward for them.
struct FacebookShareVo {
    int64_t resetDate = 0;
    bool dailyDraw = false;
    int32_t shareTimes = 0;
    REFLECT(FacebookShareVo, resetDate, dailyDraw, shareTimes)
};

/// An activity has entered another state.
struct GlobalActivityNewStateVo {
    std::string activityId;
    ActivityState state{};
    REFLECT(GlobalActivityNewStateVo, activityId, state)
};

/// The player's state in the happy lottery.
struct HappyLotteryData {
    int64_t nextResetTime = 0;
    bool free = true;
    int32_t integral = 0;
    REFLECT(HappyLotteryData, nextResetTime, free, integral)
};

} // namespace TQ::NetProto
