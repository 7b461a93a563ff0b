/*
 * Checks the barrack's cards: suits and their attributes, draws, the price of refreshing the
 * store, the bonus of the welfare card and the log. The fixture loads small tables and logs in, so
 * the expected numbers can be worked out from the rows. Requests may wait together and are
 * answered oldest first; the tests then compare the pack, AttrDict and the text of what was sent.
 */
#include "modules/feature_test.h"

#include "engine/time/calendar.h"
#include "foundation/utility/time.h"
#include "modules/barrack/barrack_module.h"
#include "modules/equip/equip_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/player/attribute_common.h"
#include "modules/player/player_module.h"
#include "modules/sect/sect_module.h"
#include "modules/store/store_module.h"
#include "modules/system/system_module.h"
#include "modules/welfare/welfare_card_module.h"

using namespace TQ;
using namespace TQ::NetProto;
using Config::AttributeCommon;
using Config::BarrackCardCommon;

namespace {

/// Two of card 1 and one of card 2. Sect 1 is unlocked and has one of its two suits active.
struct Cards : FeatureTest {
    Cards()
        : FeatureTest({module<SystemModule>(), module<PlayerModule>(), module<EquipModule>(),
                       module<StoreModule>(), module<WelfareCardModule>(), module<SectModule>(),
                       module<BarrackModule>()})
    {
        // Suit 12 costs two of card 1 and one of card 2, just what the login gives. Suit 21 could
        // be paid as well, but its sect 2 is not unlocked.
        loadRows(
            {{"BarrackCardConfigLO", R"([
                      {"id":1,"name":"cook","quality":2,"belong":[11,12],"decompositionReward":"0_7_5"},
                      {"id":2,"name":"smith"},{"id":3,"name":"nurse"}])"},
             {"BarrackCardSuitAttrsConfigLO", R"([
                      {"id":11,"sectId":1,"property":"ATTACK:1"},
                      {"id":21,"sectId":2,"costCards":"10_1_1","property":"ATTACK:1000"},
                      {"id":12,"sectId":1,"costCards":"10_1_2,10_2_1","property":"ATTACK:10"}])"},
             {"BarrackSectCardAttrsConfigLO", R"([{"id":1,"property":"HP_MAX:100"}])"},
             {"BarrackLotteryTypeConfigLO", R"([{"id":"PICK_ON_TEN","tipsRreward":"0_7_100"}])"},
             {"WelfareCardConfigLO",
              R"([{"id":1,"propertyStr":"BARRACK_RECRUIT_INCOME:0.5,BARRACK_DECOMPOSITION_INCOME:0.3"}])"},
             {"StoreConfigLO",
              R"([{"id":"CARD","refreshCost":"0_1_30,0_1_20,0_1_10","refreshTimes":[20,10,5]}])"}});
        login({{0, SystemVo{calendar::now(), calendar::now()}},
               {11, PlayerVo{.level = 1}},
               {27, SectInfoVo{.unlockSectIds = {1}}},
               {34, BarrackLoginInfo{.cards = {{1, 2}, {2, 1}}, .activeCardSuit = {11}}},
               {38, WelfareCardInfoVo{.welfareCardId = 1, .buyWelfareCard = true}}});
    }
    // Lists id:amount in the order of PackCards, which also holds cards with amount 0.
    std::string pack()
    {
        std::string all;
        for (auto& card : barrack.PackCards)
            all += filled("{0}:{1} ", card.lo->id, card.amount);
        return all;
    }

    BarrackModule& barrack = *BarrackModule::instance;
};

} // namespace

TEST_F(Cards, TheLastSuitOfASectBringsItsBonusOnce)
{
    EXPECT_EQ(text(barrack.AttrDict), "ATTACK:1");
    EXPECT_TRUE(barrack.HasCardSuit2Active());
    EXPECT_FALSE(barrack.HasSectCardSuit2Active(2)) << "it is locked";
    EXPECT_TRUE(barrack.GetCardSuitBySectId(9).empty());
    EXPECT_EQ(BarrackCardCommon::GetSuitCardNames(barrack.GetCardSuitBySectId(1).back()),
              "(cook、smith)");

    barrack.SendActivationCombination(12);
    // The second request goes out before the first is answered, so two successes arrive for one
    // suit. The suit and the bonus of its sect must still count once: ATTACK is 1 + 10 and HP_MAX
    // is 100.
    barrack.SendActivationCombination(12);
    EXPECT_EQ(asked(), R"(34/2 {"suitId":12}; 34/2 {"suitId":12})");
    reply(success(std::vector<CostItemResult>{{CostType::BARRACK_CARD, 1, 2},
                                              {CostType::BARRACK_CARD, 3, 1}}));
    EXPECT_EQ(said(), "成功激活羁绊");
    reply(success(std::vector<CostItemResult>()));
    EXPECT_EQ(text(barrack.AttrDict), "HP_MAX:100,ATTACK:11");
    // The pack follows the costs named in the reply, not the table: card 1 loses two, card 2 keeps
    // its one, and card 3, which was not held, stays at 0 instead of going below.
    EXPECT_EQ(pack(), "1:0 2:1 3:0 ");
    // Card 1 belongs to suits 11 and 12, both active now.
    EXPECT_EQ(BarrackCardCommon::GetActiveCount(barrack.PackCards[0].lo), 2);
    EXPECT_FALSE(barrack.HasCardSuit2Active());
    EXPECT_EQ(PlayerModule::instance->GetSumAttrValue("ATTACK"), 11);
}

TEST_F(Cards, EachDrawMovesTheFreeTimeOfItsKind)
{
    int64_t now = XTools::Utility::ToTimeStamp(SystemModule::instance->currentServerTime());
    size_t got = 0;
    barrack.SendNormalFive(true, [&](auto& rewards) { got = rewards.size(); });
    barrack.SendAdvanceOne(false, {});
    EXPECT_EQ(asked(), R"(34/3 {"lotteryType":"PICK_ON_TEN","isSingle":false,"isItem":true}; )"
                       R"(34/3 {"lotteryType":"PICK_ON_HUNDRED","isSingle":true,"isItem":false})");
    // The next free time of the first kind lies in the future, while the second kind gets the
    // present moment, which already counts as free.
    reply(success(
        BarrackLotteryVo{{},
                         {{RewardType::BARRACK_CARD, 3, 2}, {RewardType::BARRACK_CARD, 99, 1}},
                         now + 3600'000}));
    reply(success(BarrackLotteryVo{.nextFreeTime = now}));
    EXPECT_EQ(got, 2u);
    EXPECT_FALSE(barrack.HasNormalFreeCardGet());
    EXPECT_TRUE(barrack.HasAdvanceFreeCardGet());
    // Card 99 has no config row: it counts among the rewards and in GetCardCount but is not listed
    // in the pack.
    EXPECT_EQ(pack(), "1:2 2:1 3:2 ");
    EXPECT_EQ(barrack.GetCardCount(99), 1);

    auto icon = ItemIconFactory::Create(RCVEnum::BARRACK_CARD, 1, 7);
    // The frame follows the card's quality 2, and the owned amount comes from the pack, not from
    // the 7 passed in.
    EXPECT_EQ(icon->GetIconBG(), "img_ka_kuang_2");
    EXPECT_EQ(icon->GetOwnedAmount(), 2);
}

TEST_F(Cards, RefreshingTheStoreGetsDearer)
{
    EXPECT_EQ(barrack.GetRefreshCost()->amount, 30) << "while the store is unknown";
    // A bound in refreshTimes is itself excluded: 3 lies below 5 and costs 10, 5 has reached the
    // next step and costs 20, 15 costs 30, and at 20 there is no cost left.
    for (auto [times, price] : {std::pair(3, 10), {5, 20}, {15, 30}, {20, 0}}) {
        barrack.GetStoreInfo({});
        reply(success(StoreInfoVo{.manualRefreshTimes = times}));
        auto cost = barrack.GetRefreshCost();
        EXPECT_EQ(cost ? cost->amount : 0, price) << times;
    }
    EXPECT_FALSE(StoreModule::instance->storeInfoVo) << "the shops keep what they show";
}

TEST_F(Cards, TheWelfareCardRaisesRewardsButNotTheTables)
{
    // 100 with the bonus of 0.5 gives 150. The repeated call would give 225 if the first had
    // written its result back into the row.
    EXPECT_EQ(AttributeCommon::CardGetRewardWithWelfare(true).amount, 150);
    EXPECT_EQ(AttributeCommon::CardGetRewardWithWelfare(true).amount, 150);
    // 5 raised by 0.3 is 6.5, which ends up as 6.
    EXPECT_EQ(AttributeCommon::CardBreakWithWelfare(barrack.PackCards[0].lo).amount, 6);
    EXPECT_EQ(AttributeCommon::CardBreakWithWelfare(barrack.PackCards[1].lo).amount, 0);
}

TEST_F(Cards, TheLogKeepsItsNewestPosts)
{
    // The log keeps 1000 posts, so the first 500 drop out at the front.
    for (int32_t id = 1; id <= 1500; ++id)
        barrack.AddLog(std::make_shared<PostVo>(PostVo{.id = id}));
    EXPECT_EQ(barrack.LogList.front()->id, 501);
    EXPECT_EQ(barrack.LogList.back()->id, 1500);
}
