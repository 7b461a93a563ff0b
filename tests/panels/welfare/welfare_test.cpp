/*
 * Plays the sign-in calendar, the welfare card, the gifts of the first payment, the rating and the
 * gift codes against the simulated server. Many tests set up what the server keeps, sign in, tap,
 * and compare the request with what the panel shows next. Expected times and amounts follow from
 * that state, so a change to the simulated world can shift them. Rewards open windows of their
 * own, which the tests close before they go on.
 */
#include "client/screen_test.h"
#include "config/records/load_rows.h"

#include "app/sdk/unite_sdk.h"
#include "engine/time/calendar.h"
#include "foundation/utility/time.h"
#include "modules/account/account_module.h"
#include "modules/charge/first_charge_module.h"
#include "modules/dungeon/dungeon_module.h"
#include "modules/store/store_score_module.h"
#include "modules/system/server_time.h"
#include "modules/travel/travel_module.h"
#include "modules/welfare/welfare_card_module.h"
#include "net/messages/first_charge.h"
#include "net/messages/sign.h"
#include "panels/card/card_pack.h"
#include "panels/welfare/first_charge_panel.h"
#include "panels/welfare/rating_and_gifts.h"
#include "panels/welfare/sign_panel.h"
#include "panels/welfare/welfare_card_panel.h"

using namespace TQ;
using namespace TQ::UI;

namespace {

// Does not sign in by itself, because some tests first change what the server will send.
struct Welfare : ScreenTest {};

} // namespace

TEST_F(Welfare, DaysAndMilestonesAreDrawnOnceTheyAreReached)
{
    enter();
    auto& panel = open<SignPanel>();
    picture("sign");
    EXPECT_FLOAT_EQ(panel.slider->value(), 8.0f / 28);
    // Days count from 1 and rows from 0. The row is looked up on each call, so its state is the
    // current one.
    auto day = [&](int32_t number) {
        return Ref(&row<SignCompontent>(panel.sign_TileView, number - 1));
    };
    // State 2 is a day already drawn, state 0 one that is not reached yet.
    EXPECT_EQ(day(2)->stateRoot->CurrentState(), 2);
    EXPECT_EQ(day(9)->stateRoot->CurrentState(), 0);
    tap(day(8)->button);
    EXPECT_EQ(asked(), R"(33/1 {"day":8})");
    closeRewards();
    EXPECT_EQ(day(8)->stateRoot->CurrentState(), 2);

    tap(panel.continuousSignDatas[0]->button);
    EXPECT_EQ(asked(), R"(33/2 {"continuousDay":7})");
    closeRewards();
    // With 8 days the milestone of 7 could be drawn, but the next is not reached: the tap shows
    // its rewards and sends nothing.
    tap(panel.continuousSignDatas[1]->button);
    EXPECT_EQ(asked(), "");
    EXPECT_TRUE(shows("RewardPreviewTips"));
}

TEST_F(Welfare, FurtherMilestonesGetPlacesAsFarAsTheBarHasRoom)
{
    // Enough days to reach all six milestones that are loaded below.
    world.kept<NetProto::SignLoginInfo>(33)->accumulativeLoginDays = 30;
    enter();
    // Builds six rows, for the days 5 to 30 in steps of 5, each ending in a comma.
    std::string rows;
    for (int day = 5; day <= 30; day += 5)
        rows += filled(R"({"id":{0},"day":{0},"type":1,"dayRewardStr":"0_0_1",)"
                       R"("continuousRewardStr":"0_1_1"},)",
                       day);
    // Turns the last comma into the closing bracket; the opening one is added when the rows are
    // loaded. That has to happen before the panel opens and reads them.
    rows.back() = ']';
    loadRows({{"SignDayConfigLO", "[" + rows}});
    auto& panel = open<SignPanel>();
    picture("sign_milestones");
    // Five places for six milestones. The last place belongs to day 25, and the sixth entry leaves
    // only a line in the log.
    ASSERT_EQ(panel.continuousSignDatas.size(), 5u);
    tap(panel.continuousSignDatas[4]->button);
    EXPECT_EQ(asked(), R"(33/2 {"continuousDay":25})");
    EXPECT_TRUE(client.logged("there is none for entry 6"));
}

TEST_F(Welfare, ABoughtCardOpensItsExtraRewardsAtOnce)
{
    enter();
    auto& panel = open<WelfareCardPanel>();
    auto level = [&](int32_t number) {
        return Ref(&row<WelfareCardCompontent>(panel.welfare_TileView, number - 1));
    };
    EXPECT_EQ(panel.txt_Exp->text(), "70/160");
    // Without the card the extra reward is closed, though level 1 is reached.
    EXPECT_EQ(level(1)->state_Extra->CurrentState(), 0);
    asked();
    tap(level(1)->btn_Normal);
    EXPECT_EQ(asked(), R"(38/2 {"level":1,"normal":true})");
    // Drawing is followed by 38/1, which loads the card's state anew.
    EXPECT_TRUE(client.game.seen().ends_with("38/2 38/1"));
    closeRewards();
    picture("welfare");

    tap(panel.btn_Privilege);
    auto& privileges = shown<WelfareCardPrivilegeTips>();
    EXPECT_TRUE(reads("游历收益:<color=#1ee719>25%</color>"));
    picture("privileges");
    // Prices come from the store and may arrive while the window is open; the event has to bring
    // the new one into it.
    UniteSDK::current->productInfoDic["welfare_card"].priceStr = "5 €";
    EventSet::Global().fireEvent(EventID::OnRefreshStore);
    EXPECT_EQ(privileges.txt_Cost->text(), "5 €") << "the store has told its prices";
    asked();
    tap(privileges.btn_Buy);
    // Only the beginning is compared, as further requests can follow the order.
    EXPECT_TRUE(asked().starts_with(R"(47/1 {"goodsId":"welfare_card"})"));
    ASSERT_TRUE(client.until([&] { return privileges.state_Privilege->CurrentState() == 1; }));
    settle();
    tap(privileges.closeUbutton);
    // The card opens the extras up to the level reached: level 3 can be drawn, level 4 stays
    // closed.
    EXPECT_EQ(level(3)->state_Extra->CurrentState(), 1);
    EXPECT_EQ(level(4)->state_Extra->CurrentState(), 0);
    EXPECT_TRUE(reads("小时"));
    tap(panel.btn_Draw);
    closeRewards();
    EXPECT_EQ(level(3)->state_Extra->CurrentState(), 2);

    panel.Hide(false);
    open<WelfareCardPanel>();
    // A time long past, so the card has run out by the next tick of the countdown. The wait is a
    // little longer than a second to be sure of that tick.
    WelfareCardModule::instance->welfareCardInfoVo->cardExpire = 1;
    pass(1.2);
    EXPECT_TRUE(reads("侠客令已过期")) << "the countdown runs again";
}

TEST_F(Welfare, ABoughtCardRaisesIncomesAsItPromises)
{
    using enum NetProto::CurrencyType;
    enter();
    world.give("11_1_1");
    // The card was given on the server's side, and the client learns of it by loading its state
    // again.
    WelfareCardModule::instance->SendLoad({});
    settle();
    // Returns how much of a currency an action brings. It settles before reading the wallet again,
    // since the answer comes later than the call.
    auto gained = [this](auto kind, const std::function<void()>& earn) {
        auto& wallet = *AccountModule::instance->walletInfo;
        int64_t before = wallet.HasCurrency(kind);
        earn();
        settle();
        return wallet.HasCurrency(kind) - before;
    };
    auto& cards = open<CardReslovePanel>(PackCard{Config::BarrackCardConfigLO::Get(701), 5});
    EXPECT_EQ(cards.getCost->num->text(), "60");
    // What arrives must equal the 60 that the panel promised.
    EXPECT_EQ(gained(COMMISSION, [&] { tap(cards.resloveBtn); }), 60);
    *world.kept<int64_t>(37) = XTools::Utility::ToTimeStamp(calendar::now()) - 40 * 60'000;
    // The travel began 40 minutes ago at 120 gold a minute, which makes 4800; the card adds a
    // quarter, so 6000 are due.
    EXPECT_EQ(gained(GOLD, [] { TravelModule::instance->SendDrawTravelRewards(); }),
              40 * 120 * 5 / 4);
    // Two sweeps of 300 gold make 600, and the card raises them by half to 900.
    EXPECT_EQ(gained(GOLD, [] { DungeonModule::instance->send_sweep(1, 2, {}); }), 2 * 300 * 3 / 2);
}

TEST_F(Welfare, SpentVitalityRaisesTheCard)
{
    // Spent before signing in, these 60 are already part of the first state: 70 and 60 make 130.
    world.take("7_0_60");
    enter();
    EXPECT_EQ(open<WelfareCardPanel>().txt_Exp->text(), "130/160");
    // Only what is spent counts, not what is given: 130, 10 and 60 make 200. The level takes 160
    // of them, and 40 remain towards the 180 of the next.
    world.take("7_0_10");
    world.give("7_0_100");
    world.take("7_0_60");
    shown<WelfareCardPanel>().Hide(false);
    WelfareCardModule::instance->SendLoad({});
    settle();
    EXPECT_EQ(open<WelfareCardPanel>().txt_Exp->text(), "40/180");
}

TEST_F(Welfare, TheGiftsOfTheFirstPaymentComeOneADay)
{
    constexpr int64_t hour = 3'600'000;
    // The half hour added to each payment's age keeps the hour from changing during the test. Paid
    // 13.5 hours ago, the second gift is due after 24, so 10 full hours are left; paid 30.5 hours
    // ago, the third is due after 48, which leaves 17. After the third there is nothing to wait
    // for.
    struct {
        int32_t hoursAgo;
        std::vector<int32_t> drawn;
        const char* request;
        const char* wait; // in hours, for the next one
    } cases[] = {{13, {}, R"(41/1 {"settingId":1})", "10"},
                 {30, {1}, R"(41/1 {"settingId":2})", "17"},
                 {200, {1, 2}, R"(41/1 {"settingId":3})", ""}};
    // Each case replaces what the server keeps and signs in again, so nothing carries over from
    // the one before.
    for (auto& [hoursAgo, drawn, request, wait] : cases) {
        *world.kept<NetProto::FirstChargeLoginInfo>(41) = {
            XTools::Utility::ToTimeStamp(calendar::now()) - hoursAgo * hour - hour / 2, drawn};
        enter();
        open<FirstChargePanel>();
        picture("first_charge");
        tap(shown<FirstChargePanel>().getRewardBtn);
        EXPECT_EQ(asked(), request);
        if (shows("RewardTips"))
            closeRewards();
        hidePanel("RoleRewardPanel"); // of the first one, a garment
        settle();

        // Closed and opened again, so that the state comes from a fresh start of the panel and not
        // from the tap.
        hidePanel("FirstChargePanel");
        settle();
        auto& panel = open<FirstChargePanel>();
        EXPECT_EQ(panel.stateRoot->CurrentState(), 2);
        // The number of gifts drawn before is also the index of the one just drawn.
        EXPECT_TRUE(panel.obj_HasDraw[drawn.size()]->activeSelf());
        auto time = panel.timeText->text();
        EXPECT_EQ(time.substr(0, 2), wait);
        pass(1.2);
        // The text has to change after a second where there is a wait, and to stay as it is where
        // there is none.
        EXPECT_EQ(panel.timeText->text() != time, *wait != 0) << "it counts down";
        if (!*wait)
            continue;
        auto& gifts = *FirstChargeModule::instance;
        // Moves the payment so that the next gift is due in two seconds. After one gift, for
        // example, it lies 24 hours back, less those two seconds.
        gifts.FirstChargeTime = serverTimeStamp() + 2000 - gifts.getCount * 24 * hour;
        pass(3);
        EXPECT_EQ(panel.stateRoot->CurrentState(), 1) << "the next one is due";
    }
}

TEST_F(Welfare, APaymentWithoutADateHasNoCountdown)
{
    enter();
    auto& panel = open<FirstChargePanel>();
    // Zero stands for a payment whose time is unknown: the panel waits without showing a time. The
    // real time that follows makes the first gift ready.
    client.game.push(41, -1, int64_t{0});
    ASSERT_TRUE(client.until([&] { return panel.stateRoot->CurrentState() == 2; }));
    EXPECT_EQ(panel.timeText->text(), "");
    client.game.push(41, -1, XTools::Utility::ToTimeStamp(calendar::now()));
    EXPECT_TRUE(client.until([&] { return panel.stateRoot->CurrentState() == 1; }));
}

TEST_F(Welfare, TheRatingIsAskedForOnce)
{
    enter();
    auto& panel = open<StorescorePanel>();
    tap(panel.btn_Submit);
    EXPECT_TRUE(reads("请先选择一个答案"));
    asked();
    tap("还不错");
    tap("很喜欢，每天都玩");
    // Choosing a second answer leaves row 1 unselected, and the request below carries a single id.
    EXPECT_EQ(row<StorescoreComponent>(panel.itemTileView, 1).state_Select->CurrentState(), 0);
    picture("rating");
    tap(panel.btn_Submit);
    EXPECT_EQ(asked(), R"(45/1 {"configId":"1"})");
    // Once an answer was sent, the module no longer wants the panel shown.
    EXPECT_FALSE(StoreScoreModule::instance->IsShowPanel);
    tap(shown<StoreScoreTips>().btn_GoToStore);
    EXPECT_FALSE(shows("StoreScoreTips"));
}

TEST_F(Welfare, GiftCodesAreSentAsTheyAreTyped)
{
    enter();
    auto& panel = open<GiftTips>();
    picture("gift_code");
    // An empty code gets a hint and no request. The blank before the second one is sent along, so
    // the server does not know that code.
    std::pair<const char*, const char*> cases[] = {
        {"", "请输入您的兑换码"}, {" WELCOME", "兑换码不存在"}, {"WELCOME", "获得奖励"}};
    for (auto [code, answer] : cases) {
        panel.inputField->setText(code);
        tap(panel.btn_Gift);
        EXPECT_EQ(asked(), *code ? R"(40/1 {"code":")" + std::string(code) + "\"}" : "");
        EXPECT_TRUE(client.until([&] { return reads(answer); })) << answer;
    }
}
