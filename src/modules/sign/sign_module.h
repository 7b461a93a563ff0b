#pragma once
#include "app/module/module_base.h"
#include "config/records/content/box.h"
#include "modules/reply.h"
#include "net/messages/reward.h"
#include "net/messages/sign.h"

namespace TQ {

/// The requests about the sign-in calendar.
class SignFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 33;
    enum : int16_t { SIGN = 1, DRAW_CONTINUOUS_REWARD, GET_INFO };
    using OnRewards = OnReply<std::vector<NetProto::RewardResult>>;

    void send_sign(int32_t day, OnRewards onReply);
    void send_drawContinuousReward(int32_t continuousDay, OnRewards onReply);
    void send_getInfo(OnReply<NetProto::SignLoginInfo> onReply);

    REFLECT_DERIVED(SignFacade, ModuleBase)
};

enum class SignDayType : int32_t { NoDraw, CanDraw, HasDraw };

/// A reward on the sign-in screen.
struct SignDayData {
    int32_t Index = 0; // of its week, for those of several days
    Ptr<const Config::SignDayConfigLO> SignDayConfig;
    TQ::SignDayType SignDayType{};
    REFLECT(SignDayData, Index, SignDayConfig, SignDayType)
};

/// The calendar of login days and the rewards that the player may still draw.
class SignModule : public SignFacade {
public:
    static inline Shared<SignModule> instance;

    void OnServerSync(const Any& data) override;

    void SendSign(int32_t day, Action onDone);
    void SendDrawContinuousReward(int32_t continuousDay, Action onDone);

    std::vector<SignDayData> SignDayDataList() const;
    std::vector<SignDayData> ContinuousSignList() const;
    int32_t SignRewardsCount() const; // that can be drawn now

    Shared<NetProto::SignLoginInfo> signLoginInfo; // none before the login

private:
    void OnDrawn(const std::vector<NetProto::RewardResult>& rewards, const Action& onDone);
    SignDayType StateOf(int32_t day, const std::vector<int32_t>& drawn) const;

    REFLECT_DERIVED(SignModule, SignFacade, instance, signLoginInfo)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::SignModule);
