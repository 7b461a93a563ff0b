#pragma once
#include "config/records/combat/skill.h"
#include "config/records/content/sect.h"
#include "config/records/growth/partner.h"
#include "modules/sect/sect_facade.h"
#include "net/auto_reg_net.h"

namespace TQ {

/// The base that the player has joined: its job there, and what it may still do today.
class SectModule : public SectFacade {
public:
    static inline Shared<SectModule> instance;

    void OnServerSync(const Any& data) override;

    void SendJoinSect(int32_t sectId, Action onDone);
    void SendExitSect(Action onDone);
    void SendSuppress(Action onDone);
    void SendUpgradeJob(Action onDone);
    void SendDrawWage(Action onDone);
    void SendDonation(int32_t donationId, Action onDone);
    void SendAcceptTask(int32_t taskId, Action onDone);
    void SendDrawTaskReward(Action onDone);
    void SendExercise(int32_t exerciseId, Action onDone);
    void SendDrawExerciseReward(Action onDone);
    void onRec_unlockSect(int32_t sectId);

    bool HasSect() const;
    /// For the marker, which calls a player to join one.
    bool HasNoSect() const;
    bool IsSectUnlock(int32_t sectId) const;
    std::string SectClientDescribe() const;
    /// A whole line for a player's profile, whatever the id.
    std::string GetOtherSectName(int32_t sectId) const;

    // Of a day:
    int32_t SectServiceSuppressTimes() const;
    int32_t SectServiceMaxExerciseTimes() const;
    bool SectSuppressHasTimes() const;
    bool SectExerciseHasTimes() const;
    int64_t DonationsLeft(int32_t donationId) const;

    // In ticks until then; negative once that is past:
    int64_t ResetTime() const;
    int64_t SectTaskResidueTime() const;
    int64_t SectExerciseResidueTime() const;

    std::vector<Ptr<const Config::SectDonationConfigLO>> SectDonationConfigLOList() const;
    // Of the player's sect:
    std::vector<Ptr<const Config::PartnerConfigLO>> PartnerConfigLOList() const;
    Ptr<const Config::PartnerConfigLO> MasterPartnerConfigLO() const; // null if it has none
    std::vector<Ptr<const Config::SectTaskConfigLO>> CurrentSectTaskConfigLOList() const;
    std::vector<Ptr<const Config::SectJobConfigLO>> CurrentSectJobConfigLOList() const;
    std::vector<Ptr<const Config::SkillConfigLO>> TaughtSkills() const;

    // 1 or 0:
    int32_t SectDonationBadgeCount() const;
    int32_t SectDrawWageBadgeCount() const;
    int32_t SectExerciseBadgeCount() const;
    int32_t SectTaskBadgeCount() const;
    int32_t SectSuppressBadgeCount() const;
    int32_t SectSkillBadgeCount() const;
    int32_t SectSkillItemBadgeCount(int32_t skillId) const;

    Shared<NetProto::SectInfoVo> sectInfoVo = outsider(); // never null

    static constexpr std::tuple pushes{NetCmd{UNLOCK_CAMP, &SectModule::onRec_unlockSect}};

private:
    static Shared<NetProto::SectInfoVo> outsider();

    REFLECT_DERIVED(SectModule, SectFacade, instance, sectInfoVo)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::SectModule);
