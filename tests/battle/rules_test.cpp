/*
 * Runs small battles between a hero and dummies and checks the health, attributes and buffs they
 * end with. The fixture loads its own skill and buff rows first, so expected numbers follow from
 * those rows and a hero attack of 100. Tests act through cast or AddBuff and then let the battle
 * run, since hits need time to land. Health carries over from step to step until reset is called.
 */
#include "battle/arena.h"

#include "battle/skills/att_help.h"
#include "battle/skills/buff_mgr.h"
#include "modules/equip/equip_module.h"

using namespace TQ;
using Config::AttributeMap;

namespace {

struct Rules : Arena {
    Rules()
    {
        // Skills 9001 and 9003 differ only in type, which decides whether FIRE_ADD counts. Skill
        // and buff ids are separate, so 9001 names one of each.
        begin({{"SkillEffectConfigLO", R"([
            {"id": 9001, "type": "Global", "timeEvents": ["0.01;shot"], "damge": 1.5, "fixDamage": 10},
            {"id": 9002, "type": "Global", "timeEvents": ["0.01;shot"], "damge": 1, "damgetype": 1},
            {"id": 9003, "timeEvents": ["0.01;shot"], "damge": 1.5, "fixDamage": 10}])"},
               {"SkillFrameEventConfigLO",
                R"([{"id": "shot", "behavior": "FlyConfigid", "flyId": 202}])"},
               {"BuffEffectConfigLO", R"([
            {"id": 9001, "buffTarget": "Self", "buffType": "WiDi", "buffParam": "2|1|2"},
            {"id": 9002, "buffTarget": "Self", "buffType": "PropertyDamage", "buffParam": "3|1|0|3"},
            {"id": 9003, "buffTarget": "Self", "buffType": "TimeAtt", "buffParam": "ATTACK:50|2"},
            {"id": 9004, "buffTarget": "Target", "buffType": "TimeAttDamage", "buffParam": "ATTACK:0.1|1|2.5|3"},
            {"id": 9005, "buffTarget": "Self", "buffType": "Att", "buffParam": "HP_MAX:200"},
            {"id": 9006, "buffTarget": "Self", "buffType": "AttCure", "buffParam": "HP_MAX:0.1|0"},
            {"id": 9007, "buffTarget": "Self", "buffType": "Bloodthirsty", "buffParam": "100|0.05"},
            {"id": 9008, "buffTarget": "Self", "buffType": "PropertyDamage", "buffParam": "3|1|0|0|201"}])"}});
        auto weapon = EquipModule::instance->HasEquipOnPart(NetProto::PartType::ARMS);
        weapon->equipConfigLO = Config::EquipConfigLO::Get(10008); // two guns
    }
    /// Whether it is on, in the middle of each second.
    std::string timeline(int32_t id)
    {
        hero().buffMgr->AddBuff(id, false);
        Ptr<IBuff> buff;
        hero().buffMgr->HasBuff(id, buff);
        std::string seen;
        // Each wait is measured from begun, not from the last sample, so a frame that overshoots
        // does not push the later samples on.
        for (float begun = FightTime::time, at = 0.5f; at < 8; ++at) {
            play([&] { return FightTime::time - begun >= at; });
            seen += buff->available ? '#' : '.';
        }
        return seen;
    }
};

} // namespace

TEST_F(Rules, AHitCostsWhatTheFormulasSay)
{
    // Skill 9001 does 100 * 1.5 + 10 = 160. Crits, fire and extra targets scale the 150 before the
    // fixed 10 is added: fire gives 150 * 1.5 + 10 = 235, the next target takes 150 * 0.7 + 10 =
    // 115. Flat reductions follow and UNHARM_RATE comes last: (235 - 20 - 15) * 0.9 = 180. Skill
    // 9002 ignores evasion, crits and BULLET_REDUCE, which leaves 100 - 30 = 70.
    struct {
        const char* what;
        int32_t skill;
        AttributeMap own, theirs;
        double damage, next = 0; // the latter of another one beside
    } cases[] = {
        {"plain", 9001, {}, {}, 160},
        {"with its kind of weapon", 9001, {{"TWOGUN_ADD", 30}, {"RPG_ADD", 500}}, {}, 190},
        {"with fire", 9003, {{"FIRE_ADD", 0.5f}, {"ICE_ADD", 5}}, {}, 235},
        {"with fire, beside its attack", 9001, {{"FIRE_ADD", 0.5f}}, {}, 160},
        {"less when it leaps on", 9001, {{"BULLET_CATA", 2}}, {}, 160, 115},
        {"critical and reduced",
         9001,
         {{"CRIT_RATE", 1}, {"CRIT_VALUE", 0.5f}},
         {{"BULLET_REDUCE", 20}, {"ALL_REDUCE", 15}, {"UNHARM_RATE", 0.1f}},
         180},
        {"a tenth gets through", 9001, {}, {{"BULLET_REDUCE", 500}}, 16},
        {"blocked", 9001, {}, {{"BLOCK_RATE", 1}}, 128},
        {"evaded", 9001, {}, {{"EVA_RATE", 1}}, 0},
        {"two side by side do less each", 9001, {{"TRAJE_FACE", 1}}, {}, 2 * 145},
        {"without rolls",
         9002,
         {{"CRIT_RATE", 1}, {"CRIT_VALUE", 1}},
         {{"EVA_RATE", 1}, {"BULLET_REDUCE", 50}, {"CRASH_REDUCE", 30}},
         70},
        {"killed, though it evades", 9001, {{"KILL_RATE", 1}}, {{"EVA_RATE", 1}}, 1000},
    };
    auto &other = dummy({3, 4}), &target = dummy({0, 4});
    hero().buffMgr->AddBuff(9008, false);
    for (auto& [what, skill, own, theirs, damage, next] : cases) {
        // Without a fresh start, the 115 lost by the other dummy would still count in later rows.
        reset(hero(), own);
        reset(target, theirs);
        reset(other);
        cast(skill, hero(), target);
        playOut();
        EXPECT_NEAR(lost(target), damage, 0.01) << what;
        EXPECT_NEAR(lost(other), next, 0.01) << what;
    }
    // Reads the outcome of the last row, so the kill has to stay last.
    EXPECT_TRUE(target.isDeath());
}

TEST_F(Rules, AHitProtectsTheHeroForAMoment)
{
    auto& enemy = dummy({0, 2});
    // The loss adds up over the test, so 100 after both rounds means that the second hit did
    // nothing.
    for (double damage : {100, 100}) {
        cast(9002, enemy, hero());
        playOut();
        EXPECT_EQ(lost(hero()), damage);
    }
    playFor(1);
    cast(9002, enemy, hero());
    playOut();
    EXPECT_EQ(lost(hero()), 200);
    EXPECT_EQ(hero().buffMgr->BuffCount(AttHelp::TempWidiBuff), 1);
}

TEST_F(Rules, RatesMultiplyWhatTheTablesUpToTheirOwnHaveBuilt)
{
    auto& set = *hero().attSet;
    reset(hero(), {{"ATTACK_RATE", 0.5f}, {"HP_RATE", 0.2f}, {"ATTACK_LIFE", 1}});
    set.setCurrentHp(100);
    // ATTACK becomes (100 * 1.5 + 20) * 1.1 = 187, HP_MAX 1000 * 1.2 - 900 = 300. Health of 100
    // would fit under 300, yet it falls along with the maximum and stops at 1.
    set.SetAdditionAtt({{"ATTACK", 20}, {"ATTACK_RATE", 0.1f}, {"HP_MAX", -900}}, true);
    EXPECT_NEAR(set.ATTACK, 187, 0.001);
    EXPECT_NEAR(set.HP_MAX, 300, 0.001);
    EXPECT_EQ(set.CURRENT_HP, 1) << "a smaller maximum kills nobody";
    set.setCurrentHp(150);
    EXPECT_EQ(set.CURRENT_HP_ADD, 149);
    EXPECT_NEAR(AttHelp::CalculateAttack(set), 187 * 1.3, 0.001);
}

TEST_F(Rules, TimedBuffsFollowTheBattleClock)
{
    EXPECT_EQ(timeline(9001), "#.#.#...");
    EXPECT_EQ(timeline(9002), "...#..#.");

    hero().buffMgr->AddBuff(9003, false);
    FightTime::SetPause("test", true);
    // Longer than the buff's two seconds, so it would run out here if the pause did not hold it.
    playFor(5);
    EXPECT_EQ(hero().attSet->ATTACK, 150);
    FightTime::SetPause("test", false);
    playFor(2.2);
    EXPECT_EQ(hero().attSet->ATTACK, 100);
}

TEST_F(Rules, ADebuffIsBegunAnewByEachHit)
{
    auto& target = dummy({0, 2});
    hero().buffMgr->AddBuff(9004, false);
    for (int hits = 0; hits < 2; ++hits) {
        cast(9002, hero(), target);
        playOut();
    }
    playFor(4);
    EXPECT_EQ(target.buffMgr->BuffCount(9004), 1);
    // Two hits of 100 and two ticks of a tenth of the attack; a debuff stacked by the second hit
    // would add more ticks.
    EXPECT_NEAR(lost(target), 200 + 2 * 10, 0.01);
    EXPECT_EQ(lost(hero()), 0);
}

TEST_F(Rules, BuffsHeal)
{
    auto& killed = dummy({0, 4});
    reset(hero(), {{"CURE_RATE", 0.5f}});
    hero().attSet->setCurrentHp(500);
    struct {
        const char* what;
        int32_t buff;
        bool isRestored;
        double hp;
    } cases[] = {{"a share of the maximum", 9006, false, 650},
                 {"no share when a battle goes on", 9006, true, 650},
                 {"by the rise of the maximum", 9005, false, 850},
                 {"not in a battle that goes on", 9005, true, 850}};
    // Rows build on each other's health. From 500, a tenth of 1000 times 1.5 for CURE_RATE heals
    // 150; 9005 then adds 200 without that factor. When restored it leaves health alone but still
    // raises the maximum, hence 1400 below.
    for (auto& [what, buff, isRestored, hp] : cases) {
        hero().buffMgr->AddBuff(buff, isRestored);
        EXPECT_NEAR(hero().attSet->CURRENT_HP, hp, 0.01) << what;
    }
    EXPECT_EQ(hero().attSet->HP_MAX, 1400);
    hero().buffMgr->AddBuff(9007, false);
    hero().buffMgr->OnKillMonster(&killed);
    EXPECT_NEAR(hero().attSet->CURRENT_HP, 900, 0.01);

    // This is above the maximum of 1400 and setCurrentHp does not cap it, so the heal has a
    // surplus to spare.
    hero().attSet->setCurrentHp(1500);
    hero().buffMgr->AddBuff(9006, false);
    EXPECT_EQ(hero().attSet->CURRENT_HP, 1500) << "no heal takes what is above the maximum";
    killHero();
    hero().buffMgr->OnKillMonster(&killed);
    EXPECT_EQ(hero().attSet->CURRENT_HP, 0) << "nor brings back the dead";
}
