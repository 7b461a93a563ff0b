#include "app/app.h"
#include "battle/actors/armor_object.h"
#include "battle/actors/local_player.h"
#include "battle/actors/pet_object.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/free_late.h"
#include "battle/needs.h"
#include "battle/scene/terrain_load.h"
#include "battle/skills/buff_mgr.h"
#include "config/lang.h"
#include "config/records/combat/fight.h"
#include "engine/reflection/hotfix.h"
#include "modules/common/common_module.h"
#include "modules/fight/fight_module.h"
#include "modules/store/store_score_module.h"
#include "net/messages/result.h"
#include "ui/dialogs/dialog_panel.h"
#include "ui/panels/ui_system.h"

/// How a battle ends, step by step: the hero falls and finds no way back, the server hears what was
/// earned, the player sees the result and closes it, and the battle goes.
namespace TQ {

using UI::UISystem;

// The hero falls. A buff brings it back, or money.

RevivalConfig::RevivalConfig(NetProto::FightType type)
{
    if (auto row = Config::FightConfigLO::Get(type)) {
        revivalCount = row->reviveCount;
        costs = row->reviveCostStrs;
    }
}

void BattleBase::OnRoleDeath()
{
    HOTFIX(OnRoleDeath);
    if (isEnded)
        return;
    Ptr<IBuff> buff = nullptr;
    if (!my->buffMgr->CheckBuffAvailable(Config::BuffType::Revive, buff))
        return sellRevival();
    auto revive = [self = Ref(this), buff = Ref(buff)] {
        buff->End();
        auto& kept = self->battleData->buffers;
        if (auto used = std::ranges::find(kept, buff->buffid()); used != kept.end())
            kept.erase(used); // a battle that is resumed does not give it back
        auto& param = buff->config->buffParam;
        self->my->Revival(param ? param->ReviveRate() : 0);
    };
    BeginDelayRevive(Lang::To("复活"), Lang::To("拥有复活BUFF"), Lang::To("立即复活"), 10, revive);
}

void BattleBase::BeginDelayRevive(const std::string& title, const std::string& content,
                                  const std::string& btn, float totalTime, Action onRevival)
{
    HOTFIX_STATIC(BeginDelayRevive, title, content, btn, totalTime, onRevival);
    static const std::string key = "DelayRevive";
    FightTime::SetPause(key, true);
    auto dialog = UISystem::instance->dialogMgr()->ShowSingleBtn(title, content, {});
    if (auto battle = BattleMgr::instance->current.get())
        dialog->closeWith(battle);
    dialog->setClickSpaceClose(false);
    dialog->Set("closeBtn", false);
    dialog->Set("okBtn", UI::Dialog::BtnData::Create(btn, totalTime, true, [onRevival](auto) {
                    FightTime::SetPause(key, false);
                    onRevival();
                    return true;
                }));
}

void BattleBase::sellRevival()
{
    if (!revivalConfig || revivalConfig->revivalCount < 1)
        return ShowEndPanel();
    auto answer = [self = Ref(this)](bool isPaying) {
        if (!isPaying)
            return self->ShowEndPanel();
        FightModule::instance->send_revive([self](auto& reply) { self->on_rec_fun(reply.code); });
    };
    needs::offerRevival(10, revivalConfig, answer);
}

void BattleBase::on_rec_fun(int32_t code)
{
    HOTFIX(on_rec_fun, code);
    if (code != 0)
        return ShowEndPanel();
    --revivalConfig->revivalCount;
    my->Revival(1);
}

// The server hears of the end, and its answer is the result.

void BattleBase::ShowEndPanel()
{
    HOTFIX(ShowEndPanel);
    if (std::exchange(isEnded, true))
        return;
    isWaitTeleport = false;
    battleData->DeleteTemp();
    OnShowEndPanel();
}

void BattleBase::Exit()
{
    HOTFIX(Exit);
    if (!isEnded)
        ShowEndPanel();
    else if (!App::my->netMgr.IsAwaitingReply()) // which may bring the result
        EndBattle();
}

void BattleBase::ReportEnd(const Any& moduleResult, const std::vector<RewardData>& rewards,
                           OnReport onReply)
{
    HOTFIX(ReportEnd, moduleResult, rewards, onReply);
    if (battleData->fightId == 0)
        return onReply(false, {});
    NetProto::FightEndVo vo;
    vo.fightId = battleData->fightId;
    vo.moduleResult = moduleResult;
    for (auto& earned : rewards)
        vo.rewardUnitVos.push_back(
            {std::to_string(earned.mid), std::to_string(earned.level), earned.rewards});
    BattleMgr::instance->endReports.Send(std::move(vo), [self = Ref(this), onReply](auto& reply) {
        if (self || reply.isSucc()) // a refusal tells nothing of a battle that is over
            onReply(reply.isSucc(), reply.content ? *reply.content : NetProto::FightResultVo());
    });
}

void BattleBase::showResult(std::string_view panel, const Any& data)
{
    UISystem::instance->ShowPanel(panel, data);
}

/// The line was lost first: the player is at the main screen, or fights already.
void BattleBase::showLateRewards(const std::vector<NetProto::RewardResult>& rewards)
{
    if (!rewards.empty() && !BattleMgr::instance->isBattleing())
        CommonModule::ShowRewardTips(rewards);
}

void BattleBase::EndWithoutReport()
{
    HOTFIX(EndWithoutReport);
    UISystem::instance->ShowPanel("MainPanel");
    App::my->mainTimer.Register(2.0f, 1, [self = Ref(this)] {
        if (self)
            self->EndBattle();
    });
}

// The player goes back to the main screen, and the battle goes.

void BattleBase::EndBattle()
{
    HOTFIX(EndBattle);
    if (isReleased)
        return;
    isLeaving = true;
    Release();
    auto main = UISystem::Get("MainPanel");
    if (!main || !main->isVisible()) // else the player may have opened something above it
        UISystem::instance->ShowPanel("MainPanel");
    if (StoreScoreModule::instance->IsShowStoreScorePanel())
        UISystem::instance->ShowPanel("StorescorePanel");
    OnEndBattle();
    endLife();
}

/// Whoever still waits for something of this battle holds a Ref, which is none after the last hook.
void BattleBase::Release()
{
    HOTFIX(Release);
    if (std::exchange(isReleased, true))
        return;
    freeLate(shared_from_this());
    isEnded = true; // what is hidden now may answer
    update_frame.end();
    dropRoom();
    TerrainLoad::Destroy();
    if (my)
        my->Destroy();
    for (auto& pet : std::exchange(petObjects, {}))
        if (pet)
            pet->Destroy();
    for (auto& armor : std::exchange(armorObjects, {}))
        if (armor)
            armor->Destroy();
    Event.Release();
    eventSet.removeAllEvents();
    isWaitTeleport = isBeginBattle = false;
    BattleMgr::instance->Release(); // what all battles share: the screen, the clock, the music
    battleData = nullptr;
    OnRelease();
    if (!isLeaving)
        endLife();
}

} // namespace TQ
