/*
 * Loads single widgets or whole tips into the running test client, feeds them config strings, icon
 * data or attribute lists, and compares the texts and sprites they end up showing. Each test calls
 * enter() before it touches a widget or a module. Expected amounts rest on the test player, who
 * owns five of item 1001. Widgets come either from a tips screen that the code under test opened
 * or from fromKit, which puts a copy of a template straight under the panel root.
 */
#include "client/screen_test.h"

#include "engine/content/template.h"
#include "modules/common/common_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/icon/pet_data.h"
#include "modules/item/item_module.h"
#include "modules/player/attribute_common.h"
#include "modules/player/player_module.h"
#include "panels/widgets/attributes.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/fight_tips.h"
#include "panels/widgets/rewards.h"
#include "resources/assets/asset_manager.h"

using namespace TQ;
using namespace TQ::UI;
using Config::CostSO;
using Config::RewardSO;

namespace {

struct Widgets : ScreenTest {
    template <class Widget>
    Widget& fromKit(const std::string& name)
    {
        // Loading runs over several frames, so the client is stepped until the request is done;
        // before that there is no template to copy.
        auto asset = Tovu::AssetManager::Load<Template>("Assets/Kit/" + name + ".object");
        client.until([&] { return asset->isDone; });
        // The fixture holds the request for as long as the test runs, so the template stays in use
        // while its copy is on screen.
        assets.push_back(asset);
        auto& made = *asset->Instantiate();
        made.setParent(UISystem::instance->PanelRoot.get(), false);
        return *made.get<Widget>();
    }
    std::vector<Tovu::AssetRef> assets;
};

} // namespace

TEST_F(Widgets, RewardsShowAsIconsWithTheirNames)
{
    enter();
    CommonModule::ShowRewardTips(RewardSO::ReadRewardSOs("0_0_300,0_1_20,1_0_50,2_1001_5,0_8_1"));
    settle();
    auto& tips = shown<RewardTips>();
    // Rows count from 0, so row 3 is the fourth entry, 2_1001_5: item 1001, five pieces.
    auto& potion = row<RewardCompontent>(tips.reward_TileView, 3);
    EXPECT_EQ(potion.txt_Name->text(), "急救药水");
    EXPECT_EQ(potion.itemIcon->itemIcon->amount->text(), "5");
    EXPECT_EQ(potion.itemIcon->iconImg->sprite()->name(), "item_potion");
    EXPECT_EQ(potion.itemIcon->iconBgImg->sprite()->name(), "quality_2");
    picture("rewards");

    // There are five rewards, so index 7 is out of range; the row must keep its old content
    // instead of reading past the end.
    potion.SetData(7); // no reward
    EXPECT_EQ(potion.txt_Name->text(), "急救药水");
    tap(tips.closeUbutton);
    EXPECT_FALSE(shows("RewardTips"));
}

TEST_F(Widgets, AnIconCountsWhatItCarriesOrWhatThePlayerOwns)
{
    enter();
    auto& icon = fromKit<CommonIcon>("Icon");
    icon.itemIcon->startStr = "x";
    struct {
        int64_t carried;
        bool showOwned;
        const char* text;
    } cases[] = {{3, true, "x3"}, {0, true, "x5"}, {0, false, ""}};
    for (auto& [carried, showOwned, text] : cases) {
        icon.itemIcon->showOwnedAmount = showOwned;
        icon.SetData(ItemIconFactory::Create(NetProto::RCVEnum::ITEM, 1001, carried));
        EXPECT_EQ(icon.itemIcon->amount->text(), text);
    }

    icon.SetData(ItemIconFactory::Create(NetProto::RCVEnum::FASHION, 2, 1));
    EXPECT_FALSE(icon.itemIcon->object().activeSelf()) << "there is one of each";
    auto pet = std::make_shared<NetProto::PetVo>(
        NetProto::PetVo{.id = 99, .baseId = 701, .level = 6, .qualityId = 1});
    icon.petIcon->showLevel = true;
    icon.SetData(std::make_shared<PetData>(pet));
    EXPECT_EQ(icon.petIcon->level->text(), "Lv.6");
    EXPECT_FALSE(icon.equipIcon->object().activeSelf() || icon.itemIcon->object().activeSelf());

    // Back to an item, as the mark to be cleared is kept by item id. The click has to clear both
    // the mark on the icon and the one ItemModule remembers.
    icon.SetData(ItemIconFactory::Create(NetProto::RCVEnum::ITEM, 1001, 1));
    icon.showTipsOnClick = false;
    icon.showNewMark = true;
    icon.SetNew(true);
    ItemModule::instance->AddNewItemMark(1001);
    icon.button->click();
    EXPECT_FALSE(icon.newMark->activeSelf());
    EXPECT_FALSE(ItemModule::instance->IsNewItem(1001));

    icon.SetData(ItemIconFactory::Create(NetProto::RCVEnum::EMPTY, 0, 1));
    EXPECT_FALSE(icon.itemIcon->object().activeSelf());
    EXPECT_FALSE(icon.iconImg->object().activeSelf());
}

TEST_F(Widgets, ACostIsRedWhileThePlayerHasLess)
{
    enter();
    auto& cost = fromKit<CommonCost>("Cost");
    cost.SetData(*CostSO::Create("2_1001_5"), true);
    EXPECT_EQ(cost.num->text(), "x5");
    // Five are owned, so a price of 5 is still plain and 6 is the first to turn red.
    cost.SetData(*CostSO::Create("2_1001_6"), true);
    EXPECT_EQ(cost.num->text(), "<color=#fe3e3e>x6</color>");
    // 4294967297 is 2^32 + 1. Cut to 32 bits it would be 1, which the player could pay, so the red
    // text proves the amount stays 64 bits wide.
    cost.SetHasData(*CostSO::Create("2_1001_4294967297"));
    EXPECT_EQ(cost.num->text(), "5/<color=#fe3e3e>4294967297</color>");

    cost.SetOwned(NetProto::RCVEnum::ITEM, 1001);
    EXPECT_EQ(cost.num->text() + " " + cost.iconData->GetInfo4(), "5 数量：5")
        << "in its tips, too";
}

TEST_F(Widgets, OnlyAGainOfPowerIsCountedUp)
{
    enter();
    auto& tips = FightTips::current();
    int32_t power = PlayerModule::instance->GetFight();
    struct {
        int32_t gain;
        // Steps are the different texts seen while counting: a gain of 49 shows 49 of them, a gain
        // of 100 just 50. No gain and a loss show none.
        size_t steps;
    } cases[] = {{1, 1}, {49, 49}, {100, 50}, {0, 0}, {-5, 0}};
    for (auto [gain, steps] : cases) {
        tips.LastFight = power - gain;
        tips.ShowTips();
        // The empty text is put in beforehand and subtracted again below, so an empty label never
        // counts as a step, whether or not it was seen.
        std::set<std::string> seen{""};
        for (; tips.object().activeSelf(); pass(0.01))
            seen.insert(tips.fightDt->text());
        EXPECT_EQ(seen.size() - 1, steps) << gain;
        // The cases share one tips object, so the 0 after the 100 also proves that an old "+100"
        // is wiped.
        EXPECT_EQ(tips.fightDt->text(), gain > 0 ? filled("+{0}", gain) : "");
        EXPECT_EQ(tips.LastFight, power);
    }
}

TEST_F(Widgets, AttributesShowWhatTheNextLevelAdds)
{
    enter();
    auto& list = fromKit<AttributePanel>("Attributes");
    list.Init();
    list.SetData({{"ATTACK", 10}, {"NONE", 1}, {"ATTACK_INTERVAL", 1}, {"CRIT_RATE", 0.05f}},
                 {{"ATTACK", 12}, {"HP_MAX", 5}});
    // Two rows out of five different names: NONE and ATTACK_INTERVAL get no row, nor does HP_MAX,
    // which is in the second list alone. ATTACK shows 12 - 10 as +2, and CRIT_RATE has no next
    // value, so its difference is hidden.
    ASSERT_EQ(list.itemTileView->rowCount(), 2);
    auto& attack = *row<AttributeCompontent>(list.itemTileView, 0).attributeItem;
    auto& crit = *row<AttributeCompontent>(list.itemTileView, 1).attributeItem;
    EXPECT_EQ(attack.nameTxt->text() + attack.valueTxt->text() + attack.diffValueTxt->text(),
              "攻击10+2");
    EXPECT_EQ(crit.valueTxt->text(), "5%");
    EXPECT_FALSE(crit.diffObj->activeSelf());
    EXPECT_EQ(Config::AttributeCommon::ToAttributeStr({{"CRIT_RATE", 0}}),
              "暴击率<color=#1ee719>+0%</color>");
}
