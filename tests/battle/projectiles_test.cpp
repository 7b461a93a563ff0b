/*
 * Plays out projectile skills in a small arena and checks whom they hit, for how much and which
 * way they go. The fixture writes its own config tables: a skill row names a frame event, the
 * event names a fly row and a start, and layouts, launchers, features and follow-up skills shape
 * the rest. A typical test places dummies and walls relative to the hero's start, casts, lets
 * battle time run until the air is empty, and reads the health lost. Losses add up on a target, so
 * a test resets it or compares sums, and some tests change the step length through frame.
 */
#include "battle/arena.h"

#include "battle/actors/find_objects.h"
#include "battle/actors/friendly_object.h"
#include "battle/projectiles/bind_effect_conig.h"
#include "battle/projectiles/bind_simple_effect.h"
#include "battle/projectiles/block.h"
#include "battle/projectiles/early_warn.h"
#include "battle/projectiles/effect_areas.h"
#include "battle/projectiles/line_fly.h"
#include "battle/skills/buff_mgr.h"
#include "battle/skills/bullet_plan.h"
#include "config/records/combat/buff_effects.h"
#include "engine/scene/scene.h"
#include "foundation/utility/direction.h"

using namespace TQ;
using Config::AttributeMap;

namespace {

// The values matter: a skill and its frame event share one id, and the fly rows name follow-up
// skills by bare number. There 9002 is Ring, 9018 AroundAim, 9025 Splinters, 9026 CloseSplinters
// and 9036 Bomblets. A new name in the middle would shift those after it and send such rows to
// another skill, so add new names at the end.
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
    Marked,
    Growing,
    Ghost,
    Distant,
    Following,
    Pushing,
    OneByOne,
    LineByLine,
    AroundAim,
    AlongWithFirer,
    AtAPoint,
    AtItsStart,
    Dividing,
    Torches,
    LaunchedTorches,
    Splinters,
    CloseSplinters,
    Grenade,
    CloseGrenade,
    HarmlessGrenade,
    FixedGrenade,
    FromAhead,
    ThreeAtTheirStart,
    Shell,
    GrenadeForOne,
    ClusterShell,
    Bomblets
};

struct Projectiles : Arena {
    Projectiles()
    {
        // The extra fields are pasted in right before the closing brace, so they must be empty or
        // begin with a comma. HarmlessGrenade and FixedGrenade get a damage of 0; the latter hurts
        // through the fixDamage among its extra fields.
        auto skill = [](int32_t id, const char* more) {
            return filled(R"({"id": {0}, "type": "Global", "timeEvents": ["0.01;{0}"], "damge": {1},
                          "damgetype": {2}{3}})",
                          id, id == HarmlessGrenade || id == FixedGrenade ? 0 : 1,
                          id == FixedGrenade ? 0 : 1, more);
        };
        // Cone is bound to a bone, and Distant and FromAhead start at an offset; the other skills
        // start at the Muzzle bone.
        auto event = [](int32_t id, int32_t fly) {
            return filled(R"({"id": "{0}", "behavior": "FlyConfigid", "flyId": {1},
                              {2}})",
                          id, fly,
                          id == Cone        ? R"("isBindBone": true)"
                          : id == Distant   ? R"("offset": "0_2_0")"
                          : id == FromAhead ? R"("offset": "0_0.6_0")"
                                            : R"("boneName": "Muzzle")");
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
                 R"(, "flyRoute": "VerticalDrop", "bulletInfos": ["0.01;201"], "ewType": "Warn/Circle")"},
                {Growing, 9007, ""},
                {Ghost, 9008, ""},
                {Distant, 9001, ""},
                {Following, 9009, ""},
                {Pushing, 9010, ""},
                {OneByOne, 9001, R"(, "launcherId": 9002)"},
                {LineByLine, 9001, R"(, "launcherId": 9003)"},
                {AroundAim, 9001, R"(, "bulletInfos": ["0.01;9002"])"},
                {AlongWithFirer, 9007, R"(, "bulletInfos": ["0.01;9003"])"},
                {AtAPoint, 9011, R"(, "flyRoute": "Point")"},
                {AtItsStart, 9001, R"(, "bulletInfos": ["0.01;9004"])"},
                {Dividing, 9012, ""},
                {Torches, 9005, R"(, "flyRoute": "FixedPoint", "bulletInfos": ["0.01;9003"])"},
                {LaunchedTorches, 9005, R"(, "flyRoute": "FixedPoint", "launcherId": 9002)"},
                {Splinters, 9001, R"(, "bulletInfos": ["0.01;9005"])"},
                {CloseSplinters, 9001, R"(, "bulletInfos": ["0.01;9006"])"},
                {Grenade, 9013, R"(, "flyRoute": "Parabola")"},
                {CloseGrenade, 9014, R"(, "flyRoute": "Parabola")"},
                {HarmlessGrenade, 9013, R"(, "flyRoute": "Parabola")"},
                {FixedGrenade, 9013, R"(, "flyRoute": "Parabola", "fixDamage": 50)"},
                {FromAhead, 9001, ""},
                {ThreeAtTheirStart, 9001, R"(, "bulletInfos": ["0.01;9007"])"},
                {Shell, 9015, ""},
                {GrenadeForOne, 9016, R"(, "flyRoute": "Parabola")"},
                {ClusterShell, 9017, ""},
                {Bomblets, 9014, R"(, "flyRoute": "Parabola", "bulletInfos": ["0.01;9008"])"}}) {
            // The first row opens the array and later rows add a comma; the closing bracket
            // follows in the call to begin.
            skills += (skills.empty() ? "[" : ",") + skill(id, more);
            events += (events.empty() ? "[" : ",") + event(id, fly);
        }
        // Ids count within their own table, so 9001 is at once a fly, a feature, a layout, a
        // launcher and a monster. Many numbers in the tests follow from these rows: fly 9003 at
        // speed 4, with a feature due at 0.5 s, splits 2 units out. Fly 9001 is shared by many
        // skills, so a change to it moves the results of many tests.
        begin({{"SkillEffectConfigLO", skills + "]"},
               {"SkillFrameEventConfigLO", events + "]"},
               {"FlyEffectConfigLO", R"([
            {"id": 9001, "resName": "Fly/Pellet", "speed": 10, "maxSpeed": 10},
            {"id": 9002, "resName": "Fly/Pellet", "speed": 10, "flyMaxDis": 5,
             "damageRound": 1.5, "damageMaxCount": 2},
            {"id": 9003, "resName": "Fly/Pellet", "speed": 4, "maxSpeed": 4, "flyFeatureIds": [9001]},
            {"id": 9004, "resName": "Fly/Pellet", "speed": 10, "maxSpeed": 30, "isRebound": true},
            {"id": 9005, "resName": "Fly/Pellet", "speed": 0.5, "flyMaxDis": 3, "isSetRot": true},
            {"id": 9006, "resName": "Fly/Pellet", "speed": 2, "maxSpeed": 2, "flyFeatureIds": [9002]},
            {"id": 9007, "resName": "Fly/Pellet", "speed": 2, "acc": 1, "maxSpeed": 4, "delayTime": 0.5},
            {"id": 9008, "resName": "Fly/Pellet", "speed": 10, "maxSpeed": 10, "throughType": "2"},
            {"id": 9009, "resName": "Fly/Pellet", "speed": 10, "maxSpeed": 10, "collideSkills": [9002]},
            {"id": 9010, "resName": "Fly/Pellet", "speed": 10, "maxSpeed": 10, "isRepel": true,
             "repelSpeed": 1, "repelTime": 0.1},
            {"id": 9011, "resName": "Fly/Pellet", "delayTime": 0.2, "isRebound": true},
            {"id": 9012, "resName": "Fly/Pellet", "speed": 4, "maxSpeed": 4, "flyFeatureIds": [9003]},
            {"id": 9013, "resName": "Fly/Pellet", "speed": 10, "damageRound": 0.3, "damageMaxCount": 9,
             "collideSkills": [9025]},
            {"id": 9014, "resName": "Fly/Pellet", "speed": 10, "damageRound": 0.3, "damageMaxCount": 9,
             "collideSkills": [9026]},
            {"id": 9015, "resName": "Fly/Pellet", "speed": 10, "maxSpeed": 10, "isRepel": true,
             "repelSpeed": 0.5, "repelTime": 0.15, "collideSkills": [9026, 9018]},
            {"id": 9016, "resName": "Fly/Pellet", "speed": 10, "collideSkills": [9026]},
            {"id": 9017, "resName": "Fly/Pellet", "speed": 10, "maxSpeed": 10,
             "collideSkills": [9036]}])"},
               {"FlyFeatureConfigLO", R"([
            {"id": 9001, "minTime": 0.5, "probability": 10000, "type": 2, "splits": ["9001;30", "9001;-30"]},
            {"id": 9002, "minTime": 0.5, "probability": 10000, "type": 1, "minAngle": 90, "maxAngle": 90,
             "restoreTime": 0.5},
            {"id": 9003, "minTime": 0.2, "probability": 10000, "type": 2, "splits": ["0;20", "0;-20"]}])"},
               {"BulletLayoutConfigLO", R"([{"id": 9001, "startBullet": "Round;4;0.5"},
            {"id": 9002, "startBullet": "Round;1;0.5", "coordinate": "Target"},
            {"id": 9003, "startBullet": "Round;4;0.5", "spaceTime": 0.2},
            {"id": 9004, "startBullet": "1", "coordinate": "Target"},
            {"id": 9005, "startBullet": "Round;8;0.2", "coordinate": "Target"},
            {"id": 9006, "startBullet": "Round;8;0", "coordinate": "Target"},
            {"id": 9007, "startBullet": "3", "coordinate": "Target"},
            {"id": 9008, "startBullet": "4", "targetParam": 0.7, "coordinate": "Target"}])"},
               {"LauncherConfigLO", R"([{"id": 9001, "type": "1", "fly": 9001,
                 "spaceInfos": ["0.5;4"], "spaceTime": 0.5, "totalCount": 2},
            {"id": 9002, "type": "1", "fly": 9001, "spaceInfos": ["0.5;3"], "ooTime": 0.2},
            {"id": 9003, "type": "1", "fly": 9001, "spaceInfos": ["0.5;2"], "lineCount": 2,
             "lineHeight": 0.5, "lineSpaceTime": 0.3}])"},
               {"MonsterConfigLO", R"([{"id": 9001, "model": 201, "isRepel": true}])"}});
    }
    /// In degrees clockwise from the top, the smallest first.
    static std::vector<int32_t> headings()
    {
        // Adding 360 before the remainder folds negative angles, so -45 becomes 315, and what
        // rounds to 360 becomes 0. Sorting makes the result independent of the order in which the
        // projectiles are listed.
        std::vector<int32_t> all;
        for (auto fly : flying())
            all.push_back((int32_t(std::lround(XTools::Utility::Angle(fly->dir))) + 360) % 360);
        std::ranges::sort(all);
        return all;
    }
    // Waits up to 3 s for a projectile and returns the front one of the list, so nothing older may
    // still be in the air when a test wants its own shot. Some tests read the returned object
    // after its flight has ended, for its bounces or its last position.
    Battle::Fly& first()
    {
        playUntil(
            "a projectile", [] { return !flying().empty(); }, 3);
        return *flying()[0];
    }
};

} // namespace

TEST_F(Projectiles, OfTheDeadFlyOnWhateverScriptsReplace)
{
    dummy({3, 6}); // without monsters the room would end
    for (auto [owner, method] : {std::pair("TQ.Monster", "isEnemy"), {"TQ.AttHelp", "Damage"}}) {
        reset(hero());
        Ptr<IBuff> shield = nullptr; // of the hit before
        play([&] { return !hero().buffMgr->CheckBuffAvailable(Config::BuffType::WiDi, shield); },
             5);
        auto& shooter = dummy({0, 4});
        // The replacement hands its arguments to the original, so the result must stay that of the
        // plain method. What is tested is that the call still works through the slot when the
        // shooter has been destroyed in mid-flight. The slot is cleared at the end of the round,
        // or the replacement would stay in place.
        auto slot = hotfix::find(owner, filled("__Hotfix_{0}", method));
        slot->fill([slot](std::span<Any> args) { return slot->callOriginal(args); });
        cast(Straight, shooter, hero());
        first();
        shooter.Destroy();
        EXPECT_TRUE(play([] { return flying().empty(); }, 3)) << method;
        EXPECT_EQ(lost(hero()), 100) << method;
        slot->clear();
    }
}

// The aim lies 4 units from the start at heading 90, and the rows lay out their angles around that
// heading. Round;4;0.5 steps by 360 / 4 = 90 from 90 on; with a turn of 10, the reverse flag and
// 1.5 cycles, 4 * 1.5 = 6 bullets step down from 100. Three targets in a sector of 60 stand 60 / 3
// = 20 apart.
TEST(BulletPlan, PlacesAndAimsEachBulletAsItsRowSays)
{
    const Vector2 start{1, 1}, aim{5, 1};
    struct {
        const char *what, *row;
        Vector2 center;
        std::vector<float> headings;
        float least, most;  // units from the centre
        // Cases with chance in them widen this: 180 accepts any heading, and 15 is half of a
        // sector of 30.
        float slack = 0.1f; // degrees
    } cases[] = {
        {"a ring", R"("startBullet": "Round;4;0.5")", start, {90, 180, 270, 0}, 0.5f, 0.5f},
        {"one and a half, the other way",
         R"("startBullet": "Round;4;1;10", "isRebel": true, "cycleCount": 1.5)",
         start,
         {100, 10, 280, 190, 100, 10},
         1,
         1},
        {"a sector", R"("startBullet": "Sector;3;30")", start, {85, 95, 105}, 30, 30},
        {"around", R"("startBullet": "RoundRandom;9;2")", start, std::vector(9, 0.0f), 0, 2, 180},
        {"about ahead", R"("startBullet": "SectorRandom;9;30")", start, std::vector(9, 90.0f), 30,
         30, 15},
        {"a sweep, three times",
         R"("startBullet": "SectorSortRandom;2;40", "cycleCount": 3)",
         start,
         {90, 80, 90, 80, 90, 80},
         1,
         1,
         10},
        {"at points around the aim",
         R"("startBullet": "3", "targetParam": 1.5)",
         aim,
         {90, 210, 330},
         1.5f,
         1.5f},
        {"at points around the start",
         R"("startBullet": "3", "targetParam": 1.5, "isTargetByStart": true)",
         start,
         {90, 210, 330},
         1.5f,
         1.5f},
        {"anywhere around the aim",
         R"("startBullet": "9", "targetType": "RoundRandom", "targetParam": 2)", aim,
         std::vector(9, 0.0f), 0, 2, 180},
        {"as far as the aim",
         R"("startBullet": "3", "targetType": "Sector", "targetParam": 60)",
         start,
         {120, 100, 80},
         4,
         4},
        {"about as far", R"("startBullet": "9", "targetType": "SectorRandom", "targetParam": 60)",
         start, std::vector(9, 90.0f), 3, 5, 30},
        {"one in each part",
         R"("startBullet": "3", "targetType": "SectorSpaceRandom", "targetParam": 60)",
         start,
         {70, 90, 110},
         3,
         5,
         10},
    };
    // Replaces the layout table by one of this single row before looking it up as id 1, so cases
    // cannot mix. BulletPlan appends its bullets to the list it is given.
    auto plan = [&](const std::string& row) {
        loadRows({{"BulletLayoutConfigLO", R"([{"id": 1, )" + row + "}]"}});
        std::vector<SkillBase::Bullet> bullets;
        BulletPlan{*Config::BulletLayoutConfigLO::Get(1), start, aim, 90, bullets}.Add();
        return bullets;
    };
    for (auto& [what, row, center, headings, least, most, slack] : cases) {
        SCOPED_TRACE(what);
        auto bullets = plan(row);
        ASSERT_EQ(bullets.size(), headings.size());
        for (size_t i = 0; i < bullets.size(); ++i) {
            // With isDir set, the second value is a direction and the start has to lie around the
            // centre. Otherwise the second value is a target point, and the heading is taken from
            // the centre to it.
            auto& [from, to, isDir] = bullets[i];
            Vector2 way = (isDir ? from : to) - center;
            float heading = XTools::Utility::Angle(isDir ? to : normalized(way));
            // The remainder brings the difference between -180 and 180, so headings of 359 and 1
            // are 2 apart and not 358.
            EXPECT_LE(std::abs(std::remainder(heading - headings[i], 360)), slack) << i;
            EXPECT_TRUE(length(way) > least - 0.01f && length(way) < most + 0.01f) << length(way);
        }
    }
    // Angles add to the heading of 90: 90 + 90 = 180 points down, which puts the start 2 below,
    // and 90 + 180 = 270 points left, which puts the target 1 to the left of the aim.
    auto byHand = plan(R"("customBullets": ["2;90;90;1;180"])");
    ASSERT_EQ(byHand.size(), 1u);
    EXPECT_LT(distance(byHand[0].start, start + Vector2(0, -2)), 0.01f);
    EXPECT_LT(distance(byHand[0].target, aim + Vector2(-1, 0)), 0.01f);
}

TEST_F(Projectiles, VolleysFanOutAsAttributesAndLayoutsSay)
{
    // The attributes add shots to the one that flies ahead: TRAJE_OBLIQUE 2 adds two at 45 and two
    // at 315, five in sum. An attribute that is left out adds nothing, as in the first case.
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
        // Gives the whole volley time to appear. The air must be empty again before the next case,
        // since headings() counts whatever is flying.
        playFor(0.1);
        EXPECT_EQ(headings(), expected);
        playOut();
    }
}

// The distance is compared with battle time, not with the time played. About 0.3 s at speed 10
// makes 3 units; the limit of 4 catches the case in which battle time itself ran on during the
// pause, which the comparison alone would let through.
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

// The row holds the shot back for 0.5 s, so it has not moved after 0.4 s and has flown for 1.2 s
// at 1.7 s. A constant speed of 2 would give 2.4 units and a constant 4 would give 4.8; the
// expected 4 lies between them.
TEST_F(Projectiles, SpeedUpAfterTheirDelay)
{
    cast(Growing, {0, 5});
    auto& fly = first();
    float begun = FightTime::time;
    playFor(0.4);
    EXPECT_EQ(fly.position(), start);
    play([&] { return FightTime::time - begun >= 1.7f; });
    EXPECT_NEAR(fly.position().y - start.y, 4, 0.3) << "2 until it is twice as fast, and no faster";
}

TEST_F(Projectiles, PassWhatTheirRowsLetThem)
{
    auto& target = dummy({0, 3});
    // Ghost differs from Straight in its throughType, which lets it pass stone but not water.
    struct {
        BlockType wall;
        int32_t skill;
        double damage;
    } cases[] = {{BlockType::Stone, Straight, 0},
                 {BlockType::Stone, Ghost, 100},
                 {BlockType::Water, Ghost, 0}};
    for (auto& [type, skill, damage] : cases) {
        reset(target);
        auto& block = wall(type);
        cast(skill, hero(), target);
        playOut();
        EXPECT_EQ(lost(target), damage) << int32_t(type) << " " << skill;
        block.destroy();
        playFor(0.1);
    }
    // Distant starts at an offset of 2, beyond this dummy at 0.7. It can be hit only if the
    // stretch from the firer to the starting point counts as part of the way, and the stone at 1.8
    // lies on that stretch too.
    auto& between = dummy({0, 0.7f});
    cast(Distant, hero(), target);
    playOut();
    EXPECT_EQ(lost(between), 100) << "whoever stands between the firer and where it starts";
    reset(between);
    wall(BlockType::Stone, {0, 1.8f});
    cast(Distant, hero(), target);
    playOut();
    EXPECT_EQ(lost(between), 100) << "and a stone right behind";
}

// The target is almost inside the firer and the stone stands right behind it, centred at 0.8 on
// the same line. The shot has to find the target first, in eight directions and at three
// distances, although there is hardly any way left to fly.
TEST_F(Projectiles, HitWhoeverTouchesTheirFirerInACorridor)
{
    for (float apart : {0.05f, 0.25f, 0.45f})
        for (float angle = 0; angle < 360; angle += 45) {
            Vector2 way = XTools::Utility::ToDir(angle);
            auto& target = dummy(way * apart);
            auto& stone = wall(BlockType::Stone, way * 0.8f);
            stone.get<BoxCollider>()->set({}, {0.5f, 0.5f, 1});
            hero().SetRot(target.position());
            cast(Straight, hero(), target);
            playOut();
            EXPECT_EQ(lost(target), 100) << apart << " at " << angle;
            stone.destroy();
            target.Destroy();
            playFor(0.1);
        }
}

// The grenade's own radius is 0.3 and those around stand 1.6 away, so their 100 has to come from
// the splinters. Whoever the grenade met must not be hurt by them again. The step lengths move a
// projectile of speed 10 by 1, 0.33 or 0.07 units a frame, and the result must not depend on that.
TEST_F(Projectiles, OfAGrenadeReachThoseAroundWhomItHits)
{
    auto& met = dummy({0, 3.5f});
    std::vector<Monster*> around;
    for (float angle = 0; angle < 360; angle += 45)
        around.push_back(&dummy(Vector2(0, 3.5f) + XTools::Utility::ToDir(angle) * 1.6f));
    for (double seconds : {0.1, 1 / 30.0, 1 / 144.0})
        for (int32_t grenade : {Grenade, CloseGrenade}) {
            SCOPED_TRACE(filled("{0} {1}", grenade, seconds));
            frame = seconds;
            reset(met);
            for (auto one : around)
                reset(*one);
            cast(grenade, hero(), met);
            playOut();
            playOut(); // its splinters
            EXPECT_EQ(lost(met), 100);
            for (auto one : around)
                EXPECT_EQ(lost(*one), 100) << one->position().x << " " << one->position().y;
        }
}

TEST_F(Projectiles, StrikeTheEnemyAroundWhomTheyAreLaid)
{
    auto& target = dummy({0, 3});
    // The eight splinters start 0.2 from the aim in one skill and right at it in the other, so
    // they begin in or at the body they should strike. How many of them count is left open.
    for (int32_t skill : {Splinters, CloseSplinters}) {
        reset(target);
        cast(skill, hero(), target);
        playOut();
        EXPECT_GT(lost(target), 0) << skill;
    }
}

// The casts aim at a point, and the target stands 0.1 beside it. The harmless grenade strikes him
// with a damage of 0, which must not make him immune to its splinters; the next test holds the
// opposite case.
TEST_F(Projectiles, StrikeWhoStandsWhereTheyAreLaidIfNothingHasHurtHimThere)
{
    auto& target = dummy({0.1f, 3});
    cast(Splinters, {0, 3}); // as where somebody has been killed
    playOut();
    EXPECT_GT(lost(target), 0);
    reset(target);
    cast(HarmlessGrenade, {0, 3});
    playOut();
    playOut(); // its splinters
    EXPECT_GT(lost(target), 0);
}

// The total of 50 is the grenade's fixDamage alone. Its ordinary damage is 0, as with the harmless
// one, so the sparing has to go by the health really lost and not by the damage in the skill row.
TEST_F(Projectiles, SpareWhomTheirGrenadeHasHurtByFixedDamageAlone)
{
    auto& target = dummy({0.1f, 3});
    cast(FixedGrenade, {0, 3});
    playOut();
    playOut(); // its splinters
    EXPECT_EQ(lost(target), 50);
}

// The shell sets off CloseSplinters and AroundAim where it strikes, and a loss of exactly 100
// means that neither adds anything. Monster row 9001 lets its monster be pushed, so that the
// target moves while the burst begins. Places and step lengths vary where in the body the shell
// ends.
TEST_F(Projectiles, ThatBurstOutOfAShotSpareWhomItHasStruck)
{
    for (int32_t id : {DUMMY, 9001}) // who stays, and who is pushed on
        for (Vector2 at : {Vector2(0, 3), {2, 2.5f}, {-2.5f, 0.3f}})
            for (double seconds : {0.1, 1 / 30.0, 1 / 144.0}) {
                frame = seconds;
                auto& target = dummy(at, id);
                cast(Shell, hero(), target);
                playOut();
                playOut(); // its splinters
                EXPECT_EQ(lost(target), 100) << id << " at " << at.x << ", " << seconds;
                target.Destroy();
                playFor(0.1);
            }
}

// BULLET_PEN carries the shell through the target to the stone 2 units behind him, where it
// bursts. The second 100 therefore comes from a burst at another place, and having been struck by
// the shell does not protect him from that.
TEST_F(Projectiles, ThatBurstOutElsewhereComeBackToWhomAShotHasPassed)
{
    auto& target = dummy({0, 3});
    reset(hero(), {{"BULLET_PEN", 1}});
    wall(BlockType::Stone, {0, 5});
    cast(Shell, hero(), target);
    playOut();
    playOut(); // its splinters
    EXPECT_EQ(lost(target), 200);
}

// Row 9016 has no damageRound, and the grenade strikes one of two dummies at the same point. That
// one is spared by the splinters and stays at 100, while the other takes several of them.
TEST_F(Projectiles, ThatBurstOutOfAGrenadeHurtWhoStandsBesideWhomItHasStruck)
{
    std::array twins{&dummy({0, 3}), &dummy({0, 3})};
    cast(GrenadeForOne, {0, 3});
    playOut();
    playOut(); // its splinters
    // Which twin the grenade picks is left open, so the losses are sorted. The braces choose the
    // overload that returns values; with two plain arguments std::minmax returns references to
    // them.
    auto [one, other] = std::minmax({lost(*twins[0]), lost(*twins[1])});
    EXPECT_EQ(one, 100);
    EXPECT_GT(other, 100);
}

TEST_F(Projectiles, ThatBurstOutOfBombletsHurtWhomTheShellBeforeThemHasStruck)
{
    auto& target = dummy({0, 3});
    cast(ClusterShell, hero(), target);
    playOut();
    playOut(); // the bomblets, which land around him
    playOut(); // their splinters
    EXPECT_GT(lost(target), 100);
}

// The target touches the hero from the front, so shots to the sides and back start close to its
// body as well. Exactly 100 means that the shot ahead counts and the other three do not, also when
// shots pierce, bounce, fly at another speed or start 0.6 ahead.
TEST_F(Projectiles, ToTheSidesAndBackSpareWhoTouchesTheirFirerFromTheFront)
{
    for (double seconds : {1 / 30.0, 1 / 60.0})
        for (float apart : {0.15f, 0.3f, 0.45f})
            for (auto [skill, own] : {std::pair{Straight, AttributeMap()},
                                      {Straight, {{"BULLET_PEN", 1}}},
                                      {Straight, {{"BULLET_OBS", 1}}},
                                      {Straight, {{"ATTACK_SPEED", 0.1f}}},
                                      {FromAhead, {}}}) {
                SCOPED_TRACE(filled("{0} at {1}, {2}", skill, apart, seconds));
                frame = seconds;
                // own is a copy of the list's entry, so the extra shots can be added to it here.
                own.insert({{"TRAJE_SIDE", 1}, {"TRAJE_BACK", 1}});
                reset(hero(), own);
                auto& target = dummy({0, apart});
                cast(skill, hero(), target);
                first();
                playFor(0.25); // before one that bounces comes back
                EXPECT_EQ(lost(target), 100);
                // After 0.25 s shots may still be in the air. Without this, first() in the next
                // round could return one of them.
                BattleMgr::instance->flyMgr->Release();
                target.Destroy();
                playFor(0.1);
            }
}

// The waters stand from 1 to 1 + 0.3 * 11 = 4.3 and must not count as an obstacle, however many
// lie in the line. The stone at 5 must still be found behind all twelve.
TEST_F(Projectiles, TheHeroSeesAStoneBehindAnyWater)
{
    for (int i = 0; i < 12; ++i)
        wall(BlockType::Water, {0, 1 + 0.3f * float(i)});
    EXPECT_FALSE(Battle::LineFly::Linecast(start, start + Vector2(0, 6)));
    wall(BlockType::Stone, {0, 5});
    EXPECT_TRUE(Battle::LineFly::Linecast(start, start + Vector2(0, 6)));
}

TEST_F(Projectiles, MeetNobodyBehindThem)
{
    auto &follower = dummy({0, -1}), &target = dummy({0, 6});
    cast(2003, hero(), target);
    // In 40 steps of 0.08 the hero covers 3.2 units, which leaves 2.8 to the target. The follower
    // is put back 1 unit behind him each time, so that shots keep starting close to it.
    for (int i = 0; i < 40; ++i) { // the hero runs away from the one behind it
        hero().setPosition(hero().position() + Vector2(0, 0.08f));
        follower.setPosition(hero().position() - Vector2(0, 1));
        playFor(frame);
    }
    EXPECT_EQ(lost(follower), 0);
    EXPECT_GE(lost(target), 600);

    // This time the dummy stands between the hero and the target. The layout starts its one bullet
    // 0.5 from the aim at 6, far past the dummy at 2, so nothing in between may be hit.
    hero().setPosition(start);
    follower.setPosition(start + Vector2(0, 2));
    reset(target);
    cast(AroundAim, hero(), target);
    playOut();
    EXPECT_EQ(lost(follower), 0) << "it begins behind that one";
    EXPECT_EQ(lost(target), 100) << "a single one is meant for whoever stands where it starts";
}

// The layout releases its four bullets 0.2 s apart, and the hero moves as soon as the first is
// out. The last one appears after about 0.6 s, just after the first has waited out its delay of
// 0.5 s, so all four are still near their starting places when they are measured.
TEST_F(Projectiles, OfALaterRoundBeginAroundWhereTheirFirerIsByThen)
{
    cast(AlongWithFirer, {0, 5});
    first();
    hero().setPosition(start + Vector2(2, 1));
    playUntil(
        "the others", [] { return flying().size() == 4; }, 2);
    // The first bullet keeps its place above the old position. The others surround the new one at
    // (2, 1) with radius 0.5: (2.5, 1), (2, 0.5) and (1.5, 1). The comparison relies on the list
    // being in order of release.
    Vector2 expected[] = {{0, 0.5f}, {2.5f, 1}, {2, 0.5f}, {1.5f, 1}};
    for (int i = 0; i < 4; ++i) {
        Vector2 way = flying()[i]->position() - start;
        EXPECT_LT(distance(way, expected[i]), 0.5f) << i << ": " << way.x << " " << way.y;
    }
    EXPECT_EQ(headings(), (std::vector{0, 90, 180, 270}));
}

// The hero keeps walking sideways or back at 3.8 units a second while the skill is still firing,
// so later shots start from elsewhere than the first. Health of 2000 leaves room for the loss of
// at least 800 that is asked for.
TEST_F(Projectiles, FindTheirPointFromWhereverTheHeroHasWalked)
{
    for (Vector2 at : {Vector2(0, 4), {2.5f, 5}, {-2.5f, 5}, {1.75f, 3}, {1.25f, 2.2f}})
        for (Vector2 way : {Vector2(1, 0), {-1, 0}, {0, -1}}) {
            hero().setPosition(start);
            auto& target = dummy(at);
            reset(target, {{"HP_MAX", 2000}});
            cast(2003, hero(), target);
            for (int i = 0; i < 24; ++i) {
                hero().setPosition(hero().position() + way * (3.8f * float(frame)));
                playFor(frame);
            }
            playUntil("the last one", [] { return flying().empty(); });
            EXPECT_GE(lost(target), 800) << at.x << " " << at.y << ": " << way.x << " " << way.y;
            target.Destroy();
            playFor(0.1);
        }
}

// Two dummies at one point invite a projectile to leap to and fro between them, or to count a hit
// again and again. Each case limits how long the flights last, how many there are at once, and
// what they do in sum.
TEST_F(Projectiles, StayInTheAirNoLongerThanTheyFly)
{
    std::array twins{&dummy({0, 2.5f}), &dummy({0, 2.5f})}; // at one point
    struct {
        const char* what;
        int32_t skill;
        AttributeMap own;
        double each;
        size_t most = 4; // at a time
    } cases[] = {{"from one to the other", Straight, {{"BULLET_CATA", 2}}, 100},
                 {"of a lob", Lob, {{"BULLET_CATA", 2}}, 200},
                 {"of a strike on a point", AtAPoint, {{"BULLET_CATA", 2}}, 50},
                 {"of flames", Cone, {{"BULLET_CATA", 2}}, 250},
                 {"to where it starts", AtItsStart, {}, 50},
                 {"to where all three start", ThreeAtTheirStart, {}, 150},
                 {"parts of its own kind", Dividing, {}, 0, 2},
                 {"flames of a layout", Torches, {}, 0},
                 {"flames of a launcher", LaunchedTorches, {}, 0}};
    for (auto& [what, skill, own, each, most] : cases) {
        SCOPED_TRACE(what);
        reset(hero(), own);
        for (auto one : twins)
            reset(*one);
        cast(skill, hero(), *twins[0]);
        first();
        size_t seen = 0;
        EXPECT_TRUE(
            play([&] { return seen = std::max(seen, flying().size()), flying().empty(); }, 6));
        EXPECT_LE(seen, most);
        // Which twin is struck is left open, so the average is compared: 50 means a single hit of
        // 100 on one of them.
        EXPECT_EQ((lost(*twins[0]) + lost(*twins[1])) / 2, each);
        BattleMgr::instance->flyMgr->Release();
    }
    cast(AtItsStart, {2, 2}); // where nobody stands
    playOut();

    for (auto one : twins)
        reset(*one);
    // At speed 10 a step of 0.1 s covers 1 unit. The hit must be found although the projectile is
    // outside after one step, and it must count once for both together.
    frame = 0.1; // the first step leaves their bodies
    cast(AtItsStart, hero(), *twins[0]);
    playOut();
    EXPECT_EQ(lost(*twins[0]) + lost(*twins[1]), 100);

    // The second twin now stands 2.5 to the side, beyond the lob's radius of 1.5, so its loss can
    // come only from the leap.
    reset(hero(), {{"BULLET_CATA", 2}});
    twins[1]->setPosition(start + Vector2(2.5f, 2.5f));
    reset(*twins[1]);
    cast(Lob, hero(), *twins[0]);
    playOut();
    EXPECT_EQ(lost(*twins[1]), 100);
    killHero();
    EXPECT_TRUE(FindObjects::GetTargetObjs(twins[0], start, nullptr, -1, false, 0).empty())
        << "nor does anything fly to the dead";
}

TEST_F(Projectiles, LeapFromACrowdToWhoeverStandsBeyond)
{
    std::array targets{&dummy({0, 2.5f}), &dummy({0.1f, 2.5f}), &dummy({2.5f, 2.5f})};
    reset(hero(), {{"BULLET_CATA", 2}});
    cast(Straight, hero(), *targets[0]);
    playOut();
    for (auto one : targets)
        EXPECT_EQ(lost(*one), 100);
}

// The shot divides 0.8 units out. The right part then flies 1.2 further up at 20 degrees, which
// leads it about 0.44 aside, onto the dummy at 0.4. A loss of 100 on the next one means that a
// single leap follows and not one for each part.
TEST_F(Projectiles, PartsLeapOnAsAWhole)
{
    auto &met = dummy({0.4f, 2}), &next = dummy({0.4f, 5});
    reset(hero(), {{"BULLET_CATA", 2}});
    cast(Dividing, {0, 5});
    playOut();
    EXPECT_EQ(lost(met), 100);
    EXPECT_EQ(lost(next), 100);
}

// The replaced isEnemy runs a Linecast of its own, and one that finds a stone, while the shot is
// still working out whom it meets. That inner query must not disturb the outer one: the shot
// passes the friendly dummy and reaches the target.
TEST_F(Projectiles, KeepTheirWayWhateverAScriptLooksAt)
{
    auto &friendly = dummy({0, 2}), &target = dummy({0, 4});
    wall(BlockType::Stone, {2, -1});
    auto slot = hotfix::find("TQ.LocalPlayer", "__Hotfix_isEnemy");
    slot->fill([&](std::span<Any> args) {
        EXPECT_TRUE(Battle::LineFly::Linecast(start + Vector2(2, 0), start + Vector2(2, -2)));
        return Any(args[1].as<IObject>() != &friendly);
    });
    cast(Straight, hero(), target);
    playOut();
    // The replacement refers to locals of this test, so it must be gone before they are.
    slot->clear();
    EXPECT_EQ(lost(target), 100);
}

TEST_F(Projectiles, PushWhomTheyHitAndSetOffMoreWhereTheyEnd)
{
    // Row 9001 sets isRepel on the monster, and the other dummy uses a different row. The same
    // projectile moves the first from 3 to 4 and leaves the second exactly where it was.
    auto &light = dummy({0, 3}, 9001), &heavy = dummy({2, 3});
    for (auto target : {&light, &heavy}) {
        cast(Pushing, hero(), *target);
        playOut();
        playFor(0.3);
    }
    EXPECT_NEAR(light.position().y - start.y, 4, 0.15);
    EXPECT_EQ(heavy.position(), start + Vector2(2, 3));

    // The shot ends at the side of the room and sets off skill 9002, which is Ring. The counter
    // rises by five, one for the shot and four for the ring, so the ring is set off once.
    int32_t before = BattleMgr::instance->flyMgr->flyId;
    cast(Following, {3, 0});
    playOut();
    playFor(0.1);
    EXPECT_EQ(headings(), (std::vector{0, 90, 180, 270})) << "a ring";
    EXPECT_EQ(BattleMgr::instance->flyMgr->flyId - before, 5);
}

// An attribute of 0.7 gives no bounce and 1.6 gives two, so the number is neither simply cut off
// nor simply rounded. The count is read from the projectile after its flight has ended.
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

// One dummy stands in front and three behind it, 1.2 apart. The lob's radius of 1.5 around the
// middle one would reach all three, but its damageMaxCount of 2 stops at 200. BULLET_NUM 2.9 makes
// three rounds.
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
        // Later rounds come after the air has been empty for a moment, so playOut alone could end
        // between them.
        playFor(2);
        EXPECT_EQ(lost(*line[0]), front) << what;
        EXPECT_EQ(lost(*line[1]) + lost(*line[2]) + lost(*line[3]), behind) << what;
    }
}

// The drop starts above its target, and here that is above the top of the room as well. It has to
// come down from there without ending on the way.
TEST_F(Projectiles, FallFromAboveTheRoomOntoWhoStandsAtItsTop)
{
    auto& target = dummy({0, 8});
    cast(Drop, hero(), target);
    playOut();
    EXPECT_EQ(lost(target), 100);
}

TEST_F(Projectiles, EndTheirMarkersHoweverTheyEnd)
{
    // Yields the object of the first marker in the scene, or null when there is none, so it also
    // serves as the condition to wait for.
    auto marker = [] {
        auto all = Scene::current().findAll<IEarlyWarn>();
        return all.empty() ? nullptr : &all[0]->object();
    };
    cast(Marked, {0, 5});
    playUntil(
        "the marker", [&] { return marker(); }, 1);
    playOut();
    EXPECT_FALSE(marker());

    // The marker is destroyed here before its projectile lands. The projectile must still finish
    // its flight without it.
    cast(Marked, {0, 5});
    playUntil(
        "the marker", [&] { return marker(); }, 1);
    marker()->destroy();
    playOut();

    // A boomerang turns around on its way, and turning must not count as an end: the callback runs
    // once for the whole flight.
    int32_t ends = 0;
    cast(Boomerang, {3, 0});
    first().endAction = [&] { ++ends; };
    playOut();
    EXPECT_EQ(ends, 1);
}

// The buff adds leaps of 50 along a line of dummies 2.5 apart. The first one stays at 100, which
// shows that no leap returns to it.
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

    cast(Straight, hero(), *line[0]);
    playUntil("the next hit", [&] { return lost(*line[0]) > 100; });
    // Pausing alternates with two or three frames of battle, so that pauses fall at different
    // moments of the leap. After the loop the second dummy has its next 50, which brings it from
    // 50 to 100.
    for (int step = 0; step < 20; ++step) { // each may be the one in which it arrives
        double before = lost(*line[1]);
        FightTime::SetPause("test", true);
        playFor(0.2);
        EXPECT_EQ(lost(*line[1]), before) << "it waits for a pause, too";
        FightTime::SetPause("test", false);
        playFor((2 + step % 2) * frame);
    }
    EXPECT_EQ(lost(*line[1]), 100);
}

// The losses match a strike each 0.5 s: two before 1.3 s, and a third before 1.9 s. The dummy
// aside lies outside the cone at first, so it loses nothing although it is near.
TEST_F(Projectiles, AConeStrikesAgainAndAgain)
{
    auto &ahead = dummy({0, 2.5f}), &aside = dummy({2, 1.5f});
    cast(Cone, hero(), ahead);
    first();
    playFor(1.3);
    EXPECT_EQ(lost(ahead), 200);
    EXPECT_EQ(lost(aside), 0);
    // From here the dummy at (2, 1.5) is 2.5 straight ahead, just as the other one was before, so
    // the next strike has to fall on it.
    hero().setPosition(start + Vector2(2, -1));
    playFor(0.6);
    EXPECT_EQ(lost(aside), 100) << "it stays at its caster";
}

// The shot passes the dummy at 1 unit and splits at 0.5 s * 4 = 2 units, into headings of 0 + 30
// and 0 - 30. The parts must not strike the dummy again, so it stays at 100.
TEST_F(Projectiles, SplitTurnAndComeBack)
{
    auto& passed = dummy({0, 1});
    reset(hero(), {{"BULLET_PEN", 1}});
    cast(Splitting, {0, 5});
    first();
    playFor(0.7);
    EXPECT_EQ(headings(), (std::vector{30, 330}));
    playOut();
    // To the left the heading is 270, so the parts must fly at 300 and 240. This shows that the
    // angles follow the shot's direction.
    cast(Splitting, {-3, 0});
    first();
    playFor(0.6);
    EXPECT_EQ(headings(), (std::vector{240, 300})) << "whatever their picture shows";
    playOut();
    EXPECT_EQ(lost(passed), 100) << "the parts begin behind it";
    passed.Destroy();
    reset(hero());

    // The shot flies up for 0.5 s, turns by 90 degrees for 0.5 s and then goes up again. At speed
    // 2 that makes 1 up, 1 to the right and 1 up, so it is at (1, 2) after 1.5 s.
    cast(Turning, {0, 5});
    auto& turning = first();
    playFor(1.5);
    EXPECT_NEAR(turning.position().x - start.x, 1, 0.15);
    EXPECT_NEAR(turning.position().y - start.y, 2, 0.25);
    playOut();

    // The list takes its copy of frame before the loop overwrites it, so the first round uses the
    // normal step. With the long step the boomerang could jump past the hero, and it still has to
    // be caught.
    for (double seconds : {frame, 0.1}) {
        frame = seconds;
        cast(Boomerang, {3, 0});
        auto& boomerang = first();
        playOut();
        EXPECT_LT(distance(boomerang.position(), start), 1.1f) << "it is caught";
    }
    reset(hero(), {{"ATTACK_SPEED", 3}}); // 3 a frame
    cast(Boomerang, {3, 0});
    first();
    // The hero steps into the way of a boomerang that covers more than its own reach in a frame.
    // What counts here is that the flight comes to an end.
    hero().setPosition(start + Vector2(1.3f, 0));
    playOut();
}

// A line has four projectiles 0.5 apart, centred on the hero: -0.75, -0.25, 0.25 and 0.75. After
// 0.2 s only the first line is out, as the second follows after 0.5 s, and two lines of four make
// eight.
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

// The projectiles exist from the start and wait until isBegin is set, so the list holds them
// before they move. Releases 0.2 s apart give two by 0.5 s and three by 0.7 s; lines of two, 0.3 s
// apart, give two and then four.
TEST_F(Projectiles, ALauncherReleasesOneByOneOrLineByLine)
{
    struct {
        int32_t skill;
        std::vector<int> begun; // after 0.1 s, 0.5 s, 0.7 s
    } cases[] = {{OneByOne, {0, 2, 3}}, {LineByLine, {0, 2, 4}}};
    for (auto& [skill, expected] : cases) {
        cast(skill, {0, 5});
        first();
        float created = FightTime::time;
        std::vector<int> begun;
        for (float at : {0.1f, 0.5f, 0.7f}) {
            play([&] { return FightTime::time - created >= at; });
            begun.push_back(int(std::ranges::count_if(flying(), &Battle::Fly::isBegin)));
        }
        EXPECT_EQ(begun, expected);
        playOut();
    }
}

// The firer's health drops to 0 while its shot is in the air, and the shot still hurts the hero.
// The other dummy stays alive, so the room does not run out of monsters.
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
    // Of the two shots in the air, the one left is aimed at the hero. So ShatterAll has removed
    // the hero's own shot and spared the one fired at him.
    BattleMgr::instance->flyMgr->ShatterAll(&hero());
    ASSERT_EQ(flying().size(), 1u);
    EXPECT_EQ(flying()[0]->fire->target.get(), &hero());
}

// The picture of an effect may end long before the effect does. Its object can then be lent to
// somebody else, and the effect that used it must neither move it nor lose its own pending strike.
TEST_F(Projectiles, EffectsThatHaveEndedAreLeftToOthers)
{
    auto& target = dummy({0, 3});
    Config::EffectConfigLO row;
    row.resPath = "Effect/Hit";
    Config::EffectConfigLO::Add(&row, &hero(), nullptr);
    BindSimpleEffect::Add(&hero(), {.center = target.position(),
                                    .resPath = row.resPath,
                                    .raduis = 1,
                                    .damageDely = 1,
                                    .duration = 2,
                                    .damageRate = 1});
    playFor(0.6);
    // Two effects have used this path, so two objects are taken from the cache and put at a known
    // place. If an ended effect still held on to one, it would move it away from there.
    std::vector<Ref<SceneObject>> sparks;
    for (int i = 0; i < 2; ++i)
        BattleMgr::instance->assetCache.LoadTemplate(row.resPath, [&](Ptr<SceneObject> spark) {
            spark->setPosition({1, 1, 0});
            sparks.emplace_back(spark);
        });
    playFor(0.1);
    for (auto& spark : sparks)
        EXPECT_EQ(spark->position(), Vector3(1, 1, 0));
    EXPECT_EQ(lost(target), 0);
    // Only 0.7 s have passed so far, less than the damage delay of 1 s. This brings it to 1.2 s,
    // when the strike must have come.
    playFor(0.5);
    EXPECT_EQ(lost(target), 100) << "it still strikes";
}

TEST_F(Projectiles, AreasWhosePictureHasEndedGoOnButFavourNobodyLater)
{
    auto& target = dummy({0, 1.2f});
    // Gives the hero the buff and then switches off the object of the rotating effect, as if its
    // picture had ended early.
    auto end = [&](int32_t buff) {
        hero().buffMgr->AddBuff(buff, false);
        playFor(0.1);
        for (auto pair : Scene::current().findAll<RotEffectCombine>())
            pair->object().setActive(false);
    };
    // The fireballs' object may be lent out again, here to a place 100 units away. The burning
    // must go on around the hero and not follow the object: two passes of 60 within 2.5 s make
    // 120.
    end(216);
    Ref<SceneObject> lent;
    BattleMgr::instance->assetCache.LoadTemplate("Effect/Fireballs", [&](Ptr<SceneObject> effect) {
        effect->setPosition({100, 0, 0});
        lent = effect;
    });
    reset(target);
    playFor(2.5);
    EXPECT_GE(lost(target), 120) << "one of the two comes by every 0.9 s";
    lent->setActive(false);
    hero().buffMgr->Clear();

    // The hero's shield is switched off and cleared, and then the monster gets one. A shield
    // object that is used again must forget its former owner, so none may ignore the hero, while
    // at least one ignores the monster.
    end(217);
    hero().buffMgr->Clear();
    target.buffMgr->AddBuff(217, false);
    playFor(0.1);
    auto shields = Scene::current().findAll<BlockMono>();
    EXPECT_TRUE(std::ranges::none_of(shields, [](auto one) { return one->isIgnoreObj(&hero()); }));
    EXPECT_TRUE(std::ranges::any_of(shields, [&](auto one) { return one->isIgnoreObj(&target); }));
}

// A shield lets a shot through when its owner and the firer are on the same side. The hero and his
// friend form one side and the monsters the other, and the cases cover both directions.
TEST_F(Projectiles, AShieldStopsThoseOfTheOtherSideAlone)
{
    auto &monster = dummy({0, 5}), &other = dummy({2, 5});
    logic().CreateFirendly(DUMMY, &hero(), start - Vector2(0, 2), 9, 1);
    playUntil("a friend", [] { return hero().friendlyObjects[0]->initState == InitState::Inited; });
    auto& friendly = *hero().friendlyObjects[0];
    struct {
        IObject &owner, &firer;
        bool passes;
    } cases[] = {{hero(), friendly, true},   {friendly, hero(), true}, {monster, other, true},
                 {monster, friendly, false}, {monster, hero(), false}, {hero(), monster, false},
                 {friendly, monster, false}, {monster, monster, true}};
    auto& shield = *wall(BlockType::Stone).get<BlockMono>();
    for (auto& [owner, firer, passes] : cases) {
        shield.ignoreObjs = {&owner};
        EXPECT_EQ(shield.isIgnoreObj(&firer), passes)
            << owner.toString() << " " << firer.toString();
    }
}

// Follows both rotating effects through a battle: the fireballs first, then the shield that takes
// their place. Each stage builds on the one before, so buffs are cleared and dummies removed in
// between.
TEST_F(Projectiles, FireballsBurnAndShieldsStopWhatComesNearTheHero)
{
    std::array around{&dummy({1.2f, 0}), &dummy({0, 1.2f})};
    hero().buffMgr->AddBuff(216, false);
    battle().isBeginBattle = false; // as while the hero still stands where it left the room before
    playFor(2);
    EXPECT_EQ(lost(*around[0]) + lost(*around[1]), 0);
    battle().isBeginBattle = true;
    playFor(4.5);
    for (auto one : around) { // one of the two comes by every 0.9 s
        // In 4.5 s a fireball passes 4.5 / 0.9 = 5 times at 60 each. The margin of 61 allows one
        // pass more or less, depending on where the fireballs are when the battle begins.
        EXPECT_NEAR(lost(*one), 5 * 60, 61);
        one->Destroy();
    }
    // The first pair is still there, so this adds a second one. It is turned by 90 degrees, so
    // that the four fireballs are spread evenly.
    hero().buffMgr->AddBuff(216, false);
    playFor(0.1);
    std::vector<long> turned;
    for (auto pair : Scene::current().findAll<RotEffectCombine>())
        turned.push_back(std::lround(pair->object().eulerAngles().z));
    std::ranges::sort(turned);
    EXPECT_EQ(turned, (std::vector{0l, 90l})) << "two pairs share the circle";
    hero().buffMgr->Clear();

    hero().buffMgr->AddBuff(217, false);
    playFor(0.1);
    auto shields = Scene::current().findAll<RotEffectCombine>();
    ASSERT_EQ(shields.size(), 1u);
    shields[0]->speed = 0; // one above the hero and one below
    // With the rotation stopped, the shield stands between the hero and the first dummy and leaves
    // the side open, so the first shot is stopped and the second hits.
    auto &above = dummy({0, 5}), &beside = dummy({3, 0});
    cast(Straight, above, hero());
    playOut();
    EXPECT_EQ(lost(hero()), 0);
    cast(Straight, beside, hero());
    playOut();
    EXPECT_EQ(lost(hero()), 100);
    logic().CreateFirendly(DUMMY, &hero(), start - Vector2(0, 2), 9, 1);
    playUntil("a friend", [] { return hero().friendlyObjects[0]->initState == InitState::Inited; });
    for (Ref<IObject> friendly :
         {Ref<IObject>(&hero()), Ref<IObject>(hero().friendlyObjects[0].get())}) {
        reset(above);
        cast(Straight, *friendly, above);
        playOut();
        EXPECT_EQ(lost(above), 100);
    }
    // Holds the friend alive while the hero's list is emptied. The shot is already in the air when
    // its firer stops being listed, and the hero's shield must still let it pass.
    auto last = hero().friendlyObjects[0]->shared_from_this();
    reset(above);
    cast(Straight, *last, above);
    first();
    hero().friendlyObjects.clear(); // as when its time is over
    playOut();
    EXPECT_EQ(lost(above), 100);

    // Neither for his pets nor for what leaps on do they hide anybody.
    beside.Destroy();
    // Seen from the point 2 below the hero, this dummy is 4 away, behind him and his shields, and
    // the next one about 4.24 away with a free view. If the shields hid anybody from the hero's
    // side, the search would return the other one.
    auto& behind = dummy({0, 2});
    dummy({3, 1});
    Vector2 below = start - Vector2(0, 2);
    EXPECT_EQ(logic().GetDis(below), &behind);
    EXPECT_EQ(FindObjects::GetTargetObjs(&hero(), below, nullptr, 1, true, 0),
              (std::vector<Ptr<IObject>>{&behind}));
    // For a monster the shields do count, so the same search from the same point finds nobody.
    EXPECT_TRUE(FindObjects::GetTargetObjs(&above, below, nullptr, 1, true, 0).empty());
}
