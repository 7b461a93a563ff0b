/*
 * Passes one row for each table of the client through the writer and the reader, then checks a
 * nested record on its own bytes. The first test catches a table whose columns cannot be written
 * and read back, the second a change in the order of a record's fields.
 */
#include "config/column.h"
#include "config/records/combat/fight.h"
#include "config/records/load_rows.h"
#include "config/records/tables.h"
#include "engine/files/json.h"
#include "hex.h"

#include <gtest/gtest.h>

using namespace Config;

TEST(TableFamilies, AreWrittenAndReadWithAllTheirColumns)
{
    EXPECT_EQ(CsvLoadAll::tables().size(), CsvLoadAll::names.size());
    std::map<std::string_view, const char*> needed = {
        {"DungeonLevelConfigLO", R"([{"id":1}])"},
        {"MonsterRewardConfigLO", R"([{"rewardTypeCode":"0"}])"},
    };
    std::vector<TableRows> rows;
    for (auto& table : CsvLoadAll::tables()) {
        auto json = needed.find(table.name());
        rows.push_back({std::string(table.name()), json == needed.end() ? "[{}]" : json->second});
    }
    loadRows(rows);
    for (auto& table : CsvLoadAll::tables())
        EXPECT_EQ(table.getAll().size(), 1u) << table.name();
}

TEST(TableFamilies, OfferRecordsForColumns)
{
    // Two entries: 00 is none, and 01 starts a bubble with coord 5, "a", the float 1.5, isMajor,
    // round 2, an empty text and wave 3.
    Bytes column = unhex("02 00 01 05 01 61 00 00 C0 3F 01 02 00 03");
    BinaryReader reader(column);
    auto bubbles = readColumn<std::vector<std::optional<BubbleLO>>>(reader);
    EXPECT_EQ(toJson(bubbles), R"([null,{"coord":5,"coordType":"a","duration":1.5,"isMajor":true,)"
                               R"("round":2,"sayContent":"","wave":3}])");
    EXPECT_EQ(reader.left(), 0u);
}
