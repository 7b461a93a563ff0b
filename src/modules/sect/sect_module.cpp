/*
 * Keeps one record of the player's sect and answers from it what the player may still do.
 * OnServerSync replaces the record, while the Send methods change it only once a request has
 * succeeded, then run the caller's onDone and in some cases fire a refresh event. Limits, lists
 * and badges combine the record with the config tables. The record is never null, so the methods
 * read it unchecked. This module and SkillModule ask each other through their instances, so both
 * must be set before skill badges are counted.
 */
#include "modules/sect/sect_module.h"

#include "config/lang.h"
#include "config/needs.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "modules/common/common_module.h"
#include "modules/partner/partner_module.h"
#include "modules/rows.h"
#include "modules/skill/skill_module.h"
#include "modules/system/server_time.h"
#include "modules/welfare/welfare_card_module.h"

namespace TQ {

using NetProto::BeginExerciseVo;
using NetProto::DrawExerciseRewardVo;
using NetProto::DrawTaskRewardVo;
using NetProto::RewardResult;
using NetProto::SectDonationVo;
using NetProto::SectExitVo;
using NetProto::SectInfoVo;
using NetProto::SectJoinVo;
using NetProto::SectTaskVo;
using NetProto::SectUpgradeJobVo;
using Rewards = std::vector<NetProto::RewardResult>;

// Scans the whole table on each call and keeps the table's order. The result is empty if no row
// belongs to the sect.
template <class Row>
static std::vector<Ptr<const Row>> rowsOfSect(int32_t sectId)
{
    std::vector<Ptr<const Row>> rows;
    for (auto& [id, row] : Row::GetAll())
        if (row->sectId == sectId)
            rows.push_back(row);
    return rows;
}

// The record of a player without a sect, with -1 for each id and defaults for the rest. Each call
// makes a new object, because the handlers write into the record they hold.
Shared<SectInfoVo> SectModule::outsider()
{
    HOTFIX_STATIC(outsider);
    return std::make_shared<SectInfoVo>(
        SectInfoVo{.sectId = -1, .jobId = -1, .taskId = -1, .exerciseId = -1});
}

void SectModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    auto info = recordOf<SectInfoVo>(data);
    // Falling back to a fresh outsider keeps the record non-null when the data holds no sect
    // information.
    sectInfoVo = info ? info : outsider();
    // Gives every donation of the table a count. try_emplace leaves the counts that came from the
    // server alone and adds 0 only where there was none.
    for (auto donation : SectDonationConfigLOList())
        sectInfoVo->donationMap.try_emplace(donation->id, 0);
}

// Requests

void SectModule::SendJoinSect(int32_t sectId, Action onDone)
{
    HOTFIX(SendJoinSect, sectId, onDone);
    send_joinSect(sectId, onSuccess([self = Ref(this), onDone](const SectJoinVo& joined) {
                      // Sect and job are taken from the reply and not from the request, so the
                      // record follows what the server decided.
                      self->sectInfoVo->sectId = joined.sectId;
                      self->sectInfoVo->jobId = joined.jobId;
                      // Listeners are told before onDone runs, and by then both ids are new.
                      self->Event.fireEvent(EventID::OnRefreshSect);
                      run(onDone);
                  }));
}

void SectModule::SendExitSect(Action onDone)
{
    HOTFIX(SendExitSect, onDone);
    send_exitSect(onSuccess([self = Ref(this), onDone](const SectExitVo& left) {
        self->sectInfoVo->sectId = left.sectId;
        self->sectInfoVo->jobId = left.sectJob;
        // The task is dropped here, because only the sect and the job are read from the reply. The
        // exercise fields stay as they were.
        self->sectInfoVo->taskId = -1;
        self->Event.fireEvent(EventID::OnRefreshSect);
        run(onDone);
    }));
}

void SectModule::SendSuppress(Action onDone)
{
    HOTFIX(SendSuppress, onDone);
    send_suppress(onSuccess([self = Ref(this), onDone](const Rewards& rewards) {
        // Counted here because the reply carries nothing but rewards. SectSuppressHasTimes
        // compares this number with the daily limit.
        increase(self->sectInfoVo->suppressTimes);
        CommonModule::ShowRewardTips(rewards);
        run(onDone);
    }));
}

void SectModule::SendUpgradeJob(Action onDone)
{
    HOTFIX(SendUpgradeJob, onDone);
    send_upgradeJob(onSuccess([self = Ref(this), onDone](const SectUpgradeJobVo& risen) {
        // The job also decides which skills can be learnt, as SkillModule::CanLearnSkill reads it
        // from this record.
        self->sectInfoVo->jobId = risen.jobId;
        self->Event.fireEvent(EventID::OnRefreshSectJob);
        run(onDone);
    }));
}

void SectModule::SendDrawWage(Action onDone)
{
    HOTFIX(SendDrawWage, onDone);
    send_drawWage(onSuccess([self = Ref(this), onDone](const Rewards& rewards) {
        // Turns off the wage badge, which is nothing more than the negation of this flag.
        self->sectInfoVo->drawWage = true;
        CommonModule::Notify(rewards);
        run(onDone);
    }));
}

void SectModule::SendDonation(int32_t donationId, Action onDone)
{
    HOTFIX(SendDonation, donationId, onDone);
    send_donation(donationId,
                  onSuccess([self = Ref(this), donationId, onDone](const SectDonationVo& given) {
                      CommonModule::Notify(given.rewardResults);
                      // Stores the total from the reply instead of adding one, so the count can't
                      // drift from the server's.
                      self->sectInfoVo->donationMap[donationId] = given.donationTimes;
                      run(onDone);
                  }));
}

void SectModule::SendAcceptTask(int32_t taskId, Action onDone)
{
    HOTFIX(SendAcceptTask, taskId, onDone);
    send_acceptTask(taskId, onSuccess([self = Ref(this), onDone](const SectTaskVo& task) {
                        // Id and finish time belong together: the task badge looks up the first
                        // and compares the second with the clock.
                        self->sectInfoVo->taskId = task.taskId;
                        self->sectInfoVo->taskFinishTime = task.taskFinishTime;
                        self->Event.fireEvent(EventID::OnRefreshSectTask);
                        run(onDone);
                    }));
}

void SectModule::SendDrawTaskReward(Action onDone)
{
    HOTFIX(SendDrawTaskReward, onDone);
    send_drawTaskReward(onSuccess([self = Ref(this), onDone](const DrawTaskRewardVo& drawn) {
        auto& info = *self->sectInfoVo;
        // Has to come before the id is overwritten below, since the chat belongs to the task just
        // finished. A task without a row leaves the chat data alone.
        if (auto finished = Config::SectTaskConfigLO::Get(info.taskId))
            PartnerModule::instance->SetChatData(finished->chatId);
        // Without a following task the id becomes -1 and the finish time falls back to its
        // default, so nothing of the old task remains.
        auto next = drawn.sectTaskVo ? *drawn.sectTaskVo : SectTaskVo{.taskId = -1};
        info.taskId = next.taskId;
        info.taskFinishTime = next.taskFinishTime;
        needs::hidePanel("SectTaskTips", true);
        CommonModule::ShowRewardTips(drawn.rewardResults);
        run(onDone);
        // Fired after onDone here, the other way round from joining and leaving.
        self->Event.fireEvent(EventID::OnRefreshSect);
    }));
}

// A template because beginning an exercise and drawing its reward have different reply types that
// share these three fields.
template <class Reply>
static void takeExercise(SectInfoVo& info, const Reply& reply)
{
    info.exerciseId = reply.exerciseId;
    info.exerciseFinishTime = reply.exerciseFinishTime;
    info.exerciseLevel = reply.exerciseLevel;
}

void SectModule::SendExercise(int32_t exerciseId, Action onDone)
{
    HOTFIX(SendExercise, exerciseId, onDone);
    send_exercise(exerciseId, onSuccess([self = Ref(this), onDone](const BeginExerciseVo& begun) {
                      takeExercise(*self->sectInfoVo, begun);
                      // Only beginning an exercise updates the used-up times. Drawing the reward
                      // leaves them unchanged.
                      self->sectInfoVo->exerciseTimes = begun.exerciseTimes;
                      run(onDone);
                  }));
}

void SectModule::SendDrawExerciseReward(Action onDone)
{
    HOTFIX(SendDrawExerciseReward, onDone);
    send_drawExerciseReward(
        onSuccess([self = Ref(this), onDone](const DrawExerciseRewardVo& drawn) {
            takeExercise(*self->sectInfoVo, drawn);
            CommonModule::Notify(drawn.rewardResults);
            run(onDone);
        }));
}

// Handles the UNLOCK_CAMP push, which the header ties to this method.
void SectModule::onRec_unlockSect(int32_t sectId)
{
    HOTFIX(onRec_unlockSect, sectId);
    // A repeated push must not list the same sect twice.
    if (!IsSectUnlock(sectId))
        sectInfoVo->unlockSectIds.push_back(sectId);
}

// The sects

bool SectModule::HasSect() const
{
    HOTFIX(HasSect);
    return sectInfoVo->sectId != -1;
}

bool SectModule::HasNoSect() const
{
    HOTFIX(HasNoSect);
    // Takes every id below 1 as no sect, so 0 counts as well as -1.
    return sectInfoVo->sectId < 1;
}

bool SectModule::IsSectUnlock(int32_t sectId) const
{
    HOTFIX(IsSectUnlock, sectId);
    return std::ranges::count(sectInfoVo->unlockSectIds, sectId) > 0;
}

std::string SectModule::SectClientDescribe() const
{
    HOTFIX(SectClientDescribe);
    // A missing row gives an empty text.
    return textIn(Config::SectConfigValueLO::Get("SectClient:Describe"));
}

std::string SectModule::GetOtherSectName(int32_t sectId) const
{
    HOTFIX(GetOtherSectName, sectId);
    auto sect = Config::SectConfigLO::TryGetValue(sectId);
    // The id may be that of another player, so the own record isn't used. An id without a row
    // gives the line that says there is none.
    return sect ? Lang::To("当前基地：{0}", sect->name) : Lang::To("当前基地：无");
}

// Limits and times

int32_t SectModule::SectServiceSuppressTimes() const
{
    HOTFIX(SectServiceSuppressTimes);
    // A missing row or a text that isn't a number gives 0, which leaves no times at all. The
    // exercise limit works alike.
    return numberIn(Config::SectConfigValueLO::Get("SectService:suppressTimes"));
}

int32_t SectModule::SectServiceMaxExerciseTimes() const
{
    HOTFIX(SectServiceMaxExerciseTimes);
    return numberIn(Config::SectConfigValueLO::Get("SectService:maxExerciseTimes"));
}

bool SectModule::SectSuppressHasTimes() const
{
    HOTFIX(SectSuppressHasTimes);
    // With a limit of 5, a count of 4 still allows one more and a count of 5 none.
    return sectInfoVo->suppressTimes < SectServiceSuppressTimes();
}

bool SectModule::SectExerciseHasTimes() const
{
    HOTFIX(SectExerciseHasTimes);
    return sectInfoVo->exerciseTimes < SectServiceMaxExerciseTimes();
}

// Takes the donations already made from the table's limit plus the welfare card bonus. With a
// limit of 3, a bonus of 2 and 4 made, 1 is left. Once the bonus is gone, 3 - 4 = -1 becomes 0. An
// unknown id gives 0.
int64_t SectModule::DonationsLeft(int32_t donationId) const
{
    HOTFIX(DonationsLeft, donationId);
    auto donation = Config::SectDonationConfigLO::Get(donationId);
    if (!donation)
        return 0;
    float bonus = WelfareCardModule::instance->WelfareCardAtttibute("SECT_DONATION_TIMES");
    // Widened before adding, as limit and bonus together may exceed 32 bits. Looking up a donation
    // without a count inserts 0 into the shared record, even from this const method.
    int64_t left = int64_t{donation->maxTimes} + saturate<int32_t>(bonus) -
                   sectInfoVo->donationMap[donationId];
    return std::max<int64_t>(left, 0); // the bonus may have ended since
}

int64_t SectModule::ResetTime() const
{
    HOTFIX(ResetTime);
    return ticksUntil(sectInfoVo->resetTime);
}

// The task badge takes zero or less as finished. The exercise badge reads its own time the same
// way.
int64_t SectModule::SectTaskResidueTime() const
{
    HOTFIX(SectTaskResidueTime);
    return ticksUntil(sectInfoVo->taskFinishTime);
}

int64_t SectModule::SectExerciseResidueTime() const
{
    HOTFIX(SectExerciseResidueTime);
    return ticksUntil(sectInfoVo->exerciseFinishTime);
}

// Rows

std::vector<Ptr<const Config::SectDonationConfigLO>> SectModule::SectDonationConfigLOList() const
{
    HOTFIX(SectDonationConfigLOList);
    return allRows<Config::SectDonationConfigLO>();
}

std::vector<Ptr<const Config::PartnerConfigLO>> SectModule::PartnerConfigLOList() const
{
    HOTFIX(PartnerConfigLOList);
    return rowsOfSect<Config::PartnerConfigLO>(sectInfoVo->sectId);
}

// The first partner of the sect, in table order, whose btnType is 0. The pointer is copied out of
// the temporary list before that list goes away.
Ptr<const Config::PartnerConfigLO> SectModule::MasterPartnerConfigLO() const
{
    HOTFIX(MasterPartnerConfigLO);
    return firstWith(PartnerConfigLOList(), &Config::PartnerConfigLO::btnType, 0);
}

std::vector<Ptr<const Config::SectTaskConfigLO>> SectModule::CurrentSectTaskConfigLOList() const
{
    HOTFIX(CurrentSectTaskConfigLOList);
    return rowsOfSect<Config::SectTaskConfigLO>(sectInfoVo->sectId);
}

std::vector<Ptr<const Config::SectJobConfigLO>> SectModule::CurrentSectJobConfigLOList() const
{
    HOTFIX(CurrentSectJobConfigLOList);
    return rowsOfSect<Config::SectJobConfigLO>(sectInfoVo->sectId);
}

// SkillModule::Skills is a type, so Skills() makes an empty list: without a sect nothing is
// taught. With one, the result is a copy of that sect's group in SkillModule, also empty if it has
// no group.
std::vector<Ptr<const Config::SkillConfigLO>> SectModule::TaughtSkills() const
{
    HOTFIX(TaughtSkills);
    return HasSect() ? valueIn(SkillModule::instance->SkillBySectDic(), sectInfoVo->sectId)
                     : SkillModule::Skills();
}

// Badges

int32_t SectModule::SectDonationBadgeCount() const
{
    HOTFIX(SectDonationBadgeCount);
    // any_of stops at the first donation with something left, so the result is 1 however many
    // there are.
    return std::ranges::any_of(SectDonationConfigLOList(),
                               [this](auto donation) { return DonationsLeft(donation->id) > 0; });
}

int32_t SectModule::SectDrawWageBadgeCount() const
{
    HOTFIX(SectDrawWageBadgeCount);
    return !sectInfoVo->drawWage;
}

int32_t SectModule::SectExerciseBadgeCount() const
{
    HOTFIX(SectExerciseBadgeCount);
    // Without an exercise the badge tells that one can begin; with one, that it has finished. So
    // id -1 with 2 of 3 times used gives 1, and a running exercise gives 0 until its time is up.
    return sectInfoVo->exerciseId < 1 ? SectExerciseHasTimes() : SectExerciseResidueTime() <= 0;
}

int32_t SectModule::SectTaskBadgeCount() const
{
    HOTFIX(SectTaskBadgeCount);
    auto task = Config::SectTaskConfigLO::TryGetValue(sectInfoVo->taskId);
    // The row is tested first because the next condition reads it. Comparing the sects keeps a
    // task of another sect from raising the badge.
    return task && task->sectId == sectInfoVo->sectId && SectTaskResidueTime() <= 0;
}

int32_t SectModule::SectSuppressBadgeCount() const
{
    HOTFIX(SectSuppressBadgeCount);
    return SectSuppressHasTimes();
}

int32_t SectModule::SectSkillBadgeCount() const
{
    HOTFIX(SectSkillBadgeCount);
    return std::ranges::any_of(TaughtSkills(),
                               [this](auto skill) { return SectSkillItemBadgeCount(skill->id); });
}

// Marks a skill that the player's job allows and that isn't learnt yet. An id without a row
// reaches CanLearnSkill as null and gives 0.
int32_t SectModule::SectSkillItemBadgeCount(int32_t skillId) const
{
    HOTFIX(SectSkillItemBadgeCount, skillId);
    auto& skills = *SkillModule::instance;
    return skills.CanLearnSkill(Config::SkillConfigLO::TryGetValue(skillId)) &&
           !skills.LearntLevel(skillId);
}

} // namespace TQ

DESCRIBE(TQ::SectModule);
