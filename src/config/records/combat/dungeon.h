#pragma once
#include "config/table.h"
#include "config/text_fields.h"

/// The dungeon: chapters of three difficulties, each a row of maps that are played one after the
/// other. Within a run the player gains levels of its own.
namespace Config {

enum class ChapterDifficult : int32_t { EASY, ELITE, EPIC };

struct DungeonChapterConfigLO : Table<DungeonChapterConfigLO, int32_t> {
    int32_t id = 0;
    std::vector<int32_t> preChapterIds; // to be completed before this one opens
    int32_t chapterType = 0;            // its number within the difficulty
    ChapterDifficult difficult{};
    std::vector<CostSO> challengeCostStr;
    int32_t passFight = 0;
    std::vector<RewardSO> travelReward;
    std::vector<CostSO> sweepItemCostStr;
    std::vector<CostSO> sweepCurrencyCostStr; // for the runs that the items don't pay
    std::vector<RewardSO> travelRewardStr;
    bool team = false;
    std::string icon;
    LangText name;
    LangText desc;
    int32_t controlFight = 0; // the player's power that it is balanced for
    REFLECT(DungeonChapterConfigLO, id, preChapterIds, chapterType, difficult, challengeCostStr,
            passFight, travelReward, sweepItemCostStr, sweepCurrencyCostStr, travelRewardStr, team,
            icon, name, desc, controlFight)

    struct Difficult {
        std::vector<Ptr<const DungeonChapterConfigLO>> configs; // by ascending numbers
        REFLECT(Difficult, configs)
    };

    static void OnAllLoadEnd();
    /// None, with an error in the log, for a difficulty without chapters.
    static Ptr<const Difficult> GetDifficult(ChapterDifficult difficult);
};

/// What a map offers as its welfare: "12;5".
struct DungeonWelfare {
    int32_t id = 0;        // of a buff
    int32_t depotType = 0; // a group of drops
    REFLECT(DungeonWelfare, id, depotType)

    static std::optional<DungeonWelfare> ReaderBinary(std::string_view text);
};

/// The demon of a map: "3;0.25" for up to three in a battle, and for one map in four.
struct DungeonDemon {
    static constexpr int32_t buffid = 0;
    static constexpr int32_t group = 1; // of its drops

    int32_t count = 0;
    int32_t probability = 0; // one in so many
    REFLECT(DungeonDemon, count, probability)

    static std::optional<DungeonDemon> ReaderBinary(std::string_view text);
};

struct DungeonMapConfigLO : Table<DungeonMapConfigLO, int32_t> {
    int32_t id = 0;
    int32_t chapterId = 0;
    int32_t lv = 0;
    int32_t flagType = 0; // the state of the portal that leads here
    AttributeMap baseAtts;
    std::vector<std::string> resPaths; // one of these rooms is played
    int32_t depotType = 0;             // the monster whose drops fill the box; 0 or less: no box
    std::optional<DungeonWelfare> welfare;
    int32_t exp = 0;
    int32_t sceneExp = 0; // for the levels of the run
    std::optional<DungeonDemon> demon;
    REFLECT(DungeonMapConfigLO, id, chapterId, lv, flagType, baseAtts, resPaths, depotType, welfare,
            exp, sceneExp, demon)

    struct Chapter {
        int32_t id = 0;
        std::vector<Ptr<const DungeonMapConfigLO>> maps; // by ascending lv

        Ptr<const DungeonMapConfigLO> last() const
        {
            return maps.empty() ? nullptr : maps.back();
        }
        REFLECT(Chapter, id, maps, last)
    };

    mutable int32_t level = 0; // its place in the chapter, from 0
    mutable Ptr<const Chapter> chapter;

    static void OnAllLoadEnd();
    /// None, with an error in the log, for a chapter without maps.
    static Ptr<const Chapter> GetChapter(int32_t id);
    static Chapter& GetOrAdd(int32_t id);
    static int32_t totalCapter();
};

/// A level within a run.
struct DungeonLevelConfigLO : Table<DungeonLevelConfigLO, int32_t> {
    int32_t id = 0; // the level, from 1
    int32_t needExp = 0;
    REFLECT(DungeonLevelConfigLO, id, needExp)

    static void OnAllLoadEnd();
    /// The row that the experience works towards, the level reached and what it has beyond that;
    /// none only if there are no levels at all.
    static Ptr<const DungeonLevelConfigLO> GetLevel(int32_t exp, int32_t& level, int32_t& left);
    static Ptr<const DungeonLevelConfigLO> GetLevel(int32_t level);
};

struct DungeonBuffDepotConfigLO : Table<DungeonBuffDepotConfigLO, int32_t> {
    int32_t id = 0;
    int32_t group = 0;
    int32_t money = 0;
    int32_t buffid = 0;
    int32_t weights = 0;
    REFLECT(DungeonBuffDepotConfigLO, id, group, money, buffid, weights)
};

/// A named setting of the dungeon.
struct DungeonConstantConfigLO : Table<DungeonConstantConfigLO, std::string> {
    std::string id;
    std::string content;
    REFLECT(DungeonConstantConfigLO, id, content)
};

} // namespace Config
