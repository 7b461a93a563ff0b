/*
 * Sends the adventure's requests and answers questions about attempts, costs and levels. The
 * facade methods hand a command and its parameters to Send; the module methods call them with
 * callbacks that, after a success, update the stored records where needed and then fire an event
 * or run the caller's action. OnServerSync fills LoginInfo, and the getters work out their answers
 * from it and the config tables on each call, so no derived value has to be kept in step.
 */
#include "modules/adventure/adventure_module.h"

#include "config/lang.h"
#include "config/records/combat/adventure.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "modules/common/common_module.h"
#include "modules/fight/fight_module.h"
#include "modules/rows.h"
#include "modules/system/server_time.h"

namespace TQ {

using Config::AdventureLevelConfigLO;
using NetProto::AdventureDailyMostLvInfo;
using NetProto::AnyPlayerInfoVo;

static Ptr<const Config::AdventureConstantConfigLO> constant(std::string_view id)
{
    return Config::AdventureConstantConfigLO::TryGetValue(id);
}

// Text that yields no cost gives a default CostSO, so callers get a value in either case.
static Config::CostSO costIn(std::string_view id)
{
    return CommonModule::CreateCostSO(textIn(constant(id))).value_or(Config::CostSO());
}

// The free attempts and the bought ones together: 3 free and 1 bought make 4. The sum is made in
// 64 bits, so a large buyTimes cannot overflow it.
static int64_t attemptsOf(const NetProto::AdventureLoginInfo& info)
{
    return int64_t(numberIn(constant("FREE_TIMES"))) + info.buyTimes;
}

void AdventureFacade::send_buyChallengeTimes(OnCosts onReply)
{
    HOTFIX(send_buyChallengeTimes, onReply);
    Send(BUY_CHALLENGE_TIMES, {}, std::move(onReply));
}

void AdventureFacade::send_randomSkillByCost(OnCosts onReply)
{
    HOTFIX(send_randomSkillByCost, onReply);
    Send(RANDOM_SKILL_BY_COST, {}, std::move(onReply));
}

void AdventureFacade::send_startChallenge(int32_t level, OnCode onReply)
{
    HOTFIX(send_startChallenge, level, onReply);
    Send(START_CHALLENGE, Params{{"level", level}}, std::move(onReply));
}

void AdventureFacade::send_findAnyPlayerName(int32_t level, OnReply<AnyPlayerInfoVo> onReply)
{
    HOTFIX(send_findAnyPlayerName, level, onReply);
    Send(FIND_ANY_PLAYER_NAME, Params{{"level", level}}, std::move(onReply));
}

void AdventureFacade::send_getDailyMostLvInfo(OnReply<AdventureDailyMostLvInfo> onReply)
{
    HOTFIX(send_getDailyMostLvInfo, onReply);
    Send(GET_DAILY_MOST_LV_INFO, {}, std::move(onReply));
}

void AdventureFacade::send_resetChallengeLv(OnCode onReply)
{
    HOTFIX(send_resetChallengeLv, onReply);
    Send(RESET_CHALLENGE_LV, {}, std::move(onReply));
}

void AdventureModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    // Without such a record in the data, the former LoginInfo stays as it was.
    if (auto info = recordOf<NetProto::AdventureLoginInfo>(data))
        LoginInfo = *info;
}

void AdventureModule::SendBuyChallengeTimes()
{
    HOTFIX(SendBuyChallengeTimes);
    // buyTimes goes up before the event, so listeners already read the larger total of attempts
    // and the smaller number of purchases left.
    send_buyChallengeTimes(onSuccess([self = Ref(this)] {
        increase(self->LoginInfo.buyTimes);
        self->Event.fireEvent(EventID::OnAdventureChallengeTimeBuy);
    }));
}

void AdventureModule::SendRandomSkillByCost()
{
    HOTFIX(SendRandomSkillByCost);
    send_randomSkillByCost(
        onSuccess([self = Ref(this)] { self->Event.fireEvent(EventID::OnReRandomSkill); }));
}

void AdventureModule::SendStartChallenge(int32_t level, Action endAct)
{
    HOTFIX(SendStartChallenge, level, endAct);
    // The attempt counts as used once the server agrees. endAct runs after that and reads the
    // reduced number; waiting for the fight comes last.
    send_startChallenge(level, onSuccess([self = Ref(this), endAct] {
                            increase(self->LoginInfo.useTimes);
                            run(endAct);
                            FightModule::instance->AwaitFight();
                        }));
}

void AdventureModule::SendFindAnyPlayerName(int32_t level, OnPlayer endAct)
{
    HOTFIX(SendFindAnyPlayerName, level, endAct);
    // Bound to a variable so that it lives until the request below has been handed over.
    auto passing = letPass(MODULE, FIND_ANY_PLAYER_NAME); // it is asked while the hero walks on
    send_findAnyPlayerName(level, [endAct](auto& reply) {
        // After a failure endAct is not called. A success without content still calls it, with an
        // empty record in place of a null.
        if (reply.isSucc() && endAct)
            endAct(reply.content ? *reply.content : AnyPlayerInfoVo());
    });
}

void AdventureModule::SendGetDailyMostLvInfo(OnBest endAct)
{
    HOTFIX(SendGetDailyMostLvInfo, endAct);
    send_getDailyMostLvInfo([self = Ref(this), endAct](auto& reply) {
        if (reply.isError())
            return;
        // An error has left the former record in place, but a success without content clears it,
        // while endAct then gets an empty record.
        self->DailyMostLvInfo = reply.content;
        if (endAct)
            endAct(reply.content ? *reply.content : AdventureDailyMostLvInfo());
    });
}

void AdventureModule::SendResetChallengeLv(Action endAct)
{
    HOTFIX(SendResetChallengeLv, endAct);
    send_resetChallengeLv(onSuccess([endAct] { run(endAct); }));
}

void AdventureModule::OnReached(int32_t level)
{
    HOTFIX(OnReached, level);
    // Records can rise here but not fall: with a best of 12 and 5 for today, reaching 8 keeps the
    // 12 and turns the 5 into 8.
    LoginInfo.mostLevel = std::max(LoginInfo.mostLevel, level);
    LoginInfo.currentDayLevel = std::max(LoginInfo.currentDayLevel, level);
}

int32_t AdventureModule::GetChellengingRemaing() const
{
    HOTFIX(GetChellengingRemaing);
    return saturate<int32_t>(attemptsOf(LoginInfo) - LoginInfo.useTimes);
}

std::string AdventureModule::GetChallengingReamingStr() const
{
    HOTFIX(GetChallengingReamingStr);
    return filled("{0}/{1}", GetChellengingRemaing(), attemptsOf(LoginInfo));
}

int32_t AdventureModule::GetChallengingBuyTimeRemains() const
{
    HOTFIX(GetChallengingBuyTimeRemains);
    return saturate<int32_t>(int64_t(numberIn(constant("BUY_TIMES"))) - LoginInfo.buyTimes);
}

Config::CostSO AdventureModule::GetChallengeBuyTimesCost() const
{
    HOTFIX(GetChallengeBuyTimesCost);
    return costIn("CHALLENGE_BUY_TIMES_COST_STR");
}

Config::CostSO AdventureModule::GetRandSkillCost() const
{
    HOTFIX(GetRandSkillCost);
    return costIn("RAND_SKILL_COST");
}

int32_t AdventureModule::GetHistoricalRecord() const
{
    HOTFIX(GetHistoricalRecord);
    return LoginInfo.mostLevel;
}

std::string AdventureModule::GetTodatHighestRecord() const
{
    HOTFIX(GetTodatHighestRecord);
    int32_t level = LoginInfo.currentDayLevel;
    // Zero stands for no level reached today and shows as a text instead of a number.
    return level == 0 ? Lang::To("未挑战") : std::to_string(level);
}

int32_t AdventureModule::GetCurrentLevel() const
{
    HOTFIX(GetCurrentLevel);
    int64_t below = numberIn(constant("LESS_LEVEL_FROM_MOST"));
    // The start lies some levels below the best one, but not below 1: with a distance of 5, a best
    // of 20 starts at 15, and a best of 3 gives -2 and so starts at 1.
    return std::max(1, saturate<int32_t>(LoginInfo.mostLevel - below));
}

int32_t AdventureModule::GetSkillRandomCount() const
{
    HOTFIX(GetSkillRandomCount);
    auto row = AdventureLevelConfigLO::TryGetValue(GetCurrentLevel());
    return row ? bounded(row->skillNum, 1000, "skills") : 0;
}

std::vector<Config::RewardSO> AdventureModule::GetDropRewards() const
{
    HOTFIX(GetDropRewards);
    auto row = AdventureLevelConfigLO::TryGetValue(GetCurrentLevel());
    return row ? row->reward : std::vector<Config::RewardSO>();
}

std::string AdventureModule::GetEmptyRoom() const
{
    HOTFIX(GetEmptyRoom);
    return textIn(constant("EMPTY_ROOM"));
}

int64_t AdventureModule::SendRewardTimeSpan() const
{
    HOTFIX(SendRewardTimeSpan);
    return ticksUntil(LoginInfo.sendRewardTime);
}

} // namespace TQ

DESCRIBE(TQ::AdventureModule);
