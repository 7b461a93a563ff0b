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
#include "engine/hotfix.h"
#include "net/messages/adventure.h"
#include "ui/panels/ui_system.h"

namespace TQ {

using Config::AdventureLevelConfigLO;

static void hideSuccess()
{
    UI::UISystem::instance->HidePanel("AdventureSuccessPanel");
}

std::shared_ptr<BattleBase> AdventureBattleData::Create()
{
    HOTFIX(Create);
    return std::make_shared<AdventureBattle>(
        std::static_pointer_cast<AdventureBattleData>(shared_from_this()));
}

AdventureBattle::AdventureBattle(std::shared_ptr<AdventureBattleData> data)
    : LevelBattle(data), data(data)
{
}

void AdventureBattle::BeginChapter(int32_t level)
{
    HOTFIX(BeginChapter, level);
    FightTime::Reset();
    BattleMgr::instance->SetPause(false); // the screen that begins it anew has held it
    isWaitTeleport = false;
    data->InitRandom(rewardRandomSeed);
    data->level = level - 1;
    data->mapConfig = AdventureLevelConfigLO::TryGetValue(level - 1); // none below the first
    isEmptyRoom = true;
    auto* room = Config::AdventureConstantConfigLO::Get("EMPTY_ROOM");
    BeginLogic(room ? room->content : "");
}

LevelBattle::Level AdventureBattle::level() const
{
    auto* map = data->mapConfig;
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
    if (data->mapConfig && data->mapConfig->skillNum > 0)
        UI::UISystem::instance->ShowPanel("AdventureRandomSkillPanel");
    else if (onend)
        onend();
}

void AdventureBattle::OnTerrainLoadEnd()
{
    HOTFIX(OnTerrainLoadEnd);
    TerrainLoad::currentTerran->SetLogicConfig(data->mapConfig ? data->mapConfig->id : data->level,
                                               isEmptyRoom);
    hideSuccess();
}

void AdventureBattle::OnSceneLogicEnd()
{
    HOTFIX(OnSceneLogicEnd);
    int32_t cleared = data->mapConfig ? data->mapConfig->id : data->level;
    if (!isEmptyRoom)
        UI::UISystem::instance->ShowPanel("AdventureSuccessPanel", cleared);
    if (auto* terrain = TerrainLoad::currentTerran.get())
        terrain->SetLogicEnd(cleared);
    isWaitTeleport = true;
    AttHelp::AddTempWiDiBuff(my.get());
}

void AdventureBattle::OnNextLogic()
{
    HOTFIX(OnNextLogic);
    hideSuccess();
    int32_t next = (isEmptyRoom ? data->level : data->mapConfig->id) + 1;
    auto* map = AdventureLevelConfigLO::TryGetValue(next);
    if (!map)
        return ShowEndPanel();
    isEmptyRoom = false;
    logic->Release();
    data->mapConfig = map;
    data->logicFileName = data->RandomLogic(map->resPaths);
    BeginLogic(data->logicFileName);
}

void AdventureBattle::OnShowEndPanel()
{
    HOTFIX(OnShowEndPanel);
    hideSuccess();
    int32_t level = GetCurrentLevel();
    ReportEnd(NetProto::AdventureFightEndParam{level},
              [self = Ref(this), level](bool isAccepted, const NetProto::FightResultVo& result) {
                  if (isAccepted)
                      needs::adventureReached(level);
                  UI::AdventureResultData shown{result.rewardResults, level};
                  shown.rank = result.moduleResult.isNone() ? 0 : result.moduleResult.to<int32_t>();
                  shown.onend = [self] { self->EndBattle(); };
                  UI::UISystem::instance->ShowPanel("AdventureResultPanel", shown);
              });
}

} // namespace TQ
