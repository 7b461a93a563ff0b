/*
 * Stages small fights against dummies and measures what skills and buffs do: how far the caster
 * gets, how high its body is, what flies and how much health is lost. One fixture adds its own
 * rows to the config tables; a test then casts by row id, plays the client for some seconds and
 * reads the result. The fixture built on it holds buff rows against their texts and against a
 * table of measured deeds. The clock moves only while frames are played, so the order of casting,
 * playing and reading decides what a test sees.
 */
#include "battle/arena.h"

#include "battle/actors/friendly_object.h"
#include "battle/actors/state_mgr.h"
#include "battle/models/model_base.h"
#include "battle/projectiles/early_warn.h"
#include "battle/projectiles/line_fly.h"
#include "battle/skills/att_help.h"
#include "battle/skills/buff_mgr.h"
#include "engine/draw/line_renderer.h"
#include "engine/draw/particle_system.h"
#include "engine/scene/scene.h"

#include <regex>

using namespace TQ;

namespace {

// Ids count up from 9001, so a name put in the middle shifts those after it away from their rows.
// Most are skills; Butcher, 9014, is a monster, which is why no skill row has that id. LastCircle
// and LastLine are both: the monster 9007 casts skill 9007 when it dies.
enum : int32_t {
    Dash = 9001,
    Leap,
    Pounce,
    TwoParts,
    Beside,
    Slow,
    LastCircle,
    LastLine,
    Busy,
    Delayed,
    FullScreen,
    Aimed,
    Shining,
    Butcher,
    Glowing
};

struct Skills : Arena {
    Skills()
    {
        // Rows refer to each other across tables, and 9005 is an id in several of them. Skill 9005
        // has "0.01;9005", a time and a frame event; the event of that name says flyId 9005, which
        // is the pellet's row. A buff does likewise: the "100|9004" of buff 9001 ends in the id of
        // a skill.
        begin({{"SkillEffectConfigLO", R"([
            {"id": 9001, "type": "Assault", "speed": 10, "stateValue": "Skill02@1", "stateValue1": "Skill02@2", "damge": 1, "damgetype": 1},
            {"id": 9002, "type": "Jump", "stateValue": "Skill02@3", "stateValue1": "Skill02@2"},
            {"id": 9003, "type": "JumpClose", "stateValue": "Skill02@3", "stateValue1": "Skill02@2", "damge": 1, "damgetype": 1},
            {"id": 9004, "type": "Continued", "time": 0.5, "stateValue": "Skill02@3", "stateValue1": "Attack"},
            {"id": 9005, "type": "Global", "timeEvents": ["0.01;9005"], "damge": 1, "damgetype": 1},
            {"id": 9006, "type": "Global", "timeEvents": ["0.7;9005"], "damge": 1, "damgetype": 1},
            {"id": 9007, "type": "Global", "timeEvents": ["0.01;9005"], "ewTime": 0.5, "ewType": "Warn/Circle"},
            {"id": 9008, "type": "Global", "timeEvents": ["0.01;9005"], "ewTime": 0.5, "ewType": "Warn/Line"},
            {"id": 9009, "stateValue": "Skill02@3",
             "timeEvents": ["0.01;glow", "0.01;hide", "0.01;ring", "0.1;once", "0.15;once", "1;9005"]},
            {"id": 9010, "type": "Global", "timeEvents": ["0.01;later", "0.8;enough"]},
            {"id": 9011, "type": "Global", "timeEvents": ["0.01;screen"], "damge": 1, "damgetype": 1},
            {"id": 9012, "ewTime": 1, "ewType": "Warn/Line", "extraDirs": [-30, 30], "frameEvents": ["1:bouncing"]},
            {"id": 9013, "stateValue": "Skill02@3", "timeEvents": ["0.01;glow", "0.1;fist"]},
            {"id": 9015, "type": "Global", "timeEvents": ["0.01;glow"], "time": 9}])"},
               {"SkillFrameEventConfigLO", R"([
            {"id": "9005", "behavior": "FlyConfigid", "flyId": 9005, "boneName": "Muzzle"},
            {"id": "glow", "behavior": "FireEffect", "effect": "Effect/Rage", "boneName": "Muzzle", "isBindBone": true},
            {"id": "fist", "behavior": "HideModelPart", "boneName": "Muzzle"},
            {"id": "hide", "behavior": "HideModelPart", "boneName": "Bip001 Head"},
            {"id": "ring", "behavior": "FlyConfigid", "flyId": 9006, "bulletInfos": ["0.01;9001"]},
            {"id": "once", "behavior": "FlyConfigid", "flyId": 9005, "isFireOnce": true},
            {"id": "later", "behavior": "EffectFly", "flyId": 9007, "frozeTime": 0.3},
            {"id": "enough", "behavior": "EndFlyConfigid", "flyId": 9007},
            {"id": "screen", "behavior": "FireScreenEffect", "effect": "Effect/Flash"},
            {"id": "bouncing", "behavior": "FlyConfigid", "flyId": 9008}])"},
               {"FlyEffectConfigLO", R"([
            {"id": 9005, "resName": "Fly/Pellet", "speed": 12, "maxSpeed": 12},
            {"id": 9006, "resName": "Fly/Pellet", "speed": 12, "maxSpeed": 12},
            {"id": 9007, "resName": "Fly/Pellet", "speed": 1, "maxSpeed": 1},
            {"id": 9008, "resName": "Fly/Pellet", "isReflex": true, "reflexCount": 3}])"},
               {"BulletLayoutConfigLO",
                R"([{"id": 9001, "startBullet": "Round;4;0.5", "spaceTime": 0.2}])"},
               {"MonsterConfigLO", R"([{"id": 9007, "model": 201, "ai_id": "circle"},
                                       {"id": 9008, "model": 201, "ai_id": "line"},
                                       {"id": 9014, "model": 251}])"},
               {"MonsterAIConfigLO", R"([{"id": "circle", "die_fire_skillid": 9007},
                                         {"id": "line", "die_fire_skillid": 9008}])"},
               {"BuffEffectConfigLO", R"([
            {"id": 9001, "buffTarget": "Self", "buffType": "DeathBullet", "buffParam": "100|9004"},
            {"id": 9002, "buffTarget": "Self", "buffType": "DeathOutbreak", "buffParam": "100|4|0.5|Effect/Blast|0.5"},
            {"id": 9003, "buffTarget": "Self", "buffType": "ConjureMonster", "buffParam": "100|0|0.5|2|9000|9000"},
            {"id": 9004, "buffTarget": "Self", "buffType": "WiDi", "buffParam": "9|2|1"},
            {"id": 9005, "buffTarget": "Self", "buffType": "WiDi", "buffParam": "1|1.5|2"},
            {"id": 9006, "buffTarget": "Self", "buffType": "PropertyDamage", "buffParam": "1|1|0|0.8"}])"}});
    }
    /// As what the hero does.
    static void act(int32_t skill, Monster& target)
    {
        hero().skillMgr->Fire(skill, std::make_shared<SkillTarget>(&target));
    }
    // The rows here tell the values apart: "Skill02@3" shows as 43 and "Attack" as 30.
    static int32_t animation() { return hero().model->GetAnimInteger("StateID"); }
    /// Of the body, over the place of the actor; and where that is at rest.
    static float height(const IObject& actor)
    {
        return actor.model->renderRoot()->localPosition().y;
    }
    // A body of height 3 rests at -0.999, not at 0, so heights are compared with this and never
    // with zero.
    static float rest(const IObject& actor) { return actor.model->height * -0.333f; }
    void awaitIdle()
    {
        playUntil(
            "the end", [] { return hero().isIn(StateType::Idle); }, 4);
    }
    void awaitCalm()
    {
        playUntil(
            "the last projectile", [] { return flying().empty(); }, 10);
    }
    /// Pauses after each frame. Nothing hurts the target meanwhile.
    void playWithPauses(double seconds, const Monster& target)
    {
        // Only the frames that run are subtracted, so 0.5 seconds stand for half a second of
        // battle and as much again of pauses. The loss is read just before each pause and again
        // after a paused frame, which pins any damage to the frame that dealt it.
        for (; seconds > 0; seconds -= frame) {
            playFor(frame);
            double before = lost(target);
            FightTime::SetPause("test", true);
            playFor(frame);
            EXPECT_EQ(lost(target), before);
            FightTime::SetPause("test", false);
        }
    }
    static bool isFlying(int32_t row)
    {
        // Looks at the row and not at the number of flights, so shots of an ordinary attack don't
        // count for a skill under test.
        return std::ranges::any_of(flying(), [=](auto fly) { return fly->config->id == row; });
    }
};

} // namespace

TEST_F(Skills, MoveTheirCasterAndStrikeAsTheirKindsSay)
{
    // The bounds are distances from the start. The pounce has to land on its enemy, and (2, 3) is
    // 3.61 away, hence 3.5 to 3.7. The leap covers 3 of the 6 to its target, and the dash stops
    // short of an enemy 4 away.
    struct {
        const char* what;
        int32_t skill;
        Vector2 target;
        float least, most; // of the way
        double damage;
    } cases[] = {{"a dash up to an enemy", Dash, {0, 4}, 2.3f, 3.6f, 100},
                 {"none at one who stands too near", Dash, {0, 0.1f}, 0, 0.01f, 0},
                 {"a leap somewhere", Leap, {0, 6}, 2.99f, 3.01f, 0},
                 {"a leap onto an enemy", Pounce, {2, 3}, 3.5f, 3.7f, 100}};
    for (auto& [what, skill, at, least, most, damage] : cases) {
        hero().setPosition(start);
        auto& target = dummy(at);
        target.setPosition(start + at);
        act(skill, target);
        awaitIdle();
        float way = distance(hero().position(), start);
        EXPECT_TRUE(way >= least && way <= most) << what << ": " << way;
        EXPECT_EQ(lost(target), damage) << what;
        // The next case needs the field to itself, or the old target could be struck or stand in
        // the way.
        target.Destroy();
        playFor(0.1);
    }

    hero().setPosition(start);
    hero().skillMgr->Fire(Dash, start + Vector2(6, 0));
    awaitIdle();
    // This is the hero's own x and not the way from the start: anything from 6.3 to 7.8 will do.
    EXPECT_NEAR(hero().position().x, 7.05f, 0.75f) << "a dash ends before the wall";

    // The row lasts 0.5 seconds and changes its animation on the way, so it is looked at once
    // after 0.4 and once after 0.6.
    act(TwoParts, dummy({0, 6}));
    playFor(0.4);
    EXPECT_EQ(animation(), 43);
    playFor(0.2);
    EXPECT_EQ(animation(), 30);
}

TEST_F(Skills, ALeapWithoutAPlaceToGoEndsWhereItBegan)
{
    // Each box is 20 wide and its middle is 11 away, so its near edge is 1 from the start. The
    // four leave a dry square of 2 by 2, too small for a leap of 3 in any direction.
    for (Vector2 side : {Vector2(0, 11), {0, -11}, {11, 0}, {-11, 0}})
        wall(BlockType::Water, side).get<BoxCollider>()->set({}, {20, 20, 1});
    act(Leap, dummy({0, 0.5f}));
    playFor(0.8);
    // Without this a leap that was refused altogether would pass as well, for it also ends where
    // it began.
    EXPECT_GT(height(hero()), rest(hero()) + 1);
    awaitIdle();
    EXPECT_EQ(hero().position(), start);
}

TEST_F(Skills, ALeapWaitsForAPause)
{
    auto& target = dummy({2, 3});
    act(Pounce, target);
    playFor(0.6);
    FightTime::SetPause("test", true);
    // The place is noted one frame into the pause, so that a last step made in that frame is not
    // taken for movement during it.
    playFor(frame);
    Vector2 at = hero().position();
    playFor(2);
    EXPECT_EQ(hero().position(), at);
    EXPECT_EQ(lost(target), 0);
    FightTime::SetPause("test", false);
    // What is left of the leap is played with a pause after each frame. It still has to land,
    // strike once for 100 and bring the body down to its exact rest.
    playWithPauses(0.5, target);
    EXPECT_EQ(lost(target), 100);
    EXPECT_EQ(height(hero()), rest(hero()));
}

TEST_F(Skills, WhoeverIsHitDuringALeapComesDownAgain)
{
    // A hit that costs nothing: the boss is interrupted but keeps its health, so that one boss can
    // serve for all moments of a skill.
    struct Blow : Battle::IHit {
        void Damage(Ptr<IObject>, Ptr<IHit>, Battle::DamageResult&) override {}
    } blow;
    for (int32_t skill : {215, 222}) { // of slimes and of the butcher
        // The hero is what the boss leaps at 24 times for each skill, and has to outlive that.
        reset(hero(), {{"HP_MAX", 1e9f}});
        auto& boss = dummy({0, 3}, Butcher);
        // If the body rested near 0, one left at the height of its actor could not be told from
        // one that came down, and the check at the end would prove nothing.
        ASSERT_LT(rest(boss), -0.1f);
        // The hit comes after 0, 2, 4 and so on up to 46 frames of the cast. The boss is put back
        // each time, since a leap takes it elsewhere.
        for (int moment = 0; moment < 48; moment += 2) {
            boss.setPosition(start + Vector2(0, 3));
            boss.skillMgr->Fire(skill, std::make_shared<SkillTarget>(&hero()));
            playFor(moment * frame);
            boss.OnHit(&blow);
            float highest = height(boss);
            playUntil(
                "the end",
                [&] {
                    highest = std::max(highest, height(boss));
                    return boss.isIn(StateType::Idle);
                },
                4);
            // Heights count from the hit on. Up to frame 14 the body must still rise 1.5 above its
            // rest, so an early hit doesn't cancel the leap; later it may be on its way down, and
            // the bound only rules out a body that stays sunk.
            EXPECT_GT(highest, rest(boss) + (moment < 15 ? 1.5f : -0.2f)) << skill << " " << moment;
            playFor(0.2);
            ASSERT_EQ(height(boss), rest(boss)) << skill << " hit after frame " << moment;
        }
        boss.Destroy();
    }
}

TEST_F(Skills, WhoeverIsStoppedInALeapStrikesNobody)
{
    auto& target = dummy({2, 3});
    act(Pounce, target);
    playFor(0.6);
    hero().stateMgr->Enter(StateType::Frozen, 1.0f);
    playFor(1);
    // The target is 3.61 away, so the hero has come close to it. That no health is lost is thus
    // due to the stop and not to a leap that fell short.
    EXPECT_GT(distance(hero().position(), start), 3);
    EXPECT_EQ(lost(target), 0);
}

TEST_F(Skills, ALeapEndsWhereItAimedAtAnyFrameRate)
{
    auto& target = dummy({0, 6});
    for (double seconds : {0.02, 0.07, 0.1, 0.15}) {
        // Changes the length of the frames that the play helpers use. With steps of up to 0.15
        // seconds the last one would overshoot unless the leap is held to its end, and 0.001
        // leaves no room for that.
        frame = seconds;
        hero().setPosition(start);
        act(Leap, target);
        awaitIdle();
        EXPECT_NEAR(distance(hero().position(), start), 3, 0.001) << seconds;
    }
}

TEST_F(Skills, ADashEndsBeforeTheWaterAtAnyFrameRate)
{
    auto& water = wall(BlockType::Water, {0, 3});
    for (double seconds : {0.02, 0.1, 0.15}) {
        hero().setPosition(start);
        hero().skillMgr->Fire(Dash, start + Vector2(0, 6));
        // Frames are given to the client directly here, with their own length; the fixture's frame
        // stays as it is. The dash has 2 seconds in all.
        for (double left = 2; left > 0; left -= seconds)
            client.frames(1, seconds);
        // The two bounds belong together: the hero must not get as far as the middle of the water,
        // 3 away, and must not have stayed where it was either.
        EXPECT_LT(hero().position().y, start.y + 2.9f) << seconds;
        EXPECT_GT(hero().position().y, start.y + 1) << seconds;
    }
    water.destroy();
}

TEST_F(Skills, ACastGoesOnInANewBodyAndItsEffectsWithTheirOwners)
{
    auto& target = dummy({0, 6});
    auto marks = [] { return inWorld().count("zhishi_03"); };
    EXPECT_EQ(marks(), 1u);
    // A weak hold on the old body: it turns empty when that is destroyed, which is how the test
    // learns that the new one has taken over in the middle of the cast.
    Ref body = hero().model->renderRoot().get();
    act(201, target);
    hero().RefreshModel();
    playUntil("the new body", [&] { return !body; });
    awaitIdle();
    // Still one mark: the old body's has gone with it, and the new body has its own. The loss
    // further down shows that the attack begun in the old body was fired all the same.
    EXPECT_EQ(marks(), 1u);
    awaitCalm();
    EXPECT_GT(lost(target), 0);
}

TEST_F(Skills, LetGoOfEffectsThatWereHiddenMeanwhile)
{
    dummy({0, 6});
    act(Shining, *monsters().back());
    playFor(0.15); // the glow is hidden with the hand that it sits on
    Ref<SceneObject> glow;
    // Asks the cache for the same effect that the cast shows. The answer has to come before the
    // call returns, as the next line reads it. From here on the object is the test's, and the end
    // of the cast must not switch it off.
    BattleMgr::instance->assetCache.LoadTemplate("Effect/Rage", [&](auto got) { glow = got; });
    ASSERT_TRUE(glow && glow->activeInHierarchy()) << "somebody else has it now";
    hero().stateMgr->Enter(StateType::Idle);
    EXPECT_TRUE(glow->activeSelf());
    glow->setActive(false);
}

TEST_F(Skills, ABattleMayEndWhileACastShowsSomethingOnItsCaster)
{
    // The row lasts 9 seconds, so after 0.2 the cast is far from over and its glow still sits on
    // the hand when the battle is released.
    cast(Glowing, {0, 6});
    playFor(0.2);
    ASSERT_TRUE(hero().model->GetBone("Muzzle")->inChildren<ParticleSystem>());
    BattleMgr::instance->Release();
    playFor(0.1);
    EXPECT_FALSE(BattleMgr::instance->isBattleing());
}

TEST_F(Skills, TheHeroSeesPastItsOwnShields)
{
    auto& nearest = dummy({0, 3});
    dummy({0.3f, 5});
    hero().buffMgr->AddBuff(217, false);
    int frames = 0; // in which one is between them
    play(
        [&] {
            // Adds one for each frame in which something blocks the line to the nearest enemy. The
            // hero must aim at that one even then; the other dummy, 5 away, is there to be chosen
            // wrongly.
            frames += Battle::LineFly::Linecast(hero().position(), nearest.position());
            EXPECT_EQ(logic().GetDis(hero().position()), &nearest);
            return HasFailure();
        },
        6);
    // Proves that the shields did get in between. If they never had, the check above would hold
    // for no reason.
    EXPECT_GT(frames, 10);
}

TEST_F(Skills, TheMeteorFindsWhomTheHeroSeesWhateverLiesBehind)
{
    // The stone is 7 wide and 3 deep with its middle 1.9 behind the hero, so its edge is 0.4
    // behind. The last target, at (-3, 0.2), stands just 0.6 in front of that edge.
    wall(BlockType::Stone, {0, -1.9f}).get<BoxCollider>()->set({}, {7, 3, 1});
    for (Vector2 at : {Vector2(0, 1.2f), {0, 4}, {2.5f, 3}, {-3, 0.2f}}) {
        auto& target = dummy(at);
        cast(2003, hero(), target);
        playFor(1.5);
        EXPECT_GE(lost(target), 600) << at.x << " " << at.y;
        target.Destroy();
        playFor(0.1);
    }
}

TEST_F(Skills, ACastBesideAnAttackIsNeverSwallowed)
{
    auto& target = dummy({0, 6});
    // Each round begins the second cast one frame later in the attack, from 0 to 17 frames, so
    // that it meets its different moments.
    for (int frames = 0; frames < 18; ++frames) {
        act(201, target);
        playFor(frames * frame);
        cast(Beside, {0, 6});
        EXPECT_TRUE(play([] { return isFlying(9005); }, 0.2)) << frames;
        awaitIdle();
        // A pellet still in the air would pass for that of the next round.
        awaitCalm();
        reset(target);
    }
}

TEST_F(Skills, EndByTheirTimeWithoutAnAnimation)
{
    cast(Slow, {0, 6});
    // The only event of this row comes at 0.7 and it names no time of its own. Another attack
    // begins at 0.5, and the pellet must still show before 0.9.
    playFor(0.5);
    act(201, dummy({0, 6}));
    EXPECT_TRUE(play([] { return isFlying(9005); }, 0.4)) << "its time is that of its last event";
}

TEST_F(Skills, AKillMayBeginTheNextCastBeforeTheOneThatKilledIsOver)
{
    dummy({3, 0}); // keeps the room from ending
    auto& target = dummy({0, 3});
    // The dash costs 100, so 50 makes sure that it kills.
    target.attSet->setCurrentHp(50);
    hero().buffMgr->AddBuff(9001, false);
    act(Dash, target);
    playUntil(
        "the kill", [&] { return target.isDeath(); }, 2);
    playFor(0.1);
    // 43 is the first part of skill 9004, which the buff casts upon a kill. It is already playing
    // 0.1 seconds after the death, in place of the dash.
    EXPECT_EQ(animation(), 43);

    // Ends what the hero is casting, so that the next check can tell whether a Global skill takes
    // it out of Idle.
    hero().stateMgr->Enter(StateType::Idle);
    hero().skillMgr->Fire(Beside, start + Vector2(0, 6));
    EXPECT_TRUE(hero().isIn(StateType::Idle)) << "it goes on with what it does";
    EXPECT_TRUE(play([] { return isFlying(9005); }, 0.2));
}

TEST_F(Skills, AHeroThatAKillHasStoppedWalksOnWhileItIsTold)
{
    dummy({3, 0}); // keeps the room from ending
    hero().buffMgr->AddBuff(9001, false);
    // The key stays down through the kill and the cast. The hero must hold still for the cast, of
    // 0.5 seconds, and then walk on without a new press.
    input::setKey(input::Key::W, true);
    playFor(0.2);
    dummy({-3, 0}).attSet->setCurrentHp(0);
    playUntil(
        "the cast", [] { return hero().isIn(StateType::Skill); }, 1);
    playFor(0.3);
    EXPECT_TRUE(hero().isIn(StateType::Skill)) << "it has its time";
    playUntil(
        "the way on", [] { return hero().isIn(StateType::Move); }, 3);
    input::setKey(input::Key::W, false);
    playFor(0.1);
    EXPECT_FALSE(hero().isIn(StateType::Move));
}

TEST_F(Skills, WhoDiesWarnsOfItsLastOneWithoutATarget)
{
    dummy({3, 0}); // keeps the room from ending
    for (int32_t last : {LastCircle, LastLine}) {
        auto& dying = dummy({0, 4}, last);
        dying.attSet->setCurrentHp(0);
        // The warning lasts 0.5 seconds. At 0.3 it must still be there, and since nobody was aimed
        // at, its target is the dying monster itself.
        playFor(0.3);
        auto warnings = Scene::current().findAll<IEarlyWarn>();
        ASSERT_EQ(warnings.size(), 1u) << last;
        EXPECT_TRUE(warnings[0]->fire->target.get() == &dying) << last;
        EXPECT_TRUE(play([] { return isFlying(9005); }, 0.5)) << last;
        playOut();
    }
}

TEST_F(Skills, ShowAndFireWhatTheirMomentsSayAndEndWithTheCast)
{
    auto& target = dummy({0, 6});
    // One bullet for each shot, so that the flights of a row can be counted as firings.
    reset(hero(), {{"BULLET_NUM", 1}});
    std::map<int32_t, std::set<int32_t>> seen; // flights by their rows
    auto watch = [&](double seconds) {
        // Flights are kept by their instance, so one that is seen in many frames counts once, and
        // one that has ended between two looks is still counted.
        play(
            [&] {
                for (auto fly : flying())
                    seen[fly->config->id].insert(fly->instance);
                return false;
            },
            seconds);
    };
    act(Busy, target);
    watch(0.25);
    // Both bones are taken while the cast runs: by 0.25 the glow has come to one and the other is
    // hidden. Leaving the state has to undo both at once, before another frame is played.
    auto &hand = *hero().model->GetBone("Muzzle"), &head = *hero().model->GetBone("Bip001 Head");
    EXPECT_TRUE(hand.inChildren<ParticleSystem>());
    EXPECT_FALSE(head.activeSelf());
    hero().stateMgr->Enter(StateType::Idle);
    EXPECT_FALSE(hand.inChildren<ParticleSystem>());
    EXPECT_TRUE(head.activeSelf());
    watch(1.5);
    // The second "once" at 0.15 is held back by isFireOnce, and the event at 1 never comes because
    // the cast ended at 0.25. The 8 of the other row are two rounds of the 4 in "Round;4;0.5".
    EXPECT_EQ(seen[9005].size(), 1u) << "once, and neither its repeat nor the last moment";
    EXPECT_EQ(seen[9006].size(), 8u) << "two rounds that have begun go on";

    // Called up at 0.01 and held for 0.3, it is absent at 0.2 and there at 0.5. The event at 0.8
    // ends it, so at 1.0 it is gone, though slow enough to be still under way.
    cast(Delayed, {0, 6});
    playFor(0.2);
    EXPECT_FALSE(isFlying(9007));
    playFor(0.3);
    EXPECT_TRUE(isFlying(9007));
    playFor(0.5);
    EXPECT_FALSE(isFlying(9007));
}

TEST_F(Skills, AScreenfulHitsEveryEnemy)
{
    std::array all{&dummy({0, 3}), &dummy({3, 8})};
    // A helper of the hero's in the same view, which has to be spared like the hero.
    logic().CreateFirendly(DUMMY, &hero(), start + Vector2(-2, 0), 9, 1);
    playFor(0.2);
    cast(FullScreen, {0, 3});
    playFor(0.9);
    // The damage comes with a delay: none by 0.9 seconds, and the full 100 for both enemies by
    // 1.3, however far off they stand.
    EXPECT_EQ(lost(*all[0]), 0);
    playFor(0.4);
    for (auto one : all)
        EXPECT_EQ(lost(*one), 100);
    EXPECT_EQ(lost(hero()) + lost(*hero().friendlyObjects.at(0)), 0);
}

TEST_F(Skills, WarnOfTheWholeWayOfWhatBouncesOff)
{
    Vector2 aim(2.5f, 1);
    act(Aimed, dummy(aim));
    playFor(0.5);
    auto lines = Scene::current().findAll<LineEW>();
    // One line for the aim and one for each of the two extraDirs. After 0.5 of the 1 second of
    // warning they are still shown.
    ASSERT_EQ(lines.size(), 3u);
    auto& points = lines[0]->lineRender->points();
    ASSERT_EQ(points.size(), 4u);
    EXPECT_EQ(points[0].xy(), start);
    // Three legs between four points. Each bounce off a side wall turns x around and keeps y, so
    // the ways go (2.5, 1), (-2.5, 1) and (2.5, 1) again.
    for (size_t leg = 1; leg < points.size(); ++leg, aim.x = -aim.x) // from side to side
        EXPECT_LT(distance(normalized((points[leg] - points[leg - 1]).xy()), normalized(aim)),
                  0.05f)
            << leg;
}

TEST_F(Skills, AKillSetsOffWhatTheHeroHas)
{
    auto &near = dummy({1.5f, 4}), &far = dummy({2.5f, 4});
    reset(hero(), {{"MP_MAX", 10}});
    for (int32_t buff : {9002, 9003})
        hero().buffMgr->AddBuff(buff, false);
    dummy({0, 4}).attSet->setCurrentHp(0);
    playFor(0.1);
    // The blast waits a moment after the kill. It must not have struck yet, so that the pauses
    // that follow can show that its delay stands still with the battle.
    EXPECT_EQ(lost(near), 0);
    ASSERT_EQ(hero().friendlyObjects.size(), 2u);
    EXPECT_LT(distance(hero().friendlyObjects[0]->position(), start + Vector2(0, 4)), 1);
    playWithPauses(0.5, near);
    // The kill was at (0, 4): near stands 1.5 beside it and is struck, far stands 2.5 beside it
    // and is not.
    EXPECT_EQ(lost(near), 50);
    EXPECT_EQ(lost(far), 0) << "the reach is a square";
    EXPECT_EQ(hero().attSet->CURRENT_MP, 7);
    playFor(2);
    EXPECT_TRUE(hero().friendlyObjects.empty());

    far.attSet->setCurrentHp(0);
    playFor(0.1);
    // From 7, another kill fills it up to 10, the MP_MAX set above, and no further.
    EXPECT_EQ(hero().attSet->CURRENT_MP, 10);
}

TEST_F(Skills, NoBuffOnOfferMakesTheHeroWeaker)
{
    auto& target = dummy({0, 3});
    // At the highest speed that they give together, against a stronger chapter.
    auto damage = [&](int32_t buff, int32_t count) {
        // Each measurement starts from the same state: no buffs, then the same four fast ones,
        // then the one in question. The target's vast health keeps it alive, so that the whole
        // damage is counted.
        hero().buffMgr->Clear();
        reset(hero(), {{"ATTACK_SPEED", 1.2f}});
        reset(target, {{"HP_MAX", 1e9f}});
        for (int32_t fast : {202, 202, 202, 231})
            hero().buffMgr->AddBuff(fast, false);
        for (int32_t i = 0; i < count; ++i)
            hero().buffMgr->AddBuff(buff, false);
        auto attack = [&] {
            if (hero().isIn(StateType::Idle))
                act(201, target);
            return false;
        };
        // Attacks anew whenever the hero is idle, for the full 2 seconds. Shots fired near the end
        // are awaited before the loss is read, or slow ones would look weak.
        play(attack, 2);
        awaitCalm();
        return lost(target);
    };
    double plain = damage(0, 0);
    ASSERT_GT(plain, 0);
    for (auto& [id, buff] : Config::BuffEffectConfigLO::GetAll()) {
        // 202 is already on three times in each measurement.
        if (!buff->isShow || id == 202)
            continue;
        double least = id == 209 ? 1.3 : 0.95; // another round of 70 %
        // A limit of 0 means that there is none; three then stand for many.
        int32_t most = buff->limitCount ? buff->limitCount : 3;
        EXPECT_GE(damage(id, most), plain * least) << buff->name.text();
    }
}

namespace {

struct Buffs : Skills {
    /// Holds the numbers in its text against the hero's attributes. False: there are none.
    static bool givesItsNumbers(const Config::BuffEffectConfigLO& buff, int32_t count)
    {
        static const std::map<std::string, const char*> names{
            {"攻击", "ATTACK"},      {"攻击速度", "ATTACK_SPEED"}, {"生命上限", "HP_MAX"},
            {"暴击率", "CRIT_RATE"}, {"暴击伤害", "CRIT_VALUE"},   {"闪避率", "EVA_RATE"}};
        // The groups are the attribute, whether it goes up or down, the number, and its unit: a
        // percentage or plain points.
        static const std::regex promise("(攻击速度|攻击|生命上限|暴击率|暴击伤害|闪避率)"
                                        "(提高|降低)([0-9]+)(%|点)");
        reset(hero());
        Attributes was = *hero().attSet;
        for (int32_t i = 0; i < count; ++i)
            hero().buffMgr->AddBuff(buff.id, false);
        std::string text = buff.desc.text();
        std::sregex_iterator said(text.begin(), text.end(), promise), end;
        bool hasNumbers = said != end;
        for (; said != end; ++said) {
            auto& match = *said;
            auto name = names.at(match[1]);
            // Several of the same buff add up and don't compound: three times 20 % of an ATTACK of
            // 100 is 60, so 160 is expected. For an attribute at 0, like a chance, 10 % means 0.1.
            double before = 0, amount = count * std::stod(match[3]) * (match[2] == "提高" ? 1 : -1);
            Attributes::reflect([&](std::string_view one, auto place) {
                if (one == name)
                    before = was.*place;
            });
            if (match[4] == "%") // of what there is, or points of a chance
                amount *= (before > 0 ? before : 1) / 100;
            EXPECT_NEAR(hero().attSet->Item(name), before + amount, 0.001) << match[0];
        }
        return hasNumbers;
    }

    /// The shots of one attack, and what they cost their target and others. Then, of a kill: what
    /// it costs others, how many it freezes, what the hero has won, and whether it has got help.
    std::string deedsWith(int32_t buff, int32_t count)
    {
        beginAnew();
        // The target is straight ahead, one stands at its side and one behind it. What passes
        // through, spreads or bounces thus costs the others something.
        auto &target = dummy({0, 3}), &beside = dummy({1.5f, 3.5f}), &behind = dummy({0, 5.3f});
        auto others = [&] { return lost(beside) + lost(behind); };
        // Leaves room both ways, so that a gain as well as a loss shows against 500 at the end.
        hero().attSet->setCurrentHp(500);
        for (int32_t i = 0; i < count; ++i)
            hero().buffMgr->AddBuff(buff, false);

        std::set<int32_t> shots;
        act(201, target);
        play(
            [&] {
                for (auto fly : flying())
                    shots.insert(fly->instance);
                return false;
            },
            6); // until nobody burns any more
        auto text =
            filled("{0}: {1} {2}", shots.size(), std::lround(lost(target)), std::lround(others()));

        // Read after the attack, so that only what the kill itself does to the others is counted
        // behind the bar.
        double before = others();
        target.attSet->setCurrentHp(0);
        playFor(1);
        bool isHelped = !hero().friendlyObjects.empty();
        auto frozen = int(beside.isIn(StateType::Frozen)) + behind.isIn(StateType::Frozen);
        text += filled(" | {0} {1} {2}", std::lround(others() - before), frozen,
                       std::lround(hero().attSet->CURRENT_HP - 500));
        // The numbers are already in the text, so these calls can change only the last one. Help
        // from the real kill was looked for before, in case it is gone by now.
        for (int kills = 0; kills < 20; ++kills) // some help comes only by chance
            hero().buffMgr->OnKillMonster(&beside);
        isHelped |= !hero().friendlyObjects.empty();
        return text + (isHelped ? " 1" : " 0");
    }
};

} // namespace

TEST_F(Buffs, GiveWhatTheirTextsPromiseAsOftenAsTheyAreOffered)
{
    // "1: 100 0 | 80 0 0 0" reads: one shot, 100 from the target, 0 from the others; then the kill
    // costs the others 80, freezes none, wins no health and brings no help. The -72 and -180 of
    // 251 and 252 are 6 times 12 and 12 times 15, the same ticks that the test of their renewal
    // counts.
    const std::map<int32_t, const char*> deeds{
        {205, "3: 243 0 | 0 0 0 0"},   {206, "5: 100 0 | 0 0 0 0"},   {207, "3: 100 0 | 0 0 0 0"},
        {208, "2: 100 0 | 0 0 0 0"},   {209, "2: 140 0 | 0 0 0 0"},   {210, "1: 100 100 | 0 0 0 0"},
        {212, "3: 100 119 | 0 0 0 0"}, {213, "1: 172 0 | 0 0 0 0"},   {214, "1: 280 0 | 0 0 0 0"},
        {215, "1: 100 100 | 0 0 0 0"}, {218, "1: 100 0 | 0 0 50 0"},  {219, "1: 100 0 | 80 0 0 0"},
        {220, "1: 100 0 | 0 2 0 0"},   {222, "1: 100 0 | 0 0 0 1"},   {230, "1: 100 0 | 0 0 400 0"},
        {251, "1: 100 0 | 0 0 -72 0"}, {252, "1: 100 0 | 0 0 -180 0"}};
    // A moment's protection, what bounces, circles and shields, a second life, and wading.
    const std::set<int32_t> haveTheirTests{117, 211, 216, 217, 221, 225};
    for (auto& [id, buff] : Config::BuffEffectConfigLO::GetAll()) {
        SCOPED_TRACE(filled("{0} {1}", id, buff->name.text()));
        int32_t most = buff->baseWeights <= 0 ? 1 : buff->limitCount > 0 ? buff->limitCount : 3;
        // The last condition does work too: it puts the buff on and checks each number in its
        // text. Only buffs without numbers go on to the table, and a new one of that kind fails
        // until it is given a line there or a test of its own.
        if (id > 9000 || haveTheirTests.contains(id) || givesItsNumbers(*buff, most))
            continue;
        ASSERT_TRUE(deeds.contains(id)) << "what does it do?";
        EXPECT_EQ(deedsWith(id, most), deeds.at(id));
    }
}

TEST_F(Buffs, AnyShieldThatIsOnProtectsTheHero)
{
    auto& monster = dummy({0, 6});
    // Touches the hero once and tells whether it cost health. A touch that does also starts a
    // short protection, so calls in a row depend on each other.
    auto hurts = [&] {
        double before = lost(hero());
        AttHelp::OnColliderDamage(&monster);
        return lost(hero()) > before;
    };
    EXPECT_TRUE(hurts());
    EXPECT_FALSE(hurts()) << "for a moment";
    playFor(3);
    hero().buffMgr->AddBuff(9004, false); // behind that of the moment, which is off
    EXPECT_FALSE(hurts());
    playFor(2.1);
    // The window of 9004 lasts 2 seconds and is over by now. The touch brings back the short
    // protection, and that must be found although the other buff is still on the hero.
    EXPECT_TRUE(hurts());
    EXPECT_FALSE(hurts()) << "for a moment, and before that one";
}

TEST_F(Buffs, AWindowThatOverlapsTheNextOneDoesNotEndIt)
{
    // For 9005 the windows of 1.5 seconds overlap, the last beginning at 2 and ending at 3.5. 9006
    // starts at 0.8, and its 9 merely lies beyond the 5 seconds that are watched.
    struct {
        int32_t buff;
        double from, to;
    } cases[] = {{9005, 0, 3.5}, {9006, 0.8, 9}};
    for (auto& [id, from, to] : cases) {
        beginAnew();
        hero().buffMgr->AddBuff(id, false);
        Ptr<IBuff> buff = nullptr;
        ASSERT_TRUE(hero().buffMgr->HasBuff(id, buff));
        playFor(0.1);
        // The count and the played time advance together after each look, so time stays that of
        // the buff since it was put on.
        for (double time = 0.1; time < 5; time += 0.2, playFor(0.2))
            EXPECT_EQ(buff->available, time > from && time < to) << id << " " << time;
    }
}

TEST_F(Buffs, WhatIsRenewedHurtsForLongerAndNotLater)
{
    // 15 renewals, 0.1 apart, take 1.5 seconds, in which the ticks must go on. For 251 that makes
    // 5 ticks and 6 after the last renewal: 11 times 12 is 132. Once it has run out, a new one
    // adds 6 more, 204 in all.
    struct {
        int32_t buff;
        double each;
        int before, after; // the last renewal
    } cases[] = {{251, 12, 5, 6}, {252, 15, 3, 12}};
    for (auto& [id, each, before, after] : cases) {
        auto& target = dummy({0, 3});
        for (int i = 0; i < 15; ++i) {
            target.buffMgr->AddDeBuff(id);
            playFor(0.1);
        }
        playFor(6);
        EXPECT_NEAR(lost(target), each * (before + after), 0.1) << id;
        target.buffMgr->AddDeBuff(id);
        playFor(6);
        EXPECT_NEAR(lost(target), each * (before + after * 2), 0.1) << "it begins once more";
        target.Destroy();
    }
}
