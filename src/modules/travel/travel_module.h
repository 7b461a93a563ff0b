#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/auto_reg_net.h"
#include "net/messages/travel.h"

namespace TQ {

/// The requests for the rewards of travel.
class TravelFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 37;
    enum : int16_t { DRAW_TRAVEL = 1, DRAW_VITALITY_TRAVEL, TRAVEL_OPEN = -1 };

    void send_drawTravelRewards(OnReply<std::vector<NetProto::RewardResult>> onReply);
    void send_drawVitalityTravelRewards(OnReply<NetProto::VitalityTravelResultVo> onReply);

    REFLECT_DERIVED(TravelFacade, ModuleBase)
};

/// The rewards that come with time, and those that the pool of vitality pays for.
class TravelModule : public TravelFacade {
public:
    static inline Shared<TravelModule> instance;

    void OnAwake() override;
    void OnServerSync(const Any& data) override;

    void SendDrawTravelRewards(Action act = {});
    void SendDrawVitalityTravelRewards(Action act = {});

    int32_t DrawIntervalInMonutes() const;
    int32_t VitalityTravelCostCount() const;
    /// Since the last draw, in ticks; 0 before the server has opened the travel.
    int64_t TravelTime() const;
    /// What the screen counts down, in ticks; negative once passed.
    int64_t TravelIntervalTime() const;
    /// What vitality had no room for.
    int32_t VitalityPool() const;
    bool IsDrawTravel() const;
    bool IsVitalityTravel() const;
    int32_t TravelBadgeCount() const;

    void onRec_travelOpen(int64_t time);

    int64_t LastTravelTime = 0; // a time stamp

    static constexpr std::tuple pushes{NetCmd{TRAVEL_OPEN, &TravelModule::onRec_travelOpen}};

private:
    void OnDrawn(const std::vector<NetProto::RewardResult>& rewards, const Action& act);

    REFLECT_DERIVED(TravelModule, TravelFacade, instance, LastTravelTime)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::TravelModule);
