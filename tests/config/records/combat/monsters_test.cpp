/*
 * Tests what monsters drop and what roles look like. Drops depend on a CustomRandom2 that is
 * passed on by reference, so the tests compare both the rewards and the next number of the
 * generator: a draw too many or too few would shift everything after it. The role tests read the
 * texts for model parts and cameras, and check the skins that are made on demand for a bare model
 * name.
 */
#include "config/records/combat/monster.h"
#include "config/records/combat/role.h"

#include "config/records/load_rows.h"
#include "engine/files/json.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace Config;

namespace {

std::string dropsOf(int32_t id, CustomRandom2& random)
{
    // Written as code x amount, in the order of the drops, because that order depends on the draws
    // too.
    std::string drops;
    for (auto& drop : MonsterConfigLO::Get(id)->ComputeReward(random))
        drops += filled("{0}x{1} ", drop.code, drop.amount);
    return drops;
}

} // namespace

TEST(MonsterTables, DropTheSameForTheSameSeed)
{
    // The three reward lists of a monster belong together by index: group 1 appears twice in
    // monster 1, with its own rate and times in each place. Monster 2 has rates and times but no
    // groups.
    loadRows({{"MonsterConfigLO", R"([
        {"id":1,"rewardGroupIds":[1,1,2,5],"rewardRates":[10000,5000,0,10000],"rewardTimes":[3,2,1,1]},
        {"id":2,"rewardRates":[5000],"rewardTimes":[1]},
        {"id":3,"rewardGroupIds":[2],"rewardRates":[10000],"rewardTimes":[1]},
        {"id":4,"rewardGroupIds":[3],"rewardRates":[10000],"rewardTimes":[1]}])"},
              {"MonsterRewardConfigLO", R"([
        {"id":7,"groupId":1,"rewardTypeCode":"2","baseId":7,"minCount":2,"maxCount":2,"weight":1},
        {"id":3,"groupId":1,"rewardTypeCode":"2","baseId":3,"minCount":1,"maxCount":3,"weight":3},
        {"id":8,"groupId":1,"rewardTypeCode":"2","baseId":8,"weight":0},
        {"id":9,"groupId":2,"rewardTypeCode":"6","baseId":1,"content":"31","minCount":2,"maxCount":2,
         "weight":5},
        {"id":10,"groupId":3,"rewardTypeCode":"2","baseId":10,"minCount":4,"maxCount":1,"weight":1},
        {"id":11,"groupId":5,"rewardTypeCode":"2"}])"}});

    CustomRandom2 random(2);
    expectError("MonsterRewardConfigLO reward is null:1"); // all of group 5 has no weight
    // Three drops come from the first entry and two from the second. Group 2 has rate 0 and gives
    // none, and row 8 with weight 0 does not turn up.
    EXPECT_EQ(dropsOf(1, random), "3x1 7x2 3x1 7x2 3x2 ");
    EXPECT_EQ(random.nextUInt(), 4240940188u); // as many numbers were drawn as on the server

    random = CustomRandom2(1);
    EXPECT_EQ(dropsOf(2, random), "");
    // This is the first number of seed 1, so a monster without groups must not have drawn any.
    EXPECT_EQ(random.nextUInt(), 3139097971u);
    EXPECT_EQ(dropsOf(3, random), "1x2 ");
    EXPECT_EQ(random.nextUInt(), 1761283695u);
    EXPECT_EQ(dropsOf(4, random), "10x4 "); // its range is the wrong way round
    // A reward can also be drawn from a group directly, here group 2 with its single row; baseId
    // comes out as the code.
    EXPECT_EQ(toJson(MonsterRewardConfigLO::Reward(random, 2)),
              R"({"type":3,"code":1,"amount":2,"content":"31","postId":-1,"additionAmount":0})");
}

TEST(RoleTables, ReadWhatAModelWears)
{
    // A lone part is the path, and three are type, path and bone. Four give an empty part without
    // a message, whereas two are an error. A camera value that is left out stays at -1000, and
    // with four fields, even if the last is empty, all three do.
    struct {
        std::string json;
        const char* expected;
    } cases[] = {
        {toJson(TQ::ModelPart::ReaderBinary("Hat")),
         R"({"type":"","resPath":"Hat","bindBone":""})"},
        {toJson(TQ::ModelPart::ReaderBinary("head|Hat|Bone")),
         R"({"type":"head","resPath":"Hat","bindBone":"Bone"})"},
        {toJson(TQ::ModelPart::ReaderBinary("a|b|c|d")),
         R"({"type":"","resPath":"","bindBone":""})"},
        {toJson(TQ::ModelPart::ReaderBinary("")), "null"},
        {toJson(RTCameraInfo::Init("1.5;2")), R"({"x":1.5,"y":2.0,"size":-1000.0})"},
        {toJson(RTCameraInfo::Init(";2|3")), R"({"x":-1000.0,"y":2.0,"size":3.0})"},
        {toJson(RTCameraInfo::Init("1;2;3|")), R"({"x":-1000.0,"y":-1000.0,"size":-1000.0})"},
        {toJson(RTCameraInfo::Init("")), "null"},
    };
    for (auto& [json, expected] : cases)
        EXPECT_EQ(json, expected);

    // The cases above were already read when the array was built, before any message was expected,
    // so they must log nothing.
    expectError("ModelPart error:head|Hat");
    expectError("rtinfo:x;1 error!");
    allowError("a field is wrong or missing");
    EXPECT_FALSE(TQ::ModelPart::ReaderBinary("head|Hat"));
    EXPECT_FALSE(RTCameraInfo::Init("x;1"));
}

TEST(RoleTables, MakeUpSkinsForModelsWithoutOne)
{
    loadRows({{"RoleSkinLO", R"([{"id":1,"scale":1.5,"offect":"1_2_3"},{"id":2}])"}});
    EXPECT_EQ(RoleSkinLO::Get(1)->Scale(), 1.5f);
    EXPECT_EQ(RoleSkinLO::Get(1)->offect, (Vector3{1, 2, 3}));
    // Without a scale in the row, Scale() answers 1.
    EXPECT_EQ(RoleSkinLO::Get(2)->Scale(), 1);

    auto box = RoleSkinLO::GetOrCreateByModel("Box");
    // Made-up ids are negative and count downwards, away from the ids of loaded rows. The new row
    // joins the table, so Get finds it and a second request for the same model returns the same
    // row.
    EXPECT_EQ(box->id, -1000001);
    EXPECT_EQ(box->body, "Box");
    EXPECT_EQ(RoleSkinLO::Get(box->id), box);
    EXPECT_EQ(RoleSkinLO::GetOrCreateByModel("Barrel")->id, -1000002);
    EXPECT_EQ(RoleSkinLO::GetOrCreateByModel("Box"), box);
}
