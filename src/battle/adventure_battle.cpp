/*
 * Drives the adventure as a chain of rooms, one config row per level. BeginChapter resets the data
 * to the level before the one asked for and loads an empty room. When a room's logic ends, the
 * terrain is told and the portal opened, and OnNextLogic then looks up the following level. If
 * there is none, the end panel takes over: it reports the level and the rewards, or ends without a
 * report when no server fight is behind the battle.
 */
#include "battle/adventure_battle.h"

#include "app/app.h"
#include "battle/actors/local_player.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/needs.h"
#include "battle/panel_data.h"
#include "battle/scene/scene_logic.h"
#include "battle/scene/terrain2d.h"
#include "battle/scene/terrain_load.h"
#include "battle/skills/att_help.h"
#include "battle/skills/buff_mgr.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "modules/adventure/adventure_module.h"
#include "net/messages/adventure.h"
#include "ui/panels/ui_system.h"

namespace TQ {

using Config::AdventureLevelConfigLO;

Shared<BattleBase> AdventureBattleData::Create()
{
    HOTFIX(Create);
    return std::make_shared<AdventureBattle>(
        std::static_pointer_cast<AdventureBattleData>(shared_from_this()));
}

void AdventureBattleData::Init(int32_t level, const CustomRandom2& rewards)
{
    HOTFIX(Init, level, rewards);
    this->level = level;
    InitRandom(rewards);
}

AdventureBattle::AdventureBattle(Shared<AdventureBattleData> data) : LevelBattle(data), data(data)
{
}

void AdventureBattle::BeginChapter(int32_t level)
{
    HOTFIX(BeginChapter, level);
    FightTime::Reset();
    Ptr<IBuff> shield = nullptr; // which the clock no longer ends
    if (my && my->buffMgr->HasBuff(AttHelp::TempWidiBuff, shield))
        shield->End();
    BattleMgr::instance->SetPause(false); // the screen that begins it anew has held it
    level = std::max(level, 1);           // whatever was asked for
    // The data holds the level before the one to be played, because OnNextLogic adds 1. Asked for
    // 5, it stores 4 and the portal leads to 5; asked for 0, it stores 0 and leads to 1.
    data->Init(level - 1, rewardRandom());
    data->mapConfig = AdventureLevelConfigLO::Get(level - 1);
    // Level 0 may have no row, so everything that reads mapConfig during the empty room has to
    // allow for null.
    data->logicFileName = data->mapConfig ? RandomLogic(data->mapConfig->resPaths) : "";
    isEmptyRoom = true;
    BeginLogic(AdventureModule::instance->GetEmptyRoom());
}

LevelBattle::Level AdventureBattle::level() const
{
    auto map = data->mapConfig;
    return map ? Level{map->id, &map->baseAtts} : Level();
}

int32_t AdventureBattle::GetCurrentLevel() const
{
    HOTFIX(GetCurrentLevel);
    return data->mapConfig ? reached(data->mapConfig->id) : 0;
}

void AdventureBattle::OnGameStartReward(Action onend)
{
    HOTFIX(OnGameStartReward, onend);
    GetGameStartReward(data->mapConfig ? data->mapConfig->skillNum : 0, 0.5f, onend);
}

void AdventureBattle::GetGameStartReward(int32_t count, float delay, Action onend)
{
    HOTFIX(GetGameStartReward, count, delay, onend);
    if (count > 0)
        needs::offerRandomSkills();
    else if (onend)
        onend();
}

void AdventureBattle::OnTerrainLoadEnd()
{
    HOTFIX(OnTerrainLoadEnd);
    // Without a row the terrain gets the stored level instead, which is 0 for a climb from the
    // first one.
    TerrainLoad::currentTerran->SetLogicConfig(data->mapConfig ? data->mapConfig->id : data->level,
                                               isEmptyRoom);
    needs::hideSuccess();
}

void AdventureBattle::OnSceneLogicEnd()
{
    HOTFIX(OnSceneLogicEnd);
    // OnSceneReward calls this back before it returns, so the portal is already open when this
    // method ends.
    OnSceneReward([self = Ref(this)] {
        if (auto terrain = TerrainLoad::currentTerran.get())
            terrain->SetLogicEnd(self->level().id);
        self->isWaitTeleport = true;
        AttHelp::AddTempWiDiBuff(self->my.get());
    });
}

void AdventureBattle::OnSceneReward(Action onend)
{
    HOTFIX(OnSceneReward, onend);
    // The empty room shows no success even when it has a row, since nothing was cleared in it.
    isRewardEnd = data->mapConfig != nullptr;
    if (!isRewardEnd)
        needs::hideSuccess();
    else if (!isEmptyRoom)
        needs::showSuccess(data->mapConfig->id);
    onend();
}

void AdventureBattle::OnNextLogic()
{
    HOTFIX(OnNextLogic);
    needs::hideSuccess();
    // data->level stays as BeginChapter set it, so it counts only in the empty room. With 4
    // stored, the first step gives 5; from then on the id of the played map is the base, and 5
    // gives 6. That map cannot be null here, as isEmptyRoom is cleared only where mapConfig is
    // set.
    int32_t next = plus(isEmptyRoom ? data->level : data->mapConfig->id, 1);
    // Looked up before anything changes, so the end panel still finds the last played map when the
    // levels run out.
    auto map = AdventureLevelConfigLO::TryGetValue(next);
    if (!map)
        return ShowEndPanel();
    isEmptyRoom = false;
    data->mapConfig = map;
    data->logicFileName = RandomLogic(map->resPaths);
    BeginLogic(data->logicFileName);
}

void AdventureBattle::OnShowEndPanel()
{
    HOTFIX(OnShowEndPanel);
    if (isCleared()) // its portal is open: what it has given counts
        data->OnBattleEnd();
    needs::hideSuccess();
    if (data->fightId == 0)
        return EndWithoutReport();
    ShowEndPanel(GetCurrentLevel(), data->GetTotalRewards());
}

void AdventureBattle::ShowEndPanel(int32_t level, const std::vector<RewardData>& rewards)
{
    HOTFIX(ShowEndPanel, level, rewards);
    // The reply uses only the captured level and the Ref, because it may come when the battle is
    // gone; ShowResult then takes its path for late rewards.
    ReportEnd(NetProto::AdventureFightEndParam{level}, rewards,
              [self = Ref(this), level](bool isAccepted, const NetProto::FightResultVo& result) {
                  if (isAccepted)
                      AdventureModule::instance->OnReached(level);
                  UI::AdventureResultData shown{result.rewardResults, level};
                  shown.rank = result.moduleResult.number<int32_t>();
                  ShowResult(self, "AdventureResultPanel", shown);
              });
}

} // namespace TQ
