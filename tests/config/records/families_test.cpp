#include "config/records/load_rows.h"
#include "config/records/tables.h"

#include <gtest/gtest.h>

using namespace Config;

TEST(TableFamilies, AreWrittenAndReadWithAllTheirColumns)
{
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
