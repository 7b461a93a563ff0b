/*
 * Sends the sign-in requests and works out which calendar rewards are drawn, open or still ahead.
 * The server's record holds the login days and the days already drawn. A successful draw adds its
 * day to that record, and both lists and the count are worked out anew from it on each call.
 */
#include "modules/sign/sign_module.h"

#include "app/sdk/unite_sdk.h"
#include "engine/reflection/hotfix.h"
#include "modules/common/common_module.h"

namespace TQ {

using Config::SignDayConfigLO;
using Rewards = std::vector<NetProto::RewardResult>;

void SignFacade::send_sign(int32_t day, OnRewards onReply)
{
    HOTFIX(send_sign, day, onReply);
    Send(SIGN, Params{{"day", day}}, std::move(onReply));
}

void SignFacade::send_drawContinuousReward(int32_t continuousDay, OnRewards onReply)
{
    HOTFIX(send_drawContinuousReward, continuousDay, onReply);
    Send(DRAW_CONTINUOUS_REWARD, Params{{"continuousDay", continuousDay}}, std::move(onReply));
}

void SignFacade::send_getInfo(OnReply<NetProto::SignLoginInfo> onReply)
{
    HOTFIX(send_getInfo, onReply);
    Send(GET_INFO, {}, std::move(onReply));
}

void SignModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    // May leave null, so the code that reads the record checks it first.
    signLoginInfo = recordOf<NetProto::SignLoginInfo>(data);
}

void SignModule::SendSign(int32_t day, Action onDone)
{
    HOTFIX(SendSign, day, onDone);
    send_sign(day, onSuccess([self = Ref(this), day, onDone](const Rewards& rewards) {
                  // The day is noted before OnDrawn, so onDone and the listeners already see it as
                  // drawn.
                  if (auto& info = self->signLoginInfo)
                      info->signRewardDraw.push_back(day);
                  self->OnDrawn(rewards, onDone);
                  // Only these days are tracked; day 3 is reported as complete_3_day.
                  if (day == 2 || day == 3 || day == 5)
                      UniteSDK::current->OnTrackEvent(filled("complete_{0}_day", day));
              }));
}

void SignModule::SendDrawContinuousReward(int32_t continuousDay, Action onDone)
{
    HOTFIX(SendDrawContinuousReward, continuousDay, onDone);
    send_drawContinuousReward(
        continuousDay, onSuccess([self = Ref(this), continuousDay, onDone](const Rewards& rewards) {
            if (auto& info = self->signLoginInfo)
                info->continuousRewardDraw.push_back(continuousDay);
            self->OnDrawn(rewards, onDone);
        }));
}

// The common end of both draws: tips, then the caller's onDone, then the refresh event.
void SignModule::OnDrawn(const Rewards& rewards, const Action& onDone)
{
    HOTFIX(OnDrawn, rewards, onDone);
    CommonModule::ShowRewardTips(rewards);
    run(onDone);
    Event.fireEvent(EventID::OnRefreshSign);
}

// Needs signLoginInfo, which both callers check. Drawn days are tested first, as they also lie
// within the login days. With 5 login days, an undrawn day 5 can be drawn and day 6 can't yet.
SignDayType SignModule::StateOf(int32_t day, const std::vector<int32_t>& drawn) const
{
    HOTFIX(StateOf, day, drawn);
    if (std::ranges::count(drawn, day))
        return SignDayType::HasDraw;
    return signLoginInfo->accumulativeLoginDays < day ? SignDayType::NoDraw : SignDayType::CanDraw;
}

std::vector<SignDayData> SignModule::SignDayDataList() const
{
    HOTFIX(SignDayDataList);
    std::vector<SignDayData> days;
    if (signLoginInfo)
        for (auto& [id, row] : SignDayConfigLO::GetAll())
            if (row->type == signLoginInfo->signType)
                days.push_back({0, row, StateOf(row->day, signLoginInfo->signRewardDraw)});
    return days;
}

// Takes only rows of the current type that have a continuous reward, and checks them against their
// own list of drawn days. The index is the day divided by 7 in whole numbers, so day 14 gives 2.
std::vector<SignDayData> SignModule::ContinuousSignList() const
{
    HOTFIX(ContinuousSignList);
    std::vector<SignDayData> days;
    if (signLoginInfo)
        for (auto& [id, row] : SignDayConfigLO::GetAll())
            if (row->type == signLoginInfo->signType && !row->continuousRewardStr.empty())
                days.push_back(
                    {row->day / 7, row, StateOf(row->day, signLoginInfo->continuousRewardDraw)});
    return days;
}

// Adds up both lists, so a row whose daily and continuous rewards are both open counts twice.
// Without a record both are empty and the sum is 0.
int32_t SignModule::SignRewardsCount() const
{
    HOTFIX(SignRewardsCount);
    auto canBeDrawn = [](const std::vector<SignDayData>& days) {
        return std::ranges::count(days, SignDayType::CanDraw, &SignDayData::SignDayType);
    };
    return int32_t(canBeDrawn(SignDayDataList()) + canBeDrawn(ContinuousSignList()));
}

} // namespace TQ

DESCRIBE(TQ::SignModule);
