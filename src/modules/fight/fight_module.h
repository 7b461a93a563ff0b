#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/auto_reg_net.h"
#include "net/messages/cost.h"
#include "net/messages/fight.h"

namespace TQ {

/// What a running fight asks of the server.
class FightFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 13;
    enum : int16_t { REVIVE = 1, TRANSMIT, FIGHT_END };
    enum : int16_t { PUSH_START_FIGHT = -1, PUSH_TRANSMIT = -2, PARTNER_EXIT = -3 };

    void send_revive(OnReply<std::vector<NetProto::CostItemResult>> onReply);
    /// `mess` begins with the id of the player whom it is for.
    void send_transmit(const Bytes& mess);
    void send_fightEnd(const NetProto::FightEndVo& result,
                       OnReply<NetProto::FightResultVo> onReply);

    REFLECT_DERIVED(FightFacade, ModuleBase)
};

/// Begins the fights that the server starts. They run on the client alone.
class FightModule : public FightFacade {
public:
    static inline Shared<FightModule> instance;

    void OnRelease() override;

    /// After a reply that took the price of a fight: the screen is blocked until the server begins
    /// it, or a second tap would pay for another.
    void AwaitFight();

    void onRec_startFight(const NetProto::FightStartVo& fight);
    void onRec_transmit(const Bytes& mess);
    void onRec_partnerExit(int64_t playerId);

    static constexpr std::tuple pushes{NetCmd{PUSH_START_FIGHT, &FightModule::onRec_startFight},
                                       NetCmd{PUSH_TRANSMIT, &FightModule::onRec_transmit},
                                       NetCmd{PARTNER_EXIT, &FightModule::onRec_partnerExit}};

private:
    RoutineId awaiting = 0;

    REFLECT_DERIVED(FightModule, FightFacade, instance)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::FightModule);
