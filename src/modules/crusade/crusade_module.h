/*
 * Splits the crusade into two layers: the facade turns calls into numbered requests, and the
 * module on top of it keeps the state and decides what an answer changes. Features call the Send
 * methods of the module and read crusadeBossInfoVo; pushes from the server reach it through the
 * `pushes` table.
 */
#pragma once
#include "app/module/module_base.h"
#include "config/rewards.h"
#include "modules/reply.h"
#include "net/auto_reg_net.h"
#include "net/messages/crusade.h"

namespace TQ {

/// The requests about the crusade.
class CrusadeFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 44;
    // The numbers count up from 1 in this order, so GET_BOSS_INFO is 4. A new entry in the middle
    // would renumber those after it.
    enum : int16_t {
        BUY_TIMES = 1,
        CHALLENGE_BOSS,
        RE_RANDOM_SKILL,
        GET_BOSS_INFO,
        CONTINUE_CHALLENGE
    };
    // Pushes are negative and so can't collide with the requests above.
    enum : int16_t { UPDATE_BOSS_INFO = -1, KILL_ALL_BOSS = -2 };

    // These hand on the reply as it comes, errors included; the module's Send methods sort out
    // success and failure.
    void send_buyTimes(OnReply<NetProto::CrusadeBuyTimesVo> onReply);
    void send_challengeBoss(OnReply<NetProto::CrusadeChallengeBossVo> onReply);
    void send_reRandomSkill(OnReply<std::vector<NetProto::CostItemResult>> onReply);
    void send_getInfo(OnReply<NetProto::CrusadeBossInfoVo> onReply);
    void send_continueChallenge(const NetProto::CrusadeFightEndVo& result,
                                OnReply<NetProto::ContinueChallengeVo> onReply);

    REFLECT_DERIVED(CrusadeFacade, ModuleBase)
};

/// The timed hunt for a chain of bosses whose life all players share.
class CrusadeModule : public CrusadeFacade {
public:
    using OnNextBoss = std::function<void(const NetProto::ContinueChallengeVo&)>;

    static inline Shared<CrusadeModule> instance;

    void OnServerSync(const Any& data) override;

    void SendBuyTimes();
    void SendChallengeBoss();
    void SendReRandomSkill();
    void SendGetInfo();
    /// After a boss's room. Neither runs if the line is lost first.
    void SendContinueChallenge(const NetProto::CrusadeFightEndVo& endVo, OnNextBoss func,
                               Action onRefused = {});

    /// Of the next draw.
    Config::CostSO GetRandomSkillCost() const;
    Config::CostSO GetBuyTimesCost() const;

    void onRec_pushUpdateBossInfo(const NetProto::CrusadeUpdateBossInfoVo& info);
    void onRec_pushKillAllBoss();

    // Holds default values until the login data or an answer fills it.
    NetProto::CrusadeBossInfoVo crusadeBossInfoVo;

    // Ties each push number to the method that takes it; a new push needs its number above and an
    // entry here.
    static constexpr std::tuple pushes{
        NetCmd{UPDATE_BOSS_INFO, &CrusadeModule::onRec_pushUpdateBossInfo},
        NetCmd{KILL_ALL_BOSS, &CrusadeModule::onRec_pushKillAllBoss}};

    REFLECT_DERIVED(CrusadeModule, CrusadeFacade, instance, crusadeBossInfoVo)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::CrusadeModule);
