/*
 * Runs the limited activities: a list that one login after another receives and that the requests
 * of module 42 change. All handlers hold the same list, so a purchase, a draw or a spin shows in
 * the next answer. A request names its activity, which named looks up, and then draw, buy or spin
 * settles cost and reward. Refusals leave as exceptions.
 */
#include "standin/world/survivors.h"

#include "engine/time/calendar.h"
#include "foundation/utility/time.h"
#include "net/messages/activity.h"
#include "net/messages/post.h"
#include "net/messages/result_codes.h"

namespace StandIn {

using Activities = std::vector<ActivityVo>;

static Activities running()
{
    // Ends count from the moment of the call, so each call yields activities that still run.
    auto inDays = [](int days) {
        return calendar::later(serverClock(), days * calendar::ticksPerDay);
    };
    FacebookShareVo shares{XTools::Utility::ToTimeStamp(inDays(1)), false, 0};
    return {{.id = "spend", .endTime = inDays(6), .period = 1, .content = 500},
            {.id = "bundles", .endTime = inDays(2), .period = 1, .content = AnyMap()},
            {.id = "lanterns", .endTime = inDays(9), .period = 1, .content = AnyMap()},
            {.id = "share", .endTime = inDays(30), .period = 1, .content = shares},
            {.id = "wheel", .endTime = inDays(3), .period = 1, .content = HappyLotteryData()}};
}

/// The client shows a door to whatever a login brings.
static void renewEnded(Activities& all)
{
    // Replaces the whole activity, so its draws and its content start anew. This happens when the
    // list is shared, not with each request: one that ends in between stays as it is until then.
    for (auto& next : running())
        for (auto& one : all)
            if (one.id == next.id && one.endTime <= serverClock())
                one = next;
}

static ActivityVo& named(Activities& all, const Params& p)
{
    // The result refers into the list, so what callers change is kept.
    auto found = std::ranges::find(all, p["activityId"].text(), &ActivityVo::id);
    if (found == all.end())
        throw Refusal{ActivityResultCode::ACTIVITY_NOT_OPEN};
    return *found;
}

static Any draw(World& world, ActivityVo& activity, const Any& item)
{
    if (activity.id == "share") // nobody tells the stand-in of shares
        throw Refusal{ActivityResultCode::CAN_NOT_DRAW_REWARD};
    // The count is 0 at the first draw, which passes and makes it 1; the second is refused.
    if (activity.drawTimes[item.text()]++)
        throw Refusal{ActivityResultCode::REWARD_HAS_DRAW};
    auto table =
        activity.id == "wheel" ? "HappyLotteryIntegralConfigLO" : "AccumulationCostConfigLO";
    return success(DrawRewardResultVo{world.give(World::row(table, item)["reward"].text())});
}

static Any buy(World& world, ActivityVo& activity, const Any& goods)
{
    auto& row = World::row(
        activity.id == "bundles" ? "LimitBuyConfigLO" : "FestivalActivityConfigLO", goods);
    // Braces are evaluated from left to right: the cost is taken first, and if that throws,
    // nothing is given.
    ActivityBuyGoodsVo bought{world.take(row["cost"].text()), world.give(row["reward"].text())};
    // The content counts purchases by goods. It is changed in place and then copied into the
    // answer, which thus includes this one.
    Any& times = (*activity.content.get<AnyMap>())[goods];
    times = times.number<int32_t>() + 1;
    bought.addition = activity.content;
    return success(bought);
}

static Any spin(World& world, HappyLotteryData& lottery, const Any& goods)
{
    auto& price = World::row("HappyLotteryCostConfigLO", goods);
    auto& prizes = World::rows("HappyLotteryConfigLO");
    auto times = price["times"].number<int32_t>();
    ActivityBuyGoodsVo bought;
    // A single spin uses up the free one and costs nothing. Several at once are paid for and leave
    // the free one for later.
    if (times > 1 || !std::exchange(lottery.free, false))
        bought.costResults = world.take(price["cost"].text());
    ActivityLotteryVo drawn;
    for (int32_t i = 0; i < times; ++i) {
        // Not random, so runs can be repeated: with 8 prizes and integral at 0, the spins take
        // prizes 5, 2, 7 and so on.
        auto& prize = prizes[size_t(++lottery.integral) * 5 % prizes.size()];
        drawn.lotteryId.push_back(prize["id"].text());
        bought.rewardResults.push_back(world.give(prize["reward"].text()).at(0));
    }
    // After the loop, so that the client gets the new integral and whether a free spin is left.
    drawn.content = lottery;
    bought.addition = drawn;
    auto& other = survivors()[size_t(lottery.integral) % survivors().size()]; // they play, too
    // Needs at least one spin, or there is no first reward.
    auto& luck = bought.rewardResults.front();
    world.server.push(
        23, -2,
        PostVo{702,
               5,
               {{"PLAYER", AnyList{TermPlayerVo{other.id, other.name}}},
                {"REWARD", AnyList{TermRewardVo{luck.type, luck.code, luck.amount}}}}});
    return success(bought);
}

void addActivities(World& world)
{
    auto all = world.keep(42, running());
    world.share(42, [all] {
        renewEnded(*all);
        return Any(*all);
    });
    world.give("2_1801_12");
    world.onSpent.push_back([&world, all](auto& cost) {
        if (cost.type != CostType::CURRENCY || CurrencyType(cost.code) != CurrencyType::JADE)
            return;
        // A reference, so that the sum lands in the list: 500 and a cost of 30 make 530. The
        // search relies on running() having "spend".
        Any& spent = std::ranges::find(*all, "spend", &ActivityVo::id)->content;
        spent = spent.number<int32_t>() + cost.amount;
        world.server.push(42, -1, OrderedMap<std::string, Any>{{"spend", spent}});
    });
    world.answer(42, 1, [all](auto& p) { return success(named(*all, p)); });
    world.answer(42, 2, [all](auto&) { return success(*all); });
    world.answer(42, 3,
                 [&world, all](auto& p) { return draw(world, named(*all, p), p["itemId"]); });
    world.answer(42, 4, [&world, all](const Params& p) {
        auto& activity = named(*all, p);
        // The type of the content decides, not the id: only lottery data lead to spin.
        auto lottery = activity.content.get<HappyLotteryData>();
        return lottery ? spin(world, *lottery, p["goodsId"]) : buy(world, activity, p["goodsId"]);
    });
}

} // namespace StandIn
