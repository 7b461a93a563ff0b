/*
 * Starts fights for the other modules and settles them when the client reports the end. startFight
 * records the type under a new id and pushes the start; request 13/3 turns the report into rewards
 * and then calls the onFightEnd handler of that type, which may add to the result.
 */
#include "standin/world/world.h"

#include "foundation/values/counts.h"
#include "net/messages/result_codes.h"

namespace StandIn {

/// No fight has the id of one from an earlier ./play, which the player may still end.
void World::startFight(FightType type, Any moduleInfo)
{
    // Ids follow the clock but rise even within one instant: with 1000 as the last id and 900 on
    // the clock, the next is 1001. The map needs an entry beforehand, as its last one is read
    // here.
    int64_t id = std::max(now(), fights.rbegin()->first + 1);
    fights[id] = type;
    isFighting = true;
    FightUnitVo unit{.playerId = player.id, .rewardRandomSeed = newId()};
    server.push(13, -1, FightStartVo{id, type, std::move(moduleInfo), {unit}});
}

/// It believes the client. Heals and skills were for the battle alone.
static std::vector<RewardResult> giveDrops(World& world, const FightEndVo& report)
{
    std::map<std::pair<RewardType, int32_t>, int32_t> sums;
    for (auto& unit : report.rewardUnitVos)
        for (auto& reward : unit.rewards)
            if (world.onGive.contains(reward.type))
                increase(sums[{reward.type, reward.code}], reward.amount);
    std::vector<RewardResult> given;
    for (auto& [thing, amount] : sums)
        world.give({thing.first, thing.second, amount}, given);
    return given;
}

void addFight(World& world)
{
    world.answer(13, 1, [&world](auto&) {
        // The highest id is the newest fight, and its type sets the price of reviving.
        auto& row = World::row("FightConfigLO", toText(world.fights.rbegin()->second));
        return success(world.take(row["reviveCostStrs"].text()));
    });
    auto reported = std::make_shared<std::set<int64_t>>();
    world.answer(13, 3, [&world, reported, kills = std::make_shared<int32_t>(100)](auto& p) {
        auto report = p["result"].template to<FightEndVo>();
        // A fight pays once: a second report with the same id fails to insert and is refused
        // before anything is given.
        if (!reported->insert(report.fightId).second)
            throw Refusal{FightResultCode::FIGHT_ID_ERROR};
        world.isFighting = false;
        world.onProgress("kills", *kills += int32_t(report.rewardUnitVos.size()));
        FightResultVo result{.rewardResults = giveDrops(world, report)};
        // Runs after the drops are in the result, so the handler appends to them.
        if (auto end = world.onFightEnd.find(world.fights[report.fightId]);
            end != world.onFightEnd.end())
            end->second(report, result);
        return success(std::move(result));
    });
    for (int16_t newbieStep : {1, 2})
        world.answer(50, newbieStep, [](auto&) { return 0; });
}

} // namespace StandIn
