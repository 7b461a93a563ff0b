/*
 * Leads the hero through a chapter: BeginChapter looks it up and fills data, BeginMap draws a room
 * for one map and starts it, and OnNextLogic goes on until no map is left. The mapConfig in data
 * is the shared state from which level, terrain and result are read. At the end the rewards go out
 * through ReportEnd, and the result panel waits for the answer; with a fightId of 0 the battle
 * ends without a report.
 */
#include "battle/chapter_battle.h"

#include "battle/fight_time.h"
#include "battle/panel_data.h"
#include "battle/scene/scene_logic.h"
#include "battle/scene/terrain2d.h"
#include "battle/scene/terrain_load.h"
#include "config/records/content/guide.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "modules/dungeon/dungeon_module.h"
#include "modules/system/count_module.h"
#include "net/messages/dungeon.h"
#include "net/messages/fight.h"
#include "ui/panels/ui_system.h"

namespace TQ {

using Config::DungeonMapConfigLO;

ChapterBattle::ChapterBattle(Shared<ChapterBattleData> data) : LevelBattle(data), data(data) {}

void ChapterBattle::BeginChapter(int32_t id)
{
    HOTFIX(BeginChapter, id);
    auto chapter = DungeonMapConfigLO::GetChapter(id);
    if (!chapter) {
        Log::Error("capterid:{0} not find!", id);
        return EndBattle();
    }
    FightTime::Reset();
    // BeginMap may save data, so the chapter and the random source must be in it first.
    data->Init(chapter, rewardRandom());
    BeginMap(*chapter->maps.at(0));
}

void ChapterBattle::BeginMap(const DungeonMapConfigLO& map)
{
    HOTFIX(BeginMap, map);
    data->mapConfig = &map;
    data->logicFileName = RandomLogic(map.resPaths);
    // The first map, level 0, is not saved. For later ones the map and room are already set and
    // the room has not begun, so the save names the room to go on in.
    if (map.level > 0)
        data->Save();
    BeginLogic(data->logicFileName);
}

void ChapterBattle::OnNextLogic()
{
    HOTFIX(OnNextLogic);
    auto& maps = data->Chapter->maps;
    // A map's level is its index in maps: with 5 maps, level 2 leads to maps[3], while level 4
    // gives 5 and ends the chapter.
    auto next = size_t(data->mapConfig->level) + 1;
    if (next >= maps.size())
        return ShowEndPanel();
    BeginMap(*maps[next]);
}

LevelBattle::Level ChapterBattle::level() const
{
    auto map = data->mapConfig;
    return map ? Level{map->id, &map->baseAtts} : Level();
}

int32_t ChapterBattle::GetCurrentLevel() const
{
    HOTFIX(GetCurrentLevel);
    return data->mapConfig ? reached(data->mapConfig->level) : 0;
}

void ChapterBattle::OnTerrainLoadEnd()
{
    HOTFIX(OnTerrainLoadEnd);
    TerrainLoad::currentTerran->SetLogicConfig(data->mapConfig);
}

UI::BattlePanelData ChapterBattle::ShowBattlePanelData() const
{
    HOTFIX(ShowBattlePanelData);
    return {true, true, data->sceneExpValue};
}

void ChapterBattle::OnShowEndPanel()
{
    HOTFIX(OnShowEndPanel);
    if (isCleared()) // its portal is open: what it has given counts
        data->OnBattleEnd();
    if (data->fightId != 0)
        return ShowEndPanel(data->Chapter->id, GetCurrentLevel(), data->GetTotalRewards());
    EndWithoutReport(); // the newbie chapter
    CountModule::instance->send_finishNewbieChapter();
}

void ChapterBattle::ShowEndPanel(int32_t chapter, int32_t level,
                                 const std::vector<RewardData>& rewards)
{
    HOTFIX(ShowEndPanel, chapter, level, rewards);
    auto row = Config::DungeonChapterConfigLO::Get(chapter);
    UI::BattleResultData shown;
    shown.chapter = row ? row->chapterType : 0;
    shown.level = level;
    shown.beat_player = float(chance::between(80, 100));
    // Reaching the last map is not enough: who falls there has not cleared it, and that is no
    // pass.
    shown.pass = isCleared() && ChapterRecord{row, data->mapConfig}.isPass();
    auto maps = DungeonMapConfigLO::GetChapter(chapter);
    // Who falls on the first map reports its level, too; a chapter may have no other.
    bool isReached = shown.pass || !maps || level < maps->last()->level;
    auto show = [self = Ref(this), chapter, shown, isReached](bool isAccepted,
                                                              auto& result) mutable {
        auto& progress = *DungeonModule::instance;
        // Stored progress is not lowered: with 4 stored, a 3 changes nothing. If the report is not
        // accepted it stays as it is, but the result is still shown.
        if (isAccepted && isReached && shown.level >= progress.GetCurrentProgress(chapter))
            progress.SetChapterLevel(chapter, shown.level);
        if (shown.pass)
            EventSet::Global().FireEvent(EventID::CheckGA, GAType::DungeonClear);
        // The panel lists the rewards of the answer, not those that were sent.
        shown.rewards = result.rewardResults;
        ShowResult(self, "BattleResultPanel", shown);
    };
    ReportEnd(NetProto::ChallengeEndParam{chapter, level}, rewards, show);
}

} // namespace TQ
