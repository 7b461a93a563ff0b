#include "battle/arena.h"

#include "battle/actors/state_mgr.h"
#include "battle/models/model_base.h"
#include "battle/projectiles/early_warn.h"
#include "battle/skills/buff_mgr.h"
#include "engine/scene/scene.h"

using namespace TQ;

namespace {

enum : int32_t { Dash = 9001, Leap, Pounce, TwoParts, Beside, Slow, LastCircle, LastLine };

struct Skills : Arena {
    Skills()
    {
        begin(
            {{"SkillEffectConfigLO", R"([
            {"id": 9001, "type": "Assault", "speed": 10, "stateValue": "Skill02@1", "stateValue1": "Skill02@2", "damge": 1, "damgetype": 1},
            {"id": 9002, "type": "Jump", "stateValue": "Skill02@3", "stateValue1": "Skill02@2"},
            {"id": 9003, "type": "JumpClose", "stateValue": "Skill02@3", "stateValue1": "Skill02@2", "damge": 1, "damgetype": 1},
            {"id": 9004, "type": "Continued", "time": 0.5, "stateValue": "Skill02@3", "stateValue1": "Attack"},
            {"id": 9005, "type": "Global", "timeEvents": ["0.01;9005"], "damge": 1, "damgetype": 1},
            {"id": 9006, "type": "Global", "timeEvents": ["0.7;9005"], "damge": 1, "damgetype": 1},
            {"id": 9007, "type": "Global", "timeEvents": ["0.01;9005"], "ewTime": 0.5, "ewType": "Warn/Circle"},
            {"id": 9008, "type": "Global", "timeEvents": ["0.01;9005"], "ewTime": 0.5, "ewType": "Warn/Line"}])"},
             {"SkillFrameEventConfigLO",
              R"([{"id": "9005", "behavior": "FlyConfigid", "flyId": 9005, "boneName": "Muzzle"}])"},
             {"FlyEffectConfigLO",
              R"([{"id": 9005, "resName": "Fly/Pellet", "speed": 12, "maxSpeed": 12}])"},
             {"MonsterConfigLO", R"([{"id": 9007, "model": 201, "ai_id": "circle"},
                                       {"id": 9008, "model": 201, "ai_id": "line"}])"},
             {"MonsterAIConfigLO", R"([{"id": "circle", "die_fire_skillid": 9007},
                                         {"id": "line", "die_fire_skillid": 9008}])"},
             {"BuffEffectConfigLO", R"([
            {"id": 9001, "buffTarget": "Self", "buffType": "DeathBullet", "buffParam": "100|9004"}])"}});
    }
    /// As what the hero does.
    static void act(int32_t skill, Monster& target)
    {
        hero().skillMgr->Fire(skill, std::make_shared<SkillTarget>(&target));
    }
    static int32_t animation() { return hero().model->GetAnimInteger("StateID"); }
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
    static bool isFlying(int32_t row)
    {
        return std::ranges::any_of(flying(), [=](auto fly) { return fly->config->id == row; });
    }
};

} // namespace

TEST_F(Skills, MoveTheirCasterAndStrikeAsTheirKindsSay)
{
    struct {
        const char* what;
        int32_t skill;
        Vector2 target;
        float least, most; // of the way
        double damage;
    } cases[] = {{"a dash up to an enemy", Dash, {0, 4}, 2.3f, 3.6f, 100},
                 {"none at one who stands too near", Dash, {0, 0.1f}, 0, 0.01f, 0},
                 {"a leap somewhere", Leap, {0, 6}, 2.85f, 3.01f, 0},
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
        target.Destroy();
        playFor(0.1);
    }

    hero().setPosition(start);
    hero().skillMgr->Fire(Dash, start + Vector2(6, 0));
    awaitIdle();
    EXPECT_NEAR(hero().position().x, 7.05f, 0.75f) << "a dash ends before the wall";

    act(TwoParts, dummy({0, 6}));
    playFor(0.4);
    EXPECT_EQ(animation(), 43);
    playFor(0.2);
    EXPECT_EQ(animation(), 30);
}

TEST_F(Skills, ALeapWaitsForAPause)
{
    auto& target = dummy({2, 3});
    act(Pounce, target);
    playFor(0.6);
    FightTime::SetPause("test", true);
    playFor(frame);
    Vector2 at = hero().position();
    playFor(2);
    EXPECT_EQ(hero().position(), at);
    EXPECT_EQ(lost(target), 0);
    FightTime::SetPause("test", false);
    playFor(0.5);
    EXPECT_EQ(lost(target), 100);
    EXPECT_EQ(hero().model->renderRoot()->localPosition().y, 0);
}

TEST_F(Skills, ACastBesideAnAttackIsNeverSwallowed)
{
    auto& target = dummy({0, 6});
    for (int frames = 0; frames < 18; ++frames) {
        act(201, target);
        playFor(frames * frame);
        cast(Beside, {0, 6});
        EXPECT_TRUE(play([] { return isFlying(9005); }, 0.2)) << frames;
        awaitIdle();
        awaitCalm();
        reset(target);
    }
}

TEST_F(Skills, EndByTheirTimeWithoutAnAnimation)
{
    cast(Slow, {0, 6});
    playFor(0.5);
    act(201, dummy({0, 6}));
    EXPECT_TRUE(play([] { return isFlying(9005); }, 0.4)) << "its time is that of its last event";
}

TEST_F(Skills, AKillMayBeginTheNextCastBeforeTheOneThatKilledIsOver)
{
    dummy({3, 0}); // keeps the room from ending
    auto& target = dummy({0, 3});
    target.attSet->setCurrentHp(50);
    hero().buffMgr->AddBuff(9001, false);
    act(Dash, target);
    playUntil(
        "the kill", [&] { return target.isDeath(); }, 2);
    playFor(0.1);
    EXPECT_EQ(animation(), 43);

    hero().stateMgr->Enter(StateType::Idle);
    hero().skillMgr->Fire(Beside, start + Vector2(0, 6));
    EXPECT_TRUE(hero().isIn(StateType::Idle)) << "it goes on with what it does";
    EXPECT_TRUE(play([] { return isFlying(9005); }, 0.2));
}

TEST_F(Skills, WhoDiesWarnsOfItsLastOneWithoutATarget)
{
    dummy({3, 0}); // keeps the room from ending
    for (int32_t last : {LastCircle, LastLine}) {
        auto& dying = dummy({0, 4}, last);
        dying.attSet->setCurrentHp(0);
        playFor(0.3);
        auto warnings = Scene::current().findAll<IEarlyWarn>();
        ASSERT_EQ(warnings.size(), 1u) << last;
        EXPECT_TRUE(warnings[0]->fire->target.get() == &dying) << last;
        EXPECT_TRUE(play([] { return isFlying(9005); }, 0.5)) << last;
        playOut();
    }
}

TEST_F(Skills, NoBuffOnOfferMakesTheHeroWeaker)
{
    auto& target = dummy({0, 3});
    // At the highest speed that they give together, against a stronger chapter.
    auto damage = [&](int32_t buff, int32_t count) {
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
        play(attack, 2);
        awaitCalm();
        return lost(target);
    };
    double plain = damage(0, 0);
    ASSERT_GT(plain, 0);
    for (auto& [id, buff] : Config::BuffEffectConfigLO::GetAll()) {
        if (buff->baseWeights == 0 || id == 202)
            continue;
        double least = id == 209 ? 1.3 : 0.95; // another round of 70 %
        int32_t most = buff->limitCount ? buff->limitCount : 3;
        EXPECT_GE(damage(id, most), plain * least) << buff->name.text();
    }
}
