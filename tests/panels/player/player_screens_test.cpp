/*
 * Walks through the screens about the player: the bag and attributes, the profiles of strangers,
 * armors and fashion. The four suites are other names for EquipTest, so they share one fixture and
 * differ in what they cover. Tests set server data before enter(), tap through a panel and compare
 * the display with the requests from asked(). Where a request from the setup would disturb a
 * check, asked() is called once beforehand and its result dropped. Refusals are checked twice
 * over, by the message shown and by the request that is not sent.
 */
#include "panels/equip/equip_test.h"

#include "modules/armor/armor_module.h"
#include "modules/charge/first_charge_module.h"
#include "modules/fashion/fashion_module.h"
#include "modules/friend/friend_module.h"
#include "modules/player/player_module.h"
#include "panels/player/armor_panel.h"
#include "panels/player/fashion_panel.h"
#include "panels/player/player_info_panel.h"
#include "panels/player/player_panel.h"
#include "panels/social/friend_rows.h"

using namespace TQ;
using namespace TQ::UI;
using namespace TQ::NetProto;

namespace {

using PlayerPage = EquipTest;
using Strangers = EquipTest;
using Armors = EquipTest;
using Wardrobe = EquipTest;

} // namespace

TEST_F(PlayerPage, FollowsTheBagAndWhatIsWorn)
{
    enter();
    auto& panel = page<PlayerPanel>();
    picture("player");
    // Switches to the tab as a side effect, so the last call decides which list the panel shows
    // from then on.
    auto count = [&](auto& tab) {
        tap(tab);
        return panel.itemView->rowCount();
    };
    EXPECT_EQ(count(panel.allBtn), count(panel.materialBtn) + count(panel.consumablesBtn) + 11);
    // Must stay the last count, because the equipment tab it leaves open is the one that grows
    // from 11 to 12 rows when the weapon is taken off.
    EXPECT_EQ(count(panel.equipBtn), 11);

    auto& weapon = panel.playerEquip->equipIcons[0];
    EXPECT_EQ(weapon->equipIcon->levelVal->text() + weapon->equipIcon->gradeVal->text(), "LV.8★3");
    auto power = panel.playerEquip->fightTxt->text();
    tap(weapon);
    tap("卸下");
    EXPECT_FALSE(seen(weapon));
    EXPECT_EQ(panel.itemView->rowCount(), 12);
    EXPECT_NE(panel.playerEquip->fightTxt->text(), power);

    tap(panel.playerEquip->attrInfoBtn);
    auto& list = shown<PlayerAttributePanel>().attributeList;
    // The background alternates, so rows 0 and 6 have one while 1 and 7 do not. The hidden
    // attribute must not shift this pattern.
    for (int32_t i : {0, 1, 6, 7}) // a hidden attribute lies between
        EXPECT_EQ(seen(row<PlayerAttributeItemComponent>(list, i).bg), i % 2 == 0);
    picture("attributes");
}

TEST_F(PlayerPage, LeadsToAllThatGrows)
{
    enter();
    auto& doors = *page<PlayerPanel>().object().find("Doors");
    std::pair<const char*, const char*> cases[] = {{"petBtn", "PetPanel"},
                                                   {"armorBtn", "ArmorPanel"},
                                                   {"wardrobeBtn", "FashionPanel"},
                                                   {"realmBtn", "TrainPanel"},
                                                   {"suitAttrInfoBtn", "SuitAttributePanel"},
                                                   {"gemSynthesisBtn", "GemSynthesisPanel"},
                                                   {"decompositionBtn", "BatchReslovePanel"}};
    // Each panel is hidden again before the next door is tapped, since the doors belong to the
    // page underneath.
    for (auto [door, panel] : cases) {
        tap(*doors.find(door));
        shown(panel).Hide(false);
        settle();
    }
}

TEST_F(Strangers, ShowWhatTheyHaveAndHideTheRest)
{
    enter();
    // Unlike the profile opened further down, this one is requested by id and filled from the
    // server's answer, hence the settle().
    PlayerModule::instance->SendViewOther(801);
    settle();
    auto& panel = shown<PlayerInfoPanel>();
    EXPECT_EQ(panel.playerEquip->equipIcons[0]->equipIcon->levelVal->text(), "LV.20");
    EXPECT_EQ(row<FriendSkillItemComponent>(panel.advanceSkillView, 0).skillIcon->iconData->code,
              411);
    EXPECT_TRUE(seen(panel.petInfo) && seen(panel.trainInfo) && seen(panel.basicSkillInfo));
    picture("stranger");
    drag(panel.playerInfo->signTxt->object(), {0, 900});
    picture("stranger_below");

    // Catches the model that the panel hands to the function for dressing the figure. The
    // replacement copies its second argument into model and returns an empty Any.
    PlayerFightModelVo model;
    auto& dress = *hotfix::find("TQ.RTModel", "__Hotfix_SetPlayerModelWithFashion");
    dress.fill(
        [&](std::span<Any> args) { return model = args[1].to<PlayerFightModelVo>(), Any(); });
    // A profile with nothing but its base data: the blocks for pet, training and skills have to
    // hide, and an empty signature gives way to a standard text.
    open<PlayerInfoPanel>(OtherPlayerVo{
        .baseInfo = std::make_shared<PlayerBaseVo>(PlayerBaseVo{.id = 812, .sex = Sex::MALE})});
    // The replacement refers to the local model, so it must be gone before the test ends.
    dress.clear();
    EXPECT_EQ(model.sex, Sex::MALE) << "not the player's own";
    EXPECT_EQ(panel.playerInfo->signTxt->text(), "这个家伙很懒，什么都没有留下！");
    for (auto& block :
         {panel.petInfo, panel.trainInfo, panel.basicSkillInfo, panel.advanceSkillInfo})
        EXPECT_FALSE(seen(block)) << block->name();
    EXPECT_FALSE(seen(panel.removeFriendBtn) || seen(panel.removeBlackBtn));
    // Drops what was sent so far, so that the next check sees the friend request alone.
    asked();
    tap(panel.addFriendBtn);
    EXPECT_EQ(asked(), R"(20/1 {"targets":[812]})");
    EXPECT_FALSE(shows("PlayerInfoPanel"));
}

TEST_F(Strangers, AreBefriendedAndBlockedFromTheirProfile)
{
    enter();
    // Opens a profile that knows just the id. Which of the buttons for friends and blocked players
    // can be tapped then depends on the player's own lists.
    auto view = [&](int64_t id) -> auto&
    {
        auto who = std::make_shared<PlayerBaseVo>(PlayerBaseVo{.id = id});
        return open<PlayerInfoPanel>(OtherPlayerVo{.baseInfo = who});
    };
    asked();
    tap(view(801).removeFriendBtn);
    tap(view(802).addBlackBtn);
    tap(view(808).removeBlackBtn);
    // 20/15 is sent once, ahead of the three actions, although three profiles are opened.
    EXPECT_EQ(asked(),
              R"(20/15 null; 20/3 {"target":801}; 20/4 {"target":802}; 20/5 {"target":808})");
}

TEST_F(Armors, RiseToTheHighestLevel)
{
    // One level below the highest, so a single upgrade reaches the top. From there the cost and
    // the gains are hidden, and another tap brings a message without a second 48/1.
    world.kept<ArmorLoginInfo>(48)->level = 9;
    enter();
    auto& page = *open<ArmorPanel>().levelUpPage;
    EXPECT_EQ(page.nameLvTxt->text() + page.speedValTxt->text(), "王牌机9级+18%");
    EXPECT_EQ(page.materialNumTxt->text(), "30/18");
    EXPECT_EQ(page.attributes[0]->diffValueTxt->text(), "+150");
    EXPECT_FALSE(seen(page.attributes[3])) << "the speed stands apart";
    picture("armor_level");
    tap(page.wearBtn);
    tap(page.levelUpBtn);
    EXPECT_TRUE(seen(page.takeOffBtn));
    EXPECT_FALSE(seen(page.materialArea) || seen(page.attributes[0]->diffObj));
    tap(page.levelUpBtn);
    EXPECT_TRUE(reads("已达最大等级"));
    EXPECT_EQ(asked(), R"(48/2 {"armorId":1}; 48/1 null)");
}

TEST_F(Armors, AreEnhancedAsFarAsLevelAndMaterialGo)
{
    enter();
    auto& panel = open<ArmorPanel>();
    tap(panel.enhanceTabBtn);
    auto& page = *panel.enhancePage;
    auto& sight = row<ArmorEnhanceComponent>(page.armorList, 2);
    EXPECT_EQ(sight.attrTxt[1]->text(), "闪避率<color=#1ee719>+0.5%</color>");
    picture("armor_enhance");
    auto power = panel.fightTxt->text();
    tap(page.useBtn);
    // Looks the row up again instead of relying on sight, which was fetched before the list
    // changed.
    EXPECT_EQ(row<ArmorEnhanceComponent>(page.armorList, 2).numTxt->text(), "1/3");
    EXPECT_NE(panel.fightTxt->text(), power);

    asked();
    // From here on the material stays missing, so the later messages also show the order of the
    // checks: a level that is too low and a finished enhancement are both reported ahead of the
    // material.
    ItemModule::instance->itemVos.clear();
    tap(page.useBtn);
    EXPECT_TRUE(reads("材料不足"));
    int32_t level = std::exchange(ArmorModule::instance->LoginInfo->level, 0);
    tap(page.useBtn);
    EXPECT_TRUE(reads("等级不足"));
    ArmorModule::instance->LoginInfo->level = level;
    // With all three parts at 3, the limit seen in "1/3", nothing is left to enhance.
    ArmorModule::instance->LoginInfo->enhanceLevel = {{"PLATE", 3}, {"POWER", 3}, {"SIGHT", 3}};
    tap(page.useBtn);
    EXPECT_TRUE(reads("已达最大等级"));
    EXPECT_EQ(asked(), "");
}

TEST_F(Armors, GetStarsOnceTheyAreOwned)
{
    world.kept<ArmorLoginInfo>(48)->armorInfos[1]->starLevel = 4;
    enter();
    auto& panel = open<ArmorPanel>();
    tap(panel.upStarTabBtn);
    // Finds the row anew on each call, so the checks after a tap read what the list shows at that
    // time.
    auto armor = [&](int32_t i) {
        return &row<ArmorUpStarComponent>(panel.upStarPage->itemList, i);
    };
    // An armor not yet owned tells how to get it in place of the buttons, yet tapping it still
    // shows its name in the panel.
    EXPECT_TRUE(seen(armor(2)->accessTipsTxt) && !seen(armor(2)->btnArea));
    tap(armor(2)->btn);
    EXPECT_EQ(panel.nameTxt->text(), "毁灭者");
    picture("armor_stars");

    // The fifth star, at index 4, is dark while the armor has four. One upgrade lights it, and the
    // next is refused without a request.
    EXPECT_EQ(armor(0)->stars[4]->CurrentState(), 0);
    tap(armor(0)->upStarBtn);
    EXPECT_EQ(armor(0)->stars[4]->CurrentState(), 1);
    tap(armor(0)->upStarBtn);
    EXPECT_TRUE(reads("已达最大星级"));
    tap(armor(1)->wearBtn);
    EXPECT_EQ(asked(), R"(48/5 {"armorId":1}; 48/2 {"armorId":2})");
    EXPECT_TRUE(seen(armor(1)->takeOffBtn));
    EXPECT_EQ(panel.nameTxt->text(), armor(1)->nameTxt->text());
}

TEST_F(Armors, MayAllBeMissing)
{
    // Without a single armor there is none to wear or take off, so both buttons are hidden and the
    // name stays empty.
    world.kept<ArmorLoginInfo>(48)->armorInfos.clear();
    enter();
    auto& panel = open<ArmorPanel>();
    EXPECT_FALSE(seen(panel.levelUpPage->wearBtn) || seen(panel.levelUpPage->takeOffBtn));
    tap(panel.enhanceTabBtn);
    EXPECT_EQ(panel.nameTxt->text(), "");
}

TEST_F(Wardrobe, TriesOnWithoutAskingAndForgetsIt)
{
    enter();
    auto& panel = open<FashionPanel>();
    auto& talent = *panel.fashionTalentPanel;
    // The index counts within the open tab, so fashion(0) is another item once btn_hjt has been
    // tapped.
    auto fashion = [&](int32_t i) { return &row<FashionComponent>(panel.fashion_TileView, i); };
    EXPECT_FALSE(seen(panel.fashionTalentPanel));
    EXPECT_EQ(fashion(0)->txt_Attribute->text(), "生命：100\n攻击：10");
    EXPECT_TRUE(seen(fashion(1)->text_Open) && reads("首充获得"));
    tap(*fashion(2));
    EXPECT_EQ(fashion(2)->state_Select->CurrentState(), 1);
    picture("fashion");
    tap(talent.btn_Talent);
    tap(talent.btn_TalenSkill);
    EXPECT_TRUE(reads("逆行者") && seen(talent.obj_TalentSkill));
    picture("talent");
    tap(panel.btn_hjt);
    tap(*fashion(0));
    picture("fashion_arms");
    tap(panel.btn_js);
    EXPECT_TRUE(seen(talent.btn_Talent) && !seen(talent.obj_Ground));
    EXPECT_EQ(asked(), "");

    // Trying on is kept in the client alone, and closing the panel has to drop both the selection
    // and the opened talent view.
    panel.Hide(false);
    open<FashionPanel>();
    EXPECT_FALSE(seen(panel.fashionTalentPanel));
    EXPECT_EQ(fashion(2)->state_Select->CurrentState(), 0);
}

TEST_F(Wardrobe, SellsWhatThePlayerCanPayAndDressesTheHero)
{
    // Enough for the first item but too little for the one tapped under btn_sdq, which is refused
    // before a request is sent.
    world.wallet[CurrencyType::JADE] = 1000;
    enter();
    auto& panel = open<FashionPanel>();
    auto fashion = [&](int32_t i) { return &row<FashionComponent>(panel.fashion_TileView, i); };
    tap(fashion(2)->btn_Active);
    tap(fashion(0)->btn_PutOn);
    EXPECT_EQ(FashionModule::instance->GetRoleModelInfo().skinId, 622);
    tap(fashion(0)->btn_PutOff);
    // Taking the fashion off brings back skin 2 in place of 622.
    EXPECT_EQ(FashionModule::instance->GetRoleModelInfo().skinId, 2);

    asked();
    tap(panel.btn_sdq);
    tap(fashion(0)->btn_Active);
    EXPECT_TRUE(reads("钻石不足"));
    EXPECT_EQ(asked(), "");
}

TEST_F(Wardrobe, PresentsTheFashionOfTheFirstPayment)
{
    *world.kept<FirstChargeLoginInfo>(41) = {1'000'000, {}};
    enter();
    // No panel may stay open for 99. The reward panel has to wait until the reward of the first
    // payment is really drawn.
    UISystem::instance->ShowPanel("RoleRewardPanel", 99);
    settle();
    EXPECT_FALSE(shows("RoleRewardPanel"));
    FirstChargeModule::instance->SendDrawReward();
    settle();
    auto& panel = shown<RoleRewardPanel>();
    picture("fashion_reward");
    tap(panel.gotoBtn);
    EXPECT_TRUE(shows("FashionPanel") && !shows("RoleRewardPanel"));
    EXPECT_TRUE(FashionModule::instance->HasActiveFashion(3));
}
