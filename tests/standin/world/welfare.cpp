/*
 * Keeps the sign-in, welfare card and first charge records and answers the draws on them, along
 * with a gift code and a store score request. A draw notes in its record what is taken and passes
 * the reward text of a table row to World::give. The card also hooks into the world: spent
 * vitality feeds its experience, and owning it raises certain incomes.
 */
#include "standin/world/world.h"

#include "config/rewards.h"
#include "net/messages/first_charge.h"
#include "net/messages/result_codes.h"
#include "net/messages/sign.h"
#include "net/messages/welfare_card.h"

namespace StandIn {

/// Notes that it is drawn; the refusal if it was already.
static void drawOnce(std::vector<int32_t>& drawn, int32_t which, int32_t refusal)
{
    if (std::ranges::count(drawn, which))
        throw Refusal{refusal};
    drawn.push_back(which);
}

static void addSign(World& world)
{
    auto sign = world.keep(
        33, SignLoginInfo{.accumulativeLoginDays = 8, .signType = 1, .signRewardDraw = {1, 2}});
    // World::snapshot runs this before it collects the login content, so the first login of a day
    // already carries the raised count.
    world.onNewDay.push_back([sign] { ++sign->accumulativeLoginDays; });
    auto draw = [&world](auto& drawn, const Any& day, const char* column) {
        drawOnce(drawn, day.number<int32_t>(), SignResultCode::HAD_DRAW);
        return success(world.give(World::row("SignDayConfigLO", day)[column].text()));
    };
    world.answer(33, 1,
                 [=](auto& p) { return draw(sign->signRewardDraw, p["day"], "dayRewardStr"); });
    world.answer(33, 2, [=](auto& p) {
        return draw(sign->continuousRewardDraw, p["continuousDay"], "continuousRewardStr");
    });
}

/// The rewards of a level that are still there.
static std::string drawLevel(WelfareCardInfoVo& card, int32_t level, bool isNormal)
{
    auto& drawn = isNormal ? card.normalRewardLevels : card.extraRewardLevels;
    // Leaving here notes nothing, so a level not yet reached, or an extra reward without the card,
    // can still be drawn later.
    if (level > card.level || std::ranges::count(drawn, level) ||
        !(isNormal || card.buyWelfareCard))
        return "";
    drawn.push_back(level);
    // Ids run one ahead of levels: level 3 is in the row with id 4.
    auto& row = World::row("WelfareCardLevelConfigLO", level + 1);
    return row[isNormal ? "normalRewardStr" : "extraRewardStr"].text();
}

static void earn(WelfareCardInfoVo& card, int32_t exp)
{
    auto& levels = World::rows("WelfareCardLevelConfigLO");
    auto needed = [&] { return levels[size_t(card.level)]["upgradeExp"].number<int32_t>(); };
    // The body subtracts the need of the current level before ++card.level moves on. With 70 held,
    // 50 earned and 100 needed, level 3 becomes level 4 with 20 left. At the last level the
    // experience just gathers.
    for (card.exp += exp; card.level + 1 < std::ssize(levels) && card.exp >= needed(); ++card.level)
        card.exp -= needed();
}

static void addCard(World& world)
{
    auto card = world.keep(38, WelfareCardInfoVo{.level = 3, .exp = 70, .welfareCardId = 1});
    world.onGive[RewardType::WELFARE_CARD] = [card](auto&) {
        card->buyWelfareCard = true;
        card->cardExpire = now() + 30 * DAY;
    };
    world.onSpent.push_back([card](auto& cost) {
        if (cost.type == CostType::VITALITY)
            earn(*card, cost.amount);
    });
    world.raised = [card](int64_t amount, std::string_view income) {
        auto& row = World::row("WelfareCardConfigLO", card->welfareCardId);
        auto privileges = Config::AttributeMap::Init(row["propertyStr"].text());
        // Only an owned card adds something. A bonus of 0.5 turns 101 into 1.5 * 101 = 151.5, and
        // the cast drops the fraction to 151.
        auto bonus = card->buyWelfareCard ? privileges.find(income) : privileges.end();
        return bonus == privileges.end() ? amount : int64_t((bonus->second + 1) * float(amount));
    };
    world.answer(38, 1, [card](auto&) { return success(*card); });
    world.answer(38, 2, [&world, card](const Params& p) {
        return success(
            world.give(drawLevel(*card, p["level"].number<int32_t>(), p["normal"].to<bool>())));
    });
    // Tries both kinds of reward for each level from 1 to the card's own. The request is refused
    // only if none of them gave a result.
    world.answer(38, 3, [&world, card](auto&) {
        std::vector<RewardResult> all;
        for (int32_t level = 1; level <= card->level; ++level)
            for (bool isNormal : {true, false})
                std::ranges::copy(world.give(drawLevel(*card, level, isNormal)),
                                  std::back_inserter(all));
        if (all.empty())
            throw Refusal{WelfareCardResultCode::NOT_WELFARE_CARD_REWARD};
        return success(all);
    });
}

void addWelfare(World& world)
{
    addSign(world);
    addCard(world);
    auto firstCharge = world.keep<FirstChargeLoginInfo>(41);
    world.answer(41, 1, [&world, firstCharge](const Params& p) {
        drawOnce(firstCharge->rewardRecord, p["settingId"].number<int32_t>(),
                 FirstChargeResultCode::HAD_DRAW);
        return success(
            world.give(World::row("FirstChargeConfigLO", p["settingId"])["rewards"].text()));
    });
    world.answer(40, 1, [&world](const Params& p) {
        // The use is not noted anywhere, so the code gives its rewards each time.
        if (p["code"].text() != "WELCOME")
            throw Refusal{GiftResultCode::GIFT_CODE_NOT_EXIST};
        return success(world.give("0_1_100,0_0_5000"));
    });
    world.answer(45, 1, [](const Params& p) {
        return p["configId"].text().empty() ? int32_t(StoreScoreResultCode::EXCEL_NOT) : 0;
    });
}

} // namespace StandIn
