/*
 * Checks derived values and typed columns of the growth tables: the attributes to show, the bag
 * page of an item, and columns holding enums, maps, rewards and long numbers. The attribute list
 * is asked again after each load, which shows that it follows the table, even when a load breaks
 * off.
 */
#include "config/records/growth/attribute.h"
#include "config/records/growth/fashion.h"
#include "config/records/growth/item.h"
#include "config/records/growth/partner.h"

#include "config/records/load_rows.h"
#include "engine/files/json.h"
#include "hex.h"

#include <gtest/gtest.h>

using namespace Config;
using TQ::UI::PackType;

TEST(GrowthTables, ListTheAttributesThatThePlayerSees)
{
    auto shown = [] { return toJson(AttributeConfigLO::NeedShowAttributes()); };
    loadRows({{"AttributeConfigLO", R"([{"id":"HP_MAX","isShow":true},{"id":"HIDDEN"},
                                        {"id":"ATTACK","isShow":true}])"}});
    // The hidden attribute is left out, the others start at 0 and keep the order of the rows.
    EXPECT_EQ(shown(), R"({"HP_MAX":0.0,"ATTACK":0.0})");
    loadRows({{"AttributeConfigLO", R"([{"id":"SPEED","isShow":true}])"}});
    EXPECT_EQ(shown(), R"({"SPEED":0.0})");

    loadRows({{"AttributeConfigLO", "[]"}});
    // A table not loaded before keeps the rows read before a failure. Without this line the load
    // would count as a reload and HP would be discarded.
    AttributeConfigLO::Alls.rows.wasLoaded = false;   // as at the start
    // 02 announces two rows, and 02 48 50 is the id "HP" of the first.
    Bytes file = unhex("02 02 48 50 00 00 01 00 09"); // breaks off in the second row
    BinaryReader reader(file);
    EXPECT_ANY_THROW(table<AttributeConfigLO>().InitBytes(reader));
    EXPECT_EQ(shown(), R"({"HP":0.0})");
}

TEST(GrowthTables, SortItemsIntoTheBag)
{
    ItemConfigLO item;
    // Types 1 and 3 are materials; the others tried here, 0 among them, are consumables.
    for (int32_t type : {0, 1, 2, 3, 4}) {
        item.itemType = type;
        EXPECT_EQ(ItemCommon::GetPackType(item),
                  type == 1 || type == 3 ? PackType::Material : PackType::Consumables);
    }
}

TEST(GrowthTables, ReadColumnsOfEveryKind)
{
    // The duration of 5000000000 does not fit 32 bits, so it shows that the column is read with
    // 64.
    loadRows({{"FashionConfigLO", R"([{"id":1,"type":"CLOTHES","propertyStr":"HP_MAX:10,ATTACK:0.5",
                                       "weaponParts":["Gun"]}])"},
              {"PartnerConfigLO", R"([{"id":2,"sex":"MALE","finishRewards":"2_1001_5",
                                       "adventureDuration":5000000000,"chatIds":[4,5]}])"}});
    auto fashion = FashionConfigLO::Get(1);
    EXPECT_EQ(fashion->type, TQ::NetProto::FashionType::CLOTHES);
    EXPECT_EQ(fashion->propertyStr.at("ATTACK"), 0.5f);
    EXPECT_EQ(fashion->weaponParts.at(0)->resPath, "Gun");
    auto partner = PartnerConfigLO::Get(2);
    EXPECT_EQ(partner->sex, TQ::NetProto::Sex::MALE);
    EXPECT_EQ(partner->finishRewards.at(0).code, 1001);
    EXPECT_EQ(partner->adventureDuration, 5000000000);
    EXPECT_EQ(partner->chatIds, (std::vector{4, 5}));
}
