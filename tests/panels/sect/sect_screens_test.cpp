/*
 * Plays the sect screens by tapping them as a player would, then checks the texts shown, the
 * widget states and the requests sent. A test first writes what the server side holds into world,
 * sect or partners, then calls visit(), which enters the game and opens the page. After that the
 * client has data of its own, so later changes go through SectModule, AccountModule or
 * PartnerModule. asked() hands over the requests since it was last read, each as module/command
 * and its arguments, so an empty result proves that the client refused by itself.
 */
#include "client/screen_test.h"

#include "engine/time/calendar.h"
#include "foundation/utility/time.h"
#include "modules/account/account_module.h"
#include "modules/partner/partner_module.h"
#include "modules/sect/sect_module.h"
#include "modules/system/system_module.h"
#include "panels/sect/sect_jobs.h"
#include "panels/sect/sect_panel.h"
#include "panels/sect/sect_trade.h"
#include "panels/sect/sect_work.h"

using namespace TQ;
using namespace TQ::UI;
using namespace TQ::NetProto;

namespace {

struct SectScreens : ScreenTest {
    // Server-side records have to be set before this call, because enter() is where the client
    // starts from them.
    SectPanel& visit()
    {
        enter();
        return page<SectPanel>();
    }
    // Takes a position in the page's partner list, for which the Member names serve, and returns
    // the window that the tap opened.
    SectPartnerTips& talkTo(SectPanel& page, size_t member)
    {
        tap(page.sectPartners[member]->btn_Des);
        return shown<SectPartnerTips>();
    }
    // Gives a timestamp in milliseconds relative to the moment of the call. A negative argument
    // lies in the past: inSeconds(-60) is 60,000 ms ago, which makes a task or an exercise count
    // as finished.
    static int64_t inSeconds(int64_t seconds)
    {
        return XTools::Utility::ToTimeStamp(calendar::now()) + seconds * 1000;
    }
    /// Whatever the welfare card is asked for.
    void privilege(float value)
    {
        // The answer ignores its argument and stays in force until card->clear(), so a test can
        // switch the privilege on and off midway.
        card->fill([value](auto) { return Any(value); });
    }
    // The slot is found by name and is not owned by the fixture, so an answer left in it would
    // reach the tests that run afterwards.
    ~SectScreens() override { card->clear(); }

    // These refer to the server side's own records, not to copies. The numbers 27 and 28 are the
    // module numbers that also begin the requests in asked().
    SectInfoVo& sect = *world.kept<SectInfoVo>(27);
    PartnerInfoVo& partners = *world.kept<PartnerInfoVo>(28);
    hotfix::Slot* card = hotfix::find("TQ.WelfareCardModule", "__Hotfix_WelfareCardAtttibute");
};

// The order matters, as each name is used as an index into sectPartners. In the sect where the
// tests begin, Mate (3) is partner 14 and Patient (5) is partner 16 of partnerMap.
enum Member { Master, Clerk, Trader, Mate, SameSex, Patient };

} // namespace

TEST_F(SectScreens, ThePlayerLeavesOneSectAndJoinsAnother)
{
    // 37 jade is too little for the full price of 50, yet exactly the price with a privilege of a
    // quarter: 50 * 0.75 = 37.5, cut to 37.
    world.wallet[CurrencyType::JADE] = 37;
    auto& page = visit();
    EXPECT_EQ(page.txt_Title->text(), "灯塔");
    picture("page");
    tap(page.btn_Exit);
    tap("确定");
    EXPECT_TRUE(reads("退出基地需要消耗50钻石"));
    EXPECT_EQ(asked(), "");

    privilege(0.25f);
    tap(page.btn_Exit);
    EXPECT_TRUE(reads("是否消耗37钻石离开当前基地？"));
    // The question about 37 is still open while the price goes back to 50. Server and client keep
    // separate balances, so both get the missing 13 (37 + 13 = 50), and the final 0 shows that the
    // full 50 was paid.
    card->clear();
    auto& wallet = *AccountModule::instance->walletInfo;
    world.wallet[CurrencyType::JADE] += 13; // the stand-in knows of no privileges
    wallet.ChangeCurrency(CurrencyType::JADE, 13);
    tap("确定");
    EXPECT_EQ(wallet.HasCurrency(CurrencyType::JADE), 0);
    EXPECT_EQ(page.txt_Title->text(), "选择你想进入的基地");
    picture("choice");

    // Rows count from 0. Row 2 is greyed out and its button raises no question, while row 1 leads
    // to sect 2, as the request below confirms.
    auto& locked = row<SectComponent>(page.sect_TileView, 2);
    EXPECT_TRUE(locked.grey_SectCompontent->isEnabled());
    tap(locked.btn_Join);
    EXPECT_FALSE(reads("确定加入"));
    tap(row<SectComponent>(page.sect_TileView, 1).btn_Join);
    tap("确定");
    EXPECT_EQ(asked(), R"(27/2 null; 27/1 {"sectId":2})");
    EXPECT_EQ(page.sectPartners[Master]->txt_Name->text(), "霍红");
}

TEST_F(SectScreens, TheWageIsDrawnOnceADay)
{
    auto& page = visit();
    tap(page.btn_DrawWage);
    picture("wage");
    tap(shown<SectDrawWageTips>().btn_Confirm);
    EXPECT_FALSE(shows("SectDrawWageTips"));
    closeRewards();
    // The same button now answers with a message instead of the wage window, and 27/5 appears only
    // once in the requests.
    tap(page.btn_DrawWage);
    EXPECT_TRUE(reads("每天只能领取一次佣金奖励"));
    EXPECT_EQ(asked(), "27/5 null");
}

TEST_F(SectScreens, PromotionsGoStepByStepAndArePaidFor)
{
    auto& page = visit();
    tap(talkTo(page, Clerk).btn_Upgrade);
    auto& jobs = shown<SectJobTips>();
    // The row is looked up at every use, so no reference is kept across a refresh of the list.
    auto job = [&](int32_t i) -> auto&
    {
        return row<SectJobCompontent>(jobs.Job_TileView, i);
    };
    // Joins the states of the five rows into one string. Going from "22100" to "22210" shows their
    // meaning: 2 is a rank already reached, 1 the next one that can be bought, 0 one still out of
    // reach.
    auto states = [&] {
        std::string all;
        for (int32_t i = 0; i < 5; ++i)
            all += filled("{0}", job(i).btn_State->CurrentState());
        return all;
    };
    EXPECT_EQ(states(), "22100");
    EXPECT_FALSE(job(0).commonCost->object().activeInHierarchy());
    picture("jobs");

    tap(job(2).btn_Upgrade);
    EXPECT_TRUE(reads("是否消耗300贡献成为精英？"));
    tap("确定");
    auto& risen = shown<SectJobUpgradeTips>();
    EXPECT_EQ(risen.txt_CurrentJob->text() + risen.txt_NextJob->text(), "队员精英");
    picture("promoted");
    tap(risen.closeUbutton);
    EXPECT_EQ(states(), "22210");
    // The 500 contribution at the start less the 300 just paid. That is too little for the next
    // rank, so the second confirmation sends nothing and 27/4 stays single.
    EXPECT_EQ(page.commonCost->num->text(), "200");

    tap(job(3).btn_Upgrade);
    tap("确定");
    EXPECT_TRUE(reads("贡献不足"));
    EXPECT_EQ(asked(), "27/4 null");
}

TEST_F(SectScreens, SkillsAreTaughtByRankInEverySect)
{
    sect.sectId = 3;
    sect.jobId = 21;
    auto& master = talkTo(visit(), Master);
    picture("master");
    tap(master.btn_Skill);
    auto& list = shown<SectSkillTips>().ItemTileView;
    picture("skills");
    // This skill needs a higher rank than the player has: the rank is shown in red, there is no
    // badge, and the tap brings a message without a request.
    auto& high = row<SectSkillCompontent>(list, 1);
    EXPECT_EQ(high.txt_Job->text(), "<color=#fe3e3e>队员</color>");
    EXPECT_FALSE(high.badge->rootObj->activeInHierarchy());
    tap(high.btn_Learn);
    EXPECT_TRUE(reads("提升为队员后可学习"));

    EXPECT_TRUE(row<SectSkillCompontent>(list, 0).badge->rootObj->activeInHierarchy());
    tap(row<SectSkillCompontent>(list, 0).btn_Learn);
    EXPECT_EQ(asked(), R"(29/1 {"skillId":403,"useItem":false})");
    EXPECT_EQ(row<SectSkillCompontent>(list, 0).state_Skill->CurrentState(), 1);
}

TEST_F(SectScreens, DonationsAreCounted)
{
    // 25 and a half hours ahead. The spare half hour keeps the leading "01:" steady while the test
    // runs.
    sect.resetTime = inSeconds(25 * 3600 + 1800);
    tap(visit().btn_Donation);
    auto& tips = shown<SectDonationTips>();
    picture("donation");
    auto before = tips.txt_Time->text();
    EXPECT_TRUE(before.starts_with("重置 01:")) << before;
    pass(2);
    // Comparing the strings works because the countdown has padded fields of fixed width, so a
    // shorter time also sorts lower.
    EXPECT_LT(tips.txt_Time->text(), before);

    // Index 2 holds donation 3. Its single use is spent by the first tap, so the second sends no
    // request.
    auto& large = *tips.sectDonations[2];
    tap(large.btn_Donation);
    EXPECT_EQ(tips.txt_Devote->text(), "当前基地资源：850");
    EXPECT_EQ(large.txt_Num->text(), "剩余次数:<color=#1ee719>0</color>");
    tap(large.btn_Donation);
    EXPECT_TRUE(reads("请明天再来捐献"));
    EXPECT_EQ(asked(), R"(27/6 {"donationId":3})");
}

TEST_F(SectScreens, NoDonationsAreLeftOnceThePrivilegeHasEnded)
{
    // One allowed less two made would be -1; the screen has to show 0 instead.
    sect.donationMap[3] = 2; // of one, and another for the card's owner
    tap(visit().btn_Donation);
    EXPECT_TRUE(reads("剩余次数:<color=#1ee719>0</color>"));
}

TEST_F(SectScreens, TheStoreSellsItsOwnGoodsWhileTheyLast)
{
    tap(talkTo(visit(), Trader).btn_Exchange);
    auto& store = shown<SectExchangeTips>();
    picture("exchange");
    // Returns the position of the goods in the store's list, or the length of the list if they are
    // absent, which is what the check for 904 relies on.
    auto listed = [&](int32_t id) {
        return int32_t(std::ranges::find(store.list, id, &Config::StoreGoodsConfigLO::id) -
                       store.list.begin());
    };
    EXPECT_EQ(listed(904), std::ssize(store.list)) << "of another sect";
    // Searched for again each time, since a purchase makes the client request the list anew, as
    // the second 25/1 shows.
    auto rare = [&]() -> auto&
    {
        return row<SectExchangeCompontent>(store.exchange_TileView, listed(903));
    };
    tap(rare().btn_Exchange);
    closeRewards();
    EXPECT_EQ(rare().txt_ResidueNum->text(), "剩余次数:0");
    tap(rare().btn_Exchange);
    EXPECT_TRUE(reads("库存不足"));
    EXPECT_EQ(asked(), R"(25/1 {"storeId":"BASE"}; 25/2 {"goodsId":903,"amount":1}; )"
                       R"(25/1 {"storeId":"BASE"})");
}

TEST_F(SectScreens, TheCrusadesStoreIsAnother)
{
    world.wallet[CurrencyType::CRUSADE_MEDAL] = 100;
    enter();
    auto& store = open<SectExchangeTips>(StoreRefreshType::CRUSADE);
    picture("exchange_crusade");
    tap(row<SectExchangeCompontent>(store.exchange_TileView, 0).btn_Exchange);
    // Only the beginning is compared, so whatever is requested after the purchase does not matter
    // here.
    EXPECT_TRUE(
        asked().starts_with(R"(25/1 {"storeId":"CRUSADE"}; 25/2 {"goodsId":951,"amount":1})"));
    closeRewards();
}

TEST_F(SectScreens, ATaskRunsAndPays)
{
    sect.taskId = 11;
    sect.taskFinishTime = inSeconds(-60);
    auto& page = visit();
    privilege(0.25f);
    tap(page.btn_Task);
    // Asks for the shown window on every call, because drawing the reward closes it and the test
    // opens it again.
    auto task = [&](int32_t i) -> auto&
    {
        return row<SectTaskCompontent>(shown<SectTaskTips>().sectTask_TileView, i);
    };
    tap(task(0).btn_draw);
    EXPECT_FALSE(shows("SectTaskTips"));
    closeRewards();
    EXPECT_TRUE(reads("防波堤清理干净了"));

    tap(page.btn_Task);
    auto& reward = row<SectTaskRewardCompontent>(task(0).reward_ItemTileView, 0);
    // 30 * 1.25 = 37.5, cut to 37. The window is open for the second time here; a bonus applied to
    // an already raised amount would give 46.
    EXPECT_EQ(reward.itemIcon->iconData->amount, 37) << "30 and a quarter, once";
    tap(task(2).btn_Start);
    EXPECT_TRUE(reads("你的职位较低，无法执行该任务"));
    tap(task(1).btn_Start);
    EXPECT_EQ(asked(), R"(27/8 null; 27/7 {"taskId":12})");

    // The client's record is changed, as it has long been loaded. With 300 seconds left the slider
    // stands near the middle, so the whole task takes about 600 seconds.
    SectModule::instance->sectInfoVo->taskFinishTime = inSeconds(300);
    pass(3);
    EXPECT_NEAR(task(1).slider->value(), 0.5, 0.1);
    picture("tasks");
    SectModule::instance->sectInfoVo->taskFinishTime = inSeconds(-60);
    pass(0.1);
    EXPECT_EQ(task(0).sectTask_State->CurrentState(), 0);
    EXPECT_EQ(task(1).sectTask_State->CurrentState(), 2);
}

TEST_F(SectScreens, AnExerciseGoesByItsOwnDuration)
{
    sect.exerciseTimes = 2;
    tap(visit().btn_Exercise);
    auto& tips = shown<SectExerciseTips>();
    EXPECT_TRUE(reads("本次训练可获得功勋值：<color=#00eaff>300</color>"));
    picture("exercise");
    tap(tips.btn_Sect);
    picture("special");
    tap(shown<SectSpecialExerciseTips>().btn_Exercise);
    EXPECT_FALSE(shows("SectSpecialExerciseTips"));

    // Bound after the exercise has begun, and valid only while the module keeps the same
    // sectInfoVo object.
    auto& end = SectModule::instance->sectInfoVo->exerciseFinishTime;
    // 30 seconds left put the slider near one half, which means a duration of about 60 seconds for
    // this exercise.
    end = XTools::Utility::ToTimeStamp(SystemModule::instance->currentServerTime()) + 30'000;
    pass(0.1);
    EXPECT_NEAR(tips.slider->value(), 0.5, 0.2);
    picture("exercising");
    end = inSeconds(-60);
    pass(0.1);
    tap(tips.btn_Draw);
    EXPECT_EQ(asked(), R"(27/9 {"exerciseId":2}; 27/10 null)");
    EXPECT_EQ(AccountModule::instance->walletInfo->HasCurrency(CurrencyType::DEVOTE), 500 + 750);

    // The special exercise used up the last of the day's allowance, so both buttons now refuse
    // without a request.
    tap(tips.btn_Alone);
    tap(tips.btn_Sect);
    EXPECT_TRUE(reads("今天已无训练次数"));
    EXPECT_FALSE(shows("SectSpecialExerciseTips"));
    EXPECT_EQ(asked(), "");
}

TEST_F(SectScreens, AloneTheExerciseCostsSomething)
{
    // One gold short of the price of 1000. Adding a single coin on both sides is enough for the
    // same tap to succeed.
    world.wallet[CurrencyType::GOLD] = 999;
    tap(visit().btn_Exercise);
    auto& tips = shown<SectExerciseTips>();
    tap(tips.btn_Alone);
    EXPECT_TRUE(reads("不足"));
    EXPECT_EQ(asked(), "");
    ++world.wallet[CurrencyType::GOLD];
    AccountModule::instance->walletInfo->ChangeCurrency(CurrencyType::GOLD, 1);
    tap(tips.btn_Alone);
    EXPECT_EQ(asked(), R"(27/9 {"exerciseId":1})");
}

TEST_F(SectScreens, MembersTalkUntilTheyTire)
{
    // Starting from 3, two more talks are accepted and the third tap is refused, hence two lines
    // in the list.
    partners.partnerMap[14]->chatTimes = 3;
    auto& page = visit();
    auto& tips = talkTo(page, Mate);
    for (int i = 0; i < 3; ++i)
        tap(tips.btn_Chat);
    EXPECT_TRUE(reads("你话太多，对方不想理你"));
    EXPECT_EQ(tips.chat_TileView->items().size(), 2);
    picture("talk");
    tap(tips.closeUbutton);
    EXPECT_EQ(page.chat_TileView->items().size(), 2);

    // The talk with one member must not show up in the window of another.
    auto& other = talkTo(page, SameSex);
    EXPECT_EQ(other.btnType_State->CurrentState(), 3);
    EXPECT_TRUE(other.chat_TileView->items().empty());
    tap(other.closeUbutton);
    // Drops the requests made by talking, so that the last check sees the suppression alone.
    asked();

    tap(talkTo(page, Master).btn_Suppress);
    closeRewards();
    tap("压制");
    EXPECT_TRUE(reads("每天只能压制一次"));
    EXPECT_EQ(asked(), "27/3 null");
}

TEST_F(SectScreens, ACuredPartnerBecomesAHelpMate)
{
    // Starting from 3, two more cures are accepted. The first leaves one, the second uses it and
    // the third tap is refused, which is why the potion request is expected twice.
    partners.partnerMap[16]->giftsTimes = 3;
    auto& tips = talkTo(visit(), Patient);
    tap(tips.btn_Partner);
    EXPECT_TRUE(reads("恢复程度变为变异级可成为伙伴"));

    tap(tips.btn_Gifts);
    auto& cure = shown<SectPartnerGiftsTips>();
    EXPECT_TRUE(reads("<color=#00EAFF>20</color>"));
    tap(row<SectPartnerGiftsComponent>(cure.gifts_TileView, 1));
    tap(cure.btn_Send);
    // The selection has to survive the refresh after sending, or the next tap would not send the
    // same potion.
    EXPECT_EQ(cure.gifts_TileView->SelectedIndex(), 1);
    EXPECT_EQ(cure.txt_Num->text(), "剩余：1次");
    picture("cure");
    tap(cure.btn_Send);
    tap(cure.btn_Send);
    EXPECT_TRUE(reads("治疗次数已达上限"));
    tap(cure.btn_Return);
    EXPECT_EQ(tips.partneGrade->txt_Grade->text(), "变异级");

    // Fills the helpmate count up to its limit and keeps the old value. It is put back before the
    // real attempt, which would otherwise be refused as well.
    auto& mates = PartnerModule::instance->partnerInfoVo->helpMaresNum;
    int32_t before = std::exchange(mates, PartnerModule::instance->SectServiceMaxHelpmateNum());
    tap(tips.btn_Partner);
    EXPECT_TRUE(reads("伙伴数量已达上限"));
    mates = before;
    tap(tips.btn_Partner);
    tap("确定");
    EXPECT_TRUE(reads("成功与该丧尸成为伙伴"));
    tap(tips.btn_Partner);
    EXPECT_TRUE(reads("该丧尸已是你的伙伴"));
    std::string potion = R"(28/2 {"partnerId":16,"itemId":1702}; )";
    EXPECT_EQ(asked(), potion + potion + R"(28/3 {"partnerId":16})");
}
