/*
 * Answers requests 34/1 to 34/3 about barrack cards: breaking cards down, activating a suit and
 * drawing cards. The card counts live in a shared BarrackLoginInfo and change through the onGive
 * and onTake handlers, so world.give and world.take keep them current for any caller. Costs paid
 * in cards go through takeCards, which checks the counts before it takes; the onTake handler
 * itself only subtracts.
 */
#include "standin/world/world.h"

#include "config/rewards.h"
#include "engine/text/text.h"
#include "net/messages/barrack.h"
#include "net/messages/post.h"
#include "net/messages/result_codes.h"

#include <random>

namespace StandIn {

static Shared<PostVo> luckOf(const std::string& player, const std::string& card)
{
    return std::make_shared<PostVo>(PostVo{
        .id = 701,
        .channel = 4,
        .content = {{"PLAYER", AnyList{TermPlayerVo{.name = player}}}, {"CARD", AnyList{card}}}});
}

static std::vector<CostItemResult> takeCards(World& world, BarrackLoginInfo& info,
                                             const std::string& cards)
{
    // Amounts below 1 are refused because the request supplies the number when cards are broken
    // down; a negative one would otherwise add cards. A code without an entry reads as zero and is
    // refused as well.
    for (auto& cost : Config::CostSO::ReadCostSOs(cards))
        if (cost.amount < 1 || info.cards[cost.code] < cost.amount)
            throw Refusal{BarrackResultCode::CARD_NOT_ENOUGH};
    return world.take(cards);
}

/// The first nine cards for a normal draw, the last nine for an advanced one.
static Any hire(World& world, BarrackLoginInfo& info, std::minstd_rand& dice, const Params& p)
{
    std::string kind = p["lotteryType"].text();
    auto& lottery = World::row("BarrackLotteryTypeConfigLO", kind);
    bool isSingle = p["isSingle"].to<bool>(), isNormal = kind == "PICK_ON_TEN";
    BarrackLotteryVo got;
    // A single draw is free once the stored time has passed, and then sets the next free time 8 or
    // 23 hours ahead. A draw of five, or a single one before that time, is paid.
    if (isSingle && info.freeLottery[kind] <= now())
        info.freeLottery[kind] = now() + (isNormal ? 8 : 23) * HOUR;
    else
        got.costItemResults =
            world.take(lottery[filled("{0}{1}Cost", isSingle ? "single" : "multi",
                                      p["isItem"].to<bool>() ? "Item" : "Currency")]
                           .text());
    got.nextFreeTime = info.freeLottery[kind];
    int32_t count = isSingle ? 1 : 5;
    got.rewardResults = world.give(lottery["tipsRreward"].text(), count);
    auto& cards = World::rows("BarrackCardConfigLO");
    while (count-- > 0) {
        // With 30 rows, an advanced draw picks from index 21 to 29 and a normal one from 0 to 8.
        // The table needs at least nine rows.
        auto& card = cards[(isNormal ? 0 : cards.size() - 9) + dice() % 9];
        got.rewardResults.push_back(world.give(filled("10_{0}_1", card["id"].text())).front());
        // From quality 5 upwards, a draw also adds a post with the player's and the card's name,
        // and pushes it to the client.
        if (card["quality"].number<int32_t>() < 5)
            continue;
        info.post.push_back(luckOf(world.player.name, card["name"].text()));
        world.server.push(23, -2, *info.post.back());
    }
    return success(got);
}

void addCards(World& world)
{
    auto info = world.keep(
        34, BarrackLoginInfo{.cards = {{701, 5}, {702, 1}, {703, 4}, {705, 1}, {706, 2}, {710, 1}},
                             .activeCardSuit = {701},
                             .post = {luckOf("北风", "白博士"), luckOf("小满", "铁血队长")}});
    world.onGive[RewardType::BARRACK_CARD] = [info](auto& card) {
        info->cards[card.code] += card.amount;
    };
    world.onTake[CostType::BARRACK_CARD] = [info](auto& card) {
        info->cards[card.code] -= card.amount;
    };
    world.give("2_1023_6,0_7_600");

    world.answer(34, 1, [&world, info](const Params& p) {
        auto& card = World::row("BarrackCardConfigLO", p["cardId"]);
        auto amount = p["amount"].number<int32_t>();
        auto costs = takeCards(world, *info, filled("10_{0}_{1}", card["id"].text(), amount));
        // The bonus is worked out for one card and then multiplied: if 10 is raised to 11, three
        // cards bring 33.
        auto forAll = [&](int64_t one) {
            return world.raised(one, "BARRACK_DECOMPOSITION_INCOME") * amount;
        };
        return success(
            CostAndRewardVo{costs, world.give(card["decompositionReward"].text(), forAll)});
    });
    world.answer(34, 2, [&world, info](const Params& p) {
        auto& suit = World::row("BarrackCardSuitAttrsConfigLO", p["suitId"]);
        auto id = suit["id"].number<int32_t>();
        // Checked before the cards are taken, so asking twice for a suit costs nothing.
        if (std::ranges::count(info->activeCardSuit, id))
            throw Refusal{BarrackResultCode::HAD_ACTIVATION};
        auto costs = takeCards(world, *info, suit["costCards"].text());
        info->activeCardSuit.push_back(id);
        return success(costs);
    });
    // The generator sits behind a shared pointer so that its state carries over from one draw to
    // the next. It has the default seed, so each run sees the same sequence of dice.
    world.answer(34, 3, [&world, info, dice = std::make_shared<std::minstd_rand>()](auto& p) {
        return hire(world, *info, *dice, p);
    });
}

} // namespace StandIn
