/*
 * Answers for the game modes: vitality (16), travel (37), chapters (22), the adventure (43) and
 * the crusade (44). Each keeps its state with world.keep under its number, and travel reads that
 * of vitality and the chapters through world.kept. A mode with battles checks its conditions,
 * calls world.startFight and finishes in its onFightEnd handler, where progress is stored and
 * rewards are added. Nothing runs on a timer: recovered and present work out what the passed time
 * has changed when a request needs it. Limits and prices come from the configuration tables.
 */
#include "standin/world/survivors.h"

#include "engine/text/parse.h"
#include "net/messages/adventure.h"
#include "net/messages/crusade.h"
#include "net/messages/dungeon.h"
#include "net/messages/result_codes.h"
#include "net/messages/travel.h"

namespace StandIn {

static std::string constant(const std::string& table, const char* id)
{
    return World::row(table, id)["content"].text();
}

// The content must begin with a number, as stoi throws otherwise.
static int32_t number(const std::string& table, const char* id)
{
    return std::stoi(constant(table, id));
}

template <class T>
static void append(std::vector<T>& all, const std::vector<T>& more)
{
    all.insert(all.end(), more.begin(), more.end());
}

static Shared<PlayerBaseVo> rival(int64_t id, std::string name, Sex sex, int32_t fight)
{
    auto player = std::make_shared<PlayerBaseVo>();
    player->id = id;
    player->name = std::move(name);
    player->sex = sex;
    player->level = 32;
    player->fight = fight;
    return player;
}

// Vitality and travel

/// What time has brought: up to the limit, and beyond that into the pool.
static VitalityVo& recovered(VitalityVo& vo)
{
    auto value = [](const char* id) { return number("VitalityConfigValueLO", id); };
    int64_t step = value("VITALITY_RECOVERY_MINUTE") * MINUTE;
    // Time is used up in whole steps and the rest is kept. With a step of 5 minutes and 12 minutes
    // passed, two points arrive and the last time moves by 10, leaving 2 for later. It moves on
    // even when both stores are full, so that time is not made up afterwards. The step must be
    // positive for the loop to end.
    for (; vo.lastRecoveryTime + step <= now(); vo.lastRecoveryTime += step) {
        if (vo.vitality < value("VITALITY_RECOVERY_LIMIT"))
            ++vo.vitality;
        else if (vo.vitalityPool < value("VITALITY_POOL_LIMIT"))
            ++vo.vitalityPool;
    }
    return vo;
}

static void addVitality(World& world)
{
    // The same object is shared by the module info, the handlers here and travel, so a change in
    // one place shows in the others.
    auto vo = std::make_shared<VitalityVo>(80, 20, now());
    auto info = world.keep(16, VitalityModuleVo{vo});
    world.onNewDay.push_back([info] { info->boughtCount = 0; });
    world.onGive[RewardType::VITALITY] = [vo](auto& reward) {
        // Recovery comes first: the passed time must be measured against the limit before the gift
        // counts, or its points would land in the pool. The gift itself may exceed the limit.
        recovered(*vo).vitality += reward.amount;
        reward.contents = *vo;
    };
    world.onTake[CostType::VITALITY] = [&world, vo](auto& cost) {
        // A copy from before the recovery, to notice whether any step was added. If so, the client
        // is told at once, even if the payment is then refused.
        VitalityVo before = *vo;
        if (recovered(*vo).lastRecoveryTime != before.lastRecoveryTime)
            world.server.push(16, -1, *vo);
        require(vo->vitality >= cost.amount, VitalityResultCode::VITALITY_NOT_ENOUGH);
        vo->vitality -= cost.amount;
    };
    world.answer(16, 1, [&world, info](auto&) {
        auto& offers = World::rows("VitalityBuyConfigLO");
        // Every purchase of the day moves on to the next offer, and the last one repeats: with
        // three offers and five bought, index 2 applies.
        auto& offer = offers[std::min(size_t(info->boughtCount), offers.size() - 1)];
        auto costs = world.take("0_1_" + offer["costJode"].text());
        // Counted only after the payment went through, so a refused purchase does not raise the
        // next price.
        ++info->boughtCount;
        return success(CostAndRewardVo{costs, world.give("7_0_" + offer["rewardVitality"].text())});
    });
}

static std::vector<RewardResult> travelled(World& world, int64_t minutes)
{
    int32_t furthest = 1;
    // The highest EASY chapter that has an entry sets the income, whether or not it is complete;
    // without one, chapter 1 does.
    for (auto& [id, map] : world.kept<DungeonLoginInfoVo>(22)->chapters)
        if (World::row("DungeonChapterConfigLO", id)["difficult"].text() == "EASY")
            furthest = std::max(furthest, id);
    auto& chapter = World::row("DungeonChapterConfigLO", furthest);
    // The table states an amount per minute. It is multiplied by the minutes first and raised by
    // the bonus afterwards.
    return world.give(chapter["travelRewardStr"].text(), [&](int64_t perMinute) {
        return world.raised(perMinute * minutes, "TIME_INCOME");
    });
}

static void addTravel(World& world)
{
    // Begins 42 minutes in the past, so there is travel time to draw from the start.
    auto since = world.keep(37, now() - 42 * MINUTE);
    world.answer(37, 1, [&world, since](auto&) {
        // Whole minutes only. As the clock is then set to now, 42 minutes and 50 seconds count as
        // 42 and the seconds are dropped.
        int64_t minutes = (now() - *since) / MINUTE;
        require(minutes >= number("ConfigValueLO", "DRAW_INTERVAL_IN_MINUTES"),
                TravelResultCode::TRAVEL_IN_CD);
        *since = now();
        return success(travelled(world, minutes));
    });
    world.answer(37, 2, [&world](auto&) {
        // Looked up when the request comes, not when the handler is added.
        auto vo = world.kept<VitalityModuleVo>(16)->vo;
        int32_t price = number("ConfigValueLO", "VITALITY_TRAVEL_COST_COUNT");
        // The pool is brought up to date before it is compared, so points from the time just
        // passed can be spent here. The price buys 30 minutes of travel and leaves the clock of
        // 37/1 alone.
        require(recovered(*vo).vitalityPool >= price, TravelResultCode::VITALITY_POOL_NOT_ENOUGH);
        vo->vitalityPool -= price;
        return success(VitalityTravelResultVo{vo, travelled(world, 30)});
    });
}

// Chapters

static std::vector<int32_t> mapsOf(int32_t chapter)
{
    std::vector<int32_t> ids;
    for (auto& map : World::rows("DungeonMapConfigLO"))
        if (map["chapterId"].number<int32_t>() == chapter)
            ids.push_back(map["id"].number<int32_t>());
    return ids;
}

// A chapter's entry holds the id of the furthest map, so it is complete when that is the last map.
// A chapter without an entry is not complete; one with an entry needs at least one map in the
// table.
static bool isComplete(const DungeonLoginInfoVo& info, int32_t chapter)
{
    return info.chapters.contains(chapter) && info.chapters.at(chapter) == mapsOf(chapter).back();
}

/// A fall on the first floor reports the level of its clear, but no reward from there.
static size_t clearedFloors(const FightEndVo& report, size_t level, int32_t first)
{
    bool isFirstCleared = std::ranges::count(report.rewardUnitVos, std::to_string(first),
                                             &FightRewardUnitVo::monsterSource);
    // Levels count from zero, so level 2 means three floors. Level 0 means one floor if a reward
    // unit names the first map as its source, and none otherwise.
    return level > 0 || isFirstCleared ? level + 1 : 0;
}

static DungeonSweepVo sweep(World& world, const Params& chapter, int32_t times)
{
    // The challenge cost is paid for the whole number of runs at once; the sweep cost follows run
    // by run.
    DungeonSweepVo swept{.costResult = world.take(chapter["challengeCostStr"].text(), times)};
    for (int32_t i = 0; i < times; ++i) {
        // The item is tried first, and its refusal switches this run to currency. Runs can
        // therefore differ: with two items and three runs, the third is paid in currency.
        try {
            append(swept.costResult, world.take(chapter["sweepItemCostStr"].text()));
        } catch (const Refusal&) {
            append(swept.costResult, world.take(chapter["sweepCurrencyCostStr"].text()));
        }
        // The rewards are kept twice, by run for display and joined together for the total.
        swept.showResult[i] = world.give(chapter["travelReward"].text(), [&](int64_t amount) {
            return world.raised(amount, "DUNGEON_SWEEP_INCOME");
        });
        append(swept.rewardResults, swept.showResult[i]);
    }
    return swept;
}

static void addDungeon(World& world)
{
    auto first = rival(7'000'501, "老周", Sex::MALE, 5200);
    auto best = rival(7'000'502, "小满", Sex::FEMALE, 2900);
    // Chapter 1 begins at its last map, which is what isComplete asks for, so it can be swept
    // right away.
    auto info = world.keep(22, DungeonLoginInfoVo{{{1, mapsOf(1).back()}}, {}, {{1, 3100}}});
    for (int32_t chapter : {1, 2})
        info->globalChapterRecord[chapter] = std::make_shared<ChapterRecordVo>(
            std::vector{first}, now() - (96 - 24 * chapter) * HOUR, best, 1900 + 1000 * chapter);
    world.give("2_1203_3");

    world.answer(22, 1, [&world, info](const Params& p) {
        auto& chapter = World::row("DungeonChapterConfigLO", p["chapterId"]);
        require(isComplete(*info, p["chapterId"].number<int32_t>()),
                DungeonResultCode::NOT_PASS_CHAPTER);
        return success(sweep(world, chapter, p["times"].number<int32_t>()));
    });
    world.answer(22, 2, [&world, info](const Params& p) {
        auto& chapter = World::row("DungeonChapterConfigLO", p["chapterId"]);
        // Every chapter listed must be complete before anything is paid; an empty list lets the
        // chapter begin freely.
        for (auto& before : chapter["preChapterIds"].to<AnyList>())
            require(isComplete(*info, before.number<int32_t>()),
                    DungeonResultCode::NOT_PASS_PRE_CONDITION);
        auto costs = world.take(chapter["challengeCostStr"].text());
        // Started after the payment, so a refusal of the cost leaves no fight behind.
        world.startFight(FightType::DUNGEON, p["chapterId"]);
        return success(costs);
    });
    world.onFightEnd[FightType::DUNGEON] = [&world, info](auto& report, auto& result) {
        auto end = report.moduleResult.template to<ChallengeEndParam>();
        auto maps = mapsOf(end.chapterId);
        // Leaves out a level beyond the last floor. A negative one turns into a huge unsigned
        // number and ends here too, which keeps the indexing below in range.
        if (size_t(end.level) >= maps.size())
            return;
        size_t cleared = clearedFloors(report, size_t(end.level), maps.front());
        int32_t exp = 0;
        // Adds up the experience of the cleared floors: level 2 pays floors 0, 1 and 2 of the
        // chapter, also when it is played again.
        for (size_t floor = 0; floor < cleared; ++floor)
            exp += World::row("DungeonMapConfigLO", maps[floor])["exp"].template number<int32_t>();
        if (cleared > 0)
            append(result.rewardResults, world.give(filled("1_0_{0}", exp)));
        else if (maps.size() == 1) // any other chapter counts as begun, as in the client
            return;
        auto& furthest = info->chapters[end.chapterId];
        // A shorter run later on does not set the chapter back.
        furthest = std::max(furthest, maps[size_t(end.level)]);
        if (!isComplete(*info, end.chapterId))
            return;
        int32_t power = world.power();
        // The first completion stores the player's power, and later ones replace it only when it
        // is lower. try_emplace leaves an existing value alone and gives access to it either way.
        int32_t& lowest = info->passFight.try_emplace(end.chapterId, power).first.value();
        lowest = std::min(lowest, power);
        world.onProgress(filled("chapter{0}", end.chapterId), 1);
    };
    world.answer(26, 3, [&world, first](const Params& p) {
        if (p["agree"] == Any(true))
            world.server.push(26, -3, *first);
        return 0;
    });
}

// The adventure

static void addAdventure(World& world)
{
    static const std::string TABLE = "AdventureConstantConfigLO";
    auto info = world.keep(43, AdventureLoginInfo{.mostLevel = 5, .sendRewardTime = world.dayEnd});
    // A new day resets the attempts, the purchases and the day's level; the best level is carried
    // over. The right side is built in full before the assignment, so mostLevel is read in time.
    world.onNewDay.push_back(
        [&world, info] { *info = {.mostLevel = info->mostLevel, .sendRewardTime = world.dayEnd}; });
    world.answer(43, 1, [&world, info](auto&) {
        require(info->buyTimes < number(TABLE, "BUY_TIMES"),
                AdventureResultCode::CHALLENGE_TIMES_LIMIT);
        auto costs = world.take(constant(TABLE, "CHALLENGE_BUY_TIMES_COST_STR"));
        ++info->buyTimes;
        return success(costs);
    });
    world.answer(
        43, 2, [&world](auto&) { return success(world.take(constant(TABLE, "RAND_SKILL_COST"))); });
    world.answer(43, 3, [&world, info](const Params& p) {
        // Purchases widen the free allowance: with 2 free and 1 bought, the third attempt passes
        // and the fourth is refused.
        require(info->useTimes < number(TABLE, "FREE_TIMES") + info->buyTimes,
                AdventureResultCode::CHALLENGE_TIMES_LIMIT);
        ++info->useTimes;
        world.startFight(FightType::ADVENTURE, p["level"]);
        return 0;
    });
    world.answer(43, 4, [](auto&) { return success(AnyPlayerInfoVo{"小满", Sex::FEMALE}); });
    world.answer(43, 5, [](auto&) {
        auto looks = std::make_shared<PlayerFightModelVo>(PlayerFightModelVo{.sex = Sex::MALE});
        return success(AdventureDailyMostLvInfo{"老周", 12, looks});
    });
    world.answer(43, 6, [](auto&) { return 0; });
    world.onFightEnd[FightType::ADVENTURE] = [&world, info](const FightEndVo& report,
                                                            auto& result) {
        int32_t level = report.moduleResult.to<AdventureFightEndParam>().endLevel;
        // Both records are updated before the check for a level below 1, which ends without
        // reward.
        info->mostLevel = std::max(info->mostLevel, level);
        info->currentDayLevel = std::max(info->currentDayLevel, level);
        if (level < 1)
            return;
        result.moduleResult = ownPlace + 1;
        append(result.rewardResults,
               world.give(World::row("AdventureLevelConfigLO", level)["reward"].text()));
    };
}

// The crusade

/// The last one is followed by the first.
static void meetNextBoss(CrusadeBossInfoVo& info)
{
    auto& bosses = World::rows("CrusadeBossConfigLO");
    // Ids are used as positions, so they must run from 1 in table order. With five bosses, id 2
    // leads to index 2, the third boss, and id 5 leads back to index 0.
    auto& next = bosses[size_t(info.currentBossConfigId) % bosses.size()];
    info.currentBossConfigId = next["id"].number<int32_t>();
    info.bossRemainderHp = next["initHp"].number<int64_t>();
}

static void wound(World& world, CrusadeBossInfoVo& info, const CrusadeFightEndVo& wounds)
{
    // The day's damage counts in full, even where it exceeds what the boss had left. The excess is
    // not passed on: 150 damage against 100 left brings the next boss at full strength. An id of
    // -1 stands for no boss, and then none follows.
    info.dailyAccumulativeDamage += wounds.damage;
    info.bossRemainderHp -= wounds.damage;
    if (info.bossRemainderHp > 0 || info.currentBossConfigId == -1)
        return;
    meetNextBoss(info);
    world.onProgress("boss", 1);
}

static CrusadeBossInfoVo crusadeFrom(int64_t start)
{
    auto& boss = World::rows("CrusadeBossConfigLO").front();
    // The fields not given here fall back to their defaults, so a new crusade also resets the used
    // and bought attempts and the damage of the day.
    return {boss["id"].number<int32_t>(),
            boss["initHp"].number<int64_t>(),
            1,
            true,
            start + 20 * HOUR,
            start + 8 * HOUR};
}

/// For what is asked between fights: a fight goes on in the crusade in which it began.
static CrusadeBossInfoVo& present(CrusadeBossInfoVo& info)
{
    // Goes from start to start instead of beginning at now, so the rhythm survives a long pause.
    // If starts lie 20 hours apart and 50 have passed, two rounds lead to the crusade that began
    // at hour 40.
    while (now() >= info.nextStartDate)
        info = crusadeFrom(info.nextStartDate);
    // Once closed, a crusade stays closed; only the next one opens again.
    info.open = info.open && now() < info.currentEndDate;
    return info;
}

/// Of the highest step that the damage has reached.
static std::string crusadePrize(int64_t damage)
{
    std::string prize;
    // The last match wins, so the table must rise by damage. For steps of 100, 200 and 300, a
    // damage of 250 earns the second prize; below 100 the text stays empty.
    for (auto& step : World::rows("CrusadeChallengeRewardConfigLO"))
        if (damage >= step["damage"].number<int64_t>())
            prize = step["rewardStr"].text();
    return prize;
}

static void addCrusade(World& world)
{
    static const std::string TABLE = "CrusadeConstantConfigLO";
    auto info = world.keep(44, crusadeFrom(now()));
    info->bossRemainderHp = 210'000; // others were there before
    auto dealt = std::make_shared<int64_t>(0); // in the last fight
    world.answer(44, 1, [&world, info](auto&) {
        // First of all, so that the counts compared below belong to the current crusade.
        present(*info);
        require(info->dailyBuyTimes < number(TABLE, "BUY_MAX_TIMES"),
                CrusadeResultCode::MAX_BUY_TIMES);
        auto costs = world.take(constant(TABLE, "BUY_TIMES_COST_STR"));
        ++info->dailyBuyTimes;
        // Two counts rise together: dailyBuyTimes limits the purchases, while leaveBuyTimes adds
        // to the attempts that may be used.
        ++info->leaveBuyTimes;
        return success(CrusadeBuyTimesVo{costs});
    });
    world.answer(44, 2, [&world, info, dealt](auto&) {
        present(*info);
        require(info->currentBossConfigId != -1, CrusadeResultCode::ALL_BOSS_KILL);
        require(info->useTimes < number(TABLE, "FREE_TIMES") + info->leaveBuyTimes,
                CrusadeResultCode::NOT_CHALLENGE_TIMES);
        ++info->useTimes;
        *dealt = 0;
        // A snapshot of the boss as the fight begins; the fight and the reply are both filled from
        // it and so agree.
        CrusadeFightModuleParams fight{now() + 5 * MINUTE, info->currentBossConfigId,
                                       info->bossRemainderHp, info->ratioConfigId};
        world.startFight(FightType::CRUSADE, fight);
        return success(
            CrusadeChallengeBossVo{fight.bossConfigId, fight.bossLeaveHp, fight.ratioConfigId});
    });
    world.answer(44, 3, [&world, info](auto&) {
        auto text = constant(TABLE, "RE_RANDOM_SKILL_COST_STR");
        auto prices = split(text, ",");
        // The price goes by how often skills were drawn again, starting at the first entry and
        // staying at the last. With two prices, the third draw costs the second one.
        auto costs =
            world.take(prices[std::min(size_t(info->randomSkillTimes), prices.size() - 1)]);
        ++info->randomSkillTimes;
        return success(costs);
    });
    world.answer(44, 4, [info](auto&) { return success(present(*info)); });
    world.answer(44, 5, [&world, info, dealt](const Params& p) {
        // A report from within a running fight. The damage is added up for the prize at the end,
        // and the reply names the boss to go on with, which may be the next one.
        auto wounds = p["result"].to<CrusadeFightEndVo>();
        *dealt += wounds.damage;
        wound(world, *info, wounds);
        return success(ContinueChallengeVo{info->currentBossConfigId, info->bossRemainderHp,
                                           info->ratioConfigId});
    });
    world.onFightEnd[FightType::CRUSADE] = [&world, info, dealt](const FightEndVo& report,
                                                                 auto& result) {
        auto wounds = report.moduleResult.to<CrusadeFightEndVo>();
        wound(world, *info, wounds);
        // The final report holds only the damage since the previous one: 300 reported on the way
        // and 200 at the end earn the prize for 500. The damage just reported is added here and
        // not stored, as the next challenge starts from zero.
        append(result.rewardResults, world.give(crusadePrize(*dealt + wounds.damage)));
    };
}

void addModes(World& world)
{
    // Travel may come before the chapters, since it asks for their state only while answering.
    for (auto add : {addVitality, addTravel, addDungeon, addAdventure, addCrusade})
        add(world);
}

} // namespace StandIn
