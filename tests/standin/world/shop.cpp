/*
 * Answers requests for payments, boxes, stores and gold exchange, with prices and most rewards
 * read from config rows. Handlers take the cost first and give the goods after, so a refused
 * payment stops the request before anything is handed out. Purchase records, free box times and
 * store states live in shared objects that the handlers capture.
 */
#include "standin/world/world.h"

#include "engine/text/text.h"
#include "net/messages/box.h"
#include "net/messages/first_charge.h"
#include "net/messages/order.h"
#include "net/messages/result_codes.h"
#include "net/messages/store.h"

namespace StandIn {

/// Nobody has to pay here: an order is as good as the money.
static void addPayments(World& world)
{
    auto paid = world.keep<ChargeRecordLoginInfo>(47);
    // Shared by the order request and -999/10, so both give the same rewards and pushes.
    auto deliver = [&world, paid](const Any& id) {
        auto& goods = World::row("ChargeGoodsConfigLO", id);
        // Counted per goods id: the old count is 0 on the first purchase only, which selects the
        // first reward and the optional extra.
        bool isFirst = paid->chargeRecord[id.text()]++ == 0;
        auto rewards = world.give(goods[isFirst ? "firstRewardStr" : "rewardStr"].text());
        if (isFirst && !goods["firstExtraRewardStr"].isNone())
            std::ranges::copy(world.give(goods["firstExtraRewardStr"].text()),
                              std::back_inserter(rewards));
        world.server.push(47, -2, rewards);
        world.server.push(47, -1, ChargePushVo{{}, paid->chargeRecord, id.text()});
        // Other code may not have kept this record, hence the null test. A time of 0 means no
        // charge yet, so the push goes out once.
        if (auto first = world.kept<FirstChargeLoginInfo>(41); first && !first->firstChargeTime)
            world.server.push(41, -1, first->firstChargeTime = now());
    };
    world.answer(47, 1, [&world, deliver](const Params& p) {
        deliver(p["goodsId"]);
        return success(OrderVo{.serial = world.newId(), .goods = p["goodsId"].text()});
    });
    world.answer(-999, 10, [deliver](const Params& p) {
        deliver(p["chargeId"]);
        return 0;
    });
}

// Tries the key first and falls back to jade when that is refused. The second take stands outside
// the try, so its refusal reaches the caller.
static std::vector<CostItemResult> payForBox(World& world, int32_t box, int32_t count)
{
    auto& offer = World::row("BoxLevelConfigLO", box == 1 ? "1001" : "92");
    auto& costs = *offer["costs"].get<AnyList>(); // a key, or jade
    try {
        return world.take(costs[0].text());
    } catch (const Refusal&) {
        auto last = int32_t(World::rows("BoxDiscountConfigLO").size());
        // Counts beyond the table use its last row: with 10 rows, a count of 12 gets row 10.
        auto& step = World::row("BoxDiscountConfigLO", std::min(count, last));
        // Cuts the prefix to leave the number: "0_1_100" gives 100, and a discount of 0.5 makes it
        // 50. The cast below drops any fraction.
        float price = std::stof(costs[1].text().substr(std::strlen("0_1_")));
        return world.take("0_1_1", int32_t(price * step["discount"].number<float>()));
    }
}

static void addBoxes(World& world)
{
    static constexpr const char* contents[2][3] = {{"3_10007_1", "3_10002_1", "3_10005_1"},
                                                   {"3_10025_1", "3_10020_1", "3_10024_1"}};
    auto lastFree = world.keep<OrderedMap<int32_t, int64_t>>(32);
    world.answer(32, 1, [&world, lastFree](const Params& p) {
        auto box = p["boxId"].number<int32_t>();
        auto period = World::row("BoxConfigLO", box)["freePeriodInMinute"].number<int64_t>();
        // A box without an entry starts from 0, so its first opening is free. The extra 1000
        // admits a request that comes slightly early by the server's clock.
        BuyBoxResultVo result{.free = (*lastFree)[box] + period * MINUTE <= now() + 1000};
        if (result.free)
            (*lastFree)[box] = now();
        else
            result.costs = payForBox(world, box, p["buyCount"].number<int32_t>());
        // Box 1 uses the first row, any other box the second; the remainder of a new id picks one
        // of three rewards.
        result.rewards = world.give(contents[box != 1][world.newId() % 3]);
        return success(result);
    });
}

static void addStores(World& world)
{
    auto stores = std::make_shared<std::map<std::string, StoreInfoVo>>();
    // Returns the store, rebuilding it when it is new or its refresh time has passed, which also
    // drops the purchase counts. The explicit reference type matters: without it callers would
    // change a copy.
    auto storeOf = [stores](const Any& id) -> StoreInfoVo& {
        auto& store = (*stores)[id.text()];
        if (store.nextRefreshDate > now())
            return store;
        // The next whole multiple of DAY: two and a half days become three, and exactly three
        // become four.
        store = {.nextRefreshDate = (now() / DAY + 1) * DAY};
        for (auto& goods : World::rows("StoreGoodsConfigLO"))
            if (goods["type"].text() == id.text())
                store.goodsId.push_back(goods["id"].number<int32_t>());
        return store;
    };
    world.answer(25, 1, [storeOf](const Params& p) { return success(storeOf(p["storeId"])); });
    world.answer(25, 2, [&world, storeOf](const Params& p) {
        auto& goods = World::row("StoreGoodsConfigLO", p["goodsId"]);
        auto& store = storeOf(goods["type"]);
        auto id = p["goodsId"].number<int32_t>(), amount = p["amount"].number<int32_t>();
        int32_t bought = store.buyInfo.contains(id) ? store.buyInfo[id] : 0;
        // Subtracting what was bought, instead of adding it to amount, keeps a huge amount from
        // overflowing. With a limit of 5 and 3 bought, 2 pass and 3 are refused.
        if (amount < 1 || amount > goods["limit"].number<int32_t>() - bought)
            throw Refusal{StoreResultCode::BUY_LIMIT};
        auto costs = world.take(goods["trueCostStr"].text(), amount);
        store.buyInfo[id] += amount;
        StoreNodeVo node{goods["type"].text(), store.nextRefreshDate, store.manualRefreshTimes,
                         store.buyInfo, store.goodsId};
        return success(StoreBuyVo{costs, world.give(goods["goodsStr"].text(), amount),
                                  std::make_shared<StoreNodeVo>(node)});
    });
    world.answer(25, 3, [&world, storeOf](const Params& p) {
        auto costs = world.take(World::row("StoreConfigLO", p["storeId"])["refreshCost"].text());
        auto& store = storeOf(p["storeId"]);
        // Reopens the limits while the goods and the next refresh time stay.
        store.buyInfo.clear();
        ++store.manualRefreshTimes;
        return success(RefreshStoreVo{costs, std::make_shared<StoreInfoVo>(store)});
    });
}

void addShop(World& world)
{
    addPayments(world);
    addBoxes(world);
    addStores(world);
    world.answer(1, 1, [&world](const Params& p) {
        auto& offer = World::row("ExchangeGoldConfigLO", p["type"]);
        auto costs = world.take("0_1_1", offer["costJode"].number<int32_t>());
        // At level 30 a rewardGold of 100 yields 100 * 50 = 5000.
        int32_t gold = std::stoi(offer["rewardGold"].text()) * (20 + world.player.level);
        return success(CostAndRewardVo{costs, world.give("0_0_1", gold)}); // as the formulas say
    });
    world.answer(-999, 1, [&world](const Params& p) {
        return success(world.give(filled("{0}_{1}_{2}", p["rewardType"], p["code"], p["num"])));
    });
}

} // namespace StandIn
