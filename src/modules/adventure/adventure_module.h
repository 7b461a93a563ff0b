#pragma once
#include "app/module/module_base.h"
#include "config/rewards.h"
#include "modules/reply.h"
#include "net/messages/adventure.h"
#include "net/messages/cost.h"

namespace TQ {

/// The requests about the adventure.
class AdventureFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 43;
    enum : int16_t {
        BUY_CHALLENGE_TIMES = 1,
        RANDOM_SKILL_BY_COST,
        START_CHALLENGE,
        FIND_ANY_PLAYER_NAME,
        GET_DAILY_MOST_LV_INFO,
        RESET_CHALLENGE_LV
    };
    using OnCosts = OnReply<std::vector<NetProto::CostItemResult>>;

    void send_buyChallengeTimes(OnCosts onReply);
    void send_randomSkillByCost(OnCosts onReply);
    void send_startChallenge(int32_t level, OnCode onReply);
    void send_findAnyPlayerName(int32_t level, OnReply<NetProto::AnyPlayerInfoVo> onReply);
    void send_getDailyMostLvInfo(OnReply<NetProto::AdventureDailyMostLvInfo> onReply);
    void send_resetChallengeLv(OnCode onReply);

    REFLECT_DERIVED(AdventureFacade, ModuleBase)
};

/// The climb through numbered levels: the player's records and the attempts of the day.
class AdventureModule : public AdventureFacade {
public:
    // Both get an empty record where the server knows nobody.
    using OnPlayer = std::function<void(const NetProto::AnyPlayerInfoVo&)>;
    using OnBest = std::function<void(const NetProto::AdventureDailyMostLvInfo&)>;

    static inline Shared<AdventureModule> instance;

    void OnServerSync(const Any& data) override;

    void SendBuyChallengeTimes();
    void SendRandomSkillByCost();
    void SendStartChallenge(int32_t level, Action endAct);
    void SendFindAnyPlayerName(int32_t level, OnPlayer endAct);
    void SendGetDailyMostLvInfo(OnBest endAct);
    void SendResetChallengeLv(Action endAct);
    /// The server has accepted a battle that came so far.
    void OnReached(int32_t level);

    int32_t GetChellengingRemaing() const;
    std::string GetChallengingReamingStr() const; // "2/4"
    int32_t GetChallengingBuyTimeRemains() const;
    Config::CostSO GetChallengeBuyTimesCost() const;
    Config::CostSO GetRandSkillCost() const;
    int32_t GetHistoricalRecord() const;
    std::string GetTodatHighestRecord() const;
    /// Where the next attempt starts.
    int32_t GetCurrentLevel() const;
    int32_t GetSkillRandomCount() const;
    std::vector<Config::RewardSO> GetDropRewards() const;
    std::string GetEmptyRoom() const;
    /// Until the ranking's rewards are sent, in ticks.
    int64_t SendRewardTimeSpan() const;

    NetProto::AdventureLoginInfo LoginInfo;
    Shared<NetProto::AdventureDailyMostLvInfo> DailyMostLvInfo; // none until asked

    REFLECT_DERIVED(AdventureModule, AdventureFacade, instance, LoginInfo, DailyMostLvInfo)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::AdventureModule);
