/*
 * Loads three small tables from JSON and checks which cost and discount a box level yields, and
 * how long its free interval is. What the player can pay and how many boxes were bought come from
 * hooks in needs, set for each case before GetCost runs.
 */
#include "config/records/content/box.h"

#include "config/needs.h"
#include "config/records/load_rows.h"

#include <gtest/gtest.h>

using namespace Config;

TEST(Boxes, CostWhatThePlayerCanPay)
{
    loadRows({{"BoxDiscountConfigLO", R"([{"id":1,"discount":1},{"id":2,"discount":0.8},
                                            {"id":3,"discount":0.5}])"},
              {"BoxConfigLO", R"([{"id":4,"freePeriodInMinute":90}])"},
              {"BoxLevelConfigLO", R"([
        {"id":"two","costs":["0_1_10","0_1","2_7_5"],"costDiscount":[false,true],"boxId":4},
        {"id":"one","costs":["0_1_10"]},
        {"id":"none","costDiscount":[true]}])"}});
    // With nothing payable, level "two" falls back to its last cost, code 7, at full price. The
    // discount row follows the boxes already bought: 0 takes the first, 1 the second with 0.8, and
    // 7 lies past the end and takes the last with 0.5.
    struct {
        const char* offer;
        std::set<int32_t> owned;
        int32_t bought;
        int32_t code;
        float discount;
    } cases[] = {
        {"two", {1}, 0, 1, 1},    {"two", {7}, 0, 7, 1}, {"two", {7}, 1, 7, 0.8f},
        {"two", {7}, 7, 7, 0.5f}, {"two", {}, 7, 7, 1},  {"one", {1}, 7, 1, 1},
        {"none", {}, 1, 0, 0.8f},
    };
    for (auto& [offer, owned, bought, code, discount] : cases) {
        needs::canPay = [&](auto& cost) { return owned.count(cost.code) > 0; };
        needs::boughtBoxes = [&] { return bought; };
        auto price = BoxCommon::GetCost(*BoxLevelConfigLO::Get(offer));
        EXPECT_EQ(price.cost ? price.cost->code : 0, code) << offer << bought;
        EXPECT_EQ(price.discount, discount) << offer << bought;
    }
    EXPECT_EQ(BoxCommon::GetFreeInterval(*BoxLevelConfigLO::Get("two")), 90);
    EXPECT_EQ(BoxCommon::GetFreeInterval(*BoxLevelConfigLO::Get("one")), 0);
}
