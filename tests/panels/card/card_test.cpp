/*
 * Plays a player at the card screens: hiring, suits, pack and store. A test signs in with enter(),
 * opens a panel or taps its way to it, and compares texts and visible objects with what is
 * expected. Taps that need the server leave requests behind, and asked() hands over those sent
 * since it was last read, joined by "; ", so the order of taps and reads matters. What the server
 * should hold or answer differently is set on world before enter(), while later changes are
 * written straight into BarrackModule.
 */
#include "client/screen_test.h"

#include "engine/time/calendar.h"
#include "foundation/utility/time.h"
#include "modules/barrack/barrack_module.h"
#include "modules/chat/chat_module.h"
#include "modules/common/common_module.h"
#include "panels/card/barrack_panel.h"
#include "panels/widgets/rewards.h"
#include "ui/input/click_areas.h"

using namespace TQ;
using namespace TQ::UI;
using namespace TQ::NetProto;

namespace {

struct Barrack : ScreenTest {
    BarrackPanel& at(BarrackPanel::Tab tab) { return open<BarrackPanel>(int32_t(tab)); }
    // The result is in milliseconds, so the seconds are scaled by 1000: inSeconds(2) lies 2000
    // after the client's calendar time.
    static int64_t inSeconds(int64_t seconds)
    {
        return XTools::Utility::ToTimeStamp(calendar::now()) + seconds * 1000;
    }
    // Doubled braces come out as single ones, and the flags are spelt as words because the request
    // is compared as JSON text. hired("TEN", true, false) gives 34/3
    // {"lotteryType":"PICK_ON_TEN","isSingle":true,"isItem":false}.
    static std::string hired(const char* kind, bool isSingle, bool isItem)
    {
        return filled(R"(34/3 {{"lotteryType":"PICK_ON_{0}","isSingle":{1},"isItem":{2}}})", kind,
                      isSingle ? "true" : "false", isItem ? "true" : "false");
    }
    // Reads the list's data instead of its drawn rows, so the order covers cards that are scrolled
    // out of sight. A space follows each id, hence the one at the end of the expected strings.
    std::string listed(CardPackPage& page)
    {
        std::string all;
        for (auto& card : page.cardList->GetDataSource<PackCard>())
            all += filled("{0} ", card.lo->id);
        return all;
    }
};

} // namespace

TEST_F(Barrack, ADrawIsFreeOrPaidWithTheItemOrElseWithMoney)
{
    enter();
    auto& page = *at(BarrackPanel::Hiring).cardGetPage;
    EXPECT_EQ(page.normalGetOne->text(), "免费");
    EXPECT_TRUE(page.normalBadge->rootObj->activeSelf());
    tap(page.normalGetOneBtn);
    EXPECT_EQ(asked(), hired("TEN", true, false));
    // This reference is used again after the panel was closed, because later draws bring back the
    // same object with new Data.
    auto& result = shown<BarrackRewardPanel>();
    EXPECT_EQ(result.Data.cards.size(), 1u);
    picture("hired_one");
    tap(result.againBtn);
    EXPECT_EQ(asked(), hired("TEN", true, true));
    tap(result.closeUbutton);
    EXPECT_EQ(page.normalGetOne->text(), "雇一个");
    EXPECT_FALSE(page.normalBadge->rootObj->activeSelf());
    // The second draw has already spent one. These five pay for the draw of five below and are
    // then used up, which is why its repeat goes out with isItem false.
    EXPECT_EQ(page.sudaCoin->num->text(), "x5");
    picture("hiring");

    tap(page.normalGetFiveBtn);
    EXPECT_EQ(asked(), hired("TEN", false, true));
    EXPECT_EQ(result.Data.cards.size(), 5u);
    picture("hired_five");
    tap(result.againBtn);
    EXPECT_EQ(asked(), hired("TEN", false, false));
    tap(result.closeUbutton);
    tap(page.advanceGetFiveBtn);
    EXPECT_EQ(asked(), hired("HUNDRED", false, false));
}

TEST_F(Barrack, FiveCardsAreNeverOfferedAsFree)
{
    enter();
    auto card = Config::BarrackCardConfigLO::Get(701);
    // Both rewards in this test have true as their second field. The first field decides here:
    // with true the button reads as free, with false it names another try and shows a cost.
    auto& result = open<BarrackRewardPanel>(BarrackReward{true, true, {card}});
    EXPECT_EQ(result.againTxt->text(), "免费");
    open<BarrackRewardPanel>(BarrackReward{false, true, {card, card, card}});
    EXPECT_EQ(result.againTxt->text(), "再来一次");
    EXPECT_TRUE(result.againCost->isActiveAndEnabled());
    // Slots without a card must be switched off, so the count follows the three cards handed over.
    EXPECT_EQ(std::ranges::count_if(result.multiCards,
                                    [](auto& icon) { return icon->isActiveAndEnabled(); }),
              3);
}

TEST_F(Barrack, ThePageIsUpToDateWhenItIsOpenedAgain)
{
    // This is 25 hours, 9 minutes and 59 seconds ahead. The extra 599 seconds keep the time left
    // well clear of the full hour, so the moments spent on entering can't change the leading
    // figure that is checked.
    world.kept<BarrackLoginInfo>(34)->freeLottery["PICK_ON_TEN"] = inSeconds(25 * 3600 + 599);
    enter();
    auto& panel = at(BarrackPanel::Hiring);
    auto& page = *panel.cardGetPage;
    EXPECT_TRUE(page.normalFreeTime->text().starts_with("免费：1:")) << page.normalFreeTime->text();
    EXPECT_EQ(row<CardLogItemComponent>(page.logList, 0).logTxt->text(),
              "北风雇佣到了<color=#f2b632>白博士</color>");
    client.game.push(ChatModule::MODULE, ChatModule::COMMAND_POST,
                     PostVo{.channel = 4, .postContent = "好运"});
    // The pushed message arrives on its own time, so the test waits for the third row. ASSERT
    // stops here if it never comes, before row 2 is read.
    ASSERT_TRUE(client.until([&] { return page.logList->items().size() == 3; }));
    EXPECT_EQ(row<CardLogItemComponent>(page.logList, 2).logTxt->text(), "好运");

    panel.Hide(false);
    at(BarrackPanel::Hiring);
    // The module is changed without firing an event, so the new label can come only from the
    // page's own refresh as time passes. That refresh has to survive hiding and reopening the
    // panel.
    BarrackModule::instance->NormalFreeTime = 0;
    pass(1.2);
    EXPECT_EQ(page.normalGetOne->text(), "免费");
}

TEST_F(Barrack, ATabThatIsNoneShowsNoPage)
{
    enter();
    // A plain number is passed because at() takes a Tab. All four pages must be off, with none
    // left over or used as a fallback.
    auto& panel = open<BarrackPanel>(7);
    EXPECT_FALSE(
        panel.cardSuitPage->isActiveAndEnabled() || panel.cardPackPage->isActiveAndEnabled() ||
        panel.cardStorePage->isActiveAndEnabled() || panel.cardGetPage->isActiveAndEnabled());
}

TEST_F(Barrack, ASuitTakesItsCardsAndAddsItsAttributes)
{
    enter();
    tap("营地");
    pass(1);
    // Goes in through the entrance on the main panel, found by the panel name it carries, so the
    // link itself is tested too.
    for (auto door : shown("MainPanel").object().allInChildren<OpenPanel>(false))
        if (door->panelName == "BarrackPanel")
            tap(*door);
    auto& page = *shown<BarrackPanel>().cardSuitPage;
    auto& sect = row<CardSuitItemComponent>(page.cardSuitList, 0);
    EXPECT_EQ(sect.sldVal->text(), "1/3");
    EXPECT_TRUE(sect.badge->rootObj->activeSelf());
    picture("suits");
    tap(sect.btn);
    auto& panel = shown<BarrackSuitPanel>();
    // Looks the row up on every call, because activating a suit reorders the list: index 0 is suit
    // 702 before the request and 703 after it.
    auto suit = [&](int32_t index) -> auto&
    {
        return row<SectCardSuitItemComponent>(panel.suitList, index);
    };
    EXPECT_EQ(suit(0).nameTxt->text(), "拾荒小队(拾荒者豆子、机修工大锤、邮差老马)");
    picture("sect_suits");
    tap(suit(1).activeBtn);
    EXPECT_EQ(asked(), "") << "cards are missing";
    tap(row<CardSuitIconComponent>(suit(0).cards, 0).btn);
    EXPECT_EQ(shown<CardTipsPanel>().Data.amount, 4);
    tap(shown<CardTipsPanel>().closeUbutton);

    // Copied before activating, since the exact figure doesn't matter, only that the suit's
    // attributes change it.
    auto before = page.fightTxt->text();
    tap(suit(0).activeBtn);
    EXPECT_EQ(asked(), R"(34/2 {"suitId":702})");
    EXPECT_EQ(suit(0).Data.lo->id, 703) << "what is done goes to the end";
    EXPECT_EQ(row<CardSuitItemComponent>(page.cardSuitList, 0).sldVal->text(), "2/3");
    EXPECT_NE(page.fightTxt->text(), before);
}

TEST_F(Barrack, ThePackIsSortedAndFilteredAndItsCardsComeApart)
{
    enter();
    auto& panel = open<BarrackPanel>();
    auto& page = *panel.cardPackPage;
    tap(panel.cardPackBtn);
    EXPECT_EQ(listed(page), "701 703 706 710 705 702 712 711 707 708 709 704 ");
    picture("pack");
    tap(page.blueBtn);
    EXPECT_FALSE(page.filterChk->activeSelf());
    tap(page.filterBtn);
    EXPECT_TRUE(page.filterChk->activeSelf());
    picture("pack_owned");
    EXPECT_EQ(listed(page), "706 705 ");
    tap(page.greenBtn);

    tap(row<CardPackItemComponent>(page.cardList, 0).btn);
    EXPECT_EQ(shown<CardTipsPanel>().suitTitle->text(), "羁绊（1/1）");
    picture("card_tips");
    tap(shown<CardTipsPanel>().resloveBtn);
    auto& dialog = shown<CardReslovePanel>();
    tap(dialog.addBtn);
    EXPECT_EQ(dialog.numTxt->text(), "5");
    // Five taps down from 5 would reach 0, but the amount stops at 1. Two taps up then make 3, as
    // the request shows; without the lower limit it would be 2. The 30 shown means 10 for each
    // card.
    for (int times = 0; times < 5; ++times)
        tap(dialog.subBtn);
    tap(dialog.addBtn);
    tap(dialog.addBtn);
    EXPECT_EQ(dialog.getCost->num->text(), "30");
    picture("card_apart");
    tap(dialog.resloveBtn);
    EXPECT_EQ(asked(), R"(34/1 {"cardId":701,"amount":3})");
    EXPECT_FALSE(shows("CardReslovePanel"));
    // The green and owned filters still hold after the request, and the list is sorted again: 701
    // was in the first row and now stands behind 703.
    EXPECT_EQ(listed(page), "703 701 702 ");
}

TEST_F(Barrack, ARewardsCardShowsItsTipsButStaysWhole)
{
    enter();
    CommonModule::ShowRewardTips(Config::RewardSO::ReadRewardSOs("10_703_1"));
    settle();
    tap(row<RewardCompontent>(shown<RewardTips>().reward_TileView, 0).itemIcon);
    // The reward holds one card, yet the tips show 4, so the amount isn't taken from the reward.
    EXPECT_EQ(shown<CardTipsPanel>().Data.amount, 4);
    EXPECT_FALSE(shown<CardTipsPanel>().resloveBtn->isActiveAndEnabled());
}

TEST_F(Barrack, TheStoreAsksBeforeItSellsUntilThePlayerSaysNotTo)
{
    enter();
    auto& page = *at(BarrackPanel::Store).cardStorePage;
    EXPECT_EQ(asked(), R"(25/1 {"storeId":"CARD"})");
    tap(row<CardStoreItemComponent>(page.goodsList, 0).btn);
    picture("card_confirm");
    tap(shown<CardBuyConfirmPanel>().confirmBtn);
    // The expected text already ends with the closing brace, so starts_with just leaves room for
    // further requests after the purchase.
    EXPECT_TRUE(asked().starts_with(R"(25/2 {"goodsId":701,"amount":1})"));
    EXPECT_TRUE(row<CardStoreItemComponent>(page.goodsList, 0).buyed->activeSelf());
    pass(4);
    picture("card_store");

    tap(row<CardStoreItemComponent>(page.goodsList, 1).btn);
    // The tick counts even though this purchase is cancelled: nothing is sent now, and the next
    // tap on the same goods buys without asking.
    tap(shown<CardBuyConfirmPanel>().checkBtn);
    tap(shown<CardBuyConfirmPanel>().cancelBtn);
    EXPECT_EQ(asked(), "");
    tap(row<CardStoreItemComponent>(page.goodsList, 1).btn);
    EXPECT_TRUE(asked().starts_with(R"(25/2 {"goodsId":702,"amount":1})"));
    tap(page.refreshBtn);
    EXPECT_EQ(asked(), R"(25/3 {"storeId":"CARD"})");
    EXPECT_FALSE(row<CardStoreItemComponent>(page.goodsList, 0).buyed->activeSelf());
}

TEST_F(Barrack, TheStoreHasNewGoodsWhenItsTimeIsOverAndTakesNothingForThem)
{
    enter();
    auto& page = *at(BarrackPanel::Store).cardStorePage;
    // The date is 2 seconds ahead. After 0.5 seconds nothing may be sent; after 3.5 the store is
    // fetched with 25/1, not with 25/3, the request of the refresh button.
    BarrackModule::instance->CardStore->nextRefreshDate = inSeconds(2);
    page.Refresh();
    asked();
    pass(0.5);
    EXPECT_EQ(asked(), "");
    pass(3);
    settle();
    EXPECT_EQ(asked(), R"(25/1 {"storeId":"CARD"})");
}

TEST_F(Barrack, AStoreWhoseDateStaysPastIsAskedOnceMore)
{
    // A date of 1 is long past, so each answer looks outdated as soon as it arrives. Goods 404 has
    // no config entry, which explains the allowed error and the single row for 701.
    StoreInfoVo stale{.nextRefreshDate = 1, .manualRefreshTimes = 99, .goodsId = {404, 701}};
    world.answer(25, 1, [=](auto&) { return StandIn::success(stale); });
    allowError("StoreGoodsConfigLO");
    enter();
    auto& page = *at(BarrackPanel::Store).cardStorePage;
    pass(2);
    // One request comes from opening the page and one from the expired date. A page that asked
    // whenever the date was past would go on without end.
    EXPECT_EQ(asked(), R"(25/1 {"storeId":"CARD"}; 25/1 {"storeId":"CARD"})");
    EXPECT_EQ(page.goodsList->items().size(), 1);
    EXPECT_FALSE(page.refreshBtn->isActiveAndEnabled());
}
