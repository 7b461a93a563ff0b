/*
 * Tests the tables of chapters, maps and levels, mostly what they work out once their rows are
 * loaded: groups of chapters by difficulty, the place of a map in its chapter and the level that
 * some experience reaches. Several tests load a second time to see that the groups are built anew
 * from the new rows. The last one reads the short texts that a map carries, with the messages for
 * malformed ones.
 */
#include "config/records/combat/dungeon.h"

#include "config/records/load_rows.h"
#include "engine/files/json.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace Config;

TEST(DungeonTables, SortTheChaptersOfADifficulty)
{
    // The types come in the order 3, 1, 2 and must be sorted to 1, 2, 3; the EASY row belongs to
    // another group.
    loadRows({{"DungeonChapterConfigLO", R"([{"id":1,"difficult":"ELITE","chapterType":3},
        {"id":2,"difficult":"ELITE","chapterType":1},{"id":3,"difficult":"EASY"},
        {"id":4,"difficult":"ELITE","chapterType":2}])"}});
    // This reference is used again after the second load, so the old group must outlive its
    // replacement.
    auto& elite = *DungeonChapterConfigLO::GetDifficult(ChapterDifficult::ELITE);
    ASSERT_EQ(elite.configs.size(), 3u);
    for (int32_t i = 0; i < 3; ++i)
        EXPECT_EQ(elite.configs[i]->chapterType, i + 1);
    expectError("DungeonChapterConfigLO type:EPIC not find!");
    EXPECT_EQ(DungeonChapterConfigLO::GetDifficult(ChapterDifficult::EPIC), nullptr);

    loadRows({{"DungeonChapterConfigLO", R"([{"id":5,"difficult":"ELITE"}])"}});
    EXPECT_EQ(DungeonChapterConfigLO::GetDifficult(ChapterDifficult::ELITE)->configs.size(), 1u);
    EXPECT_EQ(elite.configs.size(), 3u); // for who still holds it
}

TEST(DungeonTables, PutTheMapsInTheirPlaces)
{
    loadRows({{"DungeonMapConfigLO", R"([{"id":1,"chapterId":7,"lv":20},{"id":2,"chapterId":8},
        {"id":3,"chapterId":7,"lv":10},{"id":4,"chapterId":7,"lv":30}])"}});
    auto chapter = DungeonMapConfigLO::GetChapter(7);
    EXPECT_EQ(chapter->id, 7);
    EXPECT_EQ(chapter->last(), DungeonMapConfigLO::Get(4));
    // A map's level is its place by lv, counted from 0: lv 10, 20 and 30 of chapter 7 give 0, 1
    // and 2, whatever the order of the rows.
    for (auto [id, level] : {std::pair{1, 1}, {3, 0}, {4, 2}}) {
        EXPECT_EQ(DungeonMapConfigLO::Get(id)->level, level);
        EXPECT_EQ(DungeonMapConfigLO::Get(id)->chapter, chapter);
    }
    EXPECT_EQ(DungeonMapConfigLO::totalCapter(), 2);

    // Chapter 8 has no row in this load, so it must be gone and not linger from the first one.
    loadRows({{"DungeonMapConfigLO", R"([{"id":9,"chapterId":7,"lv":1}])"}});
    EXPECT_EQ(DungeonMapConfigLO::GetChapter(7)->maps.size(), 1u);
    expectError("chapter:8 not find!");
    EXPECT_EQ(DungeonMapConfigLO::GetChapter(8), nullptr);
}

TEST(DungeonTables, TellTheLevelOfSomeExperience)
{
    loadRows({{"DungeonLevelConfigLO",
               R"([{"id":3,"needExp":150},{"id":1,"needExp":0},{"id":2,"needExp":100}])"}});
    // needExp is the cost of one step, not a total: level 3 takes 100 + 150 = 250. The row
    // returned is that of the next level, so 99 gives row 2 at level 1. At the top it stays the
    // last row and the surplus is left over, as 300 - 250 = 50.
    struct {
        int32_t exp, row, level, left;
    } cases[] = {{0, 2, 1, 0},     {99, 2, 1, 99}, {100, 3, 2, 0},
                 {249, 3, 2, 149}, {250, 3, 3, 0}, {300, 3, 3, 50}};
    for (auto& [exp, row, expectedLevel, expectedLeft] : cases) {
        int32_t level = 0, left = 0;
        EXPECT_EQ(DungeonLevelConfigLO::GetLevel(exp, level, left)->id, row) << exp;
        EXPECT_EQ(level, expectedLevel) << exp;
        EXPECT_EQ(left, expectedLeft) << exp;
    }
    EXPECT_EQ(DungeonLevelConfigLO::GetLevel(3)->needExp, 150);
    // This overload counts levels from 1, so with three rows both 0 and 4 lie outside.
    EXPECT_EQ(DungeonLevelConfigLO::GetLevel(0), nullptr);
    EXPECT_EQ(DungeonLevelConfigLO::GetLevel(4), nullptr);

    expectError("InvokeMethodReturn type:DungeonLevelConfigLO name:OnAllLoadEnd");
    allowError("vector::_M_range_check");
    // Id 3 is missing, which breaks the step after loading. Rows 1 and 2 still serve: 10 covers
    // the 9 of row 2, and row 4 is not reached.
    loadRows({{"DungeonLevelConfigLO", R"([{"id":1},{"id":2,"needExp":9},{"id":4}])"}});
    int32_t level = 0, left = 0;
    EXPECT_EQ(DungeonLevelConfigLO::GetLevel(10, level, left)->id, 2);
}

TEST(DungeonTables, ReadTheExtrasOfAMap)
{
    // The chance is kept as one in so many, without the fraction: 1 / 0.3 gives 3 and 1 / 2 gives
    // 0. A chance of 0 has no inverse, and that of 0.0000000001 is too large for an int32, so both
    // are refused.
    struct {
        const char* text;
        const char* json;
        const char* error;
    } cases[] = {
        {"", "null", nullptr},
        {"3;0.25", R"({"count":3,"probability":4})", nullptr},
        {"3:0.3", R"({"count":3,"probability":3})", nullptr},
        {"3;0.00001", R"({"count":3,"probability":100000})", nullptr},
        {"3;2", R"({"count":3,"probability":0})", nullptr},
        {"3", "null", "恶魔技能:3格式错误!"},
        {"3:0.5;2", "null", "DungeonDemon error:3:0.5;2"},
        {"3;0", "null", "DungeonDemon error:3;0"},
        {"2;0.0000000001", "null", "DungeonDemon error:2;0.0000000001"},
    };
    allowError("a field is wrong or missing");
    for (auto& [text, json, error] : cases) {
        if (error)
            expectError(error);
        EXPECT_EQ(toJson(DungeonDemon::ReaderBinary(text)), json) << text;
    }
    // A third field is ignored, but the second is required.
    EXPECT_EQ(toJson(DungeonWelfare::ReaderBinary("12;5;9")), R"({"id":12,"depotType":5})");
    expectError("DungeonWelfare error:12");
    EXPECT_FALSE(DungeonWelfare::ReaderBinary("12"));
}
