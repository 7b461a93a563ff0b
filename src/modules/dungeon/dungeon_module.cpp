/*
 * Keeps track of the player's way through the chapters. The stored fact is the id of the furthest
 * cleared map of each chapter in serverData; progress, completion, access and the chapter to offer
 * are all derived from it and the config tables, mostly through FurthestMap and IsComplete.
 * SetChapterLevel moves the progress on, and a completed chapter also updates the lowest combat
 * power and the choice kept on the device.
 */
#include "modules/dungeon/dungeon_module.h"

#include "engine/reflection/hotfix.h"
#include "modules/dungeon/challenge_cache_data.h"
#include "modules/or_new.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"

#include <ranges>

namespace TQ {

using Config::ChapterDifficult;
using Config::DungeonChapterConfigLO;
using Config::DungeonMapConfigLO;

// From the easiest to the hardest; GetCurrentChapter depends on this order when it walks the list
// backwards.
static constexpr ChapterDifficult DIFFICULTIES[] = {ChapterDifficult::EASY, ChapterDifficult::ELITE,
                                                    ChapterDifficult::EPIC};

// A difficulty without a group gives an empty range, so callers can loop without a check. The view
// copies nothing and refers to the rows of the table.
static auto lastToFirst(ChapterDifficult difficult)
{
    using Chapters = std::span<Ptr<const DungeonChapterConfigLO> const>;
    auto group = DungeonChapterConfigLO::GetDifficult(difficult);
    return std::views::reverse(group ? Chapters(group->configs) : Chapters());
}

void DungeonFacade::send_sweep(int32_t chapterId, int32_t times,
                               OnReply<NetProto::DungeonSweepVo> onReply)
{
    HOTFIX(send_sweep, chapterId, times, onReply);
    Send(SWEEP, Params{{"chapterId", chapterId}, {"times", times}}, std::move(onReply));
}

void DungeonFacade::send_startChallenge(int32_t chapterId,
                                        OnReply<std::vector<NetProto::CostItemResult>> onReply)
{
    HOTFIX(send_startChallenge, chapterId, onReply);
    Send(START_CHALLENGE, Params{{"chapterId", chapterId}}, std::move(onReply));
}

void DungeonModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    // Replaced in any case: data without such a record leaves no record at all.
    serverData = recordOf<NetProto::DungeonLoginInfoVo>(data);
}

std::optional<int32_t> DungeonModule::FurthestMap(int32_t chapter) const
{
    HOTFIX(FurthestMap, chapter);
    // An empty result means that the chapter has no entry yet, which IsCanEnter takes as not
    // entered.
    if (!serverData || !serverData->chapters.contains(chapter))
        return {};
    return serverData->chapters.at(chapter);
}

int32_t DungeonModule::GetCurrentProgress(int32_t chapter) const
{
    HOTFIX(GetCurrentProgress, chapter);
    auto id = FurthestMap(chapter);
    // The record holds a map's id, while progress is its place in the chapter, hence the way
    // through the table.
    auto map = id ? DungeonMapConfigLO::Get(*id) : nullptr;
    return map ? map->level : 0;
}

void DungeonModule::SetChapterLevel(int32_t chapter, int32_t level)
{
    HOTFIX(SetChapterLevel, chapter, level);
    auto group = DungeonMapConfigLO::GetChapter(chapter);
    if (!group || level < 0)
        return;
    int32_t last = group->last()->level;
    // The level serves as an index into the chapter's maps, so they must be sorted by level from
    // 0. A level beyond the end is cut: 12 becomes 9 if the last is 9. orNew also makes sure that
    // there is a record, which OnCompleted uses unchecked.
    orNew(serverData).chapters[chapter] = group->maps[size_t(std::min(level, last))]->id;
    // Only after the map is stored, because OnCompleted asks for the current chapter, and that
    // depends on this one counting as complete.
    if (level >= last)
        OnCompleted(chapter);
    Event.fireEvent(EventID::OnChapterLevelChange);
}

void DungeonModule::OnCompleted(int32_t chapter)
{
    HOTFIX(OnCompleted, chapter);
    int32_t fight = PlayerModule::instance->GetFight();
    // The first clear inserts its own combat power; later ones can only lower it. With 5000
    // stored, a clear at 4200 makes it 4200, and one at 6000 changes nothing.
    int32_t& lowest = serverData->passFight.try_emplace(chapter, fight).first.value();
    lowest = std::min(lowest, fight);
    PCD<UI::ChallengeCacheData>::data().chapter = GetCurrentChapter();
}

bool DungeonModule::IsComplete(int32_t chapter) const
{
    HOTFIX(IsComplete, chapter);
    auto id = FurthestMap(chapter);
    auto group = id ? DungeonMapConfigLO::GetChapter(chapter) : nullptr;
    // Complete means that the furthest map is the chapter's last one.
    return group && group->last()->id == id;
}

bool DungeonModule::IsCanEnter(int32_t chapter) const
{
    HOTFIX(IsCanEnter, chapter);
    // A chapter with progress stays open whatever its prerequisites say. Otherwise all of them
    // must be complete, which also holds for a chapter that has none; an unknown chapter is
    // closed.
    if (FurthestMap(chapter))
        return true;
    auto row = DungeonChapterConfigLO::Get(chapter);
    return row &&
           std::ranges::all_of(row->preChapterIds, [this](int32_t id) { return IsComplete(id); });
}

bool DungeonModule::GetDifficcultyProgress(Difficult difficult, int32_t& chapter,
                                           int32_t& level) const
{
    HOTFIX(GetDifficcultyProgress, difficult, chapter, level);
    chapter = level = -1;
    // Runs from the last chapter to the first, so the first hit is the furthest one.
    for (auto row : lastToFirst(difficult))
        if (auto map = FurthestMap(row->id)) {
            chapter = row->id;
            level = *map;
            return true;
        }
    return false;
}

bool DungeonModule::GetDifficcultyUnlockProgress(Difficult difficult, int32_t& chapter) const
{
    HOTFIX(GetDifficcultyUnlockProgress, difficult, chapter);
    auto rows = lastToFirst(difficult);
    chapter = rows.empty() ? -1 : rows.front()->id;
    // `chapter` trails one step behind the loop. With chapters 1, 2, 3 and 2 complete, it is 3
    // when the loop reaches 2, and 3 is the answer. If 3 itself is complete it stays 3, and if
    // none is, the loop ends with 1.
    for (auto row : rows) {
        if (IsComplete(row->id))
            return true;
        chapter = row->id;
    }
    return false;
}

int32_t DungeonModule::GetCurrentChapter() const
{
    HOTFIX(GetCurrentChapter);
    int32_t chapter = -1;
    // The hardest difficulty with a complete chapter decides: with one complete in elite and none
    // in epic, the offer comes from elite.
    for (auto difficult : DIFFICULTIES | std::views::reverse)
        if (GetDifficcultyUnlockProgress(difficult, chapter))
            return chapter;
    GetDifficcultyUnlockProgress(Difficult::EASY, chapter);
    return chapter;
}

OrderedMap<ChapterDifficult, ChapterRecord> DungeonModule::GetDifficultProgress() const
{
    HOTFIX(GetDifficultProgress);
    OrderedMap<Difficult, ChapterRecord> all;
    int32_t chapter = 0, map = 0;
    // The second output is a map id and not a place, so it can be looked up directly.
    for (auto difficult : DIFFICULTIES)
        if (GetDifficcultyProgress(difficult, chapter, map))
            all[difficult] = {DungeonChapterConfigLO::Get(chapter), DungeonMapConfigLO::Get(map)};
    return all;
}

Shared<NetProto::ChapterRecordVo> DungeonModule::GetGlobalChapterRecord(int32_t chapterId) const
{
    HOTFIX(GetGlobalChapterRecord, chapterId);
    // Null both before the login and for a chapter without a record.
    return serverData ? valueIn(serverData->globalChapterRecord, chapterId) : nullptr;
}

int32_t DungeonModule::GetPassFight(int32_t chapterId) const
{
    HOTFIX(GetPassFight, chapterId);
    return serverData ? valueIn(serverData->passFight, chapterId) : 0;
}

void DungeonModule::onRec_pushStartTeamDungeon(const NetProto::StartDungeonVo& start)
{
    HOTFIX(onRec_pushStartTeamDungeon, start);
}

void DungeonModule::onRec_pushPassRecord(const NetProto::DungeonChapterRecordVo& record)
{
    HOTFIX(onRec_pushPassRecord, record);
    // Without a record to store, or before there is login data to store it in, the push is dropped
    // and no event is fired.
    if (!record.chapterRecordVo || !serverData)
        return;
    serverData->globalChapterRecord[record.chapterId] = record.chapterRecordVo;
    Event.fireEvent(EventID::OnChapterRecordChange);
}

} // namespace TQ

DESCRIBE(TQ::DungeonModule);
