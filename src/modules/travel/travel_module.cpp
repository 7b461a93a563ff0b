/*
 * Runs two sources of rewards: one that becomes ready as time passes, and one that the vitality
 * pool pays for. The clock counts from LastTravelTime, which the sync, the server's push and a
 * successful timed draw set. The pool is not kept here but asked of VitalityModule. Both draws end
 * in OnDrawn, and the badge count joins both sources into one hint.
 */
#include "modules/travel/travel_module.h"

#include "app/markers/badge_manager.h"
#include "config/config_value.h"
#include "engine/reflection/hotfix.h"
#include "modules/common/common_module.h"
#include "modules/rows.h"
#include "modules/system/server_time.h"
#include "modules/vitality/vitality_module.h"

namespace TQ {

using NetProto::VitalityTravelResultVo;
using Rewards = std::vector<NetProto::RewardResult>;

void TravelFacade::send_drawTravelRewards(OnReply<Rewards> onReply)
{
    HOTFIX(send_drawTravelRewards, onReply);
    Send(DRAW_TRAVEL, {}, std::move(onReply));
}

void TravelFacade::send_drawVitalityTravelRewards(OnReply<VitalityTravelResultVo> onReply)
{
    HOTFIX(send_drawVitalityTravelRewards, onReply);
    Send(DRAW_VITALITY_TRAVEL, {}, std::move(onReply));
}

void TravelModule::OnAwake()
{
    HOTFIX(OnAwake);
    // VitalityModule fires this event when vitality changes and also from a repeating timer, so
    // badges that depend on time alone get updated as well.
    Event.Subscribe(EventID::OnRefreshVitality, BadgeManager::UpdateAllBadges);
}

void TravelModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    adapt(typeOf<int64_t>(), &LastTravelTime, data);
}

void TravelModule::onRec_travelOpen(int64_t time)
{
    HOTFIX(onRec_travelOpen, time);
    LastTravelTime = time;
}

void TravelModule::SendDrawTravelRewards(Action act)
{
    HOTFIX(SendDrawTravelRewards, act);
    send_drawTravelRewards(onSuccess([self = Ref(this), act](const Rewards& rewards) {
        // The reply holds just the rewards, so the new start is taken from the current server
        // time. It must be set before OnDrawn, whose action and event may read TravelTime.
        DateTime now = SystemModule::instance->currentServerTime();
        self->LastTravelTime = XTools::Utility::ToTimeStamp(now);
        self->OnDrawn(rewards, act);
    }));
}

void TravelModule::SendDrawVitalityTravelRewards(Action act)
{
    HOTFIX(SendDrawVitalityTravelRewards, act);
    send_drawVitalityTravelRewards(
        onSuccess([self = Ref(this), act](const VitalityTravelResultVo& got) {
            // Comes before OnDrawn, so that the action and the refreshed screens see the pool
            // after the payment.
            VitalityModule::instance->SetRecord(got.vitalityVo);
            self->OnDrawn(got.rewardResults, act);
        }));
}

void TravelModule::OnDrawn(const Rewards& rewards, const Action& act)
{
    HOTFIX(OnDrawn, rewards, act);
    CommonModule::ShowRewardTips(rewards);
    run(act);
    Event.fireEvent(EventID::OnRefreshTravel);
}

int32_t TravelModule::DrawIntervalInMonutes() const
{
    HOTFIX(DrawIntervalInMonutes);
    return numberIn(Config::ConfigValueLO::Get("DRAW_INTERVAL_IN_MINUTES"));
}

int32_t TravelModule::VitalityTravelCostCount() const
{
    HOTFIX(VitalityTravelCostCount);
    return numberIn(Config::ConfigValueLO::Get("VITALITY_TRAVEL_COST_COUNT"));
}

int64_t TravelModule::TravelTime() const
{
    HOTFIX(TravelTime);
    // Zero means that no start is known. For a past moment ticksUntil is negative, so the minus
    // sign turns it into elapsed time.
    return LastTravelTime == 0 ? 0 : -ticksUntil(LastTravelTime);
}

int64_t TravelModule::TravelIntervalTime() const
{
    HOTFIX(TravelIntervalTime);
    // With an interval of 10 minutes, 4 elapsed minutes leave 6 and 12 give -2, both in ticks.
    // Before the opening the whole interval is left.
    return DrawIntervalInMonutes() * ticksPerMinute - TravelTime();
}

int32_t TravelModule::VitalityPool() const
{
    HOTFIX(VitalityPool);
    return VitalityModule::instance->EstimatedPool();
}

bool TravelModule::IsDrawTravel() const
{
    HOTFIX(IsDrawTravel);
    // The exact end of the interval already counts. Before the opening the elapsed time is 0, so a
    // positive interval keeps this false.
    return TravelTime() >= DrawIntervalInMonutes() * ticksPerMinute;
}

bool TravelModule::IsVitalityTravel() const
{
    HOTFIX(IsVitalityTravel);
    return VitalityPool() >= VitalityTravelCostCount();
}

int32_t TravelModule::TravelBadgeCount() const
{
    HOTFIX(TravelBadgeCount);
    if (IsDrawTravel() || IsVitalityTravel())
        return 1;
    // A full pool raises the badge even where a draw costs more than the pool can hold: with a
    // cost of 50, a limit of 30 and a pool of 30 the result is 1. A limit that is no number gives
    // 0.
    auto limit = parseNumber<int32_t>(VitalityModule::instance->VITALITY_POOL_LIMIT());
    return limit && VitalityPool() >= *limit;
}

} // namespace TQ

DESCRIBE(TQ::TravelModule);
