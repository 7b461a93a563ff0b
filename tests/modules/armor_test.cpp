/*
 * Checks the attributes, badges and limits that the armour module derives from its login record
 * and the config tables. The tests send requests, feed in replies, which go to the waiting
 * requests in the order sent, and then look at AttrDict, the level and the badges. Some tests
 * change LoginInfo or the bag directly to reach a state without a reply.
 */
#include "modules/feature_test.h"

#include "modules/armor/armor_common.h"
#include "modules/armor/armor_module.h"
#include "modules/item/item_module.h"

using namespace TQ;
using namespace TQ::NetProto;
using Config::ArmorComcmon;

namespace {

/// Armours 3 and 7 at level 5, and three pieces of ore, which everything costs.
struct Armors : FeatureTest {
    Armors() : FeatureTest({module<ItemModule>(), module<ArmorModule>()})
    {
        // A cost such as 2_1_3 asks for three of item 1, and the bag filled below holds exactly
        // three.
        loadRows({{"ItemConfigLO", R"([{"id":1,"name":"ore"}])"},
                  {"ArmorConfigLO", R"([{"id":3,"name":"bear","wearProperty":"HP_MAX:3"},
                                        {"id":7,"name":"wolf","wearProperty":"HP_MAX:7"}])"},
                  {"ArmorLevelConfigLO", R"([
                      {"id":5,"upCost":"2_1_3","systemProperty":"HP_MAX:1,MOVE_SPEED:2"},
                      {"id":6,"upCost":"2_1_9","systemProperty":"HP_MAX:2,MOVE_SPEED:3"}])"},
                  {"ArmorStarConfigLO", R"([
                      {"id":1,"armorId":3,"level":0,"upStartCost":"2_1_3","property":"ATTACK:1"},
                      {"id":2,"armorId":3,"level":1,"upStartCost":"2_1_1","property":"ATTACK:2"},
                      {"id":3,"armorId":7,"level":0,"upStartCost":"2_1_1","property":"ATTACK:9"}])"},
                  {"ArmorEnhancePropertyConfigLO", R"([
                      {"id":1,"enhanceType":"A","level":0,"armorLv":1,"enhanceCost":"2_1_1"},
                      {"id":2,"enhanceType":"A","level":1,"armorLv":1,"enhanceProperty":"CRIT:1"},
                      {"id":3,"enhanceType":"A","level":2,"armorLv":5,"enhanceProperty":"CRIT:2"},
                      {"id":4,"enhanceType":"A","level":3,"armorLv":10},
                      {"id":5,"enhanceType":"B","level":0,"armorLv":10}])"}});
        ArmorLoginInfo info{.level = 5};
        for (int32_t id : {3, 7})
            info.armorInfos[id] = std::make_shared<ArmorInfo>(ArmorInfo{id});
        login({{19, std::vector<ItemVo>{{1, 1, 3}}}, {48, info}});
    }
    std::string attributes() { return text(armor.AttrDict); }

    ArmorModule& armor = *ArmorModule::instance;
};

} // namespace

TEST_F(Armors, AddWhatTheShownOneGives)
{
    // Armour 3 gives HP_MAX:3 by its wearProperty and ATTACK:1 by its star row for level 0. The
    // systemProperty of the armour level is not part of this sum.
    EXPECT_EQ(attributes(), "ATTACK:1,HP_MAX:3") << "the first one, though none is worn";
    armor.SendWear(7);
    reply(0);
    EXPECT_EQ(attributes(), "ATTACK:9,HP_MAX:7");
    armor.SendTakeOff();
    reply(0);
    armor.SendUpStar(3);
    reply(success(ArmorUpStarVo()));
    // The login brought no armour 8, so this reply must change nothing and not fail.
    armor.SendUpStar(8);
    reply(success(ArmorUpStarVo()));
    armor.SendEnhance();
    // A at level 2 brings CRIT:2, while C has no rows and adds nothing.
    reply(success(ArmorEnhanceVo{{}, {{"A", 2}, {"C", 1}}}));
    EXPECT_EQ(attributes(), "ATTACK:2,HP_MAX:3,CRIT:2");
    armor.SendLevelUp();
    reply(success(CostAndRewardVo()));
    EXPECT_EQ(armor.GetLevel(), 6);
    armor.SendLevelUp();
    // A refusal leaves the level at 6.
    reply(Result<CostAndRewardVo>{{-48002}});
    EXPECT_EQ(armor.GetLevel(), 6);
    EXPECT_EQ(asked(), R"(48/2 {"armorId":7}; 48/3 null; 48/5 {"armorId":3}; 48/5 {"armorId":8}; )"
                       R"(48/4 null; 48/1 null; 48/1 null)");
}

TEST_F(Armors, GrowFromNothingWithoutARecord)
{
    // Both the badge check and the reply to the star request must cope with a null record for
    // armour 3.
    login({{48, ArmorLoginInfo{.armorInfos = {{3, nullptr}}}}});
    EXPECT_FALSE(armor.HasUpStarBadge());
    armor.SendUpStar(3);
    reply(success(ArmorUpStarVo()));
    // The body is no ArmorLoginInfo, yet the replies to the four requests that follow must still
    // take effect.
    login({{48, "no record"}});
    armor.SendLevelUp();
    armor.SendEnhance();
    armor.SendUpStar(3);
    armor.SendWear(3);
    reply(success(CostAndRewardVo()));
    EXPECT_EQ(armor.GetLevel(), 1);
    reply(success(ArmorEnhanceVo{{}, {{"A", 2}}}));
    EXPECT_EQ(ArmorComcmon::GetCurrentByEnhanceType("A"), 2);
    reply(success(ArmorUpStarVo()));
    reply(0);
    EXPECT_EQ(armor.LoginInfo->wearArmor, 3);
    EXPECT_EQ(armor.GetWearedArmor(), nullptr);
}

TEST_F(Armors, MarkWhatThePlayerCanPay)
{
    auto marks = [&] {
        return filled("{0} {1} {2}", armor.HasLevelUpBadge(), armor.HasEnhanceBadge(),
                      armor.HasUpStarBadge());
    };
    // Armour 3 can gain a star, since it has a row for level 1 and its cost of 3 can be paid.
    // Armour 7 has no further row.
    EXPECT_EQ(marks(), "True True True");
    armor.LoginInfo->armorInfos[3]->starLevel = 1;
    EXPECT_EQ(marks(), "True True False") << "both have all stars";
    armor.LoginInfo->enhanceLevel = {{"A", 2}};
    // At armour level 5 the rows of A with armorLv 1 and 5 are open and the one with 10 is not, so
    // 2 is the highest level. B needs 10 from its first row and gives -1.
    EXPECT_EQ(ArmorComcmon::GetTotalLevelByEnhanceType("A"), 2);
    EXPECT_EQ(ArmorComcmon::GetTotalLevelByEnhanceType("B"), -1);
    EXPECT_EQ(ArmorComcmon::GetEnhanceItems().rows.size(), 2u);
    ItemModule::instance->itemVos.clear();
    EXPECT_EQ(marks(), "False True False") << "this step costs nothing";
    armor.LoginInfo = nullptr;
    EXPECT_EQ(marks(), "False False False");
    // Looking at badges must not show the player any message.
    EXPECT_EQ(said(), "");
}

TEST_F(Armors, TellWhatALevelGives)
{
    auto all = ArmorComcmon::GetLevelUpAttributes();
    // MOVE_SPEED is given apart as speed and left out of the attribute texts.
    EXPECT_EQ(all.speed, 2);
    EXPECT_EQ(text(all.present), "HP_MAX:1");
    EXPECT_EQ(text(all.next), "HP_MAX:2");
    armor.LoginInfo->level = 6;
    // Level 6 has the last row. Both calls fail but the message appears once, so the flag decides
    // whether the refusal is spoken.
    EXPECT_FALSE(ArmorComcmon::CanLevelUp(false));
    EXPECT_FALSE(ArmorComcmon::CanLevelUp(true));
    armor.LoginInfo->armorInfos[3]->starLevel = 0;
    ItemModule::instance->itemVos.clear();
    EXPECT_FALSE(ArmorComcmon::CanUpStar(*armor.GetWearedArmor()));
    EXPECT_EQ(said(), "已达最大等级; ore不足");
}
