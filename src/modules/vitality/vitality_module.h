#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/auto_reg_net.h"
#include "net/messages/cost.h"
#include "net/messages/vitality.h"

namespace TQ {

/// The request that buys vitality.
class VitalityFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 16;
    enum : int16_t { BUY = 1, PUSH_VITALITY = -1 };

    void send_buy(OnReply<NetProto::CostAndRewardVo> onReply);

    REFLECT_DERIVED(VitalityFacade, ModuleBase)
};

/// The energy that battles cost, and the pool that takes what recovers beyond its limit.
class VitalityModule : public VitalityFacade {
public:
    static inline Shared<VitalityModule> instance;

    void OnAwake() override;
    void OnServerSync(const Any& data) override;
    void OnStart(const Any& data) override;

    void SendBuy(Action onDone);

    /// As of the server's last recovery; all zero without one.
    NetProto::VitalityVo Record() const;
    /// Null changes nothing.
    void SetRecord(Shared<NetProto::VitalityVo> vo);
    /// The points that time has brought since then.
    int32_t RecoverySteps() const;
    /// What the player has now: the record with those points, as far as the limit lets them in.
    int32_t Owned() const;
    /// The pool with those that the limit kept out.
    int32_t EstimatedPool() const;

    int32_t VITALITY_RECOVERY_MINUTE() const; // for one point
    std::string VITALITY_RECOVERY_LIMIT() const;
    std::string VITALITY_POOL_LIMIT() const;
    std::string VITALITY_BUY_LIMIT() const;

    void onRec_pushVitality(const NetProto::VitalityVo& vo);

    Shared<NetProto::VitalityModuleVo> VitalityModuleVo; // none before the login

    static constexpr std::tuple pushes{NetCmd{PUSH_VITALITY, &VitalityModule::onRec_pushVitality}};

private:
    void OnBought(const NetProto::CostAndRewardVo& got);
    void CostVitality(const NetProto::CostItemResult& cost);
    void RewardVitality(const NetProto::RewardResult& reward);
    void Add(int64_t amount);
    void Settle();
    int32_t Limit() const;

    REFLECT_DERIVED(VitalityModule, VitalityFacade, instance, VitalityModuleVo)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::VitalityModule);
