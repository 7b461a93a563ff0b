/*
 * Tests what the player buys or is given: orders, first-charge rewards, boxes, store goods, the
 * rating prompt and gift codes. The fixture sets the clock to noon and logs in a player of level
 * 37, and most tests then load their own config rows. Requests are answered in the order they were
 * sent, so several may be open at once and a refusal can follow a success. Tests that depend on
 * time move the server clock with passHours() rather than wait.
 */
#include "modules/feature_test.h"

#include "app/sdk/unite_sdk.h"
#include "engine/scene/object.h"
#include "engine/time/calendar.h"
#include "foundation/utility/time.h"
#include "modules/charge/first_charge_module.h"
#include "modules/gift/box_common.h"
#include "modules/gift/box_module.h"
#include "modules/gift/gift_module.h"
#include "modules/item/item_module.h"
#include "modules/order/order_module.h"
#include "modules/player/player_module.h"
#include "modules/store/store_module.h"
#include "modules/store/store_score_module.h"
#include "modules/system/system_module.h"

using namespace TQ;
using namespace TQ::NetProto;

namespace {

/// Notes what the player is asked to pay for.
class Till : public BaseSDK {
public:
    // Appends each call, so the string shows both the order of the payments and that a refused
    // order has none.
    void Pay(const std::string& orderId, const std::string& goodsId) override
    {
        paid += orderId + " " + goodsId + ";";
    }
    std::string paid;
    REFLECT_DERIVED(Till, BaseSDK)
};

/// A player of level 37, at noon on the server.
struct Shop : FeatureTest {
    Shop()
        : FeatureTest({module<SystemModule>(), module<PlayerModule>(), module<OrderModule>(),
                       module<ItemModule>(), module<FirstChargeModule>(), module<StoreModule>(),
                       module<StoreScoreModule>(), module<GiftModule>(), module<BoxModule>()})
    {
        // The local calendar and the server time in the login below start from the same noon, so
        // times made with stamp() fit both.
        calendar::set(noon);
        needs::hidePanel = [this](auto name, bool) { hidden = name; };
        login({{0, SystemVo{noon}}, {11, PlayerVo{.level = 37}}, {47, ChargeRecordLoginInfo()}});
    }
    /// Hours after noon as the server sends them.
    static int64_t stamp(double hours)
    {
        return XTools::Utility::ToTimeStamp(noon) + int64_t(hours * 3'600'000);
    }
    // Counts from noon, not from the last call: passHours(13.9) and then passHours(14) moves on by
    // six minutes. Parts of a second are cut off.
    static void passHours(double hours)
    {
        auto& clock = *SystemModule::instance->serverGetTime;
        clock.SetCurrentServerTime({noon.ticks + int64_t(hours * 3600) * calendar::ticksPerSecond});
    }

    // Static, so that stamp() and passHours() can use it without a fixture object.
    static inline const DateTime noon =
        calendar::dateTime({.year = 2021, .month = 5, .day = 3, .hour = 12});
    std::string hidden;
};

} // namespace

TEST_F(Shop, OrdersGoToThePlatform)
{
    auto& till = SceneObject::create("SDK").add<Till>();
    UniteSDK::current = &till;
    auto& orders = *OrderModule::instance;
    orders.CreateOrder("gem.1");
    orders.CreateOrder("gem.2");
    EXPECT_EQ(asked(), R"(47/1 {"goodsId":"gem.1"}; 47/1 {"goodsId":"gem.2"})");
    // The order id is larger than 32 bits can hold, so it must stay 64 bits wide on its way to the
    // platform.
    reply(success(OrderVo{5'000'000'000, 100, "gem.1"}));
    reply(Result<OrderVo>{{-47001}});
    EXPECT_EQ(till.paid, "5000000000 gem.1;");

    int32_t refreshes = 0;
    EventSet::Global().Subscribe(EventID::OnRefreshStore, [&] { ++refreshes; });
    EXPECT_TRUE(orders.IsFirshReward("gem.1"));
    // The record lists gem.1 as bought once, which ends its first reward; gem.2 is not in it and
    // keeps its own.
    push(47, -1, ChargePushVo{.record = {{"gem.1", 1}}});
    EXPECT_FALSE(orders.IsFirshReward("gem.1"));
    EXPECT_TRUE(orders.IsFirshReward("gem.2"));
    EXPECT_EQ(refreshes, 1);
}

TEST_F(Shop, TheFirstChargeIsRewardedDayByDay)
{
    loadRows({{"FirstChargeConfigLO", R"([{"id":1,"fashionId":77},{"id":2}])"},
              {"ConfigValueLO", R"([{"id":"SYSTEM:DAILY_RESET_CORN","content":"0 0 5 * * ?"}])"}});
    auto& charge = *FirstChargeModule::instance;
    // Nothing has been charged yet, so this must send no request: the list checked below holds
    // just the one made after the push.
    charge.SendDrawReward();
    // The first charge was at two in the morning of the same day.
    push(41, -1, stamp(-10));
    EXPECT_TRUE(charge.HasFirstCharged);
    charge.SendDrawReward();
    reply(success(gift));
    EXPECT_EQ(asked(), R"(41/1 {"settingId":1})");
    EXPECT_EQ(said(), "panel:RoleRewardPanel") << "the fashion of the first day";
    EXPECT_EQ(hidden, "FirstChargePanel");

    // 1:54 at night is 23.9 hours after the charge, 2:00 is a full 24. The second reward opens
    // after a whole day, not at the reset at five.
    passHours(13.9);
    EXPECT_FALSE(charge.CanGetReward());
    passHours(14);
    charge.SendDrawReward();
    // Row 2 has no fashion, so the common reward panel opens instead of the one for a role.
    reply(success(gift));
    EXPECT_EQ(asked(), R"(41/1 {"settingId":2})");
    EXPECT_EQ(said(), "panel:RewardTips");
    // Both rows have been drawn by now.
    EXPECT_TRUE(charge.HasGetCount());
    EXPECT_EQ(charge.GetDrawTimeSpan() / calendar::ticksPerSecond, 3 * 3600 - 1)
        << "from two at night to the reset at five";
}

TEST_F(Shop, BoxesCostWhatThePlayerCanPay)
{
    // The cost "2_1" lacks its amount and has to be skipped. The discount flags follow the costs
    // that remain: in "two" the second flag, true, belongs to item 7.
    loadRows({{"ItemConfigLO", R"([{"id":1},{"id":7}])"},
              {"BoxDiscountConfigLO", R"([{"id":1,"discount":1},{"id":2,"discount":0.8},
                                          {"id":3,"discount":0.5}])"},
              {"BoxConfigLO", R"([{"id":4,"freePeriodInMinute":90}])"},
              {"BoxLevelConfigLO", R"([
        {"id":"two","costs":["2_1_10","2_1","2_7_5"],"costDiscount":[false,true],"boxId":4},
        {"id":"one","costs":["2_1_10"]},
        {"id":"dear","costs":["2_1_12"],"costDiscount":[true]},
        {"id":"none","costDiscount":[true]}])"}});
    struct {
        const char* offer;
        // The id of the item of which the player has ten, not an amount.
        int32_t owned;
        int32_t bought;
        int32_t code;
        // One box bought gives 0.8, seven give the last row's 0.5. It applies where the flag
        // allows it: "dear" costs 12, which ten items cannot pay, but 12 * 0.8 = 9.6 they can. If
        // no cost can be paid, as with item 0 in "two", the factor is 1.
        float discount;
    } cases[] = {
        {"two", 1, 0, 1, 1}, {"two", 7, 0, 7, 1}, {"two", 7, 1, 7, 0.8f},  {"two", 7, 7, 7, 0.5f},
        {"two", 0, 7, 7, 1}, {"one", 1, 7, 1, 1}, {"none", 0, 1, 0, 0.8f},
        {"dear", 1, 0, 1, 1}, {"dear", 1, 1, 1, 0.8f},
    };
    for (auto& [offer, owned, bought, code, discount] : cases) {
        ItemModule::instance->itemVos = {std::make_shared<ItemVo>(ItemVo{1, owned, 10})};
        BoxModule::instance->BuyCount = bought;
        auto price = Config::BoxCommon::GetCost(*Config::BoxLevelConfigLO::Get(offer));
        EXPECT_EQ(price.cost ? price.cost->code : 0, code) << offer << bought;
        EXPECT_EQ(price.discount, discount) << offer << bought;
    }
    EXPECT_EQ(Config::BoxCommon::GetFreeInterval(*Config::BoxLevelConfigLO::Get("two")), 90);
    EXPECT_EQ(Config::BoxCommon::GetFreeInterval(*Config::BoxLevelConfigLO::Get("one")), 0);
}

TEST_F(Shop, StoresSellWhatTheLevelAllows)
{
    loadRows({{"StoreGoodsConfigLO", R"([{"id":1,"type":"GEM","openLv":37},
                                         {"id":2,"type":"GEM","openLv":38},
                                         {"id":3,"type":"HOT"},{"id":4,"type":"ROOF"}])"}});
    auto& store = *StoreModule::instance;
    // ROOF names no store type, so goods 4 are reported and left out. The error must be expected
    // before the first call of StoreGoodsDic().
    expectError("the goods 4 are for no store: ROOF");
    EXPECT_EQ(store.StoreGoodsDic().size(), 2u);
    // Goods 2 open at level 38, one above the player's.
    EXPECT_EQ(store.StoreGoodsDic().at(StoreRefreshType::GEM).size(), 1u);

    StoreRefreshType refreshed{};
    EventSet::Global().Subscribe(EventID::OnRefreshStore,
                                 [&](const StoreRefreshType& which) { refreshed = which; });
    std::string done;
    store.SendGetInfo("GEM", [&] { done += "info "; });
    store.SendBuy(1, 3, [&] { done += "bought "; });
    store.SendRefresh("GEM", [&] { done += "refreshed "; });
    EXPECT_EQ(asked(), R"(25/1 {"storeId":"GEM"}; 25/2 {"goodsId":1,"amount":3}; )"
                       R"(25/3 {"storeId":"GEM"})");
    reply(success(StoreInfoVo{.nextRefreshDate = stamp(2), .goodsId = {1, 2}}));
    EXPECT_EQ(store.RefreshTime() / calendar::ticksPerSecond, 7199);
    // The event raised by the purchase carries this type, so it has to be set before the reply
    // comes in.
    store.storeRefreshType = StoreRefreshType::GEM;
    auto node = std::make_shared<StoreNodeVo>(StoreNodeVo{.buyInfo = {{1, 3}}, .goodsId = {1}});
    reply(success(StoreBuyVo{.rewardResults = {gift[0], gift[0]}, .vo = node}));
    // Two equal rewards are told as one line with their sum.
    EXPECT_EQ(said(), "获得 x2");
    EXPECT_EQ(store.storeInfoVo->buyInfo.at(1), 3);
    EXPECT_EQ(refreshed, StoreRefreshType::GEM);
    // The refresh is refused, so its callback must not add to done.
    reply(Result<RefreshStoreVo>{{-25009}});
    EXPECT_EQ(done, "info bought ");
}

TEST_F(Shop, PlayersOfSomeExperienceRateTheGameOnce)
{
    loadRows({{"ConditionSettingLO", R"([{"id":"STORE_SCORE","onlyPlayerLevel":38}])"}});
    auto& score = *StoreScoreModule::instance;
    EXPECT_FALSE(score.IsShowStoreScorePanel());
    // The level needed is included: 38 is enough.
    PlayerModule::instance->playerVo->level = 38;
    EXPECT_TRUE(score.IsShowStoreScorePanel());
    // An answer such as GOOD that comes with the login ends the asking for good, even at a
    // sufficient level.
    for (auto [answer, isAsked] : {std::pair("", true), {"GOOD", false}}) {
        login({{45, answer}});
        EXPECT_EQ(score.IsShowStoreScorePanel(), isAsked) << answer;
    }
}

TEST_F(Shop, BoxesAreFreeFromTimeToTime)
{
    loadRows({{"BoxLevelConfigLO", R"([{"id":"1001","boxId":1},{"id":"392","boxId":2},
                                       {"id":"1002","boxId":3}])"},
              {"BoxConfigLO", R"([{"id":1,"freePeriodInMinute":240}])"}});
    auto& boxes = *BoxModule::instance;
    auto ids = [&] {
        std::string all;
        for (auto offer : boxes.GetBoxes())
            all += offer->id + " ";
        return all;
    };
    // The offers depend on the level: of the three tried here, 37 brings 392, 130 brings 1002
    // instead, and 1 leaves 1001 alone.
    EXPECT_EQ(ids(), "1001 392 ");
    PlayerModule::instance->playerVo->level = 130;
    EXPECT_EQ(ids(), "1001 1002 ");
    PlayerModule::instance->playerVo->level = 1;
    EXPECT_EQ(ids(), "1001 ");

    EXPECT_TRUE(boxes.HasFreeBox()) << "it was never opened";
    // The count rises when the request is sent, not when it is answered, so the second request
    // already says 2. The refusal further down has to take its step back.
    boxes.SendBuy(*boxes.GetBoxes()[0]);
    boxes.SendBuy(*boxes.GetBoxes()[0]);
    EXPECT_EQ(asked(), R"(32/1 {"boxId":1,"buyCount":1}; 32/1 {"boxId":1,"buyCount":2})");
    reply(success(BuyBoxResultVo{.free = true}));
    EXPECT_EQ(said(), "panel:TreasureRewardPanel");
    reply(Result<BuyBoxResultVo>{{-1}});
    EXPECT_EQ(boxes.BuyCount, 1) << "or the next one would look cheaper";
    // Empties the list of what the refusal has shown.
    said();
    EXPECT_FALSE(boxes.HasFreeBox());
    // The free period is 240 minutes. One minute short of four hours is too early, one minute past
    // is enough.
    passHours(4 - 1 / 60.);
    EXPECT_FALSE(boxes.HasFreeBox());
    passHours(4 + 1 / 60.); // the clock has gone on during the purchase
    EXPECT_TRUE(boxes.HasFreeBox());

    // The box was last opened at three in the afternoon and the clock stands at 16:01, so it is
    // not free before seven in the evening.
    login({{32, OrderedMap<int32_t, int64_t>{{1, stamp(3)}}}});
    EXPECT_FALSE(boxes.HasFreeBox());
}

TEST_F(Shop, CodesBringGifts)
{
    GiftModule::instance->SendDraw("abc");
    GiftModule::instance->SendDraw("");
    EXPECT_EQ(asked(), R"(40/1 {"code":"abc"}; 40/1 {"code":""})");
    reply(success(gift));
    // A reply without rewards opens no panel, so two replies leave just one.
    reply(success(std::vector<RewardResult>()));
    EXPECT_EQ(said(), "panel:RewardTips");
}
