/*
 * Tracks the rewards that follow a first payment, one more for each day since then, and requests
 * them. The login data or a push sets FirstChargeTime, while getCount says how many have been
 * drawn; whether a reward is due and how long the next one takes both follow from these two.
 * SendDrawReward asks for number getCount + 1, and OnDrawn shows the result before it moves the
 * count on. The cron methods work apart from this and give the time until the daily reset.
 */
#include "modules/charge/first_charge_module.h"

#include "config/config_value.h"
#include "config/needs.h"
#include "config/records/content/charge.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/cron.h"
#include "foundation/time/date_time_extensions.h"
#include "foundation/values/counts.h"
#include "modules/common/common_module.h"
#include "modules/rows.h"
#include "modules/system/server_time.h"
#include "modules/system/system_module.h"

namespace TQ {

void FirstChargeFacade::send_drawReward(int32_t settingId,
                                        OnReply<std::vector<NetProto::RewardResult>> onReply)
{
    HOTFIX(send_drawReward, settingId, onReply);
    Send(DRAW_REWARD, Params{{"settingId", settingId}}, std::move(onReply));
}

void FirstChargeModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    auto share = recordOf<NetProto::FirstChargeLoginInfo>(data);
    if (!share)
        return;
    FirstChargeTime = share->firstChargeTime;
    HasFirstCharged = FirstChargeTime > 0;
    // The server's records are just counted, so this relies on one record for each reward drawn.
    getCount = int32_t(share->rewardRecord.size());
    Event.fireEvent(EventID::UpdateFirstChargeInfo);
}

bool FirstChargeModule::CanGetReward() const
{
    HOTFIX(CanGetReward);
    if (FirstChargeTime == 0)
        return false;
    // ticksUntil is negative for a past moment, so the sign is turned to get the time gone by.
    int64_t since = -ticksUntil(FirstChargeTime);
    // Whole days are counted, and the first reward is due at once. With one drawn, 20 hours after
    // the payment give 0 + 1, and 1 < 1 fails; 30 hours give 1 + 1, and 1 < 2 holds.
    return getCount < since / calendar::ticksPerDay + 1;
}

int64_t FirstChargeModule::NextRewardTime() const
{
    HOTFIX(NextRewardTime);
    // Reward number getCount + 1 falls due getCount days after the payment. With one drawn and 20
    // hours gone, that is -20 + 24, so 4 hours; once it is due, the result is zero or less.
    return plus(ticksUntil(FirstChargeTime), times(calendar::ticksPerDay, getCount));
}

bool FirstChargeModule::HasGetCount() const
{
    HOTFIX(HasGetCount);
    return getCount < 3;
}

void FirstChargeModule::SendDrawReward()
{
    HOTFIX(SendDrawReward);
    if (CanGetReward())
        send_drawReward(plus(getCount, 1), onSuccess([self = Ref(this)](const auto& rewards) {
                            self->OnDrawn(rewards);
                        }));
}

void FirstChargeModule::OnDrawn(const std::vector<NetProto::RewardResult>& rewards)
{
    HOTFIX(OnDrawn, rewards);
    // Needs no starting value: HasFashionReward sets it before it returns, and the other branch
    // does not read it.
    int32_t fashion;
    if (getCount == 0 && HasFashionReward(fashion)) {
        needs::hidePanel("FirstChargePanel", true);
        needs::showPanel("RoleRewardPanel", {fashion}, true);
    } else {
        CommonModule::ShowRewardTips(rewards);
    }
    // Must come after the check above, since HasFashionReward looks at row getCount + 1, which up
    // to here is the reward just drawn.
    ++getCount;
    Event.fireEvent(EventID::UpdateFirstChargeInfo);
}

bool FirstChargeModule::HasFashionReward(int32_t& fashionId) const
{
    HOTFIX(HasFashionReward, fashionId);
    auto row = Config::FirstChargeConfigLO::TryGetValue(plus(getCount, 1));
    fashionId = row ? row->fashionId : 0;
    return fashionId != 0;
}

DateTime FirstChargeModule::GetDrawDateTime(const std::string& cron) const
{
    HOTFIX(GetDrawDateTime, cron);
    DateTime now = SystemModule::instance->currentServerTime();
    // A cron text without a next moment gives the latest date there is, so the wait looks endless
    // instead of already over.
    return nextCronTime(cron, DateTimeExtensions::ToDateTimeOffset(now)).value_or(calendar::latest);
}

std::string FirstChargeModule::SYSTEM_DAILY_RESET_CORN() const
{
    HOTFIX(SYSTEM_DAILY_RESET_CORN);
    return textIn(Config::ConfigValueLO::Get("SYSTEM:DAILY_RESET_CORN"));
}

int64_t FirstChargeModule::GetDrawTimeSpan() const
{
    HOTFIX(GetDrawTimeSpan);
    return ticksUntil(GetDrawDateTime(SYSTEM_DAILY_RESET_CORN()));
}

void FirstChargeModule::onRec_pushFirstChargeDate(int64_t firstDate)
{
    HOTFIX(onRec_pushFirstChargeDate, firstDate);
    FirstChargeTime = firstDate;
    // Set without a look at the date, unlike at login, since the push itself tells of the payment.
    // getCount stays as it is.
    HasFirstCharged = true;
    Event.fireEvent(EventID::UpdateFirstChargeInfo);
    Event.fireEvent(EventID::UpdateActivities);
}

} // namespace TQ

DESCRIBE(TQ::FirstChargeModule);
