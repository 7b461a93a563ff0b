/*
 * Checks how an activity finds its reward rows, draw counts, name, place in the main list and
 * lottery prices. Its type in ActivityTypeConfigLO decides which table is searched and where draws
 * are counted, and the period narrows the rows. The cases share one helper for the activity, so
 * differing results come from the type and not from the data.
 */
#include "modules/activity/activity_common.h"

#include "config/records/load_rows.h"

#include <gtest/gtest.h>

using namespace Config;
using TQ::NetProto::ActivityVo;

namespace {

ActivityVo activity(const std::string& id, int32_t period = 2)
{
    ActivityVo vo;
    vo.id = id;
    vo.period = period;
    // limit2 stands in both maps with different numbers, 3 here and 7 in drawTimes, so the result
    // tells which of the two was read.
    vo.content = AnyMap{{"limit2", 3}};
    vo.drawTimes = {{"cost2", 1}, {"limit2", 7}, {"share2", 7}};
    return vo;
}

/// The keys of the rows, which may be of any table.
std::string idsOf(const AnyList& rows)
{
    std::string ids;
    for (auto& row : rows) {
        // A row holds a pointer, so the field is looked up on the pointed-to type and read from
        // the pointed-to address. A space follows each id, also the last.
        auto& type = row.type().element();
        ids += type.field("id")->get(row.type().pointer->get(row.data())).text() + " ";
    }
    return ids;
}

} // namespace

TEST(Activities, FindTheirRows)
{
    loadRows({{"ActivityTypeConfigLO", R"([
                  {"id":"a","type":"HAPPY_LOTTERY"}, {"id":"b","type":"LIMIT_BUY","name":"sale"},
                  {"id":"c","type":"ACCUMULATION_COST"}, {"id":"d","type":"FESTIVAL_ACTIVITY"},
                  {"id":"e","type":"FACEBOOK"}, {"id":"f","type":"NEW"}])"},
              {"HappyLotteryConfigLO", R"([{"id":"prize1","period":1},{"id":"prize2","period":2},
                                           {"id":"prize3","period":2}])"},
              {"LimitBuyConfigLO", R"([{"id":"limit1","activityId":"b","period":1},
                                       {"id":"limit2","activityId":"b","period":2},
                                       {"id":"other","activityId":"x","period":2}])"},
              {"AccumulationCostConfigLO", R"([{"id":"cost2","activityId":"c","period":2}])"},
              {"FestivalActivityConfigLO", R"([{"id":"limit2","activityId":"d","period":2}])"},
              {"FacebookShareConfigLO", R"([{"id":"share2","activityId":"e","period":2}])"}});
    // prize1 and limit1 belong to period 1 and the row named other to activity x, so they drop
    // out. share2 counts 0 although drawTimes holds 7 for it.
    struct {
        const char* id;
        const char* rows;
        const char* item;
        int32_t times;
        bool isListed;
    } cases[] = {
        {"a", "prize2 prize3 ", "cost2", 1, false}, {"b", "limit2 ", "limit2", 3, true},
        {"c", "cost2 ", "cost2", 1, true},          {"c", "cost2 ", "none", 0, true},
        {"d", "limit2 ", "limit2", 3, true},        {"d", "limit2 ", "none", 0, true},
        {"e", "share2 ", "share2", 0, true},        {"f", "", "cost2", 0, true},
        {"unknown", "", "cost2", 0, false},
    };
    for (auto& [id, rows, item, times, isListed] : cases) {
        auto vo = activity(id);
        EXPECT_EQ(idsOf(ActivityCommon::GetActivityRewards(vo)), rows) << id;
        EXPECT_EQ(ActivityCommon::GetActivityDrawTime(vo, item), times) << id;
        EXPECT_EQ(ActivityCommon::ShowInActivityMain(vo), isListed) << id;
    }
    EXPECT_EQ(ActivityCommon::GetActivityTypeName(activity("b")), "sale");
    EXPECT_EQ(ActivityCommon::GetActivityTypeName(activity("unknown")), "");
    auto noMap = activity("b");
    // Content that is no map counts as no draws instead of failing.
    noMap.content = 5;
    EXPECT_EQ(ActivityCommon::GetActivityDrawTime(noMap, "limit2"), 0);
}

TEST(Activities, KnowThePricesOfTheLottery)
{
    // The cost ids join the period and the number of draws: 2_1 is one draw in period 2, 3_5 is
    // five draws in period 3.
    loadRows({{"HappyLotteryCostConfigLO", R"([{"id":"2_1","cost":"0_1_10,0_1_20"},{"id":"3_1"},
                                               {"id":"3_5","cost":"0_1_90"}])"},
              {"HappyLotteryIntegralConfigLO", R"([{"id":"x","period":2,"integral":9},
                                                   {"id":"y","period":3},{"id":"z","period":2}])"}});
    auto second = ActivityCommon::GetLotteryCost(activity("a", 2));
    // The first of the two listed costs is taken, 10 and not 20.
    EXPECT_EQ(second.single->amount, 10);
    EXPECT_FALSE(second.five);
    auto third = ActivityCommon::GetLotteryCost(activity("a", 3));
    // Row 3_1 exists but names no cost, so there is no single price.
    EXPECT_FALSE(third.single);
    EXPECT_EQ(third.five->amount, 90);
    auto boxes = ActivityCommon::GetLotteryIntegrals(activity("a"));
    ASSERT_EQ(boxes.size(), 2u);
    EXPECT_EQ(boxes[1]->id, "z");
}
