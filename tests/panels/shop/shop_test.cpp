/*
 * Checks the currency bar, the quick purchase windows, the shop page with its gifts and treasure
 * boxes, and the store. Balances set in world before enter() are the server's and become the
 * client's on entering; own() later moves the client's balance alone. Most tests tap a price, then
 * compare the wallet, the window and the requests from asked(), which forgets what it has
 * returned. The layout tests load rows or prices of awkward length and measure the texts.
 */
#include "client/screen_test.h"
#include "config/records/load_rows.h"

#include "app/sdk/unite_sdk.h"
#include "engine/content/template.h"
#include "engine/time/calendar.h"
#include "foundation/utility/time.h"
#include "modules/account/account_module.h"
#include "modules/equip/equip_module.h"
#include "modules/item/item_module.h"
#include "modules/travel/travel_module.h"
#include "modules/vitality/vitality_module.h"
#include "panels/shop/currency_bar.h"
#include "panels/shop/quick_purchases.h"
#include "panels/shop/shop_panel.h"
#include "panels/shop/store_panel.h"
#include "panels/widgets/rewards.h"

using namespace TQ;
using namespace TQ::UI;
using enum NetProto::CurrencyType;

namespace {

struct Shop : ScreenTest {
    static UICurrencyPanel& bar()
    {
        return *UISystem::instance->PanelHeader->object().inChildren<UICurrencyPanel>(true);
    }
    static WalletInfo& wallet() { return *AccountModule::instance->walletInfo; }
    // ChangeCurrency takes a difference, so the wanted balance is turned into one: with 5000 held,
    // own(JADE, 99) applies -4901. The server's wallet stays as it was.
    static void own(NetProto::CurrencyType kind, int32_t amount)
    {
        wallet().ChangeCurrency(kind, amount - int32_t(wallet().HasCurrency(kind)));
    }
    // Replaces the gold offers with the given number of rows, each with a seven-digit price to
    // strain the layout. At least one is needed, because the comma after the last row is
    // overwritten with the closing bracket.
    static void sellGold(int offers)
    {
        std::string rows;
        for (int id = 1; id <= offers; ++id)
            rows += filled(R"({"id":{0},"costJode":1234567,"rewardGold":"level"},)", id);
        rows.back() = ']';
        loadRows({{"ExchangeGoldConfigLO", "[" + rows}});
    }
    // Compares the last edge of the text with the width of its box, with 0.1 to spare for
    // rounding.
    static void expectWithin(Text& price)
    {
        EXPECT_LE(price.edges().back(), price.rect().size().x + 0.1f) << price.text();
    }
};

} // namespace

TEST_F(Shop, TheBarShortensLargeAmounts)
{
    // Amounts up to 1000 are written out. Above that the rest is cut off, not rounded, so 999,999
    // gives 999K, and millions are the largest unit, so 1,234,000,000 gives 1,234M.
    std::pair<int32_t, const char*> cases[] = {{999, "999"},      {1000, "1,000"},
                                               {1001, "1K"},      {999'999, "999K"},
                                               {1'000'000, "1M"}, {1'234'000'000, "1,234M"}};
    enter();
    for (auto [amount, text] : cases) {
        own(GOLD, amount);
        EXPECT_EQ(bar().moneys[0].txt_Amount->text(), text);
    }
}

TEST_F(Shop, TheBarCountsWhatTimeBrings)
{
    struct {
        int32_t stored, minutes;
        const char* shown;
        // The rows fit one point every six minutes. After 13 minutes two points raise 118 to 120;
        // after 19 there are three, of which two fill the bar and the third takes the pool from 4
        // to 5. A store of 150 is above the limit and is not cut down.
        int32_t pool;
    } cases[] = {{118, 5, "118/120", 4},
                 {118, 13, "120/120", 4},
                 {118, 19, "120/120", 5},
                 {150, 0, "150/120", 4}};
    enter();
    for (auto [stored, minutes, text, pool] : cases) {
        int64_t then = XTools::Utility::ToTimeStamp(calendar::now()) - minutes * 60'000;
        VitalityModule::instance->SetRecord(
            std::make_shared<NetProto::VitalityVo>(stored, 4, then));
        // Gives the bar time to redraw from the new record.
        client.frames(2);
        EXPECT_EQ(bar().txt_PowerAmount->text(), text);
        EXPECT_EQ(TravelModule::instance->VitalityPool(), pool) << minutes;
    }
}

TEST_F(Shop, VitalityIsSoldOnlySoOftenADay)
{
    enter();
    tap(bar().btn_Vitality);
    auto& tips = shown<VitalityBuyTips>();
    picture("vitality");
    tap(tips.btn_Buy);
    // The first purchase costs 30 of the 5000 jade, and the next one is already offered at 50.
    EXPECT_EQ(wallet().HasCurrency(JADE), 4970);
    EXPECT_EQ(tips.commonCost->num->text(), "x50");
    hidePanel("RewardTips");
    settle();
    asked();

    // Written straight into the module's record, so the window has to be refreshed by hand to show
    // the new price.
    VitalityModule::instance->VitalityModuleVo->boughtCount = 99;
    tips.RefreshData();
    EXPECT_EQ(tips.commonCost->num->text(), "x100");
    tap(tips.btn_Buy);
    EXPECT_TRUE(reads("购买次数不足"));
    // One short of the price of 100. Both refusals would apply now, and the message about money
    // shows that it is checked before the count.
    own(JADE, 99);
    tap(tips.btn_Buy);
    EXPECT_TRUE(reads("金币不足"));
    EXPECT_EQ(asked(), "");
}

TEST_F(Shop, JadeBuysGold)
{
    // Enough jade for one purchase of this offer but not for two, so the second tap is refused
    // without a request.
    world.wallet[JADE] = 120;
    enter();
    tap(bar().moneys[0].btn);
    picture("gold_offers");
    tap(shown<ShortcutBuyTips>().goldGroup->currencyCells[1]->btn_Buy);
    auto& tips = shown<GoldBuyTips>();
    picture("gold_buy");
    EXPECT_EQ(tips.txt_Amount->text(), "x18000");
    EXPECT_EQ(tips.commonCost->iconData->GetIcon(), "currency_jade") << "as on the shelf";
    int64_t before = wallet().HasCurrency(GOLD);
    tap(tips.btn_Buy);
    EXPECT_EQ(asked(), R"(1/1 {"type":2})");
    EXPECT_EQ(wallet().HasCurrency(GOLD) - before, 18'000);
    hidePanel("RewardTips");
    settle();
    tap(tips.btn_Buy);
    EXPECT_TRUE(reads("金币不足"));
    EXPECT_EQ(asked(), "");
}

TEST_F(Shop, FurtherOffersKeepTheirPricesInSight)
{
    enter();
    sellGold(4);
    auto& cells = open<ShortcutBuyTips>().goldGroup->currencyCells;
    picture("offers");
    // The window holds three cells. A fourth offer gets no cell and is reported in the log
    // instead.
    EXPECT_EQ(cells.size(), 3u);
    auto& price = *cells[2]->txt_CostValue;
    expectWithin(price);
    // offsetMax is measured from the upper right anchor, so a positive x would put the price past
    // it.
    EXPECT_LE(price.object().rect()->offsetMax().x, 0) << "within its button";
    EXPECT_TRUE(client.logged("there is none for entry 4"));
}

TEST_F(Shop, AShelfHoldsWhatFitsOnTheScreen)
{
    enter();
    sellGold(5);
    auto& shop = page<ShopPanel>();
    drag(shop.treasure->object(), {0, 600});
    picture("five_offers");
    auto& cells = shop.gold->goldGroup->currencyCells;
    EXPECT_EQ(cells.size(), 3u);
    // The parent of a cell is the row that holds them all; it must not grow wider than the panel.
    float width = cells[0]->object().parent()->rect()->size().x;
    EXPECT_LE(width, shop.object().rect()->size().x);
    EXPECT_TRUE(client.logged("there is none for entry 5"));
}

TEST_F(Shop, OnlyTheFirstPaymentBringsTheExtra)
{
    world.wallet[JADE] = 0;
    enter();
    tap(bar().moneys[1].btn);
    auto& offer = *shown<ShortcutTopUpTips>().jodeGroup->currencyCells[0];
    picture("jade_offers");
    EXPECT_EQ(offer.txt_CostValue->text(), "$0.99");
    EXPECT_EQ(offer.state_Extra->CurrentState(), 1);
    tap(offer.btn_Buy);
    EXPECT_EQ(asked(), R"(47/1 {"goodsId":"jade_60"})");
    // The extra is marked as gone as soon as the payment is through, and the bar goes from 0 to
    // 120 with the extra included.
    EXPECT_EQ(offer.state_Extra->CurrentState(), 0);
    EXPECT_EQ(bar().moneys[1].txt_Amount->text(), "120");
}

TEST_F(Shop, APriceStandsInOneLineInAnyCurrency)
{
    enter();
    auto& products = UniteSDK::current->productInfoDic;
    // The prices are replaced before the window opens. The long one contains a space, where a text
    // that is too wide could break into a second line.
    for (auto at = products.begin(); at != products.end(); ++at)
        at.value().priceStr = at.key() == "jade_60" ? "₩1,100" : "Rp 15.900.000,00";
    tap(bar().moneys[1].btn);
    auto& cells = shown<ShortcutTopUpTips>().jodeGroup->currencyCells;
    picture("long_prices");
    for (int i : {0, 1}) {
        auto& price = *cells[i]->txt_CostValue;
        EXPECT_EQ(price.lines().size(), 1u);
        expectWithin(price);
    }
}

TEST_F(Shop, AGiftShowsThatItWasBought)
{
    world.player.level = 9;
    enter();
    auto& shop = page<ShopPanel>();
    picture("shop");
    EXPECT_EQ(shop.gift->txt_Title->text(), "新手礼包");
    tap(shop.gift->btn_Buy);
    EXPECT_EQ(shop.gift->state_Gift->CurrentState(), 1);
    drag(shop.treasure->object(), {0, 600});
    picture("shop_end");

    // This panel is created from its template under the shop page, not opened through the
    // interface, so Init() and Show() are called here. Its first gift must appear as bought
    // although it was bought on the other panel.
    auto& variant = *findAsset<Template>("Assets/Panels/Pages/TempShopPanel.object")
                         ->instantiate(&shop.object())
                         .get<TempShopPanel>();
    variant.Init();
    variant.Show();
    auto& gifts = variant.tempGift->tempGiftData;
    EXPECT_EQ(gifts[0]->state_Gift->CurrentState(), 1);
    EXPECT_EQ(gifts[1]->state_Gift->CurrentState(), 0);
    EXPECT_EQ(gifts[1]->txt_Title->text(), "拾荒者礼包");
}

TEST_F(Shop, ABoxIsFreeOnceAndThenCheaperEachTime)
{
    enter();
    auto& box = *page<ShopPanel>().treasure->advanceTreasureBox;
    // Counts the pieces of colour 3 owned now. The difference from the earlier count is what the
    // boxes gave.
    auto finePieces = [] {
        return std::ranges::count_if(EquipModule::instance->GetAll(false),
                                     [](auto& piece) { return piece->equipConfigLO->color == 3; });
    };
    auto had = finePieces();
    // Drops the requests made while the page opened, so the final check lists the boxes alone.
    asked();
    EXPECT_EQ(box.buyTxt->text(), "免费");
    EXPECT_TRUE(box.badge->rootObj->activeSelf());
    tap(box.buyBtn);
    auto& opened = shown<TreasureRewardPanel>();
    pass(2);
    picture("box");
    EXPECT_FALSE(opened.itemName->text().empty());
    EXPECT_EQ(opened.originCost->text(), "299");
    EXPECT_EQ(opened.nowCost->num->text(), "x269");
    tap(opened.buyBtn);
    EXPECT_EQ(opened.nowCost->num->text(), "x239");
    // Only the second box was paid for. The price falls by 30 each time: 299, 269, 239.
    EXPECT_EQ(wallet().HasCurrency(JADE), 5000 - 269);

    tap(opened.closeUbutton);
    picture("shop_waiting");
    EXPECT_EQ(box.buyTxt->text(), "抽一次");
    // Just under three days until the next free box; the seconds are left out of the comparison
    // because they run on.
    EXPECT_TRUE(box.freeTimeTxt->text().starts_with("02天23:59:")) << box.freeTimeTxt->text();
    EXPECT_FALSE(box.badge->rootObj->activeSelf());
    tap(box.buyBtn);
    // buyCount rises to 2 when buying again from the opened box and starts at 1 again once that
    // window has been closed.
    EXPECT_EQ(asked(), R"(32/1 {"boxId":2,"buyCount":1}; 32/1 {"boxId":2,"buyCount":2}; )"
                       R"(32/1 {"boxId":2,"buyCount":1})");
    EXPECT_EQ(finePieces() - had, 3) << "as the box promises";
}

TEST_F(Shop, TwoQuickTapsOnAFreeBoxPayForNone)
{
    enter();
    // The point is taken once, so both touches land on the same spot whatever has opened above it.
    Vector2 point = pointOf(page<ShopPanel>().treasure->normalTreasureBox->buyBtn->object());
    asked();
    touch(point);
    // Waits only until the answer has arrived, which puts the second touch between the answer and
    // the display of the reward.
    client.until([] { return !isAsking(); }, 30, 0);
    touch(point); // what was in it is not shown yet
    settle();
    EXPECT_EQ(asked(), R"(32/1 {"boxId":1,"buyCount":1})");
}

TEST_F(Shop, SoulIronBuysGear)
{
    world.wallet[SOUL_IRON] = 70;
    enter();
    auto& store = open<StorePanel>();
    tap(store.btn_Item);
    // The crate is in the last row of the list and costs 60 of the 70 soul iron.
    auto& crate = row<StoreComponent>(store.goods_TileView, store.goods_TileView->rowCount() - 1);
    picture("store_iron");
    tap(crate.txt_Name);
    picture("store_iron_buy");
    tap(shown<StoreBuyTips>().btn_Buy);
    EXPECT_EQ(wallet().HasCurrency(SOUL_IRON), 10);
    EXPECT_EQ(ItemModule::instance->GetItemAmount(1013), 2);
}

TEST_F(Shop, TheStoreSellsFromItsStock)
{
    enter();
    auto& store = open<StorePanel>();
    picture("store");
    EXPECT_TRUE(store.txt_RefreshTime->text().starts_with("重置 "));
    tap(store.btn_Item);
    EXPECT_EQ(asked(), R"(25/1 {"storeId":"HOT"}; 25/1 {"storeId":"ITEM"})");
    tap(row<StoreComponent>(store.goods_TileView, 1).txt_Name); // ten for 2000 gold, 20 a day
    auto& tips = shown<StoreBuyTips>();
    // 100 gold buys none, but the amount never falls below 1; 7000 pays for 3 at 2000 each;
    // 900,000 would pay for 450 and is held at the stock of 20.
    for (auto [gold, most] : {std::pair{100, 1}, {7000, 3}, {900'000, 20}}) {
        own(GOLD, gold);
        tips.RefreshValue();
        tap(tips.btn_Max);
        EXPECT_EQ(tips.currentValue, most) << gold;
    }
    // At 20 the plus button changes nothing, so the minus button leads to 19. That leaves 1 in
    // stock and gives 19 * 10 = 190 pieces.
    tap(tips.btn_Add);
    tap(tips.btn_Sub);
    picture("store_buy");
    tap(tips.btn_Buy);
    EXPECT_EQ(asked(), R"(25/2 {"goodsId":108,"amount":19}; 25/1 {"storeId":"ITEM"})");
    EXPECT_EQ(tips.inventory, 1);
    EXPECT_TRUE(reads("库存:<color=#13e631>1</color>"));
    EXPECT_EQ(shown<RewardTips>().reward_TileView->GetData<Config::RewardSO>(0).amount, 190);
}
