#include "app/app.h"
#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/battle_base.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/needs.h"
#include "battle/panel_data.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/buff_mgr.h"
#include "config/lang.h"
#include "config/records/combat/fight.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "modules/fight/fight_module.h"
#include "modules/store/store_score_module.h"
#include "net/messages/fight.h"
#include "net/messages/result.h"
#include "net/packet.h"
#include "ui/dialogs/dialog_panel.h"
#include "ui/panels/ui_system.h"

/// What kills give, how the hero comes back, and how a battle ends.
namespace TQ {

using NetProto::Reward;
using NetProto::RewardType;

RevivalConfig::RevivalConfig(NetProto::FightType type)
{
    if (auto row = Config::FightConfigLO::Get(type)) {
        revivalCount = row->reviveCount;
        costs = row->reviveCostStrs;
    }
}

// Kills

BattleBase::Rewards BattleBase::DealRewardGold(const Rewards& rewards) const
{
    HOTFIX(DealRewardGold, rewards);
    Reward coin;
    coin.type = RewardType::CURRENCY;
    coin.amount = 1;
    Rewards all(size_t(chance::between(1, 5)), coin);
    all.insert(all.end(), rewards.begin(), rewards.end());
    return all;
}

static void drop(SceneLogic& room, const Reward& reward, Vector2 center)
{
    switch (reward.type) {
    case RewardType::CURRENCY:
        return room.CreateGolds(reward.amount, center);
    case RewardType::ITEM:
    case RewardType::EQUIP:
        return room.CreateItem(reward.code, center);
    case RewardType::EMPTY:
        if (reward.code == 0)
            return room.CreateGreenLeaf(reward.amount, center, reward);
        if (reward.code == 1)
            return room.CreateBuffEffect(reward.amount, center);
        return Log::Error("reward EMPTY code:{0} is error!", reward.code);
    case RewardType::PET:
        return room.CreatePet(reward.code, center);
    case RewardType::BARRACK_CARD:
        return room.CreateBarrackCard(reward.code, center);
    default:
        Log::Error("reward type:{0} data:{1} is error!", reward.type,
                   Network::Packet::ToString(reward));
    }
}

void BattleBase::OnGreateReward(const Reward& reward, Vector2 center)
{
    HOTFIX(OnGreateReward, reward, center);
}

/// One after the other.
Routine BattleBase::dropAll(Ref<BattleBase> battle, Rewards rewards, Vector2 center)
{
    for (auto& reward : rewards) {
        co_await seconds(0.033f);
        if (!battle || !battle->logic)
            co_return;
        battle->OnGreateReward(reward, center);
        drop(*battle->logic, reward, center);
    }
}

Routine BattleBase::GreateReward(const RewardData& rd, Vector2 center)
{
    HOTFIX(GreateReward, rd, center);
    return dropAll(this, DealRewardGold(rd.rewards), center);
}

void BattleBase::OnRewardMonster(Ptr<Monster> monster)
{
    HOTFIX(OnRewardMonster, monster);
    if (my)
        my->buffMgr->OnKillMonster(monster);
    auto rd = OnMonsterReward(monster);
    if (!rd || isReleased)
        return;
    if (!rd->rewards.empty())
        battleData->AddReward(*rd);
    App::my->main.start(GreateReward(*rd, monster->position()));
}

std::vector<RewardData> BattleBase::GetShowRewards() const
{
    HOTFIX(GetShowRewards);
    return battleData->GetShowRewards();
}

Ptr<FlyMgr> BattleBase::flyMgr() const
{
    HOTFIX(flyMgr);
    return BattleMgr::instance->flyMgr.get();
}

void BattleBase::OnAddBuff(int32_t buffid)
{
    HOTFIX(OnAddBuff, buffid);
    battleData->buffers.push_back(buffid);
}

UI::BattlePanelData BattleBase::ShowBattlePanelData() const
{
    HOTFIX(ShowBattlePanelData);
    return {};
}

// The hero's death

void BattleBase::BeginDelayRevive(const std::string& title, const std::string& content,
                                  const std::string& btn, float totalTime, Action onRevival)
{
    HOTFIX_STATIC(BeginDelayRevive, title, content, btn, totalTime, onRevival);
    static const std::string key = "DelayRevive";
    FightTime::SetPause(key, true);
    auto dialog = UI::UISystem::instance->dialogMgr()->ShowSingleBtn(title, content, {});
    dialog->setClickSpaceClose(false);
    dialog->Set("closeBtn", false);
    dialog->Set("okBtn", UI::Dialog::BtnData::Create(btn, totalTime, true, [onRevival](auto) {
                    FightTime::SetPause(key, false);
                    onRevival();
                    return true;
                }));
}

void BattleBase::OnRoleDeath()
{
    HOTFIX(OnRoleDeath);
    if (isEnded)
        return;
    Ptr<IBuff> buff = nullptr;
    if (!my->buffMgr->CheckBuffAvailable(Config::BuffType::Revive, buff))
        return sellRevival();
    auto revive = [hero = my, buff = Ref(buff), data = battleData] {
        if (!hero)
            return; // the battle has ended meanwhile
        buff->End();
        if (auto used = std::ranges::find(data->buffers, buff->buffid());
            used != data->buffers.end())
            data->buffers.erase(used); // a battle that is resumed does not give it back
        auto& param = buff->config->buffParam;
        hero->Revival(param ? param->ReviveRate() : 0);
    };
    BeginDelayRevive(Lang::To("复活"), Lang::To("拥有复活BUFF"), Lang::To("立即复活"), 10, revive);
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

// The battle's end

void BattleBase::ShowEndPanel()
{
    HOTFIX(ShowEndPanel);
    if (isReleased || std::exchange(isEnded, true))
        return;
    isWaitTeleport = false;
    battleData->DeleteTemp();
    OnShowEndPanel();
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
    FightModule::instance->send_fightEnd(vo, [onReply](auto& reply) {
        onReply(reply.isSucc(), reply.content ? *reply.content : NetProto::FightResultVo());
    });
}

void BattleBase::EndWithoutReport()
{
    HOTFIX(EndWithoutReport);
    UI::UISystem::instance->ShowPanel("MainPanel");
    App::my->mainTimer.Register(2.0f, 1, [self = Ref(this)] {
        if (self && !self->isReleased)
            self->EndBattle();
    });
}

void BattleBase::EndBattle()
{
    HOTFIX(EndBattle);
    Release();
    UI::UISystem::instance->ShowPanel("MainPanel");
    App::my->soundMgr.PlayBackage("背景音乐");
    if (StoreScoreModule::instance->IsShowStoreScorePanel())
        UI::UISystem::instance->ShowPanel("StorescorePanel");
    OnEndBattle();
}

} // namespace TQ
