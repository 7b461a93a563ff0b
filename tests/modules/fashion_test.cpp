/*
 * Tests which skin, weapon model and skill the hero shows as fashions go on and off, what
 * attributes they add, and how they are listed and bought. The fixture loads small tables and logs
 * in; a test then sends a request through the module, plays the server's answer and compares the
 * state as a short string. A request must be open before it can be answered.
 */
#include "modules/feature_test.h"

#include "modules/equip/equip_module.h"
#include "modules/fashion/fashion_module.h"
#include "modules/player/player_module.h"
#include "modules/store/store_module.h"

using namespace TQ;
using namespace TQ::NetProto;

namespace {

/// A woman of level 5 with a bow, who owns two suits and the looks of a bow and of a gun.
struct Fashions : FeatureTest {
    Fashions()
        : FeatureTest({module<PlayerModule>(), module<EquipModule>(), module<StoreModule>(),
                       module<FashionModule>()})
    {
        loadRows({{"RoleConfigLO", R"([{"id":"FEMALE","skinId":2,"parts":["fists"]}])"},
                  {"EquipConfigLO", R"([{"id":1,"subType":4,"models":["bow"],"equipSkill":7}])"},
                  {"FashionConfigLO", R"([
                      {"id":9,"type":"CLOTHES","quality":6,"propertyStr":"ATTACK:100"},
                      {"id":1,"type":"CLOTHES","modelFemaleId":11,"modelMaleId":12,
                       "propertyStr":"ATTACK:1","talentPropertyStr":"HP_MAX:5","talentBuffId":3},
                      {"id":2,"type":"CLOTHES","modelFemaleId":21,"quality":2,
                       "propertyStr":"ATTACK:2","talentPropertyStr":"HP_MAX:50"},
                      {"id":3,"type":"ARMS","fashionGetType":4,"weaponParts":["gold"],"equipSkill":8},
                      {"id":4,"type":"ARMS","fashionGetType":1,"weaponParts":["gun"],"equipSkill":9},
                      {"id":5,"type":"ARMS","fashionGetType":4},
                      {"id":6,"type":"ARMS","fashionGetType":4,"weaponParts":["red"]}])"}});
        EquipLoginInfo equips;
        equips.partEquip[PartType::ARMS] = std::make_shared<EquipVo>(EquipVo{5, 1, true, 1});
        // The keys are the numbers that stand first in a request, as in 31/1. Fashions 1 to 4 are
        // owned and none is worn.
        login({{11, PlayerVo{.id = 1, .sex = Sex::FEMALE, .level = 5}},
               {21, equips},
               {31, FashionLoginInfo{{{1, 1}, {2, 1}, {3, 1}, {4, 1}}, {}}}});
        // reply() answers the oldest open request, so anything sent during the login has to leave
        // the queue and the log first.
        requests.clear();
        asked();
    }
    void wear(int32_t id, int32_t code = 0)
    {
        fashion.SendWearAndTakeOff(id, {});
        reply(code);
    }
    static std::string textOf(const HeroLook& look)
    {
        return filled("{0} {1}", look.skinId, look.parts.at(0).resPath);
    }
    std::string hero()
    {
        return filled("{0} {1}", textOf(fashion.GetRoleModelInfo()),
                      EquipModule::instance->GetArmSkillId());
    }

    FashionModule& fashion = *FashionModule::instance;
};

} // namespace

TEST_F(Fashions, ChangeTheHerosLookAndSkill)
{
    EXPECT_EQ(hero(), "2 bow 7");
    wear(1);
    EXPECT_EQ(asked(), R"(31/1 {"fashionId":1})");
    wear(3);
    // Look 3 fits because its fashionGetType 4 equals the bow's subType 4, so its part and skill 8
    // replace the bow's.
    EXPECT_EQ(hero(), "11 gold 8");
    wear(2, -31002);
    EXPECT_EQ(hero(), "11 gold 8") << "refused";
    wear(2);
    wear(4);
    EXPECT_EQ(hero(), "21 bow 7") << "a gun's look does not fit a bow";
    EXPECT_EQ(textOf(fashion.GetRoleModelInfo(1, 4)), "11 gun") << "but may be tried on";

    fashion.SendTakeoff(FashionType::CLOTHES, {});
    reply(0);
    // Without a weapon the role row's fists and skill 0 remain, although look 4 is still worn.
    EquipModule::instance->WearedEquips[0] = nullptr;
    EXPECT_EQ(hero(), "2 fists 0");
    EXPECT_EQ(std::pair(fashion.clothsId, fashion.armsId), std::pair(-1, 4));
    // Looks, sex and weapon come from the arguments here: modelMaleId 12 of suit 1 and the bow of
    // equipment row 1.
    EXPECT_EQ(textOf(fashion.GetRoleModelInfo({{FashionType::CLOTHES, 1}}, Sex::MALE, 1)),
              "12 bow");
}

TEST_F(Fashions, LeaveAsItIsWhatTheirRowsDoNotTell)
{
    wear(9);
    // Look 5 names neither parts nor skill; look 6 names just parts, so the bow's skill 7 stays.
    for (auto [look, shown] : {std::pair{5, "2 bow 7"}, {6, "2 red 7"}}) {
        wear(look);
        EXPECT_EQ(hero(), shown);
    }
    EXPECT_EQ(fashion.GetRoleModelInfo({{FashionType::CLOTHES, 2}}, Sex::MALE, 1).skinId,
              PlayerModule::GetRoleSkinID(Sex::MALE));
}

TEST_F(Fashions, CountWhileOwnedAndTheirTalentsWhileWorn)
{
    auto power = [] { return text(PlayerModule::instance->PlayerMergeAttributesDic()); };
    // Owning suits 1 and 2 gives 1 + 2 = 3 attack, whichever is worn.
    wear(2);
    EXPECT_EQ(power(), "ATTACK:3") << "no talent without a buff";
    wear(1);
    EXPECT_EQ(power(), "ATTACK:3,HP_MAX:5");
    EXPECT_EQ(fashion.GetAttrValue("ATTACK") + fashion.GetTalntAttrValue("HP_MAX"), 8);
    // Level 6 is now required and the hero has 5.
    loadRows({{"ConditionSettingLO", R"([{"id":"FASHION","onlyPlayerLevel":6}])"}});
    EXPECT_EQ(fashion.GetAttrValue("ATTACK") + fashion.GetTalntAttrValue("HP_MAX"), 0);
}

TEST_F(Fashions, ABoughtOneMovesUpInTheList)
{
    auto listed = [&](int32_t category) {
        std::string all;
        for (auto& one : fashion.GetFashionDataList(category))
            all += filled("{0}{1}", one.FashionConfigLO->id, one.HasActive ? "" : "?");
        return all;
    };
    // Owned suits come first, then the higher quality. Suit 9 has quality 6 but stays last until
    // the purchase makes it owned.
    EXPECT_EQ(listed(0), "219?");
    EXPECT_EQ(listed(2), "");
    fashion.SendBuy(600, {});
    EXPECT_EQ(asked(), R"(25/2 {"goodsId":600,"amount":1})");
    reply(success(StoreBuyVo{{}, {{RewardType::FASHION, 9, 1}}, {}}));
    EXPECT_EQ(listed(0), "921");
}
