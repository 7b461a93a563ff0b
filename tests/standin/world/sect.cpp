/*
 * Answers the sect requests 27/1 to 27/10 and the partner requests 28/1 to 28/6. Each group shares
 * one info object from world.keep, which its handlers change and its onNewDay callback partly
 * resets. An id of -1 means none: no sect, task, exercise or partner on adventure. Costs go
 * through world.take and rewards through world.give, with the amounts read from config rows.
 */
#include "standin/world/world.h"

#include "net/messages/partner.h"
#include "net/messages/result_codes.h"
#include "net/messages/sect.h"

namespace StandIn {

// Gives a finish time in the units of now(). The 64-bit parameter widens the int32_t durations
// from the config before they are multiplied.
static int64_t inMinutes(int64_t minutes)
{
    return now() + minutes * MINUTE;
}

// Registers joining, leaving, suppressing, promotion, wages and donations. The sect and job
// helpers read the ids from info at each call and return references to config rows, so they follow
// a change of sect or job.
static void addMembership(World& world, Shared<SectInfoVo> info)
{
    using Code = SectResultCode;
    auto sect = [info]() -> auto&
    {
        return World::row("SectConfigLO", info->sectId);
    };
    auto job = [info]() -> auto&
    {
        return World::row("SectJobConfigLO", info->jobId);
    };
    world.answer(27, 1, [info, sect](const Params& p) {
        require(info->sectId == -1, Code::EXIST_CAMP);
        info->sectId = World::row("SectConfigLO", p["sectId"])["id"].number<int32_t>();
        // Works only after sectId is set, because sect() looks up the row by it.
        info->jobId = sect()["defaultJobId"].number<int32_t>();
        return success(SectJoinVo{info->sectId, info->jobId});
    });
    world.answer(27, 2, [&world, info, sect](auto&) {
        // The cost is read and paid while sectId still names the sect being left.
        auto paid = world.take(sect()["exitCostStr"].text());
        info->sectId = info->jobId = info->taskId = -1;
        return success(SectExitVo{paid, -1, -1});
    });
    world.answer(27, 3, [&world, info, sect](auto&) {
        ++info->suppressTimes;
        return success(world.give(sect()["suppressRewardStr"].text()));
    });
    world.answer(27, 4, [&world, info, job](auto&) {
        // The price stands in the row of the next job, not the current one.
        auto& next = World::row("SectJobConfigLO", job()["nextJobId"]);
        auto paid = world.take(next["costStr"].text());
        info->jobId = next["id"].number<int32_t>();
        // The size check keeps the third sect from being added twice: the list starts as 1 and 2,
        // and once 3 is in, later promotions skip this.
        if (next["jobSort"].number<int32_t>() == 3 && info->unlockSectIds.size() < 3) {
            info->unlockSectIds.push_back(3);
            world.server.push(27, -1, 3);
        }
        return success(SectUpgradeJobVo{paid, info->jobId});
    });
    world.answer(27, 5, [&world, info, job](auto&) {
        // Marks the wage as drawn and tests the old value in one step, so a second request is
        // refused until the new day clears the flag.
        require(!std::exchange(info->drawWage, true), Code::DRAW_WAGED);
        return success(world.give(job()["wageRewardStr"].text()));
    });
    world.answer(27, 6, [&world, info](const Params& p) {
        auto& row = World::row("SectDonationConfigLO", p["donationId"]);
        auto id = row["id"].number<int32_t>();
        auto paid = world.take(row["costStr"].text());
        // Braced initialisers run left to right, so the reward is given before the count goes up.
        // The first donation of a kind in a day reports 1, as the map is emptied daily.
        return success(
            SectDonationVo{world.give(row["rewardStr"].text()), paid, ++info->donationMap[id], id});
    });
}

// Registers tasks and exercises, one of each at a time. Starting stores the id and finish time;
// drawing the reward puts the id back to -1, which lets the next one start.
static void addWork(World& world, Shared<SectInfoVo> info)
{
    using Code = SectResultCode;
    world.answer(27, 7, [info](const Params& p) {
        require(info->taskId == -1, Code::NOT_FINISH);
        auto& task = World::row("SectTaskConfigLO", p["taskId"]);
        info->taskId = task["id"].number<int32_t>();
        info->taskFinishTime = inMinutes(task["duration"].number<int32_t>());
        return success(SectTaskVo{info->taskFinishTime, info->taskId});
    });
    world.answer(27, 8, [&world, info](auto&) {
        // Yields the running task's id for the lookup and frees the slot at once.
        auto& task = World::row("SectTaskConfigLO", std::exchange(info->taskId, -1));
        return success(DrawTaskRewardVo{std::make_shared<SectTaskVo>(SectTaskVo{0, -1}),
                                        world.give(task["rewardStr"].text())});
    });
    world.answer(27, 9, [&world, info](const Params& p) {
        require(info->exerciseId == -1, Code::EXIST_EXERCISE);
        auto& row = World::row("SectExerciseConfigLO", p["exerciseId"]);
        auto paid = world.take(row["costStr"].text());
        info->exerciseId = row["id"].number<int32_t>();
        info->exerciseFinishTime = inMinutes(row["duration"].number<int32_t>());
        // The level at the start is kept and later passed to world.give with the reward, so
        // levelling up meanwhile does not change the result.
        info->exerciseLevel = world.player.level;
        return success(BeginExerciseVo{info->exerciseId, info->exerciseFinishTime,
                                       info->exerciseLevel, paid, ++info->exerciseTimes});
    });
    world.answer(27, 10, [&world, info](auto&) {
        auto& row = World::row("SectExerciseConfigLO", std::exchange(info->exerciseId, -1));
        return success(DrawExerciseRewardVo{
            -1, 0, 0, world.give(row["expRewardStr"].text(), info->exerciseLevel)});
    });
}

void addSect(World& world)
{
    auto info = world.keep(27, SectInfoVo{.sectId = 1,
                                          .jobId = 2,
                                          .taskId = -1,
                                          .exerciseId = -1,
                                          .unlockSectIds = {1, 2},
                                          .resetTime = world.dayEnd});
    // Resets only the daily counters and the wage flag; sect, job and any running task or exercise
    // carry over into the new day.
    world.onNewDay.push_back([&world, info] {
        info->drawWage = false;
        info->donationMap.clear();
        info->suppressTimes = info->exerciseTimes = 0;
        info->resetTime = world.dayEnd;
    });
    world.wallet[CurrencyType::DEVOTE] = 500;
    addMembership(world, info);
    addWork(world, info);
}

// Partners

static PartnerData& met(PartnerInfoVo& info, const Params& p)
{
    auto id = World::row("PartnerConfigLO", p["partnerId"])["id"].number<int32_t>();
    auto& partner = info.partnerMap[id];
    if (!partner)
        partner = std::make_shared<PartnerData>(PartnerData{.partnerId = id, .level = 1});
    return *partner;
}

// Adds points and raises the level as long as they suffice, carrying the rest over. If level 2
// needs 100, a partner there with 90 points who gets 15 reaches level 3 with 5 left. At the last
// level the points just add up.
static void cure(PartnerData& partner, int32_t points)
{
    auto& levels = World::rows("PartnerLevelConfigLO");
    // Picks the row by position, so the table must list the levels in order from 1.
    auto needed = [&] { return levels[partner.level - 1]["upgradeExp"].number<int32_t>(); };
    for (partner.exp += points; partner.level < std::ssize(levels) && partner.exp >= needed();
         ++partner.level)
        partner.exp -= needed();
}

void addPartners(World& world)
{
    // The count of 1 matches the single partner below that starts with helpMate set; 28/3 and 28/4
    // move both together.
    auto info = world.keep(28, PartnerInfoVo{.adventurePartnerId = -1, .helpMaresNum = 1});
    for (PartnerData known : {PartnerData{.partnerId = 14, .exp = 60, .level = 3, .helpMate = true},
                              PartnerData{.partnerId = 16, .exp = 90, .level = 2}})
        info->partnerMap[known.partnerId] = std::make_shared<PartnerData>(known);
    world.onNewDay.push_back([info] {
        info->adventureTimes = 0;
        for (auto& [id, partner] : info->partnerMap)
            partner->chatTimes = partner->giftsTimes = 0;
    });
    world.give("2_1701_6,2_1702_2");

    world.answer(28, 1, [info](const Params& p) {
        auto& one = met(*info, p);
        cure(one, 5);
        return success(PartnerChatVo{{}, one.level, one.exp, ++one.chatTimes, one.partnerId});
    });
    world.answer(28, 2, [&world, info](const Params& p) {
        auto& potion = World::row("GiftsConfigLO", p["itemId"]);
        // Taken before the partner is touched, so a refused payment brings no points and counts no
        // gift.
        auto paid = world.take(potion["itemStr"].text());
        auto& one = met(*info, p);
        cure(one, potion["exp"].number<int32_t>());
        return success(
            PartnerGiftsVo{{}, paid, ++one.giftsTimes, one.level, one.exp, one.partnerId});
    });
    world.answer(28, 3, [info](const Params& p) {
        met(*info, p).helpMate = true;
        ++info->helpMaresNum;
        return success(0);
    });
    world.answer(28, 4, [info](const Params& p) {
        auto& one = met(*info, p);
        // Back to level 1 with no points. The day's chat and gift counts are carried over, while
        // members not listed, helpMate among them, return to their defaults.
        one = {one.partnerId, 0, 1, one.chatTimes, one.giftsTimes};
        --info->helpMaresNum;
        return success(MateBreakUpVo{one.partnerId, one.exp, one.level, one.helpMate});
    });
    world.answer(28, 5, [info](const Params& p) {
        auto& row = World::row("PartnerConfigLO", p["partnerId"]);
        info->adventurePartnerId = row["id"].number<int32_t>();
        info->adventureFinishTime = inMinutes(row["adventureDuration"].number<int32_t>());
        return success(MateAdventureVo{++info->adventureTimes, info->adventurePartnerId,
                                       info->adventureFinishTime, true});
    });
    world.answer(28, 6, [&world, info](auto&) {
        // Reads who was away and clears the field together, so the reward comes from the row of
        // the partner just returned.
        auto& row = World::row("PartnerConfigLO", std::exchange(info->adventurePartnerId, -1));
        return success(TalentFinishEffectVo{world.give(row["finishRewards"].text())});
    });
}

} // namespace StandIn
