/*
 * Checks how rewards, costs and attributes are read from texts and how they are copied. An item is
 * kind_code_amount with optional fields after it, commas separate items, and keyed rewards add
 * key: before a list and # between lists. The readers differ in strictness: some log an error and
 * go on with a default, some give up the whole list, and others throw. The shown helpers turn
 * results into one line, so a case compares all printed fields at once.
 */
#include "config/rewards.h"

#include "engine/files/json.h"
#include "engine/text/text.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace Config;
using TQ::NetProto::CostType;
using TQ::NetProto::RewardType;

namespace {

// Prints kind:code x amount, then binding, dealStarLine, contentType and content after the slash.
// A space ends each reward, so an empty list gives an empty text.
std::string shown(const std::vector<RewardSO>& rewards)
{
    std::string all;
    for (auto& r : rewards)
        all += filled("{0}:{1}x{2}/{3},{4},{5},{6} ", r.type, r.code, r.amount, r.binding,
                      r.dealStarLine, r.contentType, r.content);
    return all;
}

std::string shown(const std::vector<CostSO>& costs)
{
    std::string all;
    for (auto& c : costs)
        all += filled("{0}:{1}x{2}/{3},{4} ", c.type, c.code, c.amount, c.contentType, c.content);
    return all;
}

} // namespace

TEST(Rewards, AreReadFromTexts)
{
    // An unknown kind 99 becomes EXP, a kind that is no number becomes 0, which is CURRENCY, and
    // an amount that is no number becomes 0. A missing field or an empty item in the middle
    // empties the whole list, but one comma at the end does no harm.
    struct {
        const char* text;
        const char* rewards;
        std::vector<const char*> errors;
    } cases[] = {
        {"", "", {}},
        {"2_1001_5", "ITEM:1001x5/0,0,0, ", {}},
        {"2_1001_5,", "ITEM:1001x5/0,0,0, ", {}},
        {"2_1001_5_1_3_4_x_y", "ITEM:1001x5/1,3,4,x ", {}},
        {"0_1_3000000000,4_7_1", "CURRENCY:1x3000000000/0,0,0, PET:7x1/0,0,0, ", {}},
        {"99_1_1,2_1_1", "EXP:1x1/0,0,0, ITEM:1x1/0,0,0, ", {"99 not to RewardType!"}},
        {"2_1001_abc", "ITEM:1001x0/0,0,0, ", {"long.TryParse Error! str : abc"}},
        {"x_1_1", "CURRENCY:1x1/0,0,0, ", {"int.TryParse Error! str:x"}},
        {"2_1001_5,,1_1_1", "", {"text:2_1001_5,,1_1_1"}},
        {"2_1001_5,2_1", "", {"text:2_1001_5,2_1"}},
    };
    allowError("kind, code and amount are needed");
    allowError("range_check"); // the empty item has not even a kind
    for (auto& [text, rewards, errors] : cases) {
        for (auto error : errors)
            expectError(error);
        EXPECT_EQ(shown(RewardSO::ReadRewardSOs(text)), rewards) << text;
    }
}

TEST(Rewards, CostsAreReadFromTexts)
{
    // Costs are stricter than rewards about the kind: 99 empties the list here, where a reward
    // would become EXP.
    struct {
        const char* text;
        const char* costs;
        std::vector<const char*> errors;
    } cases[] = {
        {"0_1_100_7_x_y,4_2_3", "CURRENCY:1x100/7,x PET:2x3/0, ", {}},
        {"2_1_1,99_1_1", "", {"ReadCostSOs:2_1_1,99_1_1", "99 not to CostType!"}},
        {"2_1_1,5_1", "", {"ReadCostSOs:2_1_1,5_1", "5_1", "kind, code and amount are needed"}},
    };
    for (auto& [text, costs, errors] : cases) {
        for (auto error : errors)
            expectError(error);
        EXPECT_EQ(shown(CostSO::ReadCostSOs(text)), costs) << text;
    }
    EXPECT_FALSE(CostSO::Create("0_1"));
    // Create takes kind, code and amount and leaves out the 7 and the x, which ReadCostSOs keeps.
    EXPECT_EQ(shown({*CostSO::Create("0_1_100_7_x")}), "CURRENCY:1x100/0, ");
    EXPECT_ANY_THROW(CostSO::Create("99_1_1"));
}

TEST(Rewards, AreCopied)
{
    auto reward = RewardSO::ReadRewardSOs("2_1001_5_1")[0];
    reward.AddAmount(2);
    // The added 2 makes 7, but binding is 1 in the original and 0 in the clone. A cost keeps its
    // content when cloned.
    EXPECT_EQ(shown({RewardSOCommon::Clone(reward)}), "ITEM:1001x7/0,0,0, ");
    auto cost = CostSO::ReadCostSOs("0_1_100_7_x")[0];
    EXPECT_EQ(shown({cost.Clone()}), "CURRENCY:1x100/7,x ");
}

TEST(Rewards, StandUnderKeys)
{
    auto all = ProfessionRewardCust::Init("1:2_1001_5,0_1_300#b:0_1_300_9");
    EXPECT_EQ(shown(all.value.at("1")), "ITEM:1001x5/0,0,0, CURRENCY:1x300/0,0,0, ");
    // The fourth field, 9, is not taken over as binding here, unlike in ReadRewardSOs.
    EXPECT_EQ(shown(all.value.at("b")), "CURRENCY:1x300/0,0,0, ");
    EXPECT_TRUE(ProfessionRewardCust::Init("").value.empty());
    // Each of these throws: no colon, no amount, an unknown kind, a key given twice, and a comma
    // at the end, which ReadRewardSOs would accept.
    for (auto text : {"1", "1:2_1", "1:99_1_1", "1:2_1_1#1:2_1_1", "1:2_1_1,"})
        EXPECT_ANY_THROW(ProfessionRewardCust::Init(text)) << text;

    // Empty pieces and names without a value, such as DEF, are skipped. A value that is no number
    // is logged and dropped, but a repeated name throws.
    EXPECT_EQ(toJson(AttributeMap::Init("ATTACK:10,,HP:5.5,DEF")), R"({"ATTACK":10.0,"HP":5.5})");
    expectError("x转float失败");
    EXPECT_TRUE(AttributeMap::Init("ATTACK:x").empty());
    EXPECT_ANY_THROW(AttributeMap::Init("A:1,A:1"));
}
