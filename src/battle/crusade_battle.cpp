/*
 * Runs a hunt from boss to boss: a rest room, then a boss room, then a question to the server that
 * carries the wounds and brings the next boss or the end. The server's figures in crusadeParams
 * are the start of each room, and quarry is the monster whose hp is measured against them. The
 * wounds of earlier rooms go out with each question and those of the last room with the final
 * report, so nothing may be counted in both. While an answer is awaited, an end is only noted, and
 * Release leaves a report for later if the line is lost.
 */
#include "battle/crusade_battle.h"

#include "app/app.h"
#include "battle/actors/monster.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/level_battle.h"
#include "battle/panel_data.h"
#include "battle/scene/scene_logic.h"
#include "battle/scene/terrain2d.h"
#include "battle/scene/terrain_load.h"
#include "battle/skills/att_set.h"
#include "config/records/combat/monster.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "modules/crusade/crusade_module.h"
#include "net/messages/fight.h"
#include "ui/panels/ui_system.h"

namespace TQ {

using Config::CrusadeBossConfigLO;

Shared<BattleBase> CrusadeBattleData::Create()
{
    HOTFIX(Create);
    return std::make_shared<CrusadeBattle>(
        std::static_pointer_cast<CrusadeBattleData>(shared_from_this()));
}

void CrusadeBattleData::Init(const NetProto::CrusadeFightModuleParams& params)
{
    HOTFIX(Init, params);
    crusadeParams = params;
}

CrusadeBattle::CrusadeBattle(Shared<CrusadeBattleData> data) : BattleBase(data), data(data) {}

bool CrusadeBattle::OnInit(const Any& start)
{
    HOTFIX(OnInit, start);
    auto fight = start.as<NetProto::FightStartVo>();
    if (!fight)
        return false;
    BeginChapter(fight->moduleInfo.to<NetProto::CrusadeFightModuleParams>());
    return true;
}

void CrusadeBattle::BeginChapter(const NetProto::CrusadeFightModuleParams& params)
{
    HOTFIX(BeginChapter, params);
    FightTime::Reset();
    data->Init(params);
    data->bossConfig = CrusadeBossConfigLO::Get(params.bossConfigId);
    data->isRest = true;
    // A missing boss row must not be read here; BeginLogic gets a name without a room instead.
    data->logicFileName = data->bossConfig ? data->bossConfig->restChapter : "";
    BeginLogic(data->logicFileName); // which ends the battle if there is no such room
}

void CrusadeBattle::OnTerrainLoadEnd()
{
    HOTFIX(OnTerrainLoadEnd);
    TerrainLoad::currentTerran->SetLogicConfig(data->bossConfig->id, false);
}

void CrusadeBattle::OnMonsterInitAtt(Ptr<Monster> monster)
{
    HOTFIX(OnMonsterInitAtt, monster);
    bool isBoss = monster->config->isBoss;
    // The first monster is taken, and a boss replaces it only if it was none. If a minion, the
    // boss and another minion come in turn, the boss stays the quarry.
    if (!quarry || (isBoss && !quarry->isBoss))
        quarry = {monster, isBoss};
    auto& config = *data->bossConfig;
    auto row = Config::CrusadeBossRationConfigLO::Get(int32_t(data->crusadeParams.ratioConfigId));
    // The ratio applies to the base attributes, and a missing row leaves them as they are. Both hp
    // values are set afterwards without it: the maximum from the boss's row, the present hp from
    // what the server remembers.
    InitBaseAtt(*monster, config.initAttr, row ? row->ratio : 1);
    monster->attSet->InitAtt("HP_MAX", double(config.initHp), true);
    monster->attSet->InitAtt("CURRENT_HP", double(data->crusadeParams.bossLeaveHp), true);
}

// Rooms

double CrusadeBattle::GetEndHp() const
{
    HOTFIX(GetEndHp);
    // In the rest room, or before a monster has come, the hp are those at the start, so the wounds
    // are zero.
    if (data->isRest || !quarry)
        return double(data->crusadeParams.bossLeaveHp);
    // A quarry that is gone has died, so all its remaining hp count as wounds.
    return quarry->monster ? quarry->monster->attSet->CURRENT_HP : 0;
}

NetProto::CrusadeFightEndVo CrusadeBattle::wounds(double endHp) const
{
    HOTFIX(wounds, endHp);
    int64_t left = wholeHp(endHp);
    // With 1000 hp at the start and 400 left this gives 400 and 600.
    return {left, minus(data->crusadeParams.bossLeaveHp, left)};
}

void CrusadeBattle::openPortal()
{
    if (auto terrain = TerrainLoad::currentTerran.get())
        terrain->SetLogicEnd(1);
    isWaitTeleport = true;
}

void CrusadeBattle::OnSceneLogicEnd()
{
    HOTFIX(OnSceneLogicEnd);
    if (data->isRest)
        return openPortal();
    isAskingForNext = true;
    auto take = [self = Ref(this)](Ptr<const NetProto::ContinueChallengeVo> next) {
        // The flag must fall first, or ShowEndPanel would only note the end again instead of
        // showing it.
        self->isAskingForNext = false;
        // While the question was open, isEnded only noted that an end is due. It is cleared so
        // that the answer is handled as in a running battle, and the end follows below.
        bool isEndDue = std::exchange(self->isEnded, false);
        self->OnSendContinueChallenge(next);
        if (isEndDue) // the player has left meanwhile, or the hero has fallen
            self->ShowEndPanel();
    };
    // A failed question is treated like an answer without a next boss.
    CrusadeModule::instance->SendContinueChallenge(
        wounds(GetEndHp()), [take](auto& next) { take(&next); }, [take] { take(nullptr); });
}

/// Without a next boss the crusade is over.
void CrusadeBattle::OnSendContinueChallenge(Ptr<const NetProto::ContinueChallengeVo> next)
{
    HOTFIX(OnSendContinueChallenge, next);
    bool isOver = !next || next->currentBossConfigId == -1;
    auto config = isOver ? nullptr : CrusadeBossConfigLO::Get(next->currentBossConfigId);
    if (!config)
        return ShowEndPanel();
    // This must stand before the lines below, since wounds reads the old boss's hp from
    // crusadeParams and from quarry.
    allDamge += wounds(GetEndHp()).damage; // that of the last room comes with the result
    data->bossConfig = config;
    data->logicFileName = config->bossChapter;
    data->crusadeParams.bossConfigId = config->id;
    data->crusadeParams.bossLeaveHp = next->bossRemainderHp;
    data->crusadeParams.ratioConfigId = next->ratioConfigId;
    // From here GetEndHp gives the new boss's remaining hp, so leaving before it appears adds no
    // damage.
    quarry.reset();
    openPortal();
    NextBoss();
}

void CrusadeBattle::NextBoss()
{
    HOTFIX(NextBoss);
}

void CrusadeBattle::OnNextLogic()
{
    HOTFIX(OnNextLogic);
    // Only the way out of the rest room needs the name set here; after a boss
    // OnSendContinueChallenge has already set it.
    if (std::exchange(data->isRest, false))
        data->logicFileName = data->bossConfig->bossChapter;
    quarry.reset(); // of the room that it leaves
    BeginLogic(data->logicFileName);
}

// Screens

void CrusadeBattle::OnGameStartReward(Action onend)
{
    HOTFIX(OnGameStartReward, onend);
    UI::UISystem::instance->ShowPanel("CrusadeRandomSkillPanel");
}

UI::BattlePanelData CrusadeBattle::ShowBattlePanelData() const
{
    HOTFIX(ShowBattlePanelData);
    return {true};
}

/// Waits for the next boss's name: only that tells whether the last wounds have counted.
void CrusadeBattle::ShowEndPanel()
{
    HOTFIX(ShowEndPanel);
    if (isAskingForNext)
        isEnded = true; // and the answer leads back here
    else
        BattleBase::ShowEndPanel();
}

void CrusadeBattle::OnShowEndPanel()
{
    HOTFIX(OnShowEndPanel);
    ShowEndPanel2(GetEndHp());
}

void CrusadeBattle::ShowEndPanel2(double endHp)
{
    HOTFIX(ShowEndPanel2, endHp);
    auto vo = wounds(endHp);
    // The report carries the last room's wounds alone, while the panel shows the sum: 500 from
    // earlier rooms and 300 here are shown as 800.
    increase(allDamge, vo.damage);
    ReportEnd(vo, {}, [self = Ref(this), hurt = allDamge](bool, auto& result) {
        int64_t today = CrusadeModule::instance->crusadeBossInfoVo.dailyAccumulativeDamage;
        UI::CrusadeResultData shown{hurt, plus(hurt, today), result.rewardResults};
        ShowResult(self, "CrusadeResultPanel", shown);
    });
}

/// A line that is lost while the server is asked takes the battle along, but not its end.
void CrusadeBattle::Release()
{
    HOTFIX(Release);
    bool isLost = App::my && !App::my->netMgr.IsAwaitingReply();
    // The exchange comes first so that the flag is cleared in any case. leaveEnd reads the
    // quarry's hp and therefore runs before the base releases the battle.
    if (std::exchange(isAskingForNext, false) && isLost && data->fightId != 0)
        leaveEnd();
    BattleBase::Release();
}

/// Whether the server has heard of the boss's death, the next login tells: then there is another.
void CrusadeBattle::leaveEnd() const
{
    // The values are copied and the battle is not captured, because the report is written later,
    // when the battle may be gone.
    auto write = [fight = data->fightId, boss = data->crusadeParams.bossConfigId,
                  told = wounds(GetEndHp())] {
        auto& now = CrusadeModule::instance->crusadeBossInfoVo;
        // If the fight was against boss 7 and the server now names 8, the wounds have counted, and
        // the report gives 8's hp with no damage. If it still names 7, the wounds go out as they
        // were.
        bool isKnown = now.currentBossConfigId != boss;
        auto untold = isKnown ? NetProto::CrusadeFightEndVo{now.bossRemainderHp, 0} : told;
        return NetProto::FightEndVo{fight, untold};
    };
    BattleMgr::instance->endReports.Prepare(write, [](auto& reply) {
        if (reply.isSucc() && reply.content)
            showLateRewards(reply.content->rewardResults);
    });
}

std::vector<RewardData> CrusadeBattleData::GetTotalRewards() const
{
    HOTFIX(GetTotalRewards);
    return {};
}

void CrusadeBattle::OnRewardMonster(Ptr<Monster> monster)
{
    HOTFIX(OnRewardMonster, monster);
}

} // namespace TQ
