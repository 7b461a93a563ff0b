/*
 * Tests skills from the level a player has learnt, through the events of a cast, to the assets
 * that must be loaded beforehand. The first two tests need only rows and the hook in needs, while
 * the last opens a test client and waits for its loading to finish.
 */
#include "config/records/combat/monster.h"
#include "config/records/combat/role.h"
#include "config/records/combat/skill.h"
#include "config/records/combat/skill_effect.h"

#include "config/needs.h"
#include "config/records/load_rows.h"
#include "engine/files/json.h"
#include "game/test_content.h"
#include "log_guard.h"
#include "resources/assets/asset_pools.h"

#include <gtest/gtest.h>

using namespace Config;

TEST(SkillTables, GiveTheLevelThatThePlayerHasLearnt)
{
    loadRows({{"SkillLevelConfigLO", R"([{"id":1,"skillId":7,"level":1},
        {"id":2,"skillId":7,"level":2}])"}});
    // Starts with a real row, so that the checks for null show that a failed lookup clears it.
    Ptr<const SkillLevelConfigLO> row = SkillLevelConfigLO::Get(1);
    EXPECT_FALSE(SkillLevelConfigLO::GetSkillLevelLO(7, row)); // nothing has come from the server
    EXPECT_EQ(row, nullptr);

    // Skill 7 is known at level 2; any other asks for id 0, which no row has. The hook must be set
    // after the first lookup, which tests its absence.
    needs::learntSkill = [](int32_t id) {
        return SkillLevelConfigLO::TryGetValue(id == 7 ? 2 : 0);
    };
    EXPECT_TRUE(SkillLevelConfigLO::GetSkillLevelLO(7, row));
    EXPECT_EQ(row->id, 2);
    EXPECT_FALSE(SkillLevelConfigLO::GetSkillLevelLO(8, row));
    EXPECT_EQ(row, nullptr);
}

TEST(SkillTables, ReadTheEventsOfACast)
{
    // The empty time event must keep its place in the list as null. The event "fire" has no
    // bullets and takes those of the skill, while "own" uses its single one.
    loadRows(
        {{"SkillEffectConfigLO", R"([{"id":1,"timeEvents":["0.5;fire",""],
        "frameEvents":["attack:fire"],"bulletInfos":["0.5;12","1;12;7"]}])"},
         {"SkillFrameEventConfigLO", R"([{"id":"fire"},{"id":"own","bulletInfos":["2;3"]}])"}});
    auto& skill = *SkillEffectConfigLO::Get(1);
    EXPECT_EQ(toJson(skill.timeEvents), R"([{"time":0.5,"sfeid":"fire"},null])");
    EXPECT_EQ(toJson(skill.frameEvents), R"([{"id":"attack","sfeid":"fire"}])");
    EXPECT_EQ(toJson(skill.GetBulletInfo(*SkillFrameEventConfigLO::Get("fire"))),
              R"([{"time":0.5,"id":12,"flyid":0},{"time":1.0,"id":12,"flyid":7}])");
    EXPECT_EQ(skill.GetBulletInfo(*SkillFrameEventConfigLO::Get("own")).size(), 1u);
    EXPECT_EQ(toJson(FrameInfo::ReaderBinary("attack;12")), R"({"name":"attack","frameIndex":12})");
    expectError("TimeEvent.ReaderBinary 0.5");
    expectError("a field is wrong or missing: 0.5");
    EXPECT_FALSE(TimeEvent::ReaderBinary("0.5"));
}

TEST(SkillTables, PreloadWhatAMonsterLeadsTo)
{
    TestContent client;
    client.open();
    // The rows form a circle: monster 1 leads by its skin and its skills to the event "split",
    // which names monster 1 again. "fire" leads on to the projectile and its hit effect. Skill 2
    // does not exist, and the event "unused" is named by no skill, so its effect is not among the
    // assets expected below.
    loadRows({
        {"RoleSkinLO", R"([{"id":5,"body":"Body","skillids":[1]}])"},
        {"MonsterConfigLO", R"([{"id":1,"model":5,"skillids":[1,2]}])"},
        {"SkillEffectConfigLO", R"([{"id":1,"frameEvents":["a:split","","a:fire"]}])"},
        {"SkillFrameEventConfigLO", R"([{"id":"split","effect":"Split","splite_monsterid":1},
            {"id":"fire","flyId":3},{"id":"unused","effect":"Unused"}])"},
        {"FlyEffectConfigLO", R"([{"id":3,"resName":"Arrow","hitEffect":"Blood"}])"},
    });
    expectError("SkillEffectConfigLO 不存在id:2");
    // None of these assets exists here, so the message for each one proves that it was asked for.
    for (auto name : {"Body", "Split", "Arrow", "Blood"})
        expectError(filled("asset:{0}.object not find!", name));
    TQ::AssetCache cache;
    TQ::IPreload::Set visited;
    cache.Preload(MonsterConfigLO::Get(1), visited);
    // Loading goes on after Preload returns, and a missing asset must still count as done, or this
    // would never come true.
    EXPECT_TRUE(client.until([&] { return cache.isDone(); }));
    EXPECT_EQ(visited.size(), 4u); // the monster leads back to itself
}
