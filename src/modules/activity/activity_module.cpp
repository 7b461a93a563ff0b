/*
 * Keeps the list of running activities in step with the server and answers what the player can
 * still collect from it. A server sync or a global refresh rebuilds the list, pushes add, remove
 * or update single entries, and replies to draws and purchases write the new counts into the entry
 * concerned. Most changes end in an UpdateActivities event, on which listeners can read the list
 * anew. The questions about rewards are worked out from the list and the tables at each call, so
 * there is no cached answer to invalidate.
 */
#include "modules/activity/activity_module.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/values/counts.h"
#include "modules/activity/activity_common.h"
#include "modules/common/common_module.h"
#include "modules/rows.h"

namespace TQ {

using Config::ActivityCommon;
using NetProto::ActivityBuyGoodsVo;
using NetProto::ActivityLotteryVo;
using NetProto::ActivityState;
using NetProto::ActivityVo;
using NetProto::DrawRewardResultVo;
using NetProto::GlobalActivityNewStateVo;
using NetProto::PostVo;

static constexpr std::string_view LOTTERY = "HAPPY_LOTTERY";
// AddLog drops the oldest post once the list holds this many, so it stays at 200.
static constexpr size_t LOG_LINES = 200;

void ActivityFacade::send_getActivity(const std::string& activityId, OnReply<ActivityVo> onReply)
{
    HOTFIX(send_getActivity, activityId, onReply);
    Send(COMMAND_ACTIVITY, Params{{"activityId", activityId}}, std::move(onReply));
}

void ActivityFacade::send_getActivities(OnReply<std::vector<ActivityPtr>> onReply)
{
    HOTFIX(send_getActivities, onReply);
    Send(COMMAND_ACTIVITY_LIST, {}, std::move(onReply));
}

void ActivityFacade::send_drawItemReward(const std::string& activityId, const std::string& itemId,
                                         OnReply<DrawRewardResultVo> onReply)
{
    HOTFIX(send_drawItemReward, activityId, itemId, onReply);
    Send(COMMAND_DRAW_ITEM_REWARD, Params{{"activityId", activityId}, {"itemId", itemId}},
         std::move(onReply));
}

void ActivityFacade::send_buyGoods(const std::string& activityId, const std::string& goodsId,
                                   int32_t times, const std::string& otherParams,
                                   OnReply<ActivityBuyGoodsVo> onReply)
{
    HOTFIX(send_buyGoods, activityId, goodsId, times, otherParams, onReply);
    Send(COMMAND_BUY_GOODS,
         Params{{"activityId", activityId},
                {"goodsId", goodsId},
                {"times", times},
                {"otherParams", otherParams}},
         std::move(onReply));
}

void ActivityFacade::send_clientTriggerEvent(const std::string& activityId,
                                             const std::string& otherParams, OnCode onReply)
{
    HOTFIX(send_clientTriggerEvent, activityId, otherParams, onReply);
    Send(COMMAND_CLIENT_TRIGGER_EVENT,
         Params{{"activityId", activityId}, {"otherParams", otherParams}}, std::move(onReply));
}

void ActivityModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    // The sync data is the full list; without clearing, activities that have ended would stay.
    CurrentActivities.clear();
    Take(recordsOf<ActivityVo>(data));
}

/// One that is listed already is replaced in its place.
void ActivityModule::Take(const std::vector<ActivityPtr>& activities)
{
    HOTFIX(Take, activities);
    for (auto& activity : activities) {
        if (!activity)
            continue;
        // Copies into the listed object instead of swapping the pointer, so whoever holds that
        // pointer sees the new data. An activity not yet listed is stored as the very object
        // passed in.
        if (auto listed = Find(activity->id))
            *listed = *activity;
        else
            CurrentActivities.push_back(activity);
    }
}

ActivityPtr ActivityModule::Find(const std::string& activityId) const
{
    HOTFIX(Find, activityId);
    return firstWith(CurrentActivities, &ActivityVo::id, activityId);
}

void ActivityModule::Remove(const std::string& activityId)
{
    HOTFIX(Remove, activityId);
    // For an unknown id Find gives null, and nothing is erased, since Take lets no null into the
    // list.
    std::erase(CurrentActivities, Find(activityId));
}

void ActivityModule::AddLog(Shared<PostVo> post)
{
    HOTFIX(AddLog, post);
    if (LogList.size() >= LOG_LINES)
        LogList.erase(LogList.begin());
    LogList.push_back(std::move(post));
}

void ActivityModule::SendDrawItemReward(const std::string& activityId, const std::string& itemId)
{
    HOTFIX(SendDrawItemReward, activityId, itemId);
    // Captures the id and looks the activity up again on reply, because it may have been removed
    // or replaced in the meantime. The reward tips are shown even then.
    auto onDrawn = [self = Ref(this), activityId, itemId](const DrawRewardResultVo& got) {
        // Books the draw locally, so GetActivityDrawTime counts it without asking the server for
        // the activity again.
        if (auto activity = self->Find(activityId))
            increase(activity->drawTimes[itemId]);
        CommonModule::ShowRewardTips(got.rewardResults);
        self->Event.fireEvent(EventID::UpdateActivities);
    };
    send_drawItemReward(activityId, itemId, onSuccess(onDrawn));
}

void ActivityModule::SendBuyGoods(const std::string& activityId, const std::string& goodsId,
                                  int32_t times)
{
    HOTFIX(SendBuyGoods, activityId, goodsId, times);
    auto onBought = [self = Ref(this), activityId](const ActivityBuyGoodsVo& got) {
        if (auto activity = self->Find(activityId))
            activity->content = got.addition;
        CommonModule::ShowRewardTips(got.rewardResults);
        self->Event.fireEvent(EventID::UpdateActivities);
    };
    send_buyGoods(activityId, goodsId, times, "", onSuccess(onBought));
}

void ActivityModule::SendBuyLottery(const std::string& activityId, const std::string& goodsId,
                                    int32_t times, OnLottery onEnd)
{
    HOTFIX(SendBuyLottery, activityId, goodsId, times, onEnd);
    auto onDrawn = [self = Ref(this), activityId, onEnd](const ActivityBuyGoodsVo& got) {
        auto activity = self->Find(activityId);
        // Null if the addition is of another type, in which case the stored content stays as it
        // was.
        auto drawn = got.addition.as<ActivityLotteryVo>();
        if (activity && drawn)
            activity->content = drawn->content;
        // The content is already updated when onEnd runs, so the callback can read the new lottery
        // data. It gets only the last of the drawn ids, but the rewards of all draws. Without an
        // id, an activity or a callback, the rewards appear as plain tips.
        if (activity && drawn && !drawn->lotteryId.empty() && onEnd)
            onEnd(drawn->lotteryId.back(), got.rewardResults);
        else // it ended meanwhile
            CommonModule::ShowRewardTips(got.rewardResults);
    };
    send_buyGoods(activityId, goodsId, times, "", onSuccess(onDrawn));
}

ActivityPtr ActivityModule::GetActivityByType(std::string_view type) const
{
    HOTFIX(GetActivityByType, type);
    // The first match in list order wins. Activities that the tables don't know are passed over.
    for (auto& activity : CurrentActivities)
        if (auto row = Config::ActivityTypeConfigLO::TryGetValue(activity->id))
            if (row->type == type)
                return activity;
    return nullptr;
}

bool ActivityModule::HasActivity(bool& hasHappyLottery) const
{
    HOTFIX(HasActivity, hasHappyLottery);
    hasHappyLottery = GetActivityByType(LOTTERY) != nullptr;
    // Asks for an activity besides the lottery. With the lottery alone, 1 > 1 is false; with one
    // more, 2 > 1 is true.
    return CurrentActivities.size() > (hasHappyLottery ? 1 : 0);
}

bool ActivityModule::IsActivityLotteryFree() const
{
    HOTFIX(IsActivityLotteryFree);
    auto lottery = GetActivityByType(LOTTERY);
    return lottery && ActivityCommon::GetLotteryData(*lottery).free;
}

bool ActivityModule::HasActivityLotteryRewardGet() const
{
    HOTFIX(HasActivityLotteryRewardGet);
    auto lottery = GetActivityByType(LOTTERY);
    if (!lottery)
        return false;
    int32_t keys = ActivityCommon::GetLotteryData(*lottery).integral;
    // With 30 keys and boxes at 10, 20 and 50, two are reached. If drawTimes has one entry, 1 < 2
    // means a box is still waiting. This relies on drawTimes holding one entry for each box taken,
    // and no others.
    auto reached = std::ranges::count_if(ActivityCommon::GetLotteryIntegrals(*lottery),
                                         [keys](auto box) { return box->integral <= keys; });
    return std::ssize(lottery->drawTimes) < reached;
}

static bool isAvailable(const ActivityVo& activity, const Any& row)
{
    // Generic, because the row types have nothing in common here but an id.
    auto drawn = [&](auto one) { return ActivityCommon::GetActivityDrawTime(activity, one->id); };
    // Tries the row types one after the other. With a limit of 3, two purchases leave the offer
    // available and three don't. Rows of the lottery and of FACEBOOK match none of the types and
    // end as false.
    if (auto offer = row.as<const Config::LimitBuyConfigLO>())
        return drawn(offer) < offer->limit;
    if (auto exchange = row.as<const Config::FestivalActivityConfigLO>())
        return drawn(exchange) < exchange->limit;
    auto tier = row.as<const Config::AccumulationCostConfigLO>();
    return tier && ActivityCommon::CanDraw(activity, *tier);
}

bool ActivityModule::HasActivityRewardGet() const
{
    HOTFIX(HasActivityRewardGet);
    // Stops at the first row that can be had. The lottery doesn't count here;
    // IsActivityLotteryFree and HasActivityLotteryRewardGet answer for it.
    for (auto& activity : CurrentActivities)
        for (auto& row : ActivityCommon::GetActivityRewards(*activity))
            if (isAvailable(*activity, row))
                return true;
    return false;
}

int32_t ActivityModule::GetLotteryIntegral() const
{
    HOTFIX(GetLotteryIntegral);
    // A setting from the tables, not to be confused with the player's own integral in the lottery
    // data.
    return numberIn(Config::ActivityConfigValueLO::TryGetValue("LIMIT_BUY_INTEGRAL"));
}

void ActivityModule::onRec_pushActivityProgress(const OrderedMap<std::string, Any>& contents)
{
    HOTFIX(onRec_pushActivityProgress, contents);
    // Contents for activities that aren't listed are dropped; the event is fired all the same.
    for (auto& [id, content] : contents)
        if (auto activity = Find(id))
            activity->content = content;
    Event.fireEvent(EventID::UpdateActivities);
}

void ActivityModule::onRec_globalActivityStateChange(const GlobalActivityNewStateVo& change)
{
    HOTFIX(onRec_globalActivityStateChange, change);
    if (change.state == ActivityState::STOP)
        Remove(change.activityId);
    if (change.state == ActivityState::START) {
        // Lives until the end of this block and so spans the send; as an unnamed temporary it
        // would be gone before the request is made.
        auto passing = letPass(MODULE, COMMAND_ACTIVITY); // the hero may be in the midst of a fight
        send_getActivity(change.activityId, onSuccess([self = Ref(this)](const ActivityVo& begun) {
                             // The reply is only a const reference, while the list holds shared
                             // pointers, hence the copy.
                             self->Take({std::make_shared<ActivityVo>(begun)});
                             self->Event.fireEvent(EventID::UpdateActivities);
                         }));
    }
    // Fired at once for every state. After a START the new activity isn't listed yet, so a second
    // event follows when its data arrives.
    Event.fireEvent(EventID::UpdateActivities);
}

void ActivityModule::onRec_globalRefresh()
{
    HOTFIX(onRec_globalRefresh);
    CurrentActivities.clear();
    isRefreshing = true;
    // Takes the raw reply instead of going through onSuccess, so that isRefreshing is reset after
    // a refusal too.
    send_getActivities([self = Ref(this)](auto& reply) {
        self->isRefreshing = false;
        // Cleared a second time because a START answered in between may have listed something.
        // After a failure the list therefore stays empty.
        self->CurrentActivities.clear();
        if (reply.code == 0)
            self->Take(reply.content);
        self->Event.fireEvent(EventID::UpdateActivities);
    });
    // Lets listeners see the emptied list and isRefreshing right away, before the reply.
    Event.fireEvent(EventID::UpdateActivities);
}

void ActivityModule::onRec_pushActivityReward(const NetProto::ActivityRewardVo& reward)
{
    HOTFIX(onRec_pushActivityReward, reward);
}

} // namespace TQ

DESCRIBE(TQ::ActivityModule);
DESCRIBE(TQ::NetProto::ActivityVo);
