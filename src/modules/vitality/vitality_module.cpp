/*
 * Keeps the player's vitality and works out what time adds between the server's messages. The
 * record is a snapshot with the time of its last recovery; Owned and EstimatedPool add the steps
 * since then and leave it unchanged. Records from the server replace it through SetRecord. Costs
 * and rewards go through Add, which first writes the estimate into the record with Settle and then
 * applies the amount.
 */
#include "modules/vitality/vitality_module.h"

#include "config/records/content/vitality.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "modules/common/common_module.h"
#include "modules/or_new.h"
#include "modules/rows.h"
#include "modules/system/server_time.h"

namespace TQ {

using Config::VitalityConfigValueLO;
using NetProto::CostAndRewardVo;
using NetProto::CostItemResult;
using NetProto::CostType;
using NetProto::RewardResult;
using NetProto::RewardType;
using NetProto::VitalityModuleVo;
using NetProto::VitalityVo;

void VitalityFacade::send_buy(OnReply<CostAndRewardVo> onReply)
{
    HOTFIX(send_buy, onReply);
    Send(BUY, {}, std::move(onReply));
}

void VitalityModule::OnAwake()
{
    HOTFIX(OnAwake);
    // Both handlers end in Add and differ only in the sign of the amount.
    hear(*this, CostType::VITALITY, &VitalityModule::CostVitality);
    hear(*this, RewardType::VITALITY, &VitalityModule::RewardVitality);
}

void VitalityModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    VitalityModuleVo = recordOf<NetProto::VitalityModuleVo>(data);
}

/// The server is silent about what time brings.
void VitalityModule::OnStart(const Any& data)
{
    HOTFIX(OnStart, data);
    // The record stays as it is on each beat; the event makes listeners read the estimates again.
    SystemModule::instance->serverTime->Register(
        60, qTimer::Registration::forever,
        [self = Ref(this)] { self->Event.fireEvent(EventID::OnRefreshVitality); });
}

void VitalityModule::SendBuy(Action onDone)
{
    HOTFIX(SendBuy, onDone);
    send_buy(onSuccess([self = Ref(this), onDone](const CostAndRewardVo& got) {
        self->OnBought(got);
        run(onDone);
    }));
}

void VitalityModule::OnBought(const CostAndRewardVo& got)
{
    HOTFIX(OnBought, got);
    // The first reward carries the complete new record, which is taken over and not added to the
    // old one. Without rewards the record stays, but the purchase still counts.
    if (!got.rewards.empty())
        SetRecord(recordOf<VitalityVo>(got.rewards.front().contents));
    increase(orNew(VitalityModuleVo).boughtCount);
    CommonModule::ShowRewardTips(got.rewards);
}

void VitalityModule::onRec_pushVitality(const VitalityVo& vo)
{
    HOTFIX(onRec_pushVitality, vo);
    SetRecord(std::make_shared<VitalityVo>(vo));
    Event.fireEvent(EventID::OnRefreshVitality);
}

void VitalityModule::CostVitality(const CostItemResult& cost)
{
    HOTFIX(CostVitality, cost);
    // Widened before the sign changes, so that even the smallest int32_t can be negated without
    // overflow.
    Add(-int64_t(cost.amount));
}

void VitalityModule::RewardVitality(const RewardResult& reward)
{
    HOTFIX(RewardVitality, reward);
    Add(reward.amount);
}

void VitalityModule::Add(int64_t amount)
{
    HOTFIX(Add, amount);
    // Without a record there is nothing to add to, and no event is fired.
    if (!VitalityModuleVo || !VitalityModuleVo->vo)
        return;
    // Has to come before the change, or the limit would be applied to the wrong amount. With a
    // limit of 100, 98 stored, 5 steps and a cost of 20, settling gives 100 with 3 for the pool,
    // and then 80. Without it, 78 plus 5 would make 83 and the pool would get nothing.
    Settle();
    int32_t& vitality = VitalityModuleVo->vo->vitality;
    vitality = saturate<int32_t>(vitality + amount);
    Event.fireEvent(EventID::OnRefreshVitality);
}

/// What time has brought goes into the record: it counts up to the limit of that moment.
void VitalityModule::Settle()
{
    HOTFIX(Settle);
    constexpr int64_t minute = 60'000;
    // Moves the time on by whole steps only, so a begun step is not lost: at 5 minutes a step, 13
    // minutes count as 2 steps, and the other 3 minutes go on counting. The new values are all
    // computed from the old record before the assignment replaces it.
    int64_t counted = int64_t{RecoverySteps()} * VITALITY_RECOVERY_MINUTE() * minute;
    *VitalityModuleVo->vo = {Owned(), EstimatedPool(), Record().lastRecoveryTime + counted};
}

VitalityVo VitalityModule::Record() const
{
    HOTFIX(Record);
    // Returns a copy, so changing the result does not change the module's record.
    return VitalityModuleVo && VitalityModuleVo->vo ? *VitalityModuleVo->vo : VitalityVo();
}

void VitalityModule::SetRecord(Shared<VitalityVo> vo)
{
    HOTFIX(SetRecord, vo);
    if (vo)
        orNew(VitalityModuleVo).vo = std::move(vo);
}

int32_t VitalityModule::RecoverySteps() const
{
    HOTFIX(RecoverySteps);
    int32_t step = VITALITY_RECOVERY_MINUTE();
    // A step of zero or less counts as no recovery, which also guards the division below.
    if (step <= 0 || !VitalityModuleVo || !VitalityModuleVo->vo)
        return 0;
    // Both divisions drop the remainder: 13 minutes at 5 a step give 2. A recovery time in the
    // future would come out negative and is raised to 0.
    int64_t minutes = -ticksUntil(Record().lastRecoveryTime) / ticksPerMinute;
    return saturate<int32_t>(std::max<int64_t>(minutes / step, 0));
}

int32_t VitalityModule::Limit() const
{
    HOTFIX(Limit);
    // A text that is no number gives 0, and with that limit Owned stays at the stored amount.
    return parseNumber<int32_t>(VITALITY_RECOVERY_LIMIT()).value_or(0);
}

int32_t VitalityModule::Owned() const
{
    HOTFIX(Owned);
    int32_t stored = Record().vitality;
    // The limit stops recovery but takes nothing away: with a limit of 100, 98 and 5 steps give
    // 100, while a stored 120 stays 120.
    return std::max(stored, std::min(plus(stored, RecoverySteps()), Limit()));
}

int32_t VitalityModule::EstimatedPool() const
{
    HOTFIX(EstimatedPool);
    auto record = Record();
    // The steps less those that vitality took in: with 98 stored, 5 steps and 100 owned, 5 - 2
    // leaves 3 for the pool.
    int32_t keptOut = minus(RecoverySteps(), int64_t{Owned()} - record.vitality);
    int32_t limit = parseNumber<int32_t>(VITALITY_POOL_LIMIT()).value_or(0);
    // With nothing to add, the stored pool is returned as it is and the limit is not applied.
    // Otherwise the sum is capped: 48 and 3 with a limit of 50 give 50.
    if (keptOut == 0)
        return record.vitalityPool;
    return std::min(plus(record.vitalityPool, keptOut), limit);
}

int32_t VitalityModule::VITALITY_RECOVERY_MINUTE() const
{
    HOTFIX(VITALITY_RECOVERY_MINUTE);
    return numberIn(VitalityConfigValueLO::Get("VITALITY_RECOVERY_MINUTE"));
}

std::string VitalityModule::VITALITY_RECOVERY_LIMIT() const
{
    HOTFIX(VITALITY_RECOVERY_LIMIT);
    return textIn(VitalityConfigValueLO::Get("VITALITY_RECOVERY_LIMIT"));
}

std::string VitalityModule::VITALITY_POOL_LIMIT() const
{
    HOTFIX(VITALITY_POOL_LIMIT);
    return textIn(VitalityConfigValueLO::Get("VITALITY_POOL_LIMIT"));
}

std::string VitalityModule::VITALITY_BUY_LIMIT() const
{
    HOTFIX(VITALITY_BUY_LIMIT);
    return textIn(VitalityConfigValueLO::Get("VITALITY_BUY_LIMIT"));
}

} // namespace TQ

DESCRIBE(TQ::VitalityModule);
