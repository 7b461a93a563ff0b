/*
 * Plays through the pet screens: taking positions, upgrading, resetting and devouring. Tests
 * prepare pets with onServer() before enter(), then tap through PetPanel, PetTips and
 * PetDevourTips. They compare what is shown with the requests from asked(), which empties its list
 * when read, so each check covers what was sent since the last one. The panels share their state
 * through PetModule, and several tests make sure that nothing from one pet or one visit leaks into
 * the next.
 */
#include "client/screen_test.h"

#include "panels/pet/pet_devour.h"
#include "panels/pet/pet_panel.h"
#include "panels/pet/pet_tips.h"

using namespace TQ;
using namespace TQ::UI;
using namespace TQ::NetProto;

namespace {

/// Pet 1 fights on the left; 2 to 7 are in the pack.
struct PetScreens : ScreenTest {
    // The pets are stored in the order of their ids, which start at 1, hence id - 1. Call it
    // before enter(), so that the login carries the change.
    PetVo& onServer(int64_t id)
    {
        return *world.kept<PetLoginInfoVo>(36)->petVos.at(size_t(id - 1));
    }
    PetTips& tipsOf(int64_t id) { return open<PetTips>(PetModule::instance->GetPetVo(id)); }
    std::string values(const Ref<AttributePanel>& panel)
    {
        std::string all;
        for (auto& one : panel->itemTileView->GetDataSource<AttributeData>())
            all += filled("{0}:{1}+{2} ", one.attrid, one.value, one.addValue);
        return all;
    }
    // Lists the candidates in the module's order with the selected ones in brackets, so "[1]34567"
    // means that pet 1 is selected and the others are not.
    std::string chosen()
    {
        std::string all;
        for (auto& candidate : PetModule::instance->petSelectDataDevourList)
            all += filled(candidate->hasSelect ? "[{0}]" : "{0}", candidate->petVo->id);
        return all;
    }
};

} // namespace

TEST_F(PetScreens, APetTakesAFreePositionOrAsksWhichOne)
{
    enter();
    tap("角色");
    pass(1);
    tap("宠物");
    auto& panel = shown<PetPanel>();
    auto& right = *panel.petPositionsItem[1];
    EXPECT_EQ(panel.txt_Capacity->text(), "6/50");
    tap(right.buttton);
    EXPECT_TRUE(reads("请选择出战宠物"));

    tap(row<PetComponent>(panel.pet_TileView, 0).button);
    tap(shown<PetTips>().btn_Battle);
    EXPECT_EQ(asked(), R"(36/4 {"petId":2,"position":1})");
    EXPECT_FALSE(shows("PetTips"));
    EXPECT_TRUE(panel.rTModels[3]->isActiveAndEnabled()) << "it flies";
    EXPECT_FALSE(panel.rTModels[1]->isActiveAndEnabled());
    pass(4);
    picture("pets");

    // Both positions are taken by now, so this sends nothing and puts the panel into replace mode.
    // The request follows when a position is tapped, and pet 2 goes back to the first row of the
    // pack.
    tap(tipsOf(3).btn_Battle);
    EXPECT_EQ(asked(), "");
    picture("pets_replacing");
    tap(right.buttton);
    EXPECT_EQ(asked(), R"(36/4 {"petId":3,"position":1})");
    EXPECT_EQ(panel.pet_TileView->GetData<PetModule::Pet>(0)->id, 2);

    // The replace mode is kept in PetModule, outside the panel, so leaving by the return button
    // and by Hide() must both clear it.
    tap(tipsOf(4).btn_Battle);
    tap(panel.btn_Return);
    EXPECT_FALSE(PetModule::instance->petPanelData.petReplace);
    tap(tipsOf(4).btn_Battle);
    EXPECT_TRUE(PetModule::instance->petPanelData.petReplace);
    panel.Hide(false);
    EXPECT_FALSE(PetModule::instance->petPanelData.petReplace);
}

TEST_F(PetScreens, BattlesGetThoseInAPositionWithTheirAttributesAndSkills)
{
    enter();
    tap(tipsOf(2).btn_Battle);
    std::string all;
    auto& pets = *PetModule::instance;
    for (auto& pet : pets.CurrentBattlePets())
        all += filled("{0}:{1}:{2} ", pet->id, pets.PetMergeAttributesDic(pet->id)["ATTACK"],
                      pets.CurrentBattlePetSkill(pet->baseId, 1).at(0)->skillEffectId);
    EXPECT_EQ(all, "1:80:3001 2:75:3002 ");
    EXPECT_TRUE(pets.CurrentBattlePetSkill(701, 99).empty());
}

TEST_F(PetScreens, WithOneOpenPositionPetsTakeTurns)
{
    world.player.level = 10;
    enter();
    auto& panel = open<PetPanel>();
    EXPECT_EQ(panel.petPositionsItem[1]->txt_OpenLevel->text(), "20级开启");
    picture("pets_locked");
    // Position 1 is locked at level 10, so pet 2 takes position 0 from pet 1 as soon as Battle is
    // tapped. Resting is sent as position 2, and then all seven pets are in the pack.
    tap(tipsOf(2).btn_Battle);
    tap(panel.petPositionsItem[0]->buttton);
    tap(shown<PetTips>().btn_Rest);
    EXPECT_EQ(asked(), R"(36/4 {"petId":2,"position":0}; 36/4 {"petId":2,"position":2})");
    EXPECT_EQ(panel.txt_Capacity->text(), "7/50");
}

TEST_F(PetScreens, APetRisesWhileThereIsFoodAndCanBeReset)
{
    // Leaves enough food for a single upgrade: afterwards 4 remain where 8 are needed, so the
    // second tap sends nothing.
    world.take("2_1501_20");
    enter();
    auto& tips = tipsOf(1);
    EXPECT_EQ(values(tips.attributePanel_Base), "ATTACK:240+80 HP_MAX:1800+600 ");
    EXPECT_EQ(values(tips.attributePanel_Addition), "ALL_REDUCE:6+0 CRIT_RATE:0.05+0 ");
    EXPECT_TRUE(tips.txt_PetSkill->text().ends_with("5%</color>\n橙色品质：攻击提高25%"));
    picture("pet_tips");
    tap(tips.btn_Upgrade);
    EXPECT_EQ(tips.material_Num->text(), "宠物口粮：4/<color=#fe3e3e>8</color>");
    tap(tips.btn_Upgrade);
    EXPECT_TRUE(reads("宠物口粮不足"));
    EXPECT_EQ(asked(), R"(36/2 {"petId":1})");

    tap(tips.btn_Reset);
    tap("确定");
    EXPECT_EQ(asked(), R"(36/1 {"petId":1})");
    closeRewards();
    // The pet is back at its start after the first reset, so a second one is refused without a
    // request.
    tap(tips.btn_Reset);
    EXPECT_TRUE(reads("不可重置"));
}

TEST_F(PetScreens, TheBestPetsGrowNoFurther)
{
    onServer(1).qualityId = onServer(4).qualityId = 6;
    onServer(1).level = 10;
    enter();
    auto& tips = tipsOf(1);
    picture("pet_tips_top");
    tap(tips.btn_Upgrade);
    EXPECT_TRUE(reads("等级已满"));
    tap(tips.btn_Devour);
    EXPECT_TRUE(client.until([&] { return reads("当前宠物已达到最高品"); }));
    EXPECT_EQ(asked(), "");
    // The two health figures differ by one because half of 2625 is 1312.5, which cannot be shown
    // whole.
    EXPECT_EQ(values(tipsOf(4).attributePanel_Base), "ATTACK:175+175 HP_MAX:1312+1313 ")
        << "its last skill raises them by a quarter";
}

TEST_F(PetScreens, APetDevoursThoseThatAreChosen)
{
    enter();
    tap(tipsOf(2).btn_Devour);
    auto& panel = shown<PetDevourTips>();
    tap(panel.btn_Devour);
    EXPECT_TRUE(reads("至少需要一只宠物方能吞噬"));
    // Selecting a pet that fights needs a confirmation, and cancelling leaves the list as it was.
    // Pet 2 is missing from the list because it is the one that devours.
    tap(row<PetDevourComponent>(panel.Pet_TileView, 0).btn_Select);
    tap("取消");
    EXPECT_EQ(chosen(), "134567") << "the first one fights";
    tap(row<PetDevourComponent>(panel.Pet_TileView, 0).btn_Select);
    tap("确定");
    EXPECT_EQ(chosen(), "[1]34567");

    tap(panel.btn_Check);
    tap("紫色品质宠物");
    pass(4);
    picture("pet_grades");
    tap(shown<PetDevourSelectTips>().btn_Confirm);
    // Confirming a grade replaces the earlier choice: pet 1 loses its mark while 4 to 7 gain
    // theirs.
    EXPECT_EQ(chosen(), "13[4][5][6][7]");
    EXPECT_EQ(panel.txt_Exp->text(), "140/200");
    picture("pet_devour");

    tap(row<PetDevourComponent>(panel.Pet_TileView, 1).btn_Select);
    tap(panel.btn_Devour);
    EXPECT_EQ(asked(), R"(36/3 {"petId":2,"petIds":[3,4,5,6,7]})");
    EXPECT_EQ(chosen(), "1");
    EXPECT_EQ(panel.txt_Exp->text(), "240/400");
}

TEST_F(PetScreens, TheHighestQualityOfOnePetDoesNotStopTheNext)
{
    // So near the top quality that devouring a single pet reaches it.
    onServer(1).qualityId = 5;
    onServer(1).qualityExp = 1599;
    enter();
    tap(tipsOf(1).btn_Devour);
    auto& panel = shown<PetDevourTips>();
    tap(row<PetDevourComponent>(panel.Pet_TileView, 0).btn_Select);
    tap(panel.btn_Devour);
    EXPECT_EQ(panel.txt_Exp->text(), "已达最高品");
    EXPECT_FALSE(panel.btn_Devour->isActiveAndEnabled());
    picture("pet_devour_top");
    tap(panel.closeUbutton);
    // The panel object is used again for another pet, so the button hidden at the top quality has
    // to come back.
    tap(tipsOf(3).btn_Devour);
    EXPECT_TRUE(panel.btn_Devour->isActiveAndEnabled());
}
