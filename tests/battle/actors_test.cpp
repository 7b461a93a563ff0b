/*
 * Plays battles in the game's rooms and checks what the hero, monsters, pets and traps do there. A
 * test usually calls enter(), then arena(), which swaps the room's monsters for a passive dummy,
 * then spawn() for the actors it is about. Time moves on in playFor, play and playUntil, whose
 * conditions are checked repeatedly and often collect or assert something on the way. Durations
 * are mostly measured in FightTime, which stands still in a pause. The States tests at the end use
 * a simpler arena and replace functions through hotfix hooks.
 */
#include "battle/arena.h"

#include "battle/actors/armor_object.h"
#include "battle/actors/friendly_object.h"
#include "battle/actors/pet_object.h"
#include "battle/actors/repel.h"
#include "battle/actors/state_mgr.h"
#include "battle/hurm_num.h"
#include "battle/models/model_base.h"
#include "battle/models/title_base.h"
#include "battle/models/title_parts.h"
#include "battle/projectiles/early_warn.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/scene/camera_manager.h"
#include "battle/scene/reward_items.h"
#include "battle/scene/scene_logic_config.h"
#include "battle/skills/att_help.h"
#include "battle/skills/buff_mgr.h"
#include "battle/skills/skill_mgr.h"
#include "config/needs.h"
#include "config/records/combat/buff.h"
#include "config/records/combat/monster.h"
#include "config/records/combat/role.h"
#include "engine/animation/animator.h"
#include "engine/platform/audio.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/scene.h"
#include "modules/armor/armor_module.h"
#include "modules/pet/pet_module.h"

using namespace TQ;

namespace {

// The ids run on from 201, so Turret is 205, Slime 206 and Worm 208. Some tests calculate with
// them, so the order matters.
enum : int32_t { Walker = 201, Imp, Spitter, Hound, Turret, Slime, SmallSlime, Worm, Dummy = 9 };

/// A room whose own monsters have made way for one that does nothing and never dies.
class Actors : public BattleTest {
public:
    void enter()
    {
        BattleTest::enter();
        // Without pets, any damage to a monster is the hero's own doing. This has to happen before
        // a room is begun; tests that need pets call BattleTest::enter() directly.
        PetModule::instance->petLoginInfoVo.petVos.clear();
    }
    /// The hero has nothing from its equipment.
    void arena(const std::string& name = "street_1")
    {
        room(name);
        hero().attSet->InitBaseAtt({{"ATTACK", 150}, {"ATTACK_SPEED", 1}}, false);
        giveHero("HP_MAX", 1e6);
        // The room's monsters are noted before the dummy comes and killed after it is there. At no
        // moment is everybody dead, which would complete the room.
        auto own = monsters();
        dummy = &spawn(Dummy, {6.5f, 11.5f});
        for (auto& monster : own)
            monster->attSet->setCurrentHp(0);
        // A test that wants the hero to hold still must enter Prison after arena(), as this line
        // would end it.
        hero().stateMgr->Enter(StateType::Idle);
    }
    Monster& spawn(int32_t id, Vector2 at, double hp = 1e6)
    {
        // A monster may appear some time after CreateMonster, so a higher unit id tells that it
        // has come. At least one monster must exist beforehand, because back() needs a list that
        // isn't empty.
        auto newest = [] { return monsters().back()->oid.unitId; };
        int64_t before = newest();
        logic().CreateMonster(id, at);
        playUntil("the monster", [&] { return newest() > before; });
        auto& monster = *monsters().back();
        monster.attSet->InitAtt("ATTACK", 100);
        monster.attSet->InitAtt("HP_MAX", hp, true);
        monster.attSet->setCurrentHp(hp);
        return monster;
    }
    /// Degrees clockwise from the top.
    void walk(float facing, double seconds)
    {
        hero().BeginMove();
        hero().setAngle(facing);
        playFor(seconds);
        hero().EndMove();
    }
    // Measured against the maximum, so filling up the current health also sets the loss back to
    // zero.
    static double lost(IObject& actor) { return actor.attSet->HP_MAX - actor.attSet->CURRENT_HP; }
    static StateType state(IObject& actor) { return actor.stateMgr->current->st; }

    Ref<Monster> dummy;
};

TEST_F(Actors, EveryRoomLeadsFromItsEntranceToItsMonstersAndItsPortal)
{
    enter();
    std::vector<std::string> names; // no script's call may last as long as all rooms
    SceneLogicConfig::ForEach([&](auto& name) { names.emplace_back(name); });
    for (auto& name : names) {
        SCOPED_TRACE(name);
        room(name);
        auto& config = logic().config;
        std::vector goals{portal()};
        for (auto& batch : config.batchs)
            for (auto& npc : batch.npcs) {
                // Every monster a room names must exist in the tables and stand on walkable
                // ground.
                EXPECT_TRUE(Config::MonsterConfigLO::Has(npc.npcid));
                EXPECT_TRUE(TerrainLoad::currentTerran->IsCanMove(npc.position));
                goals.push_back(npc.position);
            }
        for (Vector2 goal : goals) {
            auto& route = TerrainLoad::FindPath(config.BornList[0].position, goal, 1);
            ASSERT_FALSE(route.empty());
            EXPECT_LT(distance(route.back(), goal), 1.45f); // the portal reaches 1.5
            // A route may end a little short of its goal, but none of its points may lie inside an
            // obstacle.
            EXPECT_TRUE(std::ranges::none_of(
                route, [](auto at) { return bool(TerrainLoad::Raycast(at)); }));
        }
    }
}

TEST_F(Actors, TheHeroWalksSlidesAndStopsAsTheGroundLetsIt)
{
    enter();
    // Each case walks for one second, which covers about 3.8 units on free ground. On a slant only
    // the blocked part of the move is lost: at 45 degrees along the wall 3.8 * 0.71 = 2.7 remain,
    // from y 2 to 4.7, while x stays at 6.8.
    struct {
        const char *what, *gift;
        Vector2 from;
        float facing;
        Vector2 to;
    } cases[] = {
        {"free", "", {1, 2}, 90, {4.8f, 2}},
        {"the wall", "", {6, 2}, 90, {6.8f, 2}},
        {"along the wall", "", {6.8f, 2}, 45, {6.8f, 4.7f}},
        {"a crate", "", {3.75f, 3}, 0, {3.75f, 4.1f}},
        {"along the water", "", {0.8f, 6.5f}, 25, {2.4f, 6.5f}},
        {"over the water", "WALK_WATER", {1.5f, 5}, 0, {1.5f, 8.8f}},
        {"water is no crate", "WALK_WALL", {1.5f, 5}, 0, {1.5f, 6.5f}},
        {"through a crate", "WALK_WALL", {3.75f, 3}, 0, {3.75f, 6.8f}},
    };
    for (auto& [what, gift, from, facing, to] : cases) {
        arena("street_3");
        // An empty gift means that the hero has no special ability in this case.
        if (*gift)
            giveHero(gift, 1);
        hero().setPosition(from);
        walk(facing, 1);
        EXPECT_LT(distance(hero().position(), to), 0.25f)
            << what << ": " << hero().position().x << " " << hero().position().y;
    }
}

TEST_F(Actors, TheHeroShootsTheNearestOneInSightAndOnlyWhileItStands)
{
    enter();
    arena("street_3");
    hero().setPosition({3.75f, 1.6f});
    // A hero that walks doesn't shoot, and walking against the wall keeps it in its place
    // meanwhile.
    hero().BeginMove();
    hero().setAngle(180); // against the wall
    // It is about 3.9 units away and the other 7.6, so the nearer one is passed over because the
    // crate hides it.
    auto& hidden = spawn(Dummy, {3.75f, 5.5f});
    auto& seen = spawn(Dummy, {0.9f, 8.6f}); // behind the water
    playFor(1);
    // Gives back what an arrow shot before the walk began may have taken.
    hidden.attSet->setCurrentHp(1e6);
    playFor(1);
    EXPECT_EQ(lost(seen), 0);
    hero().EndMove();
    playFor(3);
    EXPECT_EQ(hero().targetObj(), &seen);
    EXPECT_GE(lost(seen), hero().attSet->ATTACK * 3);
    EXPECT_EQ(lost(hidden), 0);
}

TEST_F(Actors, EachKindOfMonsterDoesItsThingsAndHurtsTheHero)
{
    enter();
    using enum StateType;
    struct {
        // The complete set of states: one that is missing fails the case, and so does one too
        // many.
        int32_t id;
        std::set<StateType> states;
    } cases[] = {{Walker, {Idle, Chase}},      {Imp, {Idle, Patrol, Skill}},
                 {Spitter, {Idle, Skill}},     {Hound, {Idle, Chase, Skill}},
                 {Turret, {Idle, Skill}},      {Worm, {Idle, Patrol, Skill}},
                 {251, {Idle, Patrol, Skill}}, {253, {Idle, Patrol, Skill}}};
    for (auto& [id, states] : cases) {
        arena();
        hero().stateMgr->Enter(Prison); // it holds still and doesn't shoot
        auto& monster = spawn(id, {3.75f, 7});
        std::set<StateType> seen;
        play(
            [&] {
                // The states are gathered until they match and the hero is hurt. An unexpected
                // state can't be taken out again, so the sets stay unequal and the run lasts its
                // full 120 seconds before the checks fail.
                seen.insert(state(monster));
                return seen == states && lost(hero()) > 0;
            },
            120);
        EXPECT_EQ(seen, states) << id;
        EXPECT_GT(lost(hero()), 0) << id;
    }
}

TEST_F(Actors, WhoWarnsOfASkillStrikesAfterItsTimeUnlessItIsStopped)
{
    enter();
    arena();
    hero().stateMgr->Enter(StateType::Prison);
    auto& turret = spawn(Turret, {3.75f, 7});
    auto warnings = [] { return Scene::current().findAll<IEarlyWarn>().size(); };
    auto& flys = BattleMgr::instance->flyMgr->flys;
    for (bool isStopped : {false, true}) {
        // Waits until nothing is in the air, so that the next projectile must belong to this
        // warning.
        playUntil("the warning", [&] { return flys.empty() && warnings() == 1; });
        float begun = FightTime::time;
        if (isStopped)
            turret.stateMgr->Enter(StateType::Frozen, 2.0f);
        // The frost lasts 2 seconds and outlives this window of 1.5, so a stopped turret can't
        // begin anew within it. Undisturbed, the shot has to come later than 0.85 seconds after
        // the warning, and in both cases the warning is gone by then.
        bool hasShot = play([&] { return !flys.empty(); }, 1.5);
        EXPECT_NE(hasShot, isStopped);
        EXPECT_TRUE(isStopped || FightTime::time - begun > 0.85f);
        EXPECT_EQ(warnings(), 0u);
    }
}

TEST_F(Actors, AChaserFindsItsWayAroundWhatIsBetween)
{
    enter();
    arena("street_3");
    hero().stateMgr->Enter(StateType::Prison);
    // Water lies between the two, so the straight way is closed. The check inside the wait makes
    // sure that the walker doesn't cut through on its detour.
    hero().setPosition({1, 5.5f});
    auto& walker = spawn(Walker, {1, 9});
    playUntil("the touch", [&] {
        EXPECT_FALSE(TerrainLoad::Raycast(walker.position()));
        return lost(hero()) > 0;
    });
}

TEST_F(Actors, OneThatBurrowsIsNoTargetUntilItComesUp)
{
    enter();
    arena();
    auto& worm = spawn(Worm, {3.75f, 6});
    playUntil("it to strike", [&] { return state(worm) == StateType::Skill; });
    // For this monster Patrol is the time below the ground, and the strike before it marks where a
    // new cycle starts.
    playUntil("it to dig", [&] { return state(worm) == StateType::Patrol; });
    playFor(0.8);
    // With the worm gone, the hero turns to the dummy although that stands farther away.
    EXPECT_EQ(hero().targetObj(), dummy.get());
    double before = lost(worm);
    playUntil("it to come up", [&] {
        bool isBelow = state(worm) == StateType::Patrol;
        EXPECT_TRUE(!isBelow || lost(worm) == before);
        return !isBelow; // an arrow on its way to the other may meet it at once
    });
    playUntil("a hit", [&] { return lost(worm) > before; });
}

TEST_F(Actors, OneThatIsFrozenBelowTheGroundComesUp)
{
    enter();
    arena();
    auto& worm = spawn(Worm, {3.75f, 6});
    // It enters Patrol before it is out of sight; the collider being off shows that it is really
    // below.
    playUntil("it to vanish", [&] {
        return state(worm) == StateType::Patrol && !worm.model->collider->isEnabled();
    });
    worm.stateMgr->Enter(StateType::Frozen, 3.0f);
    double before = lost(worm);
    // Stops just short of the 3 seconds, so the damage must have been done while the worm was
    // still frozen.
    playFor(2.9);
    picture("frozen_worm");
    EXPECT_GT(lost(worm), before);
}

TEST_F(Actors, ASilencedMonsterDoesNotCastUntilItsTimeIsOver)
{
    enter();
    arena();
    hero().stateMgr->Enter(StateType::Prison);
    auto& turret = spawn(Turret, {3.75f, 7});
    playUntil("a cast", [&] { return state(turret) == StateType::Skill; });
    // Leaves the running cast, so that the next Skill state is certainly a new one.
    turret.stateMgr->Enter(StateType::Idle);
    turret.BeginSilence(4);
    turret.BeginSilence(2); // adds to it
    float begun = FightTime::time;
    playUntil("the next one", [&] { return state(turret) == StateType::Skill; });
    // The silences add up to 4 + 2 = 6 seconds, counted from the first call.
    EXPECT_NEAR(FightTime::time - begun, 6, 0.1);
}

TEST_F(Actors, AMonsterWaitsForItsNextStrikeThroughAPause)
{
    enter();
    arena();
    hero().stateMgr->Enter(StateType::Prison);
    auto& turret = spawn(Turret, {3.75f, 7});
    auto casts = [&] { return state(turret) == StateType::Skill; };
    auto rests = [&] { return !casts(); };
    std::vector<float> waits;
    // The first round has no pause and gives the measure for the second. If the fight's clock ran
    // on in a pause, the second wait would be some 30 seconds longer.
    for (double pause : {0, 30}) {
        playUntil("a cast", casts);
        playUntil("its end", rests);
        float begun = FightTime::time;
        FightTime::SetPause("test", true);
        playFor(pause);
        FightTime::SetPause("test", false);
        playUntil("the next one", casts);
        waits.push_back(FightTime::time - begun);
    }
    EXPECT_NEAR(waits[0], waits[1], 0.1);
}

TEST_F(Actors, WhatSlidesOrFliesToTheHeroWaitsForAPause)
{
    enter();
    arena();
    hero().stateMgr->Enter(StateType::Prison);
    hero().attSet->setCurrentHp(1000);
    playFor(4); // for the leaves of the room's own monsters
    // A leaf's content is the health it restores, here 80.
    NetProto::Reward leaf{.type = NetProto::RewardType::EMPTY, .content = "80"};
    // It starts 9 units away, so that it is still on its way when the pause begins.
    logic().CreateGreenLeaf(1, hero().position() + Vector2(0, 9), leaf);
    playFor(1.5);
    Vector2 beside = hero().position() + Vector2(0.3f, 0);
    dummy->setPosition(beside);
    // Waits for the first movement only, so that the pause catches the dummy in the middle of its
    // slide to a distance of 1.
    playUntil("the push", [&] { return dummy->position() != beside; });
    Vector2 at = dummy->position();
    double hp = hero().attSet->CURRENT_HP;
    FightTime::SetPause("test", true);
    playFor(5);
    EXPECT_EQ(dummy->position(), at);
    EXPECT_EQ(hero().attSet->CURRENT_HP, hp);
    FightTime::SetPause("test", false);
    playFor(2);
    EXPECT_NEAR(distance(dummy->position(), hero().position()), 1, 0.01);
    EXPECT_EQ(hero().attSet->CURRENT_HP, hp + 80);
}

TEST_F(Actors, StepsAreHeardOnlyWhileTheHeroWalks)
{
    enter();
    arena();
    auto areHeard = [] {
        return std::ranges::any_of(Scene::current().findAll<AudioSource>(), [](auto source) {
            // A muted source doesn't count as heard, so a pause may either mute the steps or stop
            // them.
            return source->isPlaying() && !source->mute && source->clip->name() == "脚步";
        });
    };
    for (bool stopsInPause : {false, true}) {
        hero().BeginMove();
        playUntil("its steps", areHeard);
        FightTime::SetPause("test", true);
        EXPECT_FALSE(areHeard());
        if (stopsInPause)
            hero().EndMove();
        FightTime::SetPause("test", false);
        // There is no frame between the end of the pause and this check: the steps must return at
        // once if the hero still walks, and stay silent if it stopped meanwhile.
        EXPECT_EQ(areHeard(), !stopsInPause);
        hero().EndMove();
    }
    hero().BeginMove();
    playUntil("its steps", areHeard);
}

TEST_F(Actors, WhoeverComesInAPauseMovesOnceItIsOver)
{
    // Keeps the pets, one of which is looked at below.
    BattleTest::enter();
    BattleMgr::instance->BeginLogic("forest_3");
    // Set before the room has loaded, so that the pet and the chest come into being during the
    // pause.
    FightTime::SetPause("test", true);
    awaitRoom();
    logic().CreateTreasure(Dummy, {3.75f, 9}, {});
    Ref<ObjectBase> chest = logic().treasures.at(0), pet = battle().petObjects.at(0);
    playUntil("the chest", [&] { return chest->initState == InitState::Inited; });
    // Begins with the pause still on, which shows that the newcomers were held from the start and
    // not just by a later switch.
    for (bool isPause : {true, false, true, false}) {
        FightTime::SetPause("test", isPause);
        playFor(0.1);
        for (auto& actor : {chest, pet})
            EXPECT_EQ(actor->model->isPause(), isPause) << actor->toString();
    }
}

TEST_F(Actors, AChaserTurnsOnlyTowardsItsWay)
{
    enter();
    arena();
    hero().stateMgr->Enter(StateType::Prison);
    hero().setPosition({3.75f, 2});
    auto& walker = spawn(Walker, {3.75f, 9});
    playUntil("the chase", [&] {
        // The hero is straight below, at 180 degrees; single steps of the route may turn from that
        // by 45. The wait ends at y 6, well before the two meet.
        EXPECT_NEAR(walker.angle(), 180, 45) << "steps of its way";
        return walker.position().y < 6;
    });
}

TEST_F(Actors, ATitleShowsWhatItIsToldAndAPieceOfItFollowsABone)
{
    enter();
    arena();
    hero().stateMgr->Enter(StateType::Prison);
    auto& title = dynamic_cast<TitleBase&>(*dummy->model->title());
    // Both parts are inactive at first, so the search has to include inactive children.
    auto &flag = title.object().inChildren<Title::BattleFlag>(true)->object(),
         &chat = title.object().inChildren<SceneChat>(true)->object();
    EXPECT_FALSE(flag.activeSelf() || chat.activeSelf());
    EXPECT_TRUE(reads("宝箱")) << "its name";
    auto& piece = SceneObject::create("Piece", &title.object());
    piece.addRect();
    piece.add<BindingTarget>().Set(title);
    title.SetEvent(TitleSetEvent::BattleFlag, true);
    title.SetEvent(TitleSetEvent::ChatContent, "退下！");
    playFor(1);
    picture("title");
    EXPECT_TRUE(flag.activeSelf() && chat.activeSelf() && reads("退下！"));
    auto seen = [&] { return piece.rect()->anchoredPosition(); };
    Vector2 before = seen();
    dummy->setPosition(dummy->position() - Vector2(2, 0));
    playFor(0.1);
    // The dummy goes 2 units to the left, and the attached piece must follow on the screen while
    // its height stays nearly the same.
    EXPECT_LT(seen().x, before.x - 50);
    EXPECT_NEAR(seen().y, before.y, 5);
    title.SetActive(false);
    playFor(0.1);
    EXPECT_LT(seen().x, -9000) << "it hides with the rest";
    title.SetActive(true);
    title.SetEvent(TitleSetEvent::BattleFlag, false);
    // The flag is switched off by its event, whereas the chat has to vanish by itself when its
    // time is over.
    playFor(2.5);
    EXPECT_FALSE(flag.activeSelf() || chat.activeSelf());
}

TEST_F(Actors, WhatASlimeLeavesBehindHoldsTheRoomOpen)
{
    enter();
    arena();
    hero().stateMgr->Enter(StateType::Prison);
    // The Ref turns false once the slime is destroyed, which a plain reference couldn't tell.
    Ref slime = &spawn(Slime, {3.75f, 7});
    logic().KillAllMonster();
    BattleMgr::instance->FrozenAll(&hero(), "rd_sudongyedan_006", 1); // doesn't stop its dying
    playFor(3);
    EXPECT_FALSE(slime || logic().allMonsterDeath);
    // The dummy died as well, so the two that are left are the small slimes that came out of the
    // big one. They keep the room from counting as cleared.
    ASSERT_EQ(monsters().size(), 2u);
    EXPECT_EQ(monsters()[0]->configid, SmallSlime);
    logic().KillAllMonster();
    // Between 1.4 and 1.6 seconds after the last death the room becomes complete; being empty
    // isn't enough at once.
    playFor(1.4);
    EXPECT_TRUE(logic().allMonsterDeath && !logic().isLogicComplete);
    playFor(0.2);
    EXPECT_TRUE(logic().isLogicComplete);
}

TEST_F(Actors, ABatchOfWhichNobodyIsKnownIsPassedOver)
{
    enter();
    arena();
    allowError("SceneLogic npcid:1 not find!");
    // Id 1 is in no table. It stands at the beginning, in the middle, at the end and alone, as
    // each place could stop the chain of batches in its own way.
    for (auto& ids : std::vector<std::vector<int32_t>>{{1, 201, 1}, {201, 1, 201}, {1, 1}}) {
        SceneLogicConfig config;
        // Each id becomes a batch of its own with a single monster.
        for (int32_t id : ids)
            config.batchs.push_back({{{id, {3, 9}}}});
        SceneLogic room;
        int begun = 0, ended = 0;
        room.Init(config, [&] { ++begun; });
        playUntil("its first batch", [&] { return begun > 0; });
        room.Begin([&] { ++ended; });
        // The condition kills whoever has come and then yields false, so the full 16 seconds are
        // played. That also leaves time for a second, wrong call of the end to show up.
        play([&] { return room.KillAllMonster(), false; }, 16); // longer than a batch waits
        EXPECT_TRUE(room.allMonsterDeath);
        EXPECT_EQ(ended, 1);
    }
}

TEST_F(Actors, AKnockBackEndsAtWhatIsInTheWay)
{
    enter();
    arena("street_4");
    hero().stateMgr->Enter(StateType::Prison);
    struct {
        const char* what;
        Vector2 from;
        // The first number is how far the push would go, the second how far it gets: 3 units from
        // x 3.3 end after about 1 at the spikes.
        float distance, way;
    } cases[] = {{"free", {4, 10}, 2, 2}, {"spikes", {3.3f, 7}, 3, 1}};
    for (auto& [what, from, distance, way] : cases) {
        auto& monster = spawn(Walker, from);
        monster.stateMgr->Enter(StateType::Repel, Repel::Data{{-1, 0}, distance, 0.5f});
        playUntil("its end", [&] { return state(monster) != StateType::Repel; });
        EXPECT_NEAR(from.x - monster.position().x, way, 0.3f) << what;
        // Removes the monster, so that it can't stand in the way of the next push.
        monster.attSet->setCurrentHp(0);
    }
}

TEST_F(Actors, ANewModelGoesOnWithWhatTheActorDoes)
{
    enter();
    arena();
    hero().stateMgr->Enter(StateType::Prison);
    auto& monster = spawn(Walker, {3, 9});
    monster.stateMgr->Enter(StateType::Frozen, 3.0f);
    Ref old = monster.model->renderRoot().get();
    monster.RefreshModel();
    // The old model stays until the new one has replaced it, so its end is the sign to wait for.
    playUntil("the new model", [&] { return !old; });
    EXPECT_EQ(monster.position(), Vector2(3, 9));
    EXPECT_TRUE(reads("行尸")) << "its name";
    // A frozen actor has its animator switched off, and the new model must take that over rather
    // than start moving.
    EXPECT_FALSE(monster.model->animator()->isEnabled());
    playFor(1);
    EXPECT_EQ(state(monster), StateType::Frozen);
    playUntil(
        "the thaw", [&] { return state(monster) != StateType::Frozen; }, 3);
    EXPECT_TRUE(monster.model->animator()->isEnabled());
}

TEST_F(Actors, EachHitShowsWhatItDidOverWhomItConcerns)
{
    enter();
    arena();
    hero().stateMgr->Enter(StateType::Prison);
    // Puts the hero far below the dummy, so that a number's height on the screen tells whose it
    // is.
    hero().setPosition({3.75f, 2});
    playFor(4); // until the last numbers have gone
    using Battle::PropertyDamageType;
    // Fractions are cut off, 1234.9 shows as 1234. A kill takes precedence over a critical hit,
    // fire brings its colour but no exclamation mark, a dodge appears over the hero, and an empty
    // result shows nothing.
    struct {
        Battle::DamageResult result;
        const char* text;
        bool isOverHero;
    } cases[] = {
        {{.damage_value = 1234.9}, "1234", false},
        {{.fire_CRIT = true, .damage_value = 50}, "50!", false},
        {{.target_EVA = true}, "闪避!", true},
        {{.fire_KILL = true, .fire_CRIT = true, .damage_value = 50}, "秒杀!", false},
        {{.fire_CRIT = true, .damage_value = 50, .damageType = PropertyDamageType::FIRE},
         "<color=#FF6A6A>50</color>",
         false},
        {{}, "", false},
    };
    auto numbers = [] {
        auto all = Scene::current().findAll<HurmNum>();
        std::erase_if(all, [](auto number) { return !number->object().activeInHierarchy(); });
        return all;
    };
    for (auto& [result, text, isOverHero] : cases) {
        BattleMgr::instance->FireHurl(dummy.get(), {}, result);
        playFor(0.1);
        auto shown = numbers();
        ASSERT_EQ(shown.size(), *text ? 1u : 0u) << text;
        if (!*text)
            continue;
        auto& label = *shown[0]->value->object().rect();
        float low = label.anchoredPosition().y;
        playFor(0.1);
        EXPECT_GT(label.anchoredPosition().y, low + 1) << "it rises, the first one too";
        EXPECT_EQ(shown[0]->value->text(), text);
        EXPECT_EQ(shown[0]->object().rect()->anchoredPosition().y < 600, isOverHero) << text;
        // Lets the number run out, so that the next case finds its own one alone.
        playFor(1);
        EXPECT_TRUE(numbers().empty());
    }
    // Makes room for the heal, as the hero could otherwise be at full health.
    hero().attSet->setCurrentHp(hero().attSet->CURRENT_HP - 100);
    AttHelp::SetCureHPAdd(*hero().attSet, 80);
    playFor(0.1);
    ASSERT_EQ(numbers().size(), 1u);
    EXPECT_EQ(numbers()[0]->value->text(), "80") << "a heal";
    // Makes the pool hand out an object without a number component. The call must log an error and
    // carry on; clear() then gives the pool its own behaviour back.
    auto taking = hotfix::find("TQ.AssetPools", "__Hotfix_Get");
    taking->fill([](auto) { return Any(Ref(&SceneObject::create("Faulty"))); });
    expectError("Faulty has no number");
    BattleMgr::instance->FireHurl(dummy.get(), {}, cases[0].result);
    taking->clear();
}

TEST_F(Actors, APauseHoldsEverybodyAndTheCountdownToTheNextBatch)
{
    enter();
    room("street_5");
    // The hero must survive, and its attack is too weak to clear the first batch, so the second
    // one can come only by the countdown.
    giveHero("HP_MAX", 1e9);
    giveHero("ATTACK", 1);
    playFor(2);
    playUntil("a projectile", [] { return !BattleMgr::instance->flyMgr->flys.empty(); });
    auto places = [&] {
        std::vector<Vector2> all;
        for (auto& monster : monsters())
            all.push_back(monster->position());
        // Packs the countdown and the projectiles' id into the same list, so that one comparison
        // covers the whole fight.
        all.emplace_back(logic().RemainTime, BattleMgr::instance->flyMgr->flyId);
        return all;
    };
    FightTime::SetPause("test", true);
    auto before = places();
    playFor(20);
    EXPECT_TRUE(places() == before);
    FightTime::SetPause("test", false);
    // Six are the monsters of both batches together. The 20 seconds of pause don't count: the
    // second batch comes at about 15 on the fight's clock.
    playUntil("the next batch", [&] { return monsters().size() == 6; });
    EXPECT_NEAR(FightTime::time, 15, 0.6);
}

TEST_F(Actors, AFrostThatEndsALeapLeavesNobodyInAStone)
{
    enter();
    arena("street_3");
    hero().stateMgr->Enter(StateType::Prison);
    auto& slime = spawn(Slime, {3.75f, 7});
    for (int leaps = 0; leaps < 40; ++leaps) {
        slime.setPosition({3.75f, 6.8f}); // above a crate, beside the water
        slime.skillMgr->Fire(215, std::make_shared<SkillTarget>(&hero()));
        // The frost strikes 0.5 to 1.28 seconds after the skill, in steps of 0.02, to catch the
        // leap at many points of its flight.
        playFor(0.5 + 0.02 * leaps);
        slime.stateMgr->Enter(StateType::Frozen, 0.1f);
        EXPECT_FALSE(TerrainLoad::Raycast(slime.position())) << leaps;
    }
}

TEST_F(Actors, FrostHoldsThoseInReachForItsTime)
{
    enter();
    arena();
    hero().stateMgr->Enter(StateType::Prison);
    auto& near = spawn(Walker, {2, 9});
    auto& far = spawn(Walker, {6, 9});
    // A walker may have moved while spawn() waited for it, and the distances below have to be
    // exact.
    near.setPosition({2, 9});
    far.setPosition({6, 9});
    // The centre is 1.9 from the near one and 2.1 from the far one, so a radius of 2 separates
    // them. The frost lasts 3 seconds; at 2.9 the near one hasn't moved yet.
    BattleMgr::instance->FrozenEnemy(&hero(), {3.9f, 9}, 2, 3, "");
    playFor(2.9);
    picture("frost");
    EXPECT_EQ(near.position().y, 9);
    EXPECT_LT(far.position().y, 9);
    playFor(2);
    EXPECT_LT(near.position().y, 9);
}

TEST_F(Actors, CompanionsFollowTheHeroAndPetsFight)
{
    BattleTest::enter();
    PetModule::instance->GetPetVo(2)->position = NetProto::PetPosition::RIGHT; // beside the first
    ArmorModule::instance->LoginInfo->wearArmor = 1;
    arena("forest_3");
    auto& pets = battle().petObjects;
    ASSERT_EQ(pets.size(), 2u);
    auto& armor = *battle().armorObjects.at(0);
    EXPECT_EQ(pets[1]->position().x, hero().position().x + 2);
    EXPECT_EQ(armor.position().x, hero().position().x - 1);

    // In Prison the hero doesn't shoot, so what the dummy loses later is the companions' work.
    hero().stateMgr->Enter(StateType::Prison);
    hero().setPosition({2, 10});
    playFor(6);
    picture("companions");
    EXPECT_LT(distance(armor.position(), hero().position()), 1.5f);
    for (auto& pet : pets)
        EXPECT_LT(distance(pet->position(), hero().position()), 3);
    double before = lost(*dummy);
    playFor(4);
    EXPECT_GT(lost(*dummy), before);

    auto buff = Config::BuffEffectConfigLO::Get(201);
    // Changes the record in the loaded table itself, so that the call by id below finds a pet buff
    // too.
    const_cast<Config::BuffEffectConfigLO&>(*buff).isPet = true;
    hero().AddBuff(buff, false, false);
    hero().buffMgr->AddBuff(201, false); // as what is drawn before a battle
    EXPECT_EQ(hero().buffMgr->BuffCount(201), 0);
    // Both ways of adding reach the pets, one buff each, and none stays with the hero. The count
    // reported for the hero is 2 and not the 4 of both pets together.
    for (auto& pet : pets)
        EXPECT_EQ(pet->buffMgr->BuffCount(201), 2);
    EXPECT_EQ(needs::heroBuffCount(201), 2) << "which limits how often it is offered";

    // Static because the buff is given its address and must not outlive it.
    static Config::BuffEffectConfigLO brief;
    brief.buffTarget = Config::BuffTarget::Self;
    brief.buffType = Config::BuffType::SceneStartTime;
    brief.buffParam = Config::BuffParam::ReaderBinary("ATTACK:1|2");
    auto early = std::make_shared<Buff>(pets[0].get(), &brief);
    pets[0]->buffMgr->Addbuff(early, false);
    playFor(2.1);
    EXPECT_FALSE(early->available);
    battle().BeginLogic("forest_2");
    awaitRoom();
    EXPECT_TRUE(early->available) << "in each room anew";
}

TEST_F(Actors, AConjuredFighterHelpsForItsTimeAndHoldsNoRoomOpen)
{
    enter();
    arena();
    hero().stateMgr->Enter(StateType::Prison);
    // The conjured one gets half the hero's attack and 5 seconds to live. It is still there after
    // 4 and gone after 5.2.
    logic().CreateFirendly(Spitter, &hero(), dummy->position() - Vector2(1, 1), 5, 0.5f);
    Ref friendly = hero().friendlyObjects.at(0).get();
    // Before it is initialized its position can't be relied on, so the place it was ordered to is
    // used instead.
    hero().setPosition(friendly->initState == InitState::Inited
                           ? friendly->position()
                           : dummy->position() - Vector2(1, 1));
    playFor(4);
    EXPECT_NEAR(friendly->attSet->ATTACK, hero().attSet->ATTACK / 2, 0.01);
    // The dummy alone is counted, which is why a conjured fighter doesn't keep a room from being
    // cleared.
    EXPECT_EQ(logic().GetMonsterCount(), 1);
    EXPECT_FALSE(hero().isEnemy(friendly.get()) || friendly->isEnemy(&hero()));
    EXPECT_GT(lost(*dummy), 0);
    playFor(1.2);
    EXPECT_FALSE(friendly || !hero().friendlyObjects.empty());
}

TEST_F(Actors, TrapsHurtInChaptersWhoeverStandsInThem)
{
    enter();
    chapter(1);
    giveHero("HP_MAX", 1e6);
    battle().BeginLogic("street_4");
    playUntil("the room", [&] { return !TerrainLoad::currentTerran->traps.empty(); });
    awaitRoom();
    spawn(Dummy, {6.5f, 11.5f});
    // The dummy is already there when the others die, so the room goes on and the traps can be
    // tried in peace.
    for (auto& monster : monsters())
        if (monster->configid != Dummy)
            monster->attSet->setCurrentHp(0);
    playFor(4); // until their leaves have come
    struct {
        const char* what;
        Vector2 at;
        int least, most; // hits in eight seconds
    } cases[] = {{"beside them", {3.75f, 7}, 0, 0},
                 {"spikes", {1.35f, 7}, 2, 6},
                 {"the saw", {1.95f, 8.2f}, 4, 8},
                 {"a mine", {1.35f, 4.6f}, 1, 1}};
    for (auto& [what, at, least, most] : cases) {
        hero().setPosition(at);
        int hits = 0;
        double hp = hero().attSet->CURRENT_HP;
        for (int i = 0; i < 8 * 30; ++i) {
            playFor(frame);
            // Counts the frames in which health fell, so two hits within one frame count once.
            hits += hero().attSet->CURRENT_HP < hp;
            hp = hero().attSet->CURRENT_HP;
        }
        EXPECT_TRUE(hits >= least && hits <= most) << what << ": " << hits;
    }
}

TEST_F(Actors, TheCameraFollowsWithinTheRoomAndWhoStandsLowerIsNearerToIt)
{
    enter();
    arena();
    auto& camera = CameraManager::instance->object();
    struct {
        // The camera's centre stays at least 6.67 from the lower and the upper end of a room 14.6
        // high. A hero at 2 leaves it at 6.67, at 7.2 it follows exactly, and at 11.8 it stops at
        // 7.93.
        float hero, camera;
    } cases[] = {{2, 6.67f}, {7.2f, 7.2f}, {11.8f, 14.6f - 6.67f}};
    for (auto [y, seen] : cases) {
        hero().setPosition({1, y});
        playFor(4);
        EXPECT_NEAR(camera.position().x, 3.75f, 0.01f);
        EXPECT_NEAR(camera.position().y, seen, 0.01f);
        // A smaller z is nearer to the camera. The last case puts the hero at 11.8, just above the
        // dummy at 11.5, and so reverses the order.
        EXPECT_EQ(hero().root->position().z < dummy->root->position().z, y < dummy->position().y);
    }
}

TEST_F(Actors, DropsLieUntilTheRoomIsClearedButALeafHealsAtOnce)
{
    enter();
    arena();
    hero().attSet->setCurrentHp(1000);
    NetProto::Reward leaf{.type = NetProto::RewardType::EMPTY, .content = "80"};
    playFor(4); // for those of the room's own monsters
    double before = hero().attSet->CURRENT_HP;
    logic().CreateGreenLeaf(1, {2, 6}, leaf);
    logic().CreateItem(1202, {3, 6});
    logic().CreateBuffEffect(201, {5, 6});
    playFor(1);
    picture("drops");
    playFor(3);
    EXPECT_EQ(hero().attSet->CURRENT_HP, before + 80);
    auto lying = [&] {
        // Collected drops stay in the list as empty references, so its size would say nothing.
        return std::ranges::count_if(logic().rewardItems, [](auto& one) { return bool(one); });
    };
    // Two are the item and the buff placed above, and the two monsters that arena() killed left at
    // least three coins each. The leaf is already used up.
    EXPECT_GE(lying(), 2 + 3 * 2) << "each monster drops coins";
    clearRoom();
    playFor(3);
    EXPECT_EQ(lying(), 0);
}

TEST_F(Actors, WhatABossDropsFliesToTheHeroHoweverLateItFalls)
{
    enter();
    arena();
    frame = 0.1;
    NetProto::Reward item{.type = NetProto::RewardType::ITEM, .code = 1202};
    // Runs as a coroutine beside the battle, so some of the 20 items may still be falling when the
    // room is cleared.
    App::my->main.start(battle().GreateReward({251, 1, std::vector(20, item)}, {3, 6}));
    clearRoom();
    playFor(1);
    auto& all = logic().rewardItems;
    EXPECT_GT(all.size(), 20u);
    playFor(4);
    EXPECT_TRUE(std::ranges::none_of(all, [](auto& one) { return bool(one); }));
}

TEST_F(Actors, ABodyShakesAsItsPresentSkinSays)
{
    enter();
    arena();
    auto shaking = hotfix::find("TQ.ObjectBase", "__Hotfix_HitAction");
    for (int32_t action : {2, 3}) {
        Config::RoleSkinLO skin;
        skin.hitAction = action;
        Any args[] = {Ref<ObjectBase>(dummy), Ptr<const Config::RoleSkinLO>(&skin)};
        // Goes straight to the built-in function, past any script that replaces it, with a skin
        // made for this test.
        shaking->callOriginal(args);
        playFor(0.1);
        // Action 3 changes the body's scale while action 2 leaves it alone.
        EXPECT_EQ(dummy->model->renderRoot()->localScale() != Vector3(1, 1, 1), action == 3);
        playFor(1);
    }
}

TEST_F(Actors, EveryBuffAndSkillCanBeUsedAtOnce)
{
    enter();
    arena("lab_4");
    // Gives the hero every buff that can be shown, all together, to bring out combinations that
    // fail.
    for (auto& [id, buff] : Config::BuffEffectConfigLO::GetAll())
        if (buff->isShow)
            hero().AddBuff(buff, true, false);
    hero().setPosition({3.75f, 5});
    giveHero("HP_MAX", 1e9);
    dummy->attSet->InitAtt("HP_MAX", 1e9, true);
    dummy->attSet->setCurrentHp(1e9);
    for (int32_t skill : {202, 203, 204, 2001, 2002, 2003, 2004, 3001, 3002}) {
        // The remainder picks four neighbouring kinds out of five: skill 202 starts at 2 and
        // brings 203, 204, 205 and then 201.
        for (int32_t i = 0; i < 4; ++i)
            logic().CreateMonster(Walker + (skill + i) % 5, {2.8f + 0.6f * float(i), 9});
        playUntil("a target", [&] { return hero().targetObj(); });
        EXPECT_TRUE(hero().FireSkill(skill)) << skill;
        playFor(0.4);
        picture(filled("skill_{0}", skill));
        // One is left when just the dummy stands, whose health of 1e9 outlasts all the skills.
        playUntil(
            "their end", [&] { return monsters().size() == 1; }, 120);
    }
}

struct States : Arena {
    // The added row gives monster 9001 the worm's model, 208, and the one skill 217.
    States() { begin({{"MonsterConfigLO", R"([{"id": 9001, "model": 208, "skillids": [217]}])"}}); }
};

TEST_F(States, AreAskedForAtEachEntryAndMadeOnce)
{
    auto& worm = dummy({0, 5});
    auto asking = hotfix::find("TQ.StateFactory", "__Hotfix_Create");
    int asked = 0;
    asking->fill([&](std::span<Any> args) {
        ++asked;
        // Counts the request and passes it on, so the states are still made as usual.
        return asking->callOriginal(args);
    });
    worm.stateMgr->Enter(StateType::Patrol);
    Ref first = worm.stateMgr->current;
    worm.stateMgr->Enter(StateType::Chase);
    worm.stateMgr->Enter(StateType::Patrol);
    // Taken off before the test ends, as the hook refers to local variables.
    asking->clear();
    // Three entries ask three times, but the second Patrol gets the very object of the first.
    EXPECT_EQ(asked, 3);
    EXPECT_TRUE(first == worm.stateMgr->current);
}

TEST_F(States, ThatOnlyScriptsUseHideTheirActorAndLeadItHome)
{
    using enum StateType;
    // The actor keeps using this factory after its creation, so it must live longer than the
    // test's own variables.
    static const StateFactory states{{{Idle, StateMisc::Create("TQ.Idle")},
                                      {Patrol, StateMisc::Create("TQ.Stealth")},
                                      {Chase, StateMisc::Create("TQ.Flee")},
                                      {Skill, StateMisc::Create("TQ.NormalAttack")}}};
    auto choice = hotfix::find("TQ.ObjectBase", "__Hotfix_GetStateFactory");
    choice->fill([](auto) { return Any(Ptr<const StateFactory>(&states)); });
    // The hook is in place for this one creation, so no other actor gets these states.
    auto& worm = dummy({0, 5}, 9001);
    choice->clear();
    auto isHidden = [&] { return !worm.model->collider->isEnabled(); };
    worm.stateMgr->Enter(Patrol);
    playUntil("it to vanish", isHidden, 2);
    Vector2 at = worm.position();
    float strayed = 0; // it may come back
    auto strikes = [&] {
        // Keeps the greatest distance seen, since the final one could be small again.
        strayed = std::max(strayed, distance(at, worm.position()));
        return worm.isIn(Skill);
    };
    playUntil("its strike", strikes, 10);
    EXPECT_GT(strayed, 0.5f);
    EXPECT_FALSE(isHidden());

    // Home is where the worm was created, 5 above the start, so it is first moved away from there.
    worm.setPosition(start + Vector2(2, 2));
    worm.stateMgr->Enter(Chase);
    playUntil(
        "it to be at home", [&] { return distance(worm.position(), start + Vector2(0, 5)) < 0.3f; },
        10);
}

} // namespace
