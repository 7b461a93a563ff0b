/*
 * Plays artillery, traps and scripted battles in a live arena and checks the damage, timing and
 * clean-up they bring about. `make` turns template text into scene objects, which the first two
 * fixtures put into the running battle, while the third feeds Lua source to the script manager.
 * The tests let the fight clock run with `playFor`, `play` or `playUntil` and then compare lost
 * health, visible objects or recorded script calls. The fixtures work on process-wide state, such
 * as a hotfix slot, a pause key and the loaded script types, so the order of setting, running and
 * releasing matters.
 */
#include "battle/arena.h"

#include "app/hot_source.h"
#include "battle/actors/hot_object_base.h"
#include "battle/actors/idle.h"
#include "battle/actors/state_mgr.h"
#include "battle/battle_data_hot.h"
#include "battle/hot_battle_base.h"
#include "battle/projectiles/artillery_fire.h"
#include "battle/projectiles/traps.h"
#include "battle/scene/terrain2d.h"
#include "engine/content/template.h"
#include "engine/draw/particle_system.h"

using namespace TQ;

namespace {

SceneObject& make(std::string_view text, SceneObject* parent = nullptr)
{
    // Problems found in the text become test failures with their own message, and the object is
    // instantiated all the same.
    std::vector<ContentProblem> problems;
    Template made(readTemplate(text, "Made", problems));
    for (auto& problem : problems)
        ADD_FAILURE() << problem.text;
    return made.instantiate(parent);
}

} // namespace

// Artillery

namespace {

struct Artillery : Arena {
    // The skill picks the row: the frame event of 9001 names artilleryId 9001 (radius 3, count 4),
    // while that of 9002 names none and so gets row 1 (radius 9, count 2).
    enum : int32_t { VOLLEY = 9001, FIRST }; // of its own row, of the first one

    Artillery()
    {
        begin({{"SkillEffectConfigLO", R"([
            {"id": 9001, "type": "Global", "timeEvents": ["0.01;9001"], "damge": 1, "damgetype": 1},
            {"id": 9002, "type": "Global", "timeEvents": ["0.01;9002"], "damge": 1, "damgetype": 1}])"},
               {"SkillFrameEventConfigLO",
                R"([{"id": "9001", "behavior": "ArtilleryFire", "artilleryId": 9001},
                    {"id": "9002", "behavior": "ArtilleryFire"}])"},
               {"ArtilleryConfigLO", R"([
            {"id": 1, "resPath": "Battery", "flyId": 9001, "targetRadius": 9, "targetCount": 2},
            {"id": 9001, "resPath": "Battery", "flyId": 9001, "targetRadius": 3, "targetCount": 4}])"},
               {"FlyEffectConfigLO",
                R"([{"id": 9001, "resName": "Fly/Pellet", "speed": 6, "maxSpeed": 6}])"}});
        battery = &make(R"({
            "active": false,
            "TQ.ArtilleryFire": {"animator": "Wheel", "animName": "spin", "timers": [0.1, 0.4],
                                 "fires": ["Left", "Right"]},
            "children": {
                "Wheel": {"Animator": {"controller": "Assets/Battle/Motions/spin.controller"}},
                "Left": {"position": [-0.3, 0, 0]}, "Right": {"position": [0.3, 0, 0]}}})");
        battery->setActive(false);
    }
    // The slot outlives the fixture, and the function put into it holds `this`, so a later load
    // must not find it there.
    ~Artillery() override { loading->clear(); }

    /// The cast gets the battery as it would from a pool.
    void fireAt(Vector2 offset, int32_t skill = VOLLEY)
    {
        // Answers the next template load: its last argument is the callback that waits for the
        // object, and it gets the prepared battery.
        loading->fill([this](std::span<Any> args) {
            // The hook takes itself out, so later loads go their normal way.
            loading->clear();
            battery->setActive(true);
            args.back().to<std::function<void(Ptr<SceneObject>)>>()(battery.get());
            return Any();
        });
        cast(skill, offset);
        playUntil(
            "the battery", [&] { return battery->activeSelf(); }, 1);
    }
    void awaitEnd()
    {
        // A shot may still be in the air when the battery has gone, and damage read then would be
        // incomplete, hence both conditions.
        playUntil(
            "the end of the volley", [&] { return !battery->activeSelf() && flying().empty(); }, 5);
    }

    Ref<SceneObject> battery;
    hotfix::Slot* loading = hotfix::find("TQ.AssetCache", "__Hotfix_LoadTemplate");
};

} // namespace

TEST_F(Artillery, ShootsAtTheEnemiesAroundTheTargetInTurn)
{
    // Their distances from the target point {0, 4} are 1, 2 and 5, so the radius of 3 takes in the
    // first two and leaves out the third.
    auto &nearest = dummy({1, 4}), &next = dummy({-2, 4}), &outside = dummy({3, 0});
    fireAt({0, 4});
    awaitEnd();
    // A hit costs 100 here. Three shots go to nearest, next, nearest, which makes 200 and 100.
    EXPECT_EQ(lost(nearest), 200); // the fourth moment fires nothing
    EXPECT_EQ(lost(next), 100);

    fireAt({0, 4});
    awaitEnd();
    // The second volley begins with the one whose turn it was: next, nearest, next, so both come
    // to 300.
    EXPECT_EQ(lost(nearest), 300) << "it goes on where it stopped";
    EXPECT_EQ(lost(next), 300);
    EXPECT_EQ(lost(outside) + lost(hero()), 0);

    // With these two gone, only the one at distance 5 is left, which the radius of 9 in row 1
    // reaches. The count of 2 brings one hit, as the count of 4 brought three.
    next.Destroy();
    nearest.Destroy();
    fireAt({0, 4}, FIRST);
    awaitEnd();
    EXPECT_EQ(lost(outside), 100);
}

TEST_F(Artillery, ShotsLeaveTheMuzzlesAndWaitForAPause)
{
    dummy({0, 6});
    fireAt({0, 6});
    for (auto muzzle : {"Left", "Right"}) {
        // While the clock stands for 2 seconds no shot may appear, and once it runs again the next
        // one has to come within 0.5.
        size_t before = flying().size();
        FightTime::SetPause("test", true);
        playFor(2);
        EXPECT_EQ(flying().size(), before);
        FightTime::SetPause("test", false);
        playUntil(
            "a shot", [&] { return flying().size() > before; }, 0.5);
        // The newest shot is the last in the list. The muzzles lie 0.6 apart, so a tolerance of
        // 0.1 can't confuse them.
        EXPECT_NEAR(flying().back()->object().position().x, battery->find(muzzle)->position().x,
                    0.1)
            << muzzle;
    }
}

TEST_F(Artillery, HitsNobodyWhoStandsBetweenItAndAHeroThatWalksOn)
{
    // The second dummy stands on the line from the hero's old place to its new one, and must lose
    // nothing while the target still takes all three shots.
    auto &target = dummy({0, 4}), &between = dummy({2, 0});
    fireAt({0, 4});
    hero().setPosition(start + Vector2(3, 0));
    awaitEnd();
    EXPECT_EQ(lost(target), 300);
    EXPECT_EQ(lost(between), 0);
}

TEST_F(Artillery, GoesWithItsBattle)
{
    fireAt({0, 4});
    BattleMgr::instance->Release();
    playFor(0.1);
    EXPECT_FALSE(battery->activeSelf());
}

TEST_F(Artillery, LeavesWithoutAShotWhenNobodyIsThere)
{
    fireAt({0, 4});
    float begin = FightTime::time;
    // `play` tells whether the condition came true in time, so false means that no shot was seen
    // for 1.4 seconds.
    EXPECT_FALSE(play([&] { return !flying().empty(); }, 1.4));
    awaitEnd();
    EXPECT_NEAR(FightTime::time - begin, 1.6, 0.1); // two moments after the fourth
}

// Traps

namespace {

struct Traps : Arena {
    /// In a chapter, for only there traps hurt; in a room without enemies.
    Traps()
    {
        enter();
        chapter(1);
        giveHero("HP_MAX", 1e6);
        // The Ref goes empty when the first room is destroyed, so the wait below can't take the
        // old room for the new one.
        Ref first = &logic();
        battle().BeginLogic("forest_rest");
        playUntil("the next room", [&] { return !first; });
        awaitRoom();
        hero().setPosition(start);
        // The clock stands while the buff choice is open. It is hidden and the clock awaited, else
        // the first trap would be timed from within a pause.
        playUntil("SelectBuffPanel");
        TQ::UI::UISystem::instance->HidePanel("SelectBuffPanel");
        playUntil("the clock", [] { return !FightTime::isPause; });
    }
    SceneObject& lay(std::string_view text)
    {
        auto& trap = make(text, &TerrainLoad::currentTerran->object());
        trap.setPosition(spot);
        TerrainLoad::currentTerran->traps.emplace_back(trap.get<TrapBase>());
        return trap;
    }
    int hitsIn(double seconds)
    {
        // Counts the checks at which the lost health has risen, not its amount, so two hits
        // between two checks count as one. The predicate returns false to make `play` use up its
        // whole time.
        int hits = 0;
        double before = lost(hero());
        auto count = [&] {
            hits += lost(hero()) > before;
            before = lost(hero());
            return false;
        };
        play(count, seconds);
        return hits;
    }
    void pauseFor(double seconds)
    {
        FightTime::SetPause("test", true);
        EXPECT_EQ(hitsIn(seconds), 0);
        FightTime::SetPause("test", false);
    }

    // A box of size 1 around this spot reaches 0.5 each way and so covers the hero at `start`, who
    // is still 0.28 away from its centre. That distance shows whether a trap draws the hero in.
    const Vector2 spot = start - Vector2(0.2f, 0.2f);
};

} // namespace

TEST_F(Traps, HurtAsOftenAsTheirKindsSay)
{
    // The numbers fit the intervals: the first trap hits at 0, 0.5, 1 and 1.5 within 1.9 seconds.
    // The spikes are up for 1.2 and down for 2, so 6 seconds hold two rises, with hits at 0, 1,
    // 3.2 and 4.2.
    struct {
        const char *what, *trap;
        double seconds;
        int hits;
        bool stays;
    } cases[] = {
        {"one that is always on",
         R"({"BoxCollider": {"size": [1, 1, 1]}, "TQ.NormalTrap": {"spaceTime": 0.5}})", 1.9, 4,
         true},
        {"a saw that runs to and fro twice",
         R"({"TQ.GearTrap": {"root": "Slide", "length": [1.1, 0], "speed": 1.6, "spaceTime": 1},
             "children": {"Slide": {"BoxCollider": {"size": [0.5, 0.5, 1]}}}})",
         4.6, 4, true},
        {"spikes that come twice",
         R"({"BoxCollider": {"size": [1, 1, 1]},
             "TQ.StabTrap": {"spaceTime": 1, "upTime": 1.2, "downTime": 2}})",
         6, 4, true},
        {"a mine",
         R"({"BoxCollider": {"size": [1, 1, 1]},
             "TQ.MineTrap": {"destroyTime": 0.5, "activeGo": "Blast"},
             "children": {"Blast": {"active": false}}})",
         2, 1, false}};
    for (auto& [what, text, seconds, hits, stays] : cases) {
        SCOPED_TRACE(what);
        // A Ref, because the mine destroys itself during the run and `stays` is checked by whether
        // the Ref is still set.
        Ref trap(&lay(text));
        int before = hitsIn(seconds / 2);
        // The pause falls in the middle, and both halves together must give the hits of an
        // unbroken run.
        pauseFor(1);
        EXPECT_EQ(before + hitsIn(seconds / 2), hits);
        EXPECT_EQ(bool(trap), stays);
        // A trap that is left lying would hurt the hero in the next case too.
        if (trap)
            trap->destroy();
    }
}

TEST_F(Traps, ASpiderHoldsTheHeroAndThenRests)
{
    auto& trap = lay(R"({
        "BoxCollider": {"size": [1, 1, 1]},
        "TQ.SpiderTrap": {"beginTime": 0.5, "beginEffect": "b", "loopEffect": "l", "endEffect": "e"},
        "children": {"b": {"active": false}, "l": {"active": false}, "e": {"active": false}}})");
    // Without the pauses the steps end at 0.3, 0.7, 4.8, 5.4, 6.8 and 7.4 seconds. So the loop
    // effect takes over at about 0.5, the hold ends between 4.8 and 5.4, and the next one starts
    // with a new hit between 6.8 and 7.4.
    struct {
        double seconds;
        int hits;
        const char* effects;
        bool isHeld;
    } steps[] = {{0.3, 1, "b", true},  {0.4, 0, "l", true},  {4.1, 0, "l", true},
                 {0.6, 0, "e", false}, {1.4, 0, "e", false}, {0.6, 1, "b", true}};
    for (auto [seconds, hits, effects, isHeld] : steps) {
        SCOPED_TRACE(FightTime::time);
        EXPECT_EQ(hitsIn(seconds), hits);
        pauseFor(1);
        std::string shown;
        // Joins the names of all active effects, so one that was left on beside the right one
        // would show, as in "bl".
        for (auto effect : trap.children())
            shown += effect->activeSelf() ? effect->name() : "";
        EXPECT_EQ(shown, effects);
        EXPECT_EQ(hero().isIn(StateType::Prison), isHeld);
        EXPECT_LT(distance(hero().position(), spot), 0.01f);
    }
}

TEST_F(Traps, WhomASpiderKillsStaysDead)
{
    hero().attSet->setCurrentHp(1);
    lay(R"({"BoxCollider": {"size": [1, 1, 1]}, "TQ.SpiderTrap": {"time": 0.2, "nextTime": 0.2}})");
    playUntil(
        "the hero's death", [] { return hero().isDeath(); }, 1);
    // With a hold and a rest of 0.2 seconds each, 2 seconds cover several rounds, and none of them
    // may bring the hero back to life.
    EXPECT_FALSE(play([] { return !hero().isDeath(); }, 2));
}

TEST_F(Traps, ALauncherHurtsLateInEachCycle)
{
    auto& flame =
        *lay(R"({"BoxCollider": {"size": [1, 1, 1]}, "TQ.LauncherTrap": {"spaceTime": 0.8},
                           "ParticleSystem": {"loops": true}})")
             .get<ParticleSystem>();
    // A cycle takes 0.5 + 3.3 + 2.2 = 6 seconds of fight time, with the hits in its last part.
    // Three hits 0.8 apart span 1.6 seconds; a fourth would need 2.4 and doesn't fit into 2.2.
    for (int cycle : {1, 2}) {
        SCOPED_TRACE(cycle);
        EXPECT_EQ(hitsIn(0.5), 0);
        EXPECT_TRUE(flame.isPlaying());
        // Stopped by hand, so that `isPlaying` in the second round proves that the trap has
        // started it again.
        flame.stop(); // until the next cycle
        pauseFor(5);
        EXPECT_EQ(hitsIn(3.3), 0);
        EXPECT_EQ(hitsIn(2.2), 3);
    }
}

// Scripts

namespace {

struct Scripts : Arena {
    Scripts() { begin(); }

    /// `note` makes methods that only tell that they were called.
    static void load(const std::string& types)
    {
        // `calls` is local to the chunk, so a load starts with an empty record. `types` is pasted
        // into the returned table and has to be a list of Lua tables. A name that repeats the last
        // one isn't recorded again, so an `OnUpdate` in each frame gives a single entry.
        qel::hotMgr::ReleaseAll();
        qel::hotMgr::Init(std::make_shared<HotSource>(R"(
            local calls = {}
            local function note(name, body)
                return {name, function(self, a)
                    if calls[#calls] ~= name then calls[#calls + 1] = name end
                    if body then return body(self, a) end
                end}
            end
            return {{name = 'hot.hotApp', methods = {{'Calls', function(self)
                local all = table.concat(calls, ' ')
                calls = {}
                return all
            end}, {'Battle', function(self)
                TQ.BattleMgr.instance:Begin(TQ.BattleDataHot('hot.Data'))
            end}, {'Actor', function(self)
                return TQ.HotObjectBase('hot.Actor', {type = 'Monster', unitId = 900})
            end}}}, )" + types + "}"));
    }
    // Reading the record also empties it, so the next check sees only what came after.
    static std::string calls() { return qel::hotMgr::refType.InvokeMethod("Calls").text(); }

    /// `data` is what the script gives the battle; `onInit` runs with the battle as `self.battle`.
    void beginBattle(const std::string& data, const std::string& onInit)
    {
        // The old battle is released before its script types are replaced, and the new one begins
        // only when they are loaded.
        BattleMgr::instance->Release();
        // The script leads the battle by itself: the end of the room sets `isWaitTeleport`,
        // `OnNextLogic` shows the end panel, and `OnShowEndPanel` ends the battle.
        load(R"(
            {name = 'hot.Data', methods = {
                {'Create', function(self) return TQ.HotBattleBase('hot.Battle', )" +
             data + R"() end},
                {'isCanSave', function(self) return false end}}},
            {name = 'hot.Battle', fields = {{'battle', ''}},
             constructors = {{'TQ.HotBattleBase', function(self, battle) self.battle = battle end}},
             methods = {
                note('OnInit', function(self) )" +
             onInit + R"( end),
                note('OnMonsterInitAtt', function(self, monster)
                    monster.name = 'Seen'
                    monster.attSet:InitAtt('HP_MAX', 77, true)
                end),
                note('OnNextLogic', function(self) self.battle:ShowEndPanel() end),
                note('OnShowEndPanel', function(self) self.battle:EndBattle() end),
                note('OnTerrainLoadEnd'), note('OnPause'),
                note('OnMonsterReward', function(self, monster) )" +
             onReward + R"( end),
                note('OnSceneLogicEnd', function(self) self.battle.isWaitTeleport = true end),
                {'OnGameStartReward', function(self) end},
                note('OnRelease', function(self) self.battle.isWaitTeleport = false end),
                note('OnEndBattle', function(self) self.battle.isWaitTeleport = false end)}})");
        qel::hotMgr::refType.InvokeMethod("Battle");
    }
    // The Lua body of `OnMonsterReward`. `beginBattle` pastes it into the source, so it has to be
    // set before that call; left empty, it returns nothing.
    std::string onReward;
    static constexpr auto IN_A_ROOM = "self.battle:BeginLogic('forest_1', nil) return true";
};

} // namespace

TEST_F(Scripts, ABattleIsLedFromItsRoomToItsEnd)
{
    for (auto data : {"TQ.BattleDataHot('hot.Data')", "nil"}) {
        SCOPED_TRACE(data);
        beginBattle(data, IN_A_ROOM);
        awaitRoom();
        auto begun = calls();
        EXPECT_TRUE(begun.starts_with("OnInit") && begun.find("OnTerrainLoadEnd") != begun.npos)
            << begun;
        EXPECT_EQ(monsters().at(0)->name, "Seen");
        // The pause changes twice, but `note` drops the repeated name, so one `OnPause` is
        // expected.
        FightTime::SetPause("test", true);
        FightTime::SetPause("test", false);
        EXPECT_EQ(calls(), "OnPause");
        clearRoom();
        playUntil("the portal", [] { return battle().isWaitTeleport; });
        EXPECT_TRUE(calls().ends_with("OnMonsterReward OnSceneLogicEnd"));
        hero().setPosition(portal() - Vector2(0, 1));
        playUntil("MainPanel");
        EXPECT_EQ(calls(), "OnNextLogic OnShowEndPanel OnRelease OnEndBattle");
    }
}

TEST_F(Scripts, NothingIsHeardByNoFunction)
{
    expectError("a function is needed, not nil");
    allowError("hot.Battle name:OnInit");
    allowError("SceneLogicConfig: not find!"); // as if it had a battle to go on with
    beginBattle("nil", "self.battle.eventSet:Subscribe('OnLoadEnd', nil)");
    playUntil("MainPanel");
}

TEST_F(Scripts, ABattleSetsHowStrongMonstersAreAndWhatTheyGive)
{
    onReward = R"(return {mid = monster.configid, level = 3,
                          rewards = {{type = 'ITEM', code = 5, amount = 2}}})";
    beginBattle("nil", IN_A_ROOM);
    awaitRoom();
    Ref monster = monsters().at(0);
    // Read while the monster lives, for the reward is compared after its death.
    int32_t id = monster->configid;
    EXPECT_EQ(monster->attSet->HP_MAX, 77);
    monster->attSet->setCurrentHp(0);
    auto& earned = battle().battleData->rewardings;
    playUntil("the reward", [&] { return !earned.empty(); });
    ASSERT_EQ(earned.size(), 1u);
    EXPECT_EQ(earned[0].mid, id);
    EXPECT_EQ(earned[0].level, 3);
    ASSERT_EQ(earned[0].rewards.size(), 1u);
    EXPECT_EQ(earned[0].rewards[0].type, NetProto::RewardType::ITEM);
    EXPECT_EQ(earned[0].rewards[0].amount, 2);
}

TEST_F(Scripts, ABattleMayEndInsideWhateverKillsTheHero)
{
    auto kill = [](IObject* actor) {
        if (actor->oid.type == ObjectType::Player)
            actor->attSet->setCurrentHp(0);
        return true;
    };
    // The hero dies while the room visits its actors or while a timer is being served, so the end
    // of the battle is set off from inside these calls.
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"a visit", [&] { logic().ForEach(kill); }},
        {"a timer", [&] { FightTime::mgr()->Register(0.1f, 1, [&] { kill(&hero()); }); }},
    };
    for (auto& [what, begin] : cases) {
        SCOPED_TRACE(what);
        beginBattle("nil", IN_A_ROOM);
        awaitRoom();
        begin();
        playUntil("MainPanel");
        EXPECT_FALSE(BattleMgr::instance->isBattleing());
    }
}

TEST_F(Scripts, WhatFailsInTheirPartOfAFileSpoilsAllOfIt)
{
    // `isBroken` makes the writer fail before it has written anything; the reader takes the one
    // number that the writer puts in.
    load(R"({name = 'hot.Data', fields = {{'isBroken', ''}}, methods = {
        {'isCanSave', function(self) return true end},
        {'OnWriter', function(self, file)
            if self.isBroken then error('no') end
            file:WriteInt32(5)
        end},
        {'OnReader', function(self, file) file:ReadInt32() end}}})");
    auto data = std::make_shared<BattleDataHot>("hot.Data");
    data->Save();
    Bytes good = files::read(data->temp_file()).value();
    allowError("Source:ScriptError");
    allowError("the data end too early");
    data->refType.SetField("isBroken", true);
    data->Save();
    // The failed save must leave the earlier file as it was, byte for byte.
    EXPECT_EQ(files::read(data->temp_file()), good);
    EXPECT_TRUE(data->Reader()) << "it names no room, and needs none";
    // With one byte missing the data can't be read to their end, so the file is refused and
    // removed.
    files::write(data->temp_file(), ByteView(good).first(good.size() - 1));
    EXPECT_FALSE(data->Reader());
    EXPECT_FALSE(files::isFile(data->temp_file()));
}

TEST_F(Scripts, ABattleThatFailsToBeginLeadsBackToTheMainScreen)
{
    expectError("InvokeMethodReturn type:hot.Battle name:OnInit");
    expectError("ScriptError");
    expectError("SceneLogicConfig: not find!"); // it tries to resume, and has no room
    // `OnInit` fails before it has begun a room, and the main screen has to come nonetheless.
    beginBattle("nil", "error('no')");
    playUntil("MainPanel");
    EXPECT_FALSE(BattleMgr::instance->isBattleing());
}

TEST_F(Scripts, AnActorLivesByItsScriptAndByTheBaseWhereThatIsSilent)
{
    // `Idle` is mapped to `TQ.Prison`, so the state that the actor rests in tells whether the
    // factory of the script was used.
    load(R"({name = 'hot.Actor', methods = {
        {'roleSkinConfig', function(self) return Config.CsvLoadAll.Get('RoleSkinLO', 201) end},
        {'GetStateFactory', function(self)
            return {Creates = {Idle = TQ.StateMisc.Create('TQ.Prison')}}
        end},
        {'GetShowName', function(self) return 'Guest' end},
        {'level', function(self) return 7 end},
        {'GetDefaultSkill', function(self) return 42 end},
        {'isEnemy', function(self, other) return 0 end},
        note('InitAtt'), note('OnLoadModelEnd'), note('OnUpdate'), note('OnDestroy')}})");
    expectError("type:hot.Actor field:OnLoadEnd not find!");
    Ref actor = qel::hotMgr::refType.InvokeMethod("Actor").as<HotObjectBase>();
    EXPECT_EQ(toText(actor->oid), "Monster.900");
    actor->Init();
    playUntil("the actor", [&] { return actor->initState == InitState::Inited; });
    playFor(0.1);
    EXPECT_EQ(calls(), "InitAtt OnLoadModelEnd OnUpdate");
    EXPECT_TRUE(::cast<Prison>(actor->stateMgr->current.get())) << "as its script says";
    EXPECT_EQ(actor->level(), 7);
    EXPECT_EQ(actor->defaultSkillid(), 42);
    // The script says nothing about the icon, so it has to equal that of an ordinary dummy.
    EXPECT_EQ(actor->headIcon(), dummy({0, 3}).headIcon());
    EXPECT_TRUE(actor->isEnemy(&hero())) << "0 is no flag";

    // Drops the updates recorded so far, so that only what `Destroy` sets off is left.
    calls();
    actor->Destroy();
    playFor(0.1);
    EXPECT_EQ(calls(), "OnDestroy");
}
