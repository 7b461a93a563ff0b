#include "battle/arena.h"

#include "battle/projectiles/early_warn.h"
#include "battle/skills/buff_mgr.h"
#include "engine/scene/scene.h"
#include "foundation/utility/direction.h"

using namespace TQ;
using Config::AttributeMap;

namespace {

enum : int32_t {
    Straight = 9001,
    Ring,
    Lob,
    Drop,
    Cone,
    Splitting,
    Boomerang,
    Wall,
    Turning,
    Marked
};

struct Projectiles : Arena {
    Projectiles()
    {
        auto skill = [](int32_t id, const char* more) {
            return filled(R"({"id": {0}, "type": "Global", "timeEvents": ["0.01;{0}"], "damge": 1,
                          "damgetype": 1{1}})",
                          id, more);
        };
        auto event = [](int32_t id, int32_t fly) {
            return filled(R"({"id": "{0}", "behavior": "FlyConfigid", "flyId": {1},
                              {2}})",
                          id, fly,
                          id == Cone ? R"("isBindBone": true)" : R"("boneName": "Muzzle")");
        };
        std::string skills, events;
        for (
            auto [id, fly, more] : std::initializer_list<std::tuple<int, int, const char*>>{
                {Straight, 9001, ""},
                {Ring, 9001, R"(, "bulletInfos": ["0.01;9001"])"},
                {Lob, 9002, R"(, "flyRoute": "Parabola")"},
                {Drop, 9002, R"(, "flyRoute": "VerticalDrop", "bulletInfos": ["0.01;201"])"},
                {Cone, 9005, R"(, "flyRoute": "FixedPoint", "time": 3)"},
                {Splitting, 9003, ""},
                {Boomerang, 9004, ""},
                {Wall, 9001, R"(, "launcherId": 9001)"},
                {Turning, 9006, ""},
                {Marked, 9002,
                 R"(, "flyRoute": "VerticalDrop", "bulletInfos": ["0.01;201"], "ewType": "Warn/Circle")"}}) {
            skills += (skills.empty() ? "[" : ",") + skill(id, more);
            events += (events.empty() ? "[" : ",") + event(id, fly);
        }
        begin({{"SkillEffectConfigLO", skills + "]"},
               {"SkillFrameEventConfigLO", events + "]"},
               {"FlyEffectConfigLO", R"([
            {"id": 9001, "resName": "Fly/Pellet", "speed": 10, "maxSpeed": 10},
            {"id": 9002, "resName": "Fly/Pellet", "speed": 10, "maxSpeed": 10, "flyMaxDis": 5,
             "damageRound": 1.5, "damageMaxCount": 2},
            {"id": 9003, "resName": "Fly/Pellet", "speed": 4, "maxSpeed": 4, "isSetRot": true, "flyFeatureIds": [9001]},
            {"id": 9004, "resName": "Fly/Pellet", "speed": 10, "maxSpeed": 10, "isRebound": true},
            {"id": 9005, "resName": "Fly/Pellet", "speed": 0.5, "flyMaxDis": 3, "isSetRot": true},
            {"id": 9006, "resName": "Fly/Pellet", "speed": 2, "maxSpeed": 2, "flyFeatureIds": [9002]}])"},
               {"FlyFeatureConfigLO", R"([
            {"id": 9001, "minTime": 0.5, "probability": 10000, "type": 2, "splits": ["9001;30", "9001;-30"]},
            {"id": 9002, "minTime": 0.5, "probability": 10000, "type": 1, "minAngle": 90, "maxAngle": 90,
             "restoreTime": 0.5}])"},
               {"BulletLayoutConfigLO", R"([{"id": 9001, "startBullet": "Round;4;0.5"}])"},
               {"LauncherConfigLO", R"([{"id": 9001, "type": "1", "fly": 9001,
                 "spaceInfos": ["0.5;4"], "spaceTime": 0.5, "totalCount": 2}])"}});
    }
    /// In degrees clockwise from the top, the smallest first.
    static std::vector<int32_t> headings()
    {
        std::vector<int32_t> all;
        for (auto fly : flying())
            all.push_back((int32_t(std::lround(XTools::Utility::Angle(fly->dir))) + 360) % 360);
        std::ranges::sort(all);
        return all;
    }
    Battle::Fly& first()
    {
        playUntil(
            "a projectile", [] { return !flying().empty(); }, 3);
        return *flying()[0];
    }
};

} // namespace

TEST_F(Projectiles, VolleysFanOutAsAttributesAndLayoutsSay)
{
    struct {
        int32_t skill;
        AttributeMap own;
        std::vector<int32_t> headings;
    } cases[] = {{Straight, {}, {0}},
                 {Straight, {{"TRAJE_FACE", 1}, {"TRAJE_BACK", 1}}, {0, 0, 180}},
                 {Straight, {{"TRAJE_OBLIQUE", 2}}, {0, 45, 45, 315, 315}},
                 {Straight, {{"TRAJE_SIDE", 1}}, {0, 90, 270}},
                 {Ring, {}, {0, 90, 180, 270}}};
    for (auto& [skill, own, expected] : cases) {
        reset(hero(), own);
        cast(skill, {0, 5});
        first();
        playFor(0.1);
        EXPECT_EQ(headings(), expected);
        playOut();
    }
}

TEST_F(Projectiles, FlyAtTheirSpeedWhileTheBattleRuns)
{
    cast(Straight, {0, 5});
    auto& fly = first();
    playFor(0.1);
    float from = fly.position().y, begun = FightTime::time;
    FightTime::SetPause("test", true);
    playFor(2);
    FightTime::SetPause("test", false);
    playFor(0.3);
    EXPECT_NEAR(fly.position().y - from, 10 * (FightTime::time - begun), 0.4);
    EXPECT_LT(fly.position().y - from, 4);
}

TEST_F(Projectiles, BounceOffAsManyWallsAsTheirFirerSays)
{
    for (auto [attribute, bounces] : {std::pair{0.7f, 0}, {1.6f, 2}}) {
        reset(hero(), {{"BULLET_OBS", attribute}});
        cast(Straight, {3, 0});
        auto& fly = first();
        playOut();
        EXPECT_EQ(fly.currentReflexCount, bounces);
    }
}

TEST_F(Projectiles, ReachWhomTheirKindAndTheirFirerLetThem)
{
    std::array line{&dummy({0, 2.5f}), &dummy({0, 5}), &dummy({1.2f, 5}), &dummy({-1.2f, 5})};
    struct {
        const char* what;
        int32_t skill;
        AttributeMap own;
        double front, behind; // the latter of all three
    } cases[] = {{"the first in the way", Straight, {}, 100, 0},
                 {"in three rounds", Straight, {{"BULLET_NUM", 2.9f}}, 300, 0},
                 {"through it", Straight, {{"BULLET_PEN", 1}}, 100, 100},
                 {"from one to the next", Straight, {{"BULLET_CATA", 2}}, 100, 300},
                 {"over it, onto two at most", Lob, {}, 0, 200},
                 {"from above", Drop, {}, 0, 200},
                 {"straight on from both that it hits", Drop, {{"BULLET_CATA", 2}}, 200, 600}};
    for (auto& [what, skill, own, front, behind] : cases) {
        reset(hero(), own);
        for (auto one : line)
            reset(*one);
        cast(skill, hero(), *line[1]);
        playOut();
        playFor(2);
        EXPECT_EQ(lost(*line[0]), front) << what;
        EXPECT_EQ(lost(*line[1]) + lost(*line[2]) + lost(*line[3]), behind) << what;
    }
}

TEST_F(Projectiles, FallFromAboveTheRoomOntoWhoStandsAtItsTop)
{
    auto& target = dummy({0, 8});
    cast(Drop, hero(), target);
    playOut();
    EXPECT_EQ(lost(target), 100);
}

TEST_F(Projectiles, EndTheirMarkersHoweverTheyEnd)
{
    auto marker = [] {
        auto all = Scene::current().findAll<IEarlyWarn>();
        return all.empty() ? nullptr : &all[0]->object();
    };
    cast(Marked, {0, 5});
    playUntil(
        "the marker", [&] { return marker(); }, 1);
    playOut();
    EXPECT_FALSE(marker());

    cast(Marked, {0, 5});
    playUntil(
        "the marker", [&] { return marker(); }, 1);
    marker()->destroy();
    playOut();

    int32_t ends = 0;
    cast(Boomerang, {3, 0});
    first().endAction = [&] { ++ends; };
    playOut();
    EXPECT_EQ(ends, 1);
}

TEST_F(Projectiles, LightningLeapsOnWithoutComingBack)
{
    std::array line{&dummy({0, 2}), &dummy({0, 4.5f}), &dummy({0, 7})};
    hero().buffMgr->AddBuff(215, false);
    cast(Straight, hero(), *line[0]);
    playOut();
    playFor(3);
    EXPECT_EQ(lost(*line[0]), 100);
    EXPECT_EQ(lost(*line[1]), 50);
    EXPECT_EQ(lost(*line[2]), 50);
}

TEST_F(Projectiles, AConeStrikesAgainAndAgain)
{
    auto &ahead = dummy({0, 2.5f}), &aside = dummy({2, 1.5f});
    cast(Cone, hero(), ahead);
    first();
    playFor(1.3);
    EXPECT_EQ(lost(ahead), 200);
    EXPECT_EQ(lost(aside), 0);
    hero().setPosition(start + Vector2(2, -1));
    playFor(0.6);
    EXPECT_EQ(lost(aside), 100) << "it stays at its caster";
}

TEST_F(Projectiles, SplitTurnAndComeBack)
{
    auto& passed = dummy({0, 1});
    reset(hero(), {{"BULLET_PEN", 1}});
    cast(Splitting, {0, 5});
    first();
    playFor(0.7);
    EXPECT_EQ(headings(), (std::vector{30, 330}));
    playOut();
    EXPECT_EQ(lost(passed), 100) << "the parts begin behind it";
    passed.Destroy();
    reset(hero());

    cast(Turning, {0, 5});
    auto& turning = first();
    playFor(1.5);
    EXPECT_NEAR(turning.position().x - start.x, 1, 0.15);
    EXPECT_NEAR(turning.position().y - start.y, 2, 0.25);
    playOut();

    cast(Boomerang, {3, 0});
    auto& boomerang = first();
    playOut();
    EXPECT_LT(distance(boomerang.position(), start), 0.6f);
}

TEST_F(Projectiles, ALauncherSendsItsLinesOneAfterAnother)
{
    int32_t before = BattleMgr::instance->flyMgr->flyId;
    cast(Wall, {0, 5});
    first();
    playFor(0.2);
    std::vector<float> across;
    for (auto fly : flying())
        across.push_back(std::round((fly->position().x - start.x) * 100) / 100);
    std::ranges::sort(across);
    EXPECT_EQ(across, (std::vector{-0.75f, -0.25f, 0.25f, 0.75f}));
    playFor(5);
    EXPECT_EQ(BattleMgr::instance->flyMgr->flyId - before, 8);
    EXPECT_TRUE(flying().empty());
}

TEST_F(Projectiles, OutliveTheirFirerUnlessTheyAreShattered)
{
    auto &stays = dummy({2, 7}), &dies = dummy({0, 7});
    cast(Straight, dies, hero());
    first();
    dies.attSet->setCurrentHp(0);
    playOut();
    EXPECT_EQ(lost(hero()), 100);

    cast(Straight, stays, hero());
    cast(Straight, {0, 5});
    playUntil("both", [] { return flying().size() == 2; });
    BattleMgr::instance->flyMgr->ShatterAll(&hero());
    ASSERT_EQ(flying().size(), 1u);
    EXPECT_EQ(flying()[0]->fire->target.get(), &hero());
}
