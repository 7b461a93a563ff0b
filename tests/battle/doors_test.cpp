/*
 * Plays the passage from one battle room to the next and checks what carries over and what ends
 * there. Most tests call begin() first, then finishRoom() to open the portal, then bring the hero
 * close to it and call awaitNextRoom(). Later calls to logic(), entrance() and monsters() then
 * read the new room. The remaining tests cover death, pause, held states, window shape and the
 * first adventure level.
 */
#include "battle/battle_test.h"

#include "battle/actors/state_mgr.h"
#include "battle/adventure_battle.h"
#include "battle/projectiles/bind_simple_effect.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/scene/camera_manager.h"
#include "battle/scene/scene_logic_config.h"
#include "battle/skills/buff_mgr.h"
#include "battle/skills/skill_mgr.h"
#include "battle/skills/skill_target.h"
#include "config/records/combat/buff.h"
#include "engine/draw/screen.h"
#include "modules/pet/pet_module.h"

using namespace TQ;

namespace {

/// The end of a room, and the way into the next one.
class Doors : public BattleTest {
public:
    void begin()
    {
        enter();
        PetModule::instance->petLoginInfoVo.petVos.clear();
        chapter(1);
        // With a million HP the hero outlasts ordinary hits, so a death happens where a test calls
        // killHero().
        giveHero("HP_MAX", 1e6);
    }
    /// The portal is open and the hero stands before it.
    void finishRoom()
    {
        clearRoom();
        hero().setPosition(portal() - Vector2(0, 2.5f));
        // The comma runs accept() on each poll and discards its result; only isWaitTeleport ends
        // the wait.
        playUntil("the portal", [&] { return accept(), battle().isWaitTeleport; });
    }
    void awaitNextRoom()
    {
        // Must be taken before the room changes: it turns false once the old logic is gone, so
        // awaitRoom() cannot be satisfied by the room being left.
        Ref left = &logic();
        playUntil(
            "the way out", [&] { return !left; }, 5);
        awaitRoom();
    }
    static Vector2 entrance() { return logic().config.BornList[0].position; }
    static size_t flying() { return BattleMgr::instance->flyMgr->flys.size(); }
};

TEST_F(Doors, WhoWalksThroughOneGoesOnAndWhoStandsFacesRight)
{
    begin();
    using input::Key;
    struct {
        const char* what;
        std::function<void()> walk, stop;
        // Doubles as the mark of a walking case: 0 expects the hero to have moved up after
        // arrival, 90 expects him to have stayed.
        float facing;
    } cases[] = {
        {"the stick",
         [&] {
             push({0, 1});
         },
         [&] { letGo(); }, 0},
        {"a key", [&] { hero().setAngle(0), input::setKey(Key::W, true); },
         [&] { input::setKey(Key::W, false); }, 0},
        {"nobody", [&] { hero().setPosition(portal() - Vector2(0, 1)); }, [] {}, 90},
    };
    for (auto& [what, walk, stop, facing] : cases) {
        finishRoom();
        // Input starts before the door and stops after the checks, so it is held through the whole
        // change of rooms.
        walk();
        awaitNextRoom();
        EXPECT_LT(distance(hero().position(), entrance()), 0.15f) << what;
        EXPECT_EQ(hero().angle(), facing) << what;
        playFor(0.3);
        EXPECT_EQ(hero().position().y > entrance().y + 0.3f, facing == 0) << what;
        stop();
    }
}

TEST_F(Doors, NobodyShootsBeforeTheRoomBegins)
{
    begin();
    finishRoom();
    push({0, 1});
    bool isThere = false;
    battle().eventSet.Subscribe("OnLoadEnd", [&] { isThere = true; });
    playUntil("the next room", [&] { return isThere; });
    letGo();
    awaitRoom();
    EXPECT_EQ(flying(), 0u);
    // A shot has to follow soon, which shows that the zero above came from waiting and not from a
    // room where nothing ever shoots.
    playUntil(
        "a shot", [&] { return flying() > 0; }, 2);
}

TEST_F(Doors, WhateverFliesBurnsOrWaitsInARoomEndsWithIt)
{
    begin();
    // The target's x of 3.75 is the middle of a room that spans 0 to 7.5.
    auto cast = [](int32_t skill) {
        hero().skillMgr->FireGlobal(skill, std::make_shared<SkillTarget>(Vector2(3.75f, 9)));
    };
    struct {
        const char* what;
        std::function<void()> leave;
    } cases[] = {{"a shot", [&] { cast(3001); }},
                 {"volleys", [&] { giveHero("BULLET_NUM", 9), cast(3001); }},
                 {"a launcher", [&] { cast(227); }},
                 {"a flash that strikes later", [&] { cast(2004); }},
                 {"a blast", [&] {
                      BindSimpleEffect::Add(&hero(), {.center = {3.75f, 9},
                                                      .resPath = "Effect/Blast",
                                                      .raduis = 400,
                                                      .damageDely = 0.2f,
                                                      .duration = 1,
                                                      .damageRate = 1});
                  }}};
    for (auto& [what, leave] : cases) {
        SCOPED_TRACE(what);
        finishRoom();
        hero().buffMgr->Clear();
        leave();
        // Long enough to start the effect, yet shorter than the blast's delay of 0.2, so its
        // damage is still due when the hero moves to the portal.
        playFor(0.1);
        hero().setPosition(portal() - Vector2(0, 1));
        awaitNextRoom();
        hero().stateMgr->Enter(StateType::Prison); // it doesn't shoot
        EXPECT_EQ(flying(), 0u);
        // Outlasts the blast's duration of 1. With the hero held in Prison, any HP missing
        // afterwards would point to something from the old room.
        playFor(2);
        for (auto& monster : monsters())
            EXPECT_EQ(monster->attSet->CURRENT_HP, monster->attSet->HP_MAX);
    }
}

TEST_F(Doors, TheEndOfARoomIsForAHeroThatLives)
{
    begin();
    logic().KillAllMonster();
    playFor(0.5);
    killHero();
    playUntil("RevivalPanel");
    // The monsters are already dead here, so only the hero's death holds back the end of the room;
    // after the revival the buff panel must appear.
    playFor(4);
    EXPECT_FALSE(logic().isLogicComplete || shows("SelectBuffPanel"));
    tap("立即复活");
    playUntil("SelectBuffPanel");
}

TEST_F(Doors, ThePortalWaitsForAPause)
{
    begin();
    finishRoom();
    FightTime::SetPause("test", true);
    // Close enough to be taken through, as the same position does in other tests, so only the
    // pause keeps the portal waiting.
    hero().setPosition(portal() - Vector2(0, 1));
    playFor(2);
    EXPECT_TRUE(battle().isWaitTeleport);
    FightTime::SetPause("test", false);
    awaitNextRoom();
}

TEST_F(Doors, AHeroThatWasHeldWalksOnWhileTheFingerPushes)
{
    begin();
    using enum StateType;
    for (auto held : {Frozen, Prison, Death}) {
        push({0, 1});
        playFor(0.2);
        if (held == Death)
            killHero();
        else
            hero().stateMgr->Enter(held, 0.5f);
        // The direction changes while the hero is held and is not pushed again, so moving right
        // later proves that the current input is picked up on release.
        push({1, 0});
        // Frozen was entered for 0.5 and runs out within this time; Death and Prison are ended
        // explicitly below.
        playFor(0.6);
        if (held == Death)
            playUntil("the revival", [&] { return client.press("立即复活"), !hero().isDeath(); });
        else if (held == Prison)
            hero().stateMgr->Enter(Idle);
        Vector2 from = hero().position();
        playFor(0.3);
        EXPECT_GT(hero().position().x, from.x + 0.5f) << int(held);
        letGo();
        hero().setPosition(entrance());
    }
}

TEST_F(Doors, TheRoomFillsAWindowThatChangesItsShape)
{
    begin();
    auto& camera = *CameraManager::instance->TerrainCamera();
    Vector2 before = screen::size();
    for (float width : {0.6f, 1.0f, 1.5f, 4.0f}) {
        // Scales the original width, so the factors do not multiply from one pass to the next.
        screen::setSize({before.x * width, before.y});
        playFor(0.2);
        picture(filled("width_{0}", width));
        Vector2 seen = screen::size();
        // The room keeps 9:16 and is centred. A 1000 by 1600 window gives min(1000, 900) / 2 =
        // 450, so the edges lie at 50 and 950; a 450 by 1600 window is filled from 0 to 450.
        float half = std::min(seen.x, seen.y * 9 / 16) / 2; // of the room
        EXPECT_NEAR(camera.worldToScreen({0, 5, 0}).x, seen.x / 2 - half, 1) << width;
        EXPECT_NEAR(camera.worldToScreen({7.5f, 5, 0}).x, seen.x / 2 + half, 1) << width;
    }
}

TEST_F(Doors, AnAdventureBeginsAtItsFirstLevelWhateverIsAskedFor)
{
    enter();
    allowError("AdventureLevelConfigLO");
    fight(FightType::ADVENTURE, INT32_MIN);
    // The cast to a reference throws if the battle is of another type, so the kind of fight is
    // checked along with the level.
    EXPECT_EQ(dynamic_cast<AdventureBattle&>(battle()).data->level, 0);
}

} // namespace
