/*
 * Tests the rows and short texts that describe projectiles: defaults filled in after loading, the
 * patterns in which bullets start, and the number of cycles of a layout. Readers differ in how
 * they fail: most log a message and return nothing, while FlySplit throws.
 */
#include "config/records/combat/bullet_layout.h"
#include "config/records/combat/fly.h"

#include "config/records/load_rows.h"
#include "engine/files/json.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace Config;

TEST(ProjectileTables, HarmSomebodyWhereTheyLand)
{
    // The second round loads the same rows again, so the defaults must be filled in on every load
    // and not just the first.
    for (int load = 0; load < 2; ++load) {
        loadRows({{"FlyEffectConfigLO", R"([{"id":1,"throughType":"21"},
            {"id":2,"damageRound":2.5,"damageMaxCount":3,"flyFeatureIds":[4]}])"}});
        auto &plain = *FlyEffectConfigLO::Get(1), &wide = *FlyEffectConfigLO::Get(2);
        EXPECT_EQ(plain.damageRound, 1);
        EXPECT_EQ(plain.damageMaxCount, 1);
        EXPECT_EQ(wide.damageRound, 2.5f);
        EXPECT_EQ(wide.damageMaxCount, 3);
        // The text "21" is not read as the number twenty-one.
        EXPECT_EQ(int(plain.throughType), 3);
        EXPECT_FALSE(plain.isHasFeature());
        EXPECT_TRUE(wide.isHasFeature());
    }
}

TEST(ProjectileTables, ReadTheirPatterns)
{
    // A single angle serves as both ends of a split, and a missing nextSpace repeats the space. A
    // layout may be given by name or number, and is 0 if only a count stands there. CustomBullet
    // ignores a sixth field.
    struct {
        std::string json;
        const char* expected;
    } cases[] = {
        {toJson(FlySplit::ReaderBinary("7;-30;30")),
         R"({"flyId":7,"minAngle":-30.0,"maxAngle":30.0})"},
        {toJson(FlySplit::ReaderBinary("7;15")), R"({"flyId":7,"minAngle":15.0,"maxAngle":15.0})"},
        {toJson(StartBullet::ReaderBinary("5")),
         R"({"layout":0,"count":5,"param":0.0,"param2":0.0})"},
        {toJson(StartBullet::ReaderBinary("Sector;5;60")),
         R"({"layout":2,"count":5,"param":60.0,"param2":0.0})"},
        {toJson(StartBullet::ReaderBinary("1;5;2;90")),
         R"({"layout":1,"count":5,"param":2.0,"param2":90.0})"},
        {toJson(CustomBullet::ReaderBinary("2;-10;10;0.5;90;x")),
         R"({"distace":2,"angleMin":-10.0,"angleMax":10.0,"targetDis":0.5,"targetAngle":90.0})"},
        {toText(*SpaceInfo::ReaderBinary("0.5;3")), "space:0.5 count:3 nextSpace:0.5"},
        {toText(*SpaceInfo::ReaderBinary("0.5;3;2")), "space:0.5 count:3 nextSpace:2"},
        {toJson(SpaceInfo::ReaderBinary("")), "null"},
    };
    for (auto& [json, expected] : cases)
        EXPECT_EQ(json, expected);
    EXPECT_THROW(FlySplit::ReaderBinary("7"), FormatError);

    for (auto part : {"Ring not to Config.BulletLayout!", "StartBullet text:Round;x",
                      "CustomBullet text:2.5;0;0;0;0", "SpaceInfo:1 ReaderBinary Error!"})
        expectError(part);
    allowError("a field is wrong or missing");
    // An unknown layout name is logged, but the bullet is still returned with its count; an
    // unreadable count below loses the whole bullet.
    EXPECT_EQ(StartBullet::ReaderBinary("Ring;5")->count, 5);
    EXPECT_FALSE(StartBullet::ReaderBinary("Round;x"));
    // The distance is a whole number, so 2.5 is refused.
    EXPECT_FALSE(CustomBullet::ReaderBinary("2.5;0;0;0;0"));
    EXPECT_FALSE(SpaceInfo::ReaderBinary("1"));
}

TEST(ProjectileTables, GoRoundAtLeastOnce)
{
    BulletLayoutConfigLO layout;
    // NAN fails every ordered comparison, so a check that only asks whether the count is too small
    // would let it through.
    for (auto [given, used] : {std::pair{0.0f, 1.0f}, {-1, 1}, {NAN, 1}, {2.5f, 2.5f}}) {
        layout.cycleCount = given;
        EXPECT_EQ(layout.CycleCount(), used) << given;
    }
}
