#include "client/screen_test.h"
#include "config/records/load_rows.h"

#include "engine/time/calendar.h"
#include "foundation/build_settings.h"
#include "modules/order/order_module.h"
#include "panels/activity/activity_lottery_panel.h"
#include "panels/activity/activity_main_panel.h"
#include "panels/activity/activity_rewards.h"
#include "panels/widgets/rewards.h"
#include "ui/dialogs/dialog_panel.h"

using namespace TQ;
using namespace TQ::NetProto;
using namespace TQ::UI;

namespace {

struct Activities : ScreenTest {
    ActivityTypeRewardItemComponent& reward(int32_t index)
    {
        // Looked up anew on each call, since the list may have been filled again after a claim or
        // a change of tab.
        return row<ActivityTypeRewardItemComponent>(shown<ActivityMainPanel>().rewardList, index);
    }
    void push(int16_t command, const Any& body)
    {
        bool isHeard = false;
        EventAgent agent;
        // Subscribed before the push, so the event cannot be missed and the wait ends once the
        // client has taken the message in.
        agent.Subscribe(EventID::UpdateActivities, [&] { isHeard = true; });
        client.game.push(42, command, body);
        EXPECT_TRUE(client.until([&] { return isHeard; }));
        settle();
    }
    /// Whoever taps "领取" as the next activity takes its place buys nothing of that one.
    void expectNoHastyPurchase(const std::function<void(ActivityMainPanel&)>& change)
    {
        auto& panel = open<ActivityMainPanel>();
        pass(1);
        // The place is kept and not the button, because the button there belongs to something else
        // after the change.
        Vector2 point = pointOf(reward(0).accumulationCostReward->getBtn->object());
        change(panel);
        ASSERT_EQ(panel.currentActivityId, "bundles");
        client.frames(2);
        // Drops the requests that the change itself has caused, such as a claim.
        asked();
        auto tapThere = [&] {
            touch(point);
            settle();
            return asked();
        };
        EXPECT_EQ(tapThere(), "");
        // The same tap counts half a second later. Without this second half the test would also
        // pass if the point hit no button at all.
        pass(0.5);
        EXPECT_TRUE(tapThere().starts_with("42/4"));
    }
    // The server's own list. Changes here are unknown to the client until refresh() or a push of
    // command -3.
    std::vector<ActivityVo>& running() { return *world.kept<std::vector<ActivityVo>>(42); }
    /// The next one takes its place.
    void endFirst(ActivityMainPanel& panel)
    {
        running().erase(running().begin());
        refresh([&] { return panel.currentActivityId == "bundles"; });
    }
    /// The server says that something else runs now.
    void refresh(const std::function<bool()>& isThere)
    {
        client.game.push(42, -3, {});
        // On failure this leaves only refresh(); the calling test goes on.
        ASSERT_TRUE(client.until(isThere));
    }
    void endIn(const std::string& id, int64_t seconds)
    {
        // Alters the client's copy and not the server's, so the panel has to notice the end by its
        // clock, without a message.
        for (auto& activity : ActivityModule::instance->CurrentActivities)
            if (activity->id == id)
                activity->endTime =
                    calendar::later(calendar::now(), seconds * calendar::ticksPerSecond);
    }
};

} // namespace

TEST_F(Activities, TheWheelThatHasEndedTurnsAgain)
{
    // The ends are in the server's list before the client enters, and the panel must still be
    // standing after 1.5 seconds.
    for (auto& activity : running())
        activity.endTime = StandIn::serverClock();
    enter();
    open<ActivityLotteryPanel>();
    pass(1.5);
    EXPECT_TRUE(shows("ActivityLotteryPanel"));
}

TEST_F(Activities, SpendingCountsOnceItIsMoreThanTheThreshold)
{
    enter();
    open<ActivityMainPanel>();
    picture("activity_spend");
    tap(reward(1).accumulationCostReward->getBtn); // 500 of 500
    EXPECT_EQ(asked(), "");

    world.take("0_1_3,0_0_100");
    // Both currencies are spent, but the count goes from 500 to 503: the 3 of 0_1 count and the
    // 100 of 0_0 do not.
    ASSERT_TRUE(client.until([&] { return reads("503/500"); })) << "gold does not count";
    // The pushed number replaces the count, 503 becoming 501, and an activity the client does not
    // have is passed over. 501 is then enough where 500 was not.
    push(-1, OrderedMap<std::string, Any>{{"gone", 1}, {"spend", 501}});
    EXPECT_TRUE(reads("501/500"));
    tap(reward(1).accumulationCostReward->getBtn);
    EXPECT_EQ(asked(), R"(42/3 {"activityId":"spend","itemId":"spend500"})");
    closeRewards();
    EXPECT_FALSE(reward(1).accumulationCostReward->canExchange);
}

TEST_F(Activities, TheWheelGetsAsManyBoxesAsItsBarHasRoomFor)
{
    enter();
    std::string rows;
    for (int keys = 2; keys <= 12; keys += 2)
        rows += filled(R"({"id":"{0}","period":1,"integral":{0},"reward":"0_0_1"},)", keys);
    // The last comma becomes the closing bracket of the JSON array.
    rows.back() = ']';
    loadRows({{"HappyLotteryIntegralConfigLO", "[" + rows}});
    ActivityModule::instance->GetActivityByType("HAPPY_LOTTERY")->content =
        HappyLotteryData{.integral = 10};
    auto& panel = open<ActivityLotteryPanel>();
    picture("activity_boxes");
    ASSERT_EQ(panel.boxBtns.size(), 5u);
    EXPECT_TRUE(reads("x10"));
    // Six rows, from 2 to 12, meet five boxes, so the fifth holds 10. Ten keys open it: unlike
    // spending, reaching the number is enough here.
    tap(panel.boxBtns[4]);
    EXPECT_EQ(asked(), R"(42/3 {"activityId":"wheel","itemId":"10"})");
    EXPECT_TRUE(client.logged("HappyLotteryIntegralConfigLO 12")) << "which has no place";
}

TEST_F(Activities, OffersAreTakenWhileTheyAreAffordableAndNotUsedUp)
{
    enter();
    open<ActivityMainPanel>();
    tap("限时礼包");
    EXPECT_FALSE(reward(2).limitBuyReward->canExchange) << "too dear";
    tap(reward(1).limitBuyReward->buyBtn);
    EXPECT_EQ(asked(),
              R"(42/4 {"activityId":"bundles","goodsId":"bundle2","times":1,"otherParams":""})");
    closeRewards();
    EXPECT_EQ(reward(1).limitBuyReward->limitTxt->text(), "限购:1/1");
    EXPECT_FALSE(reward(1).limitBuyReward->canExchange);
    picture("activity_bundles");

    // That makes 32, enough for the 30 of the second row. The first exchange costs 5, which leaves
    // 27 and closes the second.
    tap("灯笼节"); // 12 lanterns, and 20 from the bundle
    EXPECT_TRUE(reward(1).festivalActivityReward->canExchange);
    tap(reward(0).festivalActivityReward->exchangeBtn);
    closeRewards();
    EXPECT_EQ(reward(1).festivalActivityReward->costAmounts[0]->text(), "27/30");
    EXPECT_FALSE(reward(1).festivalActivityReward->canExchange);
    picture("activity_festival");

    tap("分享有礼");
    picture("activity_share");
    auto& share = *hotfix::find("EditorSDK", "__Hotfix_ShareGameOnFacebookWithURL");
    std::string address;
    // The replacement keeps the address instead of opening anything. It refers to a local, so it
    // is cleared right after the tap.
    share.fill([&](std::span<Any> args) { return address = args[1].text(), Any(); });
    buildSettings.socialPage = "https://example.com/game";
    tap(reward(0).faceBookShareReward->shareBtn);
    share.clear();
    // Compares the address and empties the global setting again in one step.
    EXPECT_EQ(address, std::exchange(buildSettings.socialPage, ""));
    for (auto& activity : ActivityModule::instance->CurrentActivities)
        if (activity->id == "share")
            activity->content = FacebookShareVo{.dailyDraw = true, .shareTimes = 1};
    // The content was changed behind the panel's back, so the event has to tell it to draw anew.
    EventSet::Global().fireEvent(EventID::UpdateActivities);
    settle();
    picture("activity_shared");
    EXPECT_FALSE(reward(0).faceBookShareReward->getBtn->isActiveAndEnabled()) << "till tomorrow";
    tap(reward(1).faceBookShareReward->getBtn);
    EXPECT_TRUE(reads("还不能领取这个奖励"));
}

TEST_F(Activities, ABundleIsOnOfferOnceThePlayerHasPaidForJade)
{
    // Set before enter(), so that the bundle is too dear at first and only the order below can
    // change that.
    world.wallet[CurrencyType::JADE] = 0;
    enter();
    open<ActivityMainPanel>();
    tap("限时礼包");
    EXPECT_FALSE(reward(0).limitBuyReward->canExchange);
    OrderModule::instance->CreateOrder("jade_300");
    // The panel stays open all the while and has to follow the payment by itself.
    ASSERT_TRUE(client.until([&] { return reward(0).limitBuyReward->canExchange; }));
    settle();
    // Forgets the requests of the order, so that the next check sees the purchase alone.
    asked();
    tap(reward(0).limitBuyReward->buyBtn);
    EXPECT_TRUE(asked().starts_with("42/4"));
}

TEST_F(Activities, NobodyBuysWhatTheServerHasJustPutUnderTheFinger)
{
    enter();
    expectNoHastyPurchase([&](auto& panel) { endFirst(panel); });
}

TEST_F(Activities, NobodyBuysWhatHasComeBehindTheLastRewards)
{
    enter();
    push(-1, OrderedMap<std::string, Any>{{"spend", 501}});
    expectNoHastyPurchase([&](auto& panel) {
        tap(reward(0).accumulationCostReward->getBtn);
        endFirst(panel);
        // Longer than the half second of the guard, so a wait counted from the change of activity
        // would be over by now. It has to count from the closing of the rewards.
        pass(1);
        settle();
        shown("RewardTips").Hide(false);
    });
}

TEST_F(Activities, NobodyBuysWhatComesAsTheLastRewardsClose)
{
    enter();
    push(-1, OrderedMap<std::string, Any>{{"spend", 501}});
    expectNoHastyPurchase([&](auto& panel) {
        tap(reward(0).accumulationCostReward->getBtn);
        pass(1);
        // The other order: the rewards close first and the activity changes directly after, with
        // no pause between.
        closeRewards();
        endFirst(panel);
    });
}

TEST_F(Activities, NobodyBuysWhatComesAsAQuestionIsDeclined)
{
    enter();
    expectNoHastyPurchase([&](auto& panel) {
        // Empty texts will do, as the dialog is there only to be declined by the tap that comes
        // just before the change.
        DialogPanel::instance->ShowDoubleBtn("", "", [] {}, {});
        settle();
        tap("取消");
        endFirst(panel);
    });
}

TEST_F(Activities, NobodyBuysWhatTheNextPeriodHasPutUnderTheFinger)
{
    enter();
    loadRows({{"LimitBuyConfigLO", R"([
        {"id": "cheap", "activityId": "bundles", "period": 1, "cost": "0_1_10", "limit": 1},
        {"id": "dear", "activityId": "bundles", "period": 2, "cost": "0_1_980", "limit": 1}])"}});
    expectNoHastyPurchase([&](auto& panel) {
        tap("限时礼包");
        // Lets the wait after the change of tab run out, so that only the new period can hold the
        // tap back.
        pass(1);
        // The activity keeps its id and its tab; just the goods change, from 10 to 980. A guard
        // that looked at the id alone would let this tap through.
        running()[1].period = 2;
        refresh([&] { return panel.currentTab->vo->period == 2; });
    });
}

TEST_F(Activities, NobodyBuysWhatFollowsAnActivityThatHasJustEnded)
{
    enter();
    // The bundle carries the row id of the reward it replaces, so comparing row ids would show no
    // change.
    loadRows({{"LimitBuyConfigLO", // with the name of what stood there
               R"([{"id": "spend300", "activityId": "bundles", "period": 1, "limit": 1}])"}});
    // Four seconds leave time to open the panel and take the point while the first activity still
    // runs.
    endIn("spend", 4);
    expectNoHastyPurchase([&](auto& panel) {
        // Goes frame by frame, so that the tap falls right after the switch. The limit of 200 ends
        // the loop should the switch not come.
        for (int frames = 0; frames < 200 && panel.currentActivityId == "spend"; ++frames)
            pass(frame);
    });
}

TEST_F(Activities, TheTabsFollowWhatRuns)
{
    enter();
    endIn("bundles", 3);
    auto& panel = open<ActivityMainPanel>();
    tap("限时礼包");
    pass(6);
    EXPECT_EQ(panel.tabList->rowCount(), 3);
    // The chosen tab has gone, and the choice falls back to the first one left.
    EXPECT_EQ(panel.currentActivityId, "spend");

    // The second START repeats the first and must not add a fifth tab.
    for (int twice = 0; twice < 2; ++twice)
        push(-2, GlobalActivityNewStateVo{"bundles", ActivityState::START});
    EXPECT_EQ(panel.tabList->rowCount(), 4);
    for (auto id : {"spend", "bundles", "lanterns", "share"})
        push(-2, GlobalActivityNewStateVo{id, ActivityState::STOP});
    EXPECT_EQ(panel.rewardList->rowCount(), 0);
    bool hasLottery = false;
    // The wheel does not count as an activity here; it is reported through the argument instead.
    EXPECT_FALSE(ActivityModule::instance->HasActivity(hasLottery));
    EXPECT_TRUE(hasLottery);
    EXPECT_FALSE(ActivityModule::instance->HasActivityRewardGet());

    // The server's list was not touched by all this, so fetching it again brings the four tabs
    // back.
    push(-3, {});
    EXPECT_EQ(panel.tabList->rowCount(), 4);
    EXPECT_TRUE(ActivityModule::instance->HasActivityRewardGet());
}

TEST_F(Activities, TheWheelStopsOnThePrize)
{
    enter();
    auto& panel = open<ActivityLotteryPanel>();
    auto isOn = [&](size_t slot) {
        // Compared by distance, since the positions are floats.
        return distance(panel.selected->position(), panel.rewardIcons[slot]->object().position()) <
               0.001f;
    };
    EXPECT_TRUE(reads("本次免费"));
    tap(panel.onceBtn);
    EXPECT_EQ(asked(), R"(42/4 {"activityId":"wheel","goodsId":"1_1","times":1,"otherParams":""})");
    EXPECT_FALSE(reads("本次免费"));
    // The wheel turns before the rewards come; this gives it up to 100 steps of 0.2 seconds, 20 in
    // all.
    for (int waits = 0; waits < 100 && !shows("RewardTips"); ++waits)
        pass(0.2);
    settle();
    EXPECT_EQ(panel.selectIndex, 41u) << "the first time after 31 steps";
    EXPECT_TRUE(isOn(5));
    closeRewards();
    picture("lottery");

    // Tapping a box that is still out of reach shows a preview and must send nothing.
    tap(panel.boxBtns[0]); // one key of five
    EXPECT_EQ(asked(), "");
    tap(shown("RewardPreviewTips").closeUbutton);
    // With the turning skipped, the mark is on the prize at once, so no loop is needed after the
    // five draws.
    tap(panel.skipBtn);
    tap(panel.fiveBtn);
    EXPECT_TRUE(isOn(6));
    closeRewards();
    EXPECT_TRUE(ActivityModule::instance->HasActivityLotteryRewardGet());
    tap(panel.boxBtns[0]);
    closeRewards();
    EXPECT_EQ(panel.boxStates[0]->CurrentState(), 1);
    EXPECT_FALSE(ActivityModule::instance->HasActivityLotteryRewardGet());
    asked();
    // The box has been emptied, so a second tap must not ask for it again.
    tap(panel.boxBtns[0]);
    EXPECT_EQ(asked(), "");
}

TEST_F(Activities, TwoQuickTapsOnAFreeDrawPayForNone)
{
    enter();
    Vector2 point = pointOf(open<ActivityLotteryPanel>().onceBtn->object());
    auto draw = R"(42/4 {"activityId":"wheel","goodsId":"1_1","times":1,"otherParams":""})";
    asked();
    for (int tap : {1, 2}) {
        // Touches the bare point twice within the half second. The first tap uses up the free
        // draw, so the second would already cost something.
        touch(point);
        settle();
        EXPECT_EQ(asked(), tap == 1 ? draw : "");
    }
    pass(0.5);
    touch(point);
    settle();
    // The same request goes out once the pause is over; the tap is held back for a time and not
    // for good.
    EXPECT_EQ(asked(), draw);
}

TEST_F(Activities, EveryPrizeOfTheWheelIsShown)
{
    struct {
        const char* what;
        std::function<void(ActivityLotteryPanel&)> whileItTurns;
        int32_t prizes;
        bool staysOpen;
    } cases[] = {
        {"the list comes anew", [&](auto&) { push(-3, {}); }, 1, true},
        {"closed", [&](auto& panel) { panel.Hide(true); }, 1, false},
        {"drawn again", [&](auto& panel) { tap(panel.fiveBtn); }, 6, true},
    };
    enter();
    for (auto& [what, disturb, prizes, staysOpen] : cases) {
        SCOPED_TRACE(what);
        auto& panel = open<ActivityLotteryPanel>();
        tap(panel.onceBtn);
        // Half a second in, the wheel is still turning, as the check below makes sure, so each
        // disturbance comes before the prize is shown.
        pass(0.5);
        EXPECT_FALSE(shows("RewardTips"));
        disturb(panel);
        for (int waits = 0; waits < 100 && !shows("RewardTips"); ++waits)
            pass(0.2);
        settle();
        EXPECT_EQ(shown<RewardTips>().reward_TileView->items().size(), prizes);
        closeRewards();
        EXPECT_EQ(shows("ActivityLotteryPanel"), staysOpen);
    }
}

TEST_F(Activities, APrizeThatTheWheelLacksIsShownAllTheSame)
{
    world.answer(42, 4, [this](auto&) {
        return StandIn::success(
            ActivityBuyGoodsVo{{}, world.give("0_0_7"), ActivityLotteryVo{5, {"unknown"}}});
    });
    enter();
    tap(open<ActivityLotteryPanel>().onceBtn);
    closeRewards();
    // A draw for an activity that the client does not have, sent past the panel.
    ActivityModule::instance->SendBuyLottery("ended", "1_1", 1, {});
    settle();
    closeRewards();

    endIn("wheel", 1);
    pass(3);
    settle();
    EXPECT_FALSE(shows("ActivityLotteryPanel"));
    // Once the wheel has ended, the open panel goes away by itself, and asking for it by name must
    // not bring it back.
    UISystem::instance->ShowPanel("ActivityLotteryPanel");
    settle();
    EXPECT_FALSE(shows("ActivityLotteryPanel"));
}
