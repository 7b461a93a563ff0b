/*
 * Sends the requests of a fight and hands the fights that the server pushes to BattleMgr. Between
 * a paid reply and that push, `awaiting` holds the id of the waiting routine, with 0 for none.
 */
#include "modules/fight/fight_module.h"

#include "app/app.h"
#include "app/brief_wait.h"
#include "battle/battle_mgr.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

void FightFacade::send_revive(OnReply<std::vector<NetProto::CostItemResult>> onReply)
{
    HOTFIX(send_revive, onReply);
    Send(REVIVE, {}, std::move(onReply));
}

void FightFacade::send_transmit(const Bytes& mess)
{
    HOTFIX(send_transmit, mess);
    Send(TRANSMIT, Params{{"mess", mess}}, OnCode());
}

void FightFacade::send_fightEnd(const NetProto::FightEndVo& result,
                                OnReply<NetProto::FightResultVo> onReply)
{
    HOTFIX(send_fightEnd, result, onReply);
    Send(FIGHT_END, Params{{"result", result}}, std::move(onReply));
}

void FightModule::AwaitFight()
{
    HOTFIX(AwaitFight);
    if (BattleMgr::instance->isBattleing()) // it may come before the reply
        return;
    Main& main = App::my->main;
    // The new wait starts before the old one is stopped, so a second call leaves no gap and just
    // one wait to end.
    main.stop(std::exchange(awaiting, main.start(waitBriefly())));
}

void FightModule::onRec_startFight(const NetProto::FightStartVo& fight)
{
    HOTFIX(onRec_startFight, fight);
    // The wait ends before the battle begins, and 0 keeps a later call from stopping the same
    // routine twice.
    App::my->main.stop(std::exchange(awaiting, 0));
    BattleMgr::instance->BeginBattle(fight);
}

void FightModule::onRec_transmit(const Bytes& mess)
{
    HOTFIX(onRec_transmit, mess);
}

void FightModule::onRec_partnerExit(int64_t playerId)
{
    HOTFIX(onRec_partnerExit, playerId);
}

void FightModule::OnRelease()
{
    HOTFIX(OnRelease);
    // The manager may be gone already, or not yet there.
    if (BattleMgr::instance)
        BattleMgr::instance->Release();
}

} // namespace TQ

DESCRIBE(TQ::FightModule);
