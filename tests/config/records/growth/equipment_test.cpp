/*
 * Checks that equipment columns turn names into slots and models, and that the lookup dictionaries
 * for armour steps follow the rows last loaded. The dictionaries are asked after each load, so one
 * kept from the load before would be noticed.
 */
#include "config/records/growth/armor.h"
#include "config/records/growth/equip.h"

#include "config/records/load_rows.h"
#include "engine/files/json.h"

#include <gtest/gtest.h>

using namespace Config;

TEST(EquipmentTables, ReadTheirSlotsByName)
{
    loadRows({{"GemConfigLO", R"([{"id":1,"partTypes":["arms","3",""]},{"id":2}])"},
              {"EquipConfigLO", R"([{"id":5,"part":"SHOES","models":["Gun",""]}])"}});
    // A slot may be given by name or by number, and an empty text reads as 0.
    EXPECT_EQ(toJson(GemConfigLO::Get(1)->partTypes), "[0,3,0]");
    EXPECT_TRUE(GemConfigLO::Get(2)->partTypes.empty());
    EXPECT_EQ(EquipConfigLO::Get(5)->part, TQ::NetProto::PartType::SHOES);
    EXPECT_EQ(EquipConfigLO::Get(5)->models.at(0)->resPath, "Gun");
    EXPECT_FALSE(EquipConfigLO::Get(5)->models.at(1));
}

TEST(ArmourTables, FindTheStepsOfAnArmour)
{
    // The second round replaces armour 3 by 4, so at() would throw if a dictionary still held the
    // old keys.
    for (int32_t armor : {3, 4}) {
        loadRows({{"ArmorStarConfigLO",
                   filled(R"([{"id":1,"armorId":{0}},{"id":2,"armorId":{0},"level":1},
                       {"id":3,"armorId":{0},"level":1}])",
                          armor)},
                  {"ArmorEnhancePropertyConfigLO", R"([{"id":1,"enhanceType":"a"},
                       {"id":2,"enhanceType":"b"},{"id":3,"enhanceType":"a"}])"}});
        EXPECT_EQ(ArmorStarConfigLO::ArmorStarDict().size(), 2u);
        EXPECT_EQ(ArmorStarConfigLO::ArmorStarDict().at({armor, 1})->id, 2); // the first of two
        // This counts rows and not levels: three rows share two levels, and the repeated level 1
        // counts too.
        EXPECT_EQ(ArmorStarConfigLO::ArmorStartCountDict().at(armor), 3);
        auto& line = ArmorEnhancePropertyConfigLO::ArmorEnhanceTypeDict().at("a");
        ASSERT_EQ(line.size(), 2u);
        EXPECT_EQ(line[1]->id, 3);
    }
}
