/*
 * Groups the dungeon's rows after a load and answers lookups by difficulty, chapter and level.
 * Chapters and levels are built in OnAllLoadEnd, so their lookups find nothing before it; the
 * difficulties are only cleared there and grouped at the next request. The groupings live in
 * tables shared by the whole program, and the pointers handed out lead into them. The readers for
 * welfare and demon texts stand apart from this.
 */
#include "config/records/combat/dungeon.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "foundation/values/counts.h"

namespace Config {
namespace {

/// Rows in groups. Callers may still hold those of an earlier load, so no group is ever freed.
template <class Key, class Group>
struct Groups {
    // Forgets the keys only. The next load then fills new groups, and the old ones keep their rows
    // for whoever still holds them.
    void clear() { byKey.clear(); }
    Group& at(Key key)
    {
        Ptr<Group>& group = byKey[key];
        // A deque doesn't move its elements when it grows at the end, so the pointers in byKey
        // stay valid; a vector would break them.
        if (!group)
            group = &all.emplace_back();
        return *group;
    }
    // Adds nothing for an unknown key, unlike at().
    Ptr<Group> find(Key key) const
    {
        auto group = byKey.find(key);
        return group == byKey.end() ? nullptr : group->second;
    }

    OrderedMap<Key, Ptr<Group>> byKey;
    std::deque<Group> all;
};

auto& diff_alls = *new Groups<ChapterDifficult, DungeonChapterConfigLO::Difficult>;
auto& Chapters = *new Groups<int32_t, DungeonMapConfigLO::Chapter>;
auto& Levels = *new std::vector<Ptr<const DungeonLevelConfigLO>>; // by level - 1

/// 1 divided by the number, without its fraction. The last factor makes up for what binary numbers
/// lose: without it 0.00001 would give 99999.
int32_t reciprocal(std::string_view text)
{
    // "0.25" gives 4 and "0.3" gives 3.
    double quotient = 1 / fieldAs<double>(text) * (1 + 1e-15);
    // Written as a negation so that NaN fails as well. A text of "0" gives infinity and ends here
    // too, before a cast that would be undefined for it.
    if (!(std::abs(quotient) < 0x1p31))
        fields::fail(text);
    return int32_t(quotient);
}

std::optional<DungeonDemon> parseDemon(std::string_view text)
{
    // Both "3;0.25" and "3:0.25" are read; the semicolon wins if both signs occur. A lone "3" is
    // logged and gives none.
    const char* separator = text.find(';') != text.npos ? ";" : ":";
    auto parts = split(text, separator);
    if (parts.size() > 1)
        return DungeonDemon{fieldAs<int32_t>(parts[0]), reciprocal(parts[1])};
    if (!text.empty())
        Log::Error("恶魔技能:{0}格式错误!", text);
    return {};
}

/// When somebody first asks: it makes every row.
void groupByDifficulty()
{
    for (auto& [id, row] : DungeonChapterConfigLO::GetAll())
        diff_alls.at(row->difficult).configs.push_back(row);
    for (auto& [difficult, group] : diff_alls.byKey)
        std::ranges::stable_sort(group->configs, {}, &DungeonChapterConfigLO::chapterType);
}

} // namespace

std::optional<DungeonWelfare> DungeonWelfare::ReaderBinary(std::string_view text)
{
    HOTFIX_STATIC(ReaderBinary, text);
    return parseOrLog("DungeonWelfare error:{0}", text, readFields<DungeonWelfare, ';'>);
}

std::optional<DungeonDemon> DungeonDemon::ReaderBinary(std::string_view text)
{
    HOTFIX_STATIC(ReaderBinary, text);
    return parseOrLog("DungeonDemon error:{0}", text, parseDemon);
}

void DungeonChapterConfigLO::OnAllLoadEnd()
{
    HOTFIX_STATIC(OnAllLoadEnd);
    diff_alls.clear();
}

Ptr<const DungeonChapterConfigLO::Difficult>
DungeonChapterConfigLO::GetDifficult(ChapterDifficult difficult)
{
    HOTFIX_STATIC(GetDifficult, difficult);
    // Empty stands for not grouped since the last load.
    if (diff_alls.byKey.empty())
        groupByDifficulty();
    auto group = diff_alls.find(difficult);
    if (!group)
        Log::Error("DungeonChapterConfigLO type:{0} not find!", difficult);
    return group;
}

void DungeonMapConfigLO::OnAllLoadEnd()
{
    HOTFIX_STATIC(OnAllLoadEnd);
    // Must come before the rows are added, or a second load would append its maps to the chapters
    // of the first.
    Chapters.clear();
    for (auto& [id, row] : Alls)
        GetOrAdd(row->chapterId).maps.push_back(row);
    for (auto& [id, chapter] : Chapters.byKey) {
        // Sorting has to precede the numbering: maps with lv 10, 20 and 30 get the levels 0, 1 and
        // 2. Equal lv keep the order of the table.
        std::ranges::stable_sort(chapter->maps, {}, &DungeonMapConfigLO::lv);
        for (int32_t level = 0; auto map : chapter->maps) {
            map->level = level++;
            map->chapter = chapter;
        }
    }
}

DungeonMapConfigLO::Chapter& DungeonMapConfigLO::GetOrAdd(int32_t id)
{
    HOTFIX_STATIC(GetOrAdd, id);
    // An unknown id leaves an empty chapter behind, which totalCapter then counts; GetChapter
    // looks up without adding.
    auto& chapter = Chapters.at(id);
    chapter.id = id;
    return chapter;
}

Ptr<const DungeonMapConfigLO::Chapter> DungeonMapConfigLO::GetChapter(int32_t id)
{
    HOTFIX_STATIC(GetChapter, id);
    auto chapter = Chapters.find(id);
    if (!chapter)
        Log::Error("chapter:{0} not find!", id);
    return chapter;
}

int32_t DungeonMapConfigLO::totalCapter()
{
    HOTFIX_STATIC(totalCapter);
    return int32_t(Chapters.byKey.size());
}

void DungeonLevelConfigLO::OnAllLoadEnd()
{
    HOTFIX_STATIC(OnAllLoadEnd);
    Levels.assign(Alls.size(), nullptr);
    // The ids must run from 1 to the number of rows: with three rows, an id of 4 or 0 throws.
    // Places not filled by then stay null, which GetLevel has to expect.
    for (auto& [id, row] : Alls)
        Levels.at(size_t(id) - 1) = row; // throws for a gap
}

Ptr<const DungeonLevelConfigLO> DungeonLevelConfigLO::GetLevel(int32_t exp, int32_t& level,
                                                               int32_t& left)
{
    HOTFIX_STATIC(GetLevel, exp, level, left);
    // Each row's needExp is what its level costs on top of the one before. With costs of 0, 10 and
    // 20, an exp of 25 pays for levels 1 and 2, which leaves 15 and returns row 3. An exp of 35
    // reaches level 3 with 5 left, and the last row is returned again.
    level = 1;
    left = exp;
    Ptr<const DungeonLevelConfigLO> next = nullptr;
    for (auto row : Levels) {
        if (!row) // a gap in the table
            continue;
        next = row;
        if (left < row->needExp)
            break;
        level = row->id;
        left = minus(left, row->needExp);
    }
    return next;
}

Ptr<const DungeonLevelConfigLO> DungeonLevelConfigLO::GetLevel(int32_t level)
{
    HOTFIX_STATIC(GetLevel, level);
    // Null for a level outside the table, and for any level before the first load.
    return level > 0 && size_t(level) <= Levels.size() ? Levels[size_t(level) - 1] : nullptr;
}

} // namespace Config
