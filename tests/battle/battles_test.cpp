#include "battle/battle_test.h"

#include "battle/actors/state_mgr.h"
#include "battle/adventure_battle.h"
#include "battle/chapter_battle.h"
#include "battle/crusade_battle.h"
#include "battle/models/title_parts.h"
#include "battle/skills/buff_mgr.h"
#include "config/needs.h"
#include "engine/files/files.h"
#include "engine/reflection/hotfix.h"
#include "hex.h"
#include "modules/activity/activity_module.h"
#include "modules/dungeon/dungeon_module.h"
#include "modules/pet/pet_module.h"
#include "modules/system/count_module.h"
#include "net/messages/adventure.h"
#include "net/messages/dungeon.h"
#include "net/messages/result_codes.h"

#include <future>

using namespace TQ;
using namespace TQ::NetProto;

namespace {

class Battles : public BattleTest {
public:
    // Each frame first takes whatever is offered and only then looks at `isSo`, so an open offer
    // cannot hold up the fight. The limit is ten times the usual one, as whole rooms are fought
    // within it.
    void playAlone(std::string_view what, const std::function<bool()>& isSo)
    {
        hero().setIsAutoBattle(true);
        playUntil(
            what, [&] { return accept(), isSo(); }, 600);
    }
    // The hero must come near before the wait, because treasures open only there and the portal
    // follows them. `leaveRoom` then finds the portal open already.
    void finishRoom()
    {
        clearRoom();
        approachPortal();
        playUntil("the portal", [&] { return accept(), battle().isWaitTeleport; });
        leaveRoom();
    }
    void start(std::string_view skillPanel)
    {
        playUntil(skillPanel);
        tap("开始挑战");
    }
    /// Whose end is then told to the server.
    void killAll()
    {
        // Kills anew each frame, so that those who come later fall as well. It stops at the last
        // death, without waiting for the room to be complete as `clearRoom` does, so a test can
        // step in between.
        playUntil("the last monster's death",
                  [] { return logic().KillAllMonster(), logic().allMonsterDeath; });
    }
    // Hides the panel directly instead of pressing its button. It fits only the end of a battle,
    // for it insists on the main screen and on no battle going on.
    void close(std::string_view resultPanel)
    {
        playUntil(resultPanel);
        shown(resultPanel).Hide(true);
        playUntil("MainPanel");
        EXPECT_FALSE(BattleMgr::instance->isBattleing());
    }

    // Looks through all requests recorded so far, so the list grows from fight to fight within a
    // test. Tests that fight several times therefore take the last one or compare the size with an
    // earlier one.
    std::vector<Any> sent(int16_t module, int16_t command)
    {
        std::vector<Any> all;
        for (auto& request : client.game.requests())
            if (request.module == module && request.command == command)
                all.push_back(StandIn::Params{request.body}["result"]);
        return all;
    }
    /// There must be exactly one.
    FightEndVo report()
    {
        // With no report `at` throws and ends the test; with several the test fails but goes on
        // with the first.
        EXPECT_EQ(sent(13, 3).size(), 1u);
        return sent(13, 3).at(0).to<FightEndVo>();
    }
    // As a set, so several rewards from one source count once and their order does not matter.
    static std::set<std::string> sources(const FightEndVo& report)
    {
        std::set<std::string> all;
        for (auto& unit : report.rewardUnitVos)
            all.insert(unit.monsterSource);
        return all;
    }
    // Asks the data class itself for the path, so the tests look where the client really saves.
    static std::string file() { return ChapterBattleData().temp_file(); }
};

TEST_F(Battles, AHeroOnItsOwnFightsThroughAChapterAndIsPaid)
{
    enter();
    int32_t gold = world.wallet[CurrencyType::GOLD];
    chapter(2);
    // With a million HP the outcome does not hang on how well the automatic hero fights.
    giveHero("HP_MAX", 1e6);
    EXPECT_TRUE(files::isFile(file()));
    for (int32_t level = 0; level < 6; ++level) {
        // The level alone could be right while its room still loads, so the room must have begun
        // too.
        playAlone("the room",
                  [&] { return battle().isBeginBattle && battle().chapterMap()->level == level; });
        playFor(2.5);
        picture(filled("chapter_{0}", level));
    }
    playAlone("the result", [&] { return shows("BattleResultPanel"); });
    EXPECT_GE(battle().battleData->buffers.size(), 5u) << "levels, the angel and the box";
    close("BattleResultPanel");

    auto end = report();
    EXPECT_EQ(end.moduleResult.to<ChallengeEndParam>().level, 5);
    // Six levels are played but only five sources appear: nothing is rewarded under 203.
    EXPECT_EQ(sources(end), (std::set<std::string>{"201", "202", "204", "205", "206"}));
    EXPECT_EQ(end.rewardUnitVos.back().monsterId, "252");
    EXPECT_GT(world.wallet[CurrencyType::GOLD], gold);
    EXPECT_EQ(DungeonModule::instance->GetCurrentProgress(2), 5);
    // A file that stayed would make the next start of the client offer to go on with a battle that
    // is over.
    EXPECT_FALSE(files::isFile(file()));
}

TEST_F(Battles, ABoxOpensForAHeroThatComesNearAndThenThePortalShowsWhatIsNext)
{
    enter();
    chapter(1);
    // Three rooms are finished in full. The fourth is only cleared, so that the hero is still far
    // from the box when it is looked at.
    for (int i = 0; i < 3; ++i)
        finishRoom();
    clearRoom();
    playFor(3);
    auto& box = *logic().treasures.at(0);
    picture("box_sign");
    // Both must be false: clearing the room neither shows the box nor opens the portal while the
    // hero stays away.
    EXPECT_FALSE(box.root->activeSelf() || battle().isWaitTeleport);
    // The reward with this id is booked before the box is opened; opening it is only what the
    // player sees.
    EXPECT_EQ(battle().battleData->rewardings.back().mid, 290);
    approachPortal();
    // Falls between two events: after 0.8 seconds the box is visible, but its offer has not opened
    // yet.
    playFor(0.8);
    picture("box");
    EXPECT_TRUE(box.root->activeSelf() && !shows("SelectBuffPanel"));
    playUntil("SelectBuffPanel");
    std::string gold = Lang::To("{0}x{1}", Lang::To("金币"), "");
    playUntil("its notice", [&] { return accept(), reads(gold); });
    picture("box_notice");
    playUntil("the portal", [&] { return accept(), battle().isWaitTeleport; });
    EXPECT_TRUE(logic().treasures.empty());
    leaveRoom();
    clearRoom();
    approachPortal();
    playUntil("the portal", [&] { return accept(), battle().isWaitTeleport; });
    playFor(1);
    picture("portal");
    // Five rooms are cleared by now, and the sign on the portal already tells of the boss behind
    // it.
    EXPECT_TRUE(TerrainLoad::currentTerran->portal->find("Sign/Boss")->activeInHierarchy());
}

// This chapter is begun on the client itself and not by a fight from the server, which is why no
// report may follow.
TEST_F(Battles, TheNewbieChapterIsWonWithTheFirstLevelsStrengthAndReportsNothing)
{
    enter();
    PetModule::instance->petLoginInfoVo.petVos.clear();
    BattleMgr::instance->BeginCapter(0);
    awaitRoom();
    // The base values come first, since `giveHero` then sets HP_MAX and fills the current HP up to
    // it.
    hero().attSet->InitBaseAtt({{"ATTACK", 50}, {"ATTACK_SPEED", 1}}, false);
    giveHero("HP_MAX", 600);
    // A death ends the wait as well, so a lost fight fails at the next line and not after ten
    // minutes of play.
    playAlone("the end", [&] { return !BattleMgr::instance->isBattleing() || hero().isDeath(); });
    ASSERT_FALSE(BattleMgr::instance->isBattleing());
    settle();
    EXPECT_TRUE(shows("MainPanel"));
    EXPECT_EQ(sent(50, 2).size(), 1u);
    EXPECT_EQ(sent(13, 3).size(), 0u);
    EXPECT_FALSE(files::isFile(file()));
}

TEST_F(Battles, AFallenHeroComesBackByItsBuffThenForMoneyAndThenNoMore)
{
    enter();
    chapter(1);
    finishRoom();
    monsters().at(0)->attSet->setCurrentHp(0); // what it drops is lost with the room
    auto& atts = *hero().attSet;
    // Each copy of buff 221 pays for one revival, so two of them carry the hero through the first
    // two falls.
    for (int i = 0; i < 2; ++i)
        hero().AddBuff(Config::BuffEffectConfigLO::Get(221), true, false);
    for (int left : {1, 0}) {
        settle();
        killHero();
        // The revival comes on its own, more than nine and at most twelve seconds after the fall;
        // until then the battle stands still under its message.
        playFor(9);
        EXPECT_TRUE(reads("拥有复活BUFF") && FightTime::isPause);
        playUntil(
            "the revival", [&] { return !hero().isDeath(); }, 3);
        EXPECT_EQ(atts.CURRENT_HP, atts.HP_MAX / 2);
        // The buff is used up in the saved list too: of two copies one is left after the first
        // fall and none after the second.
        EXPECT_EQ(std::ranges::count(battle().battleData->buffers, 221), left);
    }

    for (int paid = 0; paid < 2; ++paid) {
        settle();
        killHero();
        playUntil("RevivalPanel");
        tap("立即复活");
        EXPECT_FALSE(hero().isDeath() || FightTime::isPause);
        // A paid revival gives more than 60% of the HP, where the buff gave exactly half.
        EXPECT_GT(atts.CURRENT_HP, atts.HP_MAX * 0.6);
    }
    // Buffs and paid revivals are both used up, so this fall must lead to the result without
    // another question.
    killHero();
    close("BattleResultPanel");
    // Only the two paid revivals ask the server; those by the buff do not.
    EXPECT_EQ(sent(13, 1).size(), 2u);
    // The hero fell in the second room, so the first, level 0, is the last one it has finished.
    EXPECT_EQ(report().moduleResult.to<ChallengeEndParam>().level, 0);
    EXPECT_EQ(sources(report()), std::set<std::string>{"101"});
    EXPECT_EQ(world.player.exp, 1200 + 20) << "for the floor before";
    EXPECT_FALSE(files::isFile(file()));
}

// Once the end has been asked for, a death and an exit must neither open a panel of their own nor
// end the battle a second time.
TEST_F(Battles, WhatHappensWhileTheResultIsOnItsWayChangesNothing)
{
    enter();
    chapter(1);
    logic().KillAllMonster();
    battle().ShowEndPanel();
    killHero();
    battle().Exit();
    playFor(4);
    EXPECT_FALSE(shows("RevivalPanel") || shows("SelectBuffPanel"));
    close("BattleResultPanel");
    // Called only for its check that there is exactly one report.
    report();
}

TEST_F(Battles, AfterTheEndNoChestOpensAndNoPortalLeadsOn)
{
    enter();
    BattleMgr::instance->BeginCapter(0); // stays for two seconds
    awaitRoom();
    // With the row of map 104 this room gets a box, which the test needs to have one half open
    // when the battle ends.
    dynamic_cast<ChapterBattle&>(battle()).data->mapConfig = Config::DungeonMapConfigLO::Get(104);
    clearRoom();
    playUntil("the box", [] { return !logic().treasures.empty(); });
    approachPortal();
    playFor(0.8);
    battle().ShowEndPanel();
    // Shorter than the two seconds for which the battle stays, so the look is taken while a chest
    // or portal could still do something.
    playFor(1.5);
    EXPECT_FALSE(shows("SelectBuffPanel") || battle().isWaitTeleport || files::isFile(file()));
    playUntil("the end", [] { return !BattleMgr::instance->isBattleing(); });
}

TEST_F(Battles, OnlyWhoClearsTheLastRoomAliveHasPassed)
{
    enter();
    struct {
        const char* what;
        bool isCleared, isKilled;
        const char* room;
    } cases[] = {{"a victory", true, false, ""},
                 {"a death", false, true, ""},
                 {"a quit", false, false, ""},
                 {"a room without monsters", true, false, "forest_rest"}};
    for (auto& [what, isCleared, isKilled, room] : cases) {
        chapter(1);
        auto& data = *dynamic_cast<ChapterBattle&>(battle()).data;
        // On the last map of the chapter, clearing this single room is enough to win.
        data.mapConfig = data.Chapter->last();
        // Without revivals a death leads straight to the result instead of to the question about
        // paying.
        battle().revivalConfig->revivalCount = 0;
        if (*room) {
            battle().BeginLogic(room);
            awaitRoom();
        }
        if (isCleared)
            clearRoom();
        // A death ends the battle by itself; in the other cases the test has to ask for the end.
        if (isKilled)
            killHero();
        else
            battle().ShowEndPanel();
        playUntil("BattleResultPanel");
        // This text belongs to a defeat, so it must show exactly when the room was not cleared.
        EXPECT_EQ(reads("变得更强"), !isCleared) << what;
        close("BattleResultPanel");
    }
}

// With a single map the first level is also the last, so the level reached cannot tell a fall from
// a victory. The fall is tried first, because a pass, once counted, would hide it.
TEST_F(Battles, WhoFallsInAChapterOfOneMapHasNotPassedIt)
{
    enter();
    auto row = Config::DungeonMapConfigLO::GetChapter(2);
    auto& maps = const_cast<Config::DungeonMapConfigLO::Chapter&>(*row).maps;
    auto all = maps;
    // The row is the one that the whole client reads, hence the copy above and its return at the
    // end.
    maps.resize(1);
    for (bool isCleared : {false, true}) {
        chapter(2);
        battle().revivalConfig->revivalCount = 0;
        if (isCleared)
            clearRoom();
        isCleared ? battle().ShowEndPanel() : killHero();
        close("BattleResultPanel");
        EXPECT_EQ(DungeonModule::instance->IsComplete(2), isCleared);
    }
    maps = all;
}

TEST_F(Battles, WhoLeavesBesideAnOpenPortalKeepsWhatTheRoomHasGiven)
{
    enter();
    struct {
        std::function<void()> begin;
        const char *resultPanel, *source;
    } cases[] = {{[&] { chapter(1); }, "BattleResultPanel", "101"},
                 {[&] {
                      fight(FightType::ADVENTURE, 14);
                      start("AdventureRandomSkillPanel");
                      leaveRoom();
                  },
                  "AdventureResultPanel", "14"}};
    for (auto& [begin, resultPanel, source] : cases) {
        begin();
        clearRoom();
        approachPortal();
        playUntil("the portal", [&] { return accept(), battle().isWaitTeleport; });
        // Taken before the battle is left, to compare with the report: leaving through the pause
        // menu may neither lose a reward nor add one.
        size_t earned = battle().battleData->rewardings.size();
        open("BattlePausePanel");
        client.press("退出战斗");
        close(resultPanel);
        // The second case sends its own report after that of the first, so only the last one
        // belongs to this round.
        auto end = sent(13, 3).back().to<FightEndVo>();
        EXPECT_EQ(end.rewardUnitVos.size(), earned);
        EXPECT_EQ(sources(end), std::set<std::string>{source});
    }
}

TEST_F(Battles, WhoHasLessThanOneHpGoesOnWithOne)
{
    enter();
    chapter(1);
    auto data = battle().battleData;
    // One value from below and one from above the allowed range: 0.4 comes back as 1, and a
    // million as the hero's HP_MAX.
    for (double hp : {0.4, 1e6}) {
        // The battle goes first, so that the values written below come from the test and not from
        // a fight still running. Its data lives on through the pointer held here.
        BattleMgr::instance->Release();
        data->currentHp = hp;
        data->currentMp = 7;
        data->Save();
        BattleMgr::instance->Begin(BattleDataBase::ReaderCache());
        awaitRoom();
        EXPECT_EQ(hero().attSet->CURRENT_HP, std::clamp(hp, 1.0, hero().attSet->HP_MAX));
        EXPECT_EQ(hero().attSet->CURRENT_MP, 7);
    }
    // The display follows the same rule during a fight: a hero with 0.4 HP is alive, so its bar
    // must not show 0.
    hero().attSet->setCurrentHp(0.4);
    EXPECT_EQ(Scene::current().findAny<PlayerBloodBar>()->currentValue->text(), "1");
}

TEST_F(Battles, TheNextOneIsMadeWhenTheLastOneHasGone)
{
    enter();
    chapter(1);
    // The hook runs while a battle is being constructed, the very moment at which no older one may
    // be left.
    auto making = hotfix::find("TQ.BattleBase", "_c__Hotfix_ctor");
    int made = 0;
    making->fill([&](std::span<Any> args) {
        ++made;
        EXPECT_FALSE(BattleMgr::instance->isBattleing());
        EXPECT_FALSE(args[1].isNone()) << "its data";
        return Any();
    });
    BattleMgr::instance->BeginBattle({.fightId = 1, .moduleInfo = 1});
    // The data handed over is that of the battle which this call replaces. The check in the hook
    // shows that it survives the old battle's end.
    BattleMgr::instance->Begin(BattleMgr::instance->current->battleData);
    making->clear();
    EXPECT_EQ(made, 2);
}

TEST_F(Battles, ItsLastHooksStillFindIt)
{
    enter();
    std::string called;
    hotfix::Slot* hooks[] = {hotfix::find("TQ.BattleBase", "__Hotfix_OnRelease"),
                             hotfix::find("TQ.BattleBase", "__Hotfix_OnEndBattle")};
    // `hook` is captured by value because the loop variable is gone when the battle calls it.
    // Cutting nine characters takes `__Hotfix_` off the name, and a question mark would tell that
    // the battle was no longer there.
    for (auto hook : hooks)
        hook->fill([&, hook](std::span<Any> args) {
            called += hook->name().substr(9) + (args[0].as<BattleBase>() ? " " : "? ");
            return Any();
        });
    for (bool isLeft : {true, false}) {
        chapter(1);
        Ref battle = &this->battle();
        // Ending a battle includes its release, while a release alone does not count as an end.
        // Hence the three calls expected below: two from the first round and one from the second.
        isLeft ? battle->EndBattle() : battle->Release();
        EXPECT_FALSE(battle);
    }
    for (auto hook : hooks)
        hook->clear();
    EXPECT_EQ(called, "OnRelease OnEndBattle OnRelease ");
}

TEST_F(Battles, AnOfferWaitsForTheAnswerToTheOneBefore)
{
    enter();
    chapter(1);
    giveHero("START_PASSIVE", 1);
    clearRoom();
    playUntil("SelectBuffPanel"); // a new level
    // Comes while the offer for the new level is still open. Both buffs must arrive in the end, so
    // the second offer may neither replace the first nor be dropped.
    battle().OnGameStartReward({});
    playUntil("both", [&] { return accept(), battle().battleData->buffers.size() == 2; });
    EXPECT_TRUE(battle().isWaitTeleport);
}

TEST_F(Battles, WhatHoldsTheHeroStaysBehindInItsRoom)
{
    enter();
    chapter(1);
    // A hero that is held still gets through the portal here, as the test sets its position
    // directly. The state must not follow it into the next room.
    hero().stateMgr->Enter(StateType::Prison);
    finishRoom();
    EXPECT_FALSE(hero().isIn(StateType::Prison));
}

TEST_F(Battles, ALostConnectionLeadsBackToTheRoomWithTheSameDrops)
{
    enter();
    chapter(1);
    hero().attSet->setCurrentHp(500);
    hero().AddBuff(Config::BuffEffectConfigLO::Get(205), true, false);
    finishRoom();
    auto before = battle().battleData;
    // Kills all in the room and writes the rewards down as text. Called before and after the
    // break, it shows whether the same room is played again with the same draws.
    auto drops = [&] {
        logic().KillAllMonster();
        return Network::Packet::ToString(battle().battleData->rewardings);
    };
    std::string first = drops();

    // The reference empties itself when the battle goes, which tells the old battle from the one
    // that takes its place.
    Ref interrupted = &battle();
    client.game.hangUp();
    // First the battle has to stop or go, and only then may a new one count as the way back. The
    // frames pass inside the conditions so that the game goes on while the network is waited for.
    ASSERT_TRUE(client.until([&] { return pass(frame), FightTime::isPause || !interrupted; }));
    ASSERT_TRUE(client.until(
        [&] { return pass(frame), !interrupted && BattleMgr::instance->isBattleing(); }));
    awaitRoom();
    auto& data = *battle().battleData;
    EXPECT_TRUE(shows("BattlePanel") && !FightTime::isPause);
    EXPECT_EQ(battle().chapterMap()->id, 102);
    EXPECT_EQ(data.logicFileName, before->logicFileName);
    EXPECT_EQ(data.fightId, before->fightId);
    EXPECT_EQ(data.buffers, before->buffers);
    EXPECT_EQ(data.monsterRewards.size(), 3u);
    // The file keeps whole HP only, so the fraction that the hero had before is gone.
    EXPECT_EQ(hero().attSet->CURRENT_HP, std::floor(before->currentHp));
    EXPECT_GE(hero().attSet->TRAJE_FACE, 1);
    // The new battle draws from the saved seed, so a broken connection gives nobody a second try
    // at better drops.
    EXPECT_EQ(drops(), first);
}

TEST_F(Battles, AClientThatWasClosedOffersToGoOn)
{
    enter();
    chapter(1);
    finishRoom();
    // Entering again stands for a new start of the client, which finds the file of the unfinished
    // battle.
    enter();
    EXPECT_TRUE(reads("检测到有上次未完成的战斗，是否继续？"));
    tap("确定");
    awaitRoom();
    EXPECT_EQ(battle().chapterMap()->id, 102);
    // The buff taken in the first room has come back with the file.
    EXPECT_EQ(battle().battleData->buffers.size(), 1u);
    giveHero("HP_MAX", 1e6);
    playAlone("the next room", [&] { return battle().chapterMap()->id == 103; });
}

TEST_F(Battles, TheEndOfOneFromAnEarlierGameTakesNoLaterOnesRewards)
{
    enter();
    chapter(1);
    finishRoom();
    // The new world has never heard of the fight that the client's file still holds. Its end is
    // paid all the same, with 20 experience for the finished floor.
    auto game = StandIn::World::open(client.game); // as ./play does each time
    enter();
    tap("确定");
    awaitRoom();
    battle().ShowEndPanel();
    close("BattleResultPanel");
    EXPECT_EQ(game->player.exp, 1200 + 20);
    game->startFight(FightType::DUNGEON, 1);
    playUntil("the next one", [] { return BattleMgr::instance->isBattleing(); });
    awaitRoom();
    finishRoom();
    battle().ShowEndPanel();
    close("BattleResultPanel");
    // The fight from the new world earns its own 20. The end of the old one must not make it look
    // as if it had been paid already.
    EXPECT_EQ(game->player.exp, 1200 + 20 + 20);
}

TEST_F(Battles, AFileHoldsWhatABattleNeedsToGoOn)
{
    enter();
    ChapterBattleData data;
    // The values are set in the order in which the file holds them, which makes the bytes below
    // easier to follow.
    data.fightId = 1;
    data.monsterRewards = {{1001, 5, {{RewardType::ITEM, 300, 1}}}};
    data.logicFileName = "street_2";
    data.buffers = {205};
    data.currentHp = 1234.9;
    data.currentMp = 7;
    data.skillCdDic[12] = 2.7f;
    data.random.Seed = 0x1234;
    data.mapConfig = Config::DungeonMapConfigLO::Get(102);
    data.Chapter = data.mapConfig->chapter;
    data.logics = {"a", "b"};
    data.sceneExpValue = 100;
    data.Save();
    // Compared byte by byte, so a change in the order or width of a field shows here, before it
    // makes files already saved unreadable.
    EXPECT_EQ(hex(files::read(file()).value()),
              "01 00 00 00 00 00 00 00 00 "                            // the fight
              "01 E9 07 05 01 02 AC 02 01 00 FF FF FF FF 00 "          // a monster's reward
              "08 73 74 72 65 65 74 5F 32 01 CD 01 D2 09 07 01 0C 02 " // room, buff, HP, MP, skill
              "34 12 00 00 00 00 00 00 01 66 02 01 61 01 62 64"); // draws, map, rooms, experience
    // Read back into a fresh object, a map of the newbie chapter has to lead to its chapter again,
    // as any other map does.
    data.mapConfig = Config::DungeonMapConfigLO::Get(1);          // of the newbie chapter
    data.Chapter = data.mapConfig->chapter;
    data.Save();
    ChapterBattleData newbie;
    EXPECT_TRUE(newbie.Reader());
    EXPECT_EQ(newbie.Chapter, data.Chapter);
}

TEST_F(Battles, TheChaptersSpeedFollowsThePlayersPower)
{
    enter();
    // A player with exactly this power plays at ratio 1.
    float even = float(Config::DungeonChapterConfigLO::Get(1)->controlFight);
    struct {
        int32_t map;
        float power, ratio;
    } cases[] = {{101, 1, 1},    {101, 4, 0.9f}, {101, 0.25f, 1.2f},
                 {101, 0, 1.2f}, {1, 4, 1},      {101, 1 / 1.21f, 1.1f}};
    // The expected ratios fit the square root of the chapter's power over the player's, held
    // between 0.9 and 1.2: a power of 1/1.21 gives 1.1, while 4 would give 0.5 and stops at 0.9.
    // No power at all gives the upper bound, and the newbie map stays at 1.
    for (auto& [id, power, ratio] : cases) {
        needs::player = [&] { return needs::Player{.fight = int64_t(even * power)}; };
        ChapterBattleData data;
        data.mapConfig = Config::DungeonMapConfigLO::Get(id);
        EXPECT_NEAR(data.FixRatio(), ratio, 0.001f) << id << " " << power;
    }
}

TEST_F(Battles, ThePlayersOwnSeedDecidesTheDrops)
{
    enter();
    auto drops = [&](int64_t own, int64_t others) {
        // The player's own entry stands second, so taking the seed of the first would show up
        // below.
        BattleMgr::instance->BeginBattle(
            {.fightId = 1,
             .moduleInfo = 1,
             .fightUnitVos = {{.playerId = 5, .rewardRandomSeed = others},
                              {.playerId = world.player.id, .rewardRandomSeed = own}}});
        awaitRoom();
        logic().KillAllMonster();
        return Network::Packet::ToString(battle().battleData->rewardings);
    };
    std::string first = drops(7, 1);
    // Another player's seed changes nothing, and the player's own changes the drops.
    EXPECT_EQ(drops(7, 2), first);
    EXPECT_NE(drops(8, 1), first);
}

TEST_F(Battles, ADemonBargainsNoMoreOftenThanItsMapAllows)
{
    enter();
    struct {
        const char* answer;
        int32_t before;
        size_t buffs;
    } cases[] = {{"接受", 0, 2}, {"拒绝", 0, 0}, {"", 1, 0}};
    for (auto& [answer, before, buffs] : cases) {
        SCOPED_TRACE(answer);
        chapter(1);
        auto& chapter = dynamic_cast<ChapterBattle&>(battle());
        // A row made only for this round. The battle keeps just a pointer to it, so it has to be
        // released before the round ends.
        Config::DungeonMapConfigLO map;
        map.chapter = chapter.data->Chapter;
        map.demon = {1, 1}; // one, and for certain
        chapter.data->mapConfig = &map;
        chapter.demonCount = before;
        clearRoom();
        approachPortal();
        if (*answer) {
            playUntil("DemonBuffPanel");
            client.press(answer);
        }
        // Nothing is accepted here, so an offer that should not come would keep the portal shut
        // and fail the test.
        playUntil("the portal", [] { return battle().isWaitTeleport; });
        EXPECT_EQ(chapter.data->buffers.size(), buffs);
        // The same in all three cases: an accepted and a refused bargain both raise the count from
        // 0 to 1, and the last case starts at 1 and sees no demon.
        EXPECT_EQ(chapter.demonCount, 1);
        EXPECT_TRUE(logic().treasures.empty());
        BattleMgr::instance->Release(); // before the map goes
    }
}

TEST_F(Battles, NoOfferGoesBeyondABuffsLimitHoweverOftenItComes)
{
    using Config::BuffEffectConfigLO;
    enter();
    chapter(2); // where each of them is unlocked
    auto& chapter = dynamic_cast<ChapterBattle&>(battle());
    auto& data = *chapter.data;
    for (int levels = 0; levels < 40; ++levels) {
        auto offer = BuffEffectConfigLO::GetSceneUpgrade(data.Chapter, data.localRandom);
        ASSERT_EQ(offer.size(), 3u);
        auto isLimited = [](auto buff) { return buff->limitCount > 0; };
        // Takes a buff with a limit whenever one is offered, and otherwise the first of the three.
        // So the limits are reached early and most of the offers come after that.
        hero().AddBuff(*std::ranges::max_element(offer, {}, isLimited), true, false);
    }

    Config::DungeonMapConfigLO map;
    map.chapter = data.Chapter;
    map.depotType = 290;
    map.welfare = {230, 204};
    map.demon = {1, 1}; // one, and for certain
    data.mapConfig = &map;
    clearRoom();
    approachPortal();
    Any args[] = {&chapter};
    // The same room is made to end again and again, which brings its gifts each time without
    // fighting through new rooms.
    for (int rooms = 0; rooms < 8; ++rooms) {
        playUntil("the portal", [&] { return accept(), chapter.isWaitTeleport; });
        // Taken back by hand, or the next wait would see the portal of the round before.
        chapter.isWaitTeleport = false;
        hotfix::find("TQ.ChapterBattle", "__Hotfix_OnSceneLogicEnd")->callOriginal(args);
    }
    // At least 40 + 14 + 2 = 56 buffs, which proves that the rounds really gave something and the
    // limits below were put to the test.
    EXPECT_GE(data.buffers.size(), 40u + 7 * 2 + 2);
    for (int32_t id : std::set(data.buffers.begin(), data.buffers.end())) {
        auto buff = BuffEffectConfigLO::Get(id);
        auto taken = std::ranges::count(data.buffers, id);
        // What works on the hero and what is recorded for saving must agree for each buff. A limit
        // of 0 means none.
        EXPECT_EQ(hero().buffMgr->BuffCount(id), taken) << buff->name.text();
        EXPECT_TRUE(buff->limitCount == 0 || taken <= buff->limitCount) << buff->name.text();
    }
    BattleMgr::instance->Release(); // before the map goes
}

TEST_F(Battles, AGiftThatIsNoneKeepsNobodyInTheRoom)
{
    enter();
    allowError("福利奖励，抽到非技能奖励!");
    allowError("奖励技能未配置");
    struct {
        const char* what;
        int32_t box;
        std::optional<Config::DungeonWelfare> angel;
        size_t buffs;
    } cases[] = {{"an angel's second gift", 0, {{230, 999}}, 1},
                 {"a box without anything in it", 9, {}, 0}};
    // Both rows offer something that cannot be given. The client logs an error, but the portal
    // must open nevertheless, and the angel's first gift still counts.
    for (auto& [what, box, angel, buffs] : cases) {
        SCOPED_TRACE(what);
        chapter(1);
        auto& data = *dynamic_cast<ChapterBattle&>(battle()).data;
        Config::DungeonMapConfigLO map;
        map.chapter = data.Chapter;
        map.depotType = box;
        map.welfare = angel;
        data.mapConfig = &map;
        clearRoom();
        approachPortal();
        playUntil("the portal", [&] { return accept(), battle().isWaitTeleport; });
        EXPECT_EQ(data.buffers.size(), buffs);
        BattleMgr::instance->Release(); // before the map goes
    }
}

TEST_F(Battles, ASingleRoomAsksWhatToDo)
{
    enter();
    // This room belongs to no fight of the server's, so both questions come from the client and no
    // report is sent at the end.
    room("street_1");
    killHero();
    playUntil("the question", [&] { return reads("您被杀死了！"); });
    settle();
    tap("复活");
    EXPECT_EQ(hero().attSet->CURRENT_HP, hero().attSet->HP_MAX);
    clearRoom();
    playUntil("the answer", [&] { return reads("你杀光了所有的怪！"); });
    settle();
    tap("返回主界面");
    playUntil("MainPanel");
    EXPECT_FALSE(BattleMgr::instance->isBattleing());
    EXPECT_EQ(sent(13, 3).size(), 0u);
}

TEST_F(Battles, ADamagedFileIsDeletedOrStillMakesABattle)
{
    enter();
    chapter(1);
    finishRoom();
    Bytes good = files::read(file()).value();
    BattleMgr::instance->Release();
    allowError(""); // each says what is wrong with it
    // A file cut off at any point, even an empty one, must be refused and also deleted, or the
    // client would stumble over it at every start.
    for (size_t size = 0; size < good.size(); ++size) {
        files::write(file(), ByteView(good).first(size));
        EXPECT_FALSE(BattleDataBase::ReaderCache()) << size;
        EXPECT_FALSE(files::isFile(file())) << size;
    }
    for (size_t i = 0; i < good.size(); ++i) {
        Bytes damaged = good;
        // Turning all bits of one byte can still leave a readable file. So the test asks only that
        // the file stays exactly when data came of it.
        damaged[i] ^= 0xff;
        files::write(file(), ByteView(damaged));
        auto saved = BattleDataBase::ReaderCache();
        EXPECT_EQ(files::isFile(file()), saved != nullptr) << i;
        // Of the files that can still be read, those with a damaged byte at 0, 8, 16 and so on are
        // also played, up to a room with monsters in it.
        if (!saved || i % 8)
            continue;
        BattleMgr::instance->Begin(saved);
        awaitRoom();
        EXPECT_FALSE(monsters().empty()) << i;
    }
}

TEST_F(Battles, AnAdventureClimbsFromItsEmptyRoomToTheLastLevel)
{
    enter();
    fight(FightType::ADVENTURE, 14);
    start("AdventureRandomSkillPanel");
    // The adventure opens with a room to rest in, whose portal is left without a fight; the level
    // asked for comes behind it.
    EXPECT_TRUE(monsters().empty());
    leaveRoom();
    for (int32_t level : {14, 15}) {
        EXPECT_EQ(dynamic_cast<AdventureBattle&>(battle()).data->mapConfig->id, level);
        clearRoom();
        playUntil("AdventureSuccessPanel");
        picture("adventure_cleared");
        leaveRoom();
    }
    playUntil("AdventureResultPanel");
    EXPECT_TRUE(reads("当前排名：128")) << "as in the ranking";
    close("AdventureResultPanel");
    EXPECT_EQ(report().moduleResult.to<AdventureFightEndParam>().endLevel, 15);
    EXPECT_EQ(sources(report()), (std::set<std::string>{"14", "15"}));
}

TEST_F(Battles, TheHeroFollowsTheStickHoweverFarTheServerIs)
{
    // From here on the server no longer answers, so the next request stays open for as long as the
    // test likes.
    auto silence = [&] { client.game.trouble(StandIn::Trouble::Silence, {}); };
    auto clearRoomOf = [&](FightType type, Any moduleInfo, std::string_view skillPanel) {
        fight(type, std::move(moduleInfo));
        start(skillPanel);
        leaveRoom();
        killAll();
        // After the last death but before the room's end goes on, so that the request which
        // follows remains without an answer.
        silence();
        pass(2);
    };
    struct {
        const char* asked;
        std::function<void()> begin;
    } cases[] = {{"before the battle",
                  [&] {
                      silence();
                      CountModule::instance->send_entryNewbieChapter();
                      BattleMgr::instance->BeginCapter(0);
                      client.until([&] { // without the waits for the server of `awaitRoom`
                          pass(frame);
                          return BattleMgr::instance->isBeginBattle() && shows("BattlePanel");
                      });
                  }},
                 {"what has begun meanwhile",
                  [&] {
                      chapter(1);
                      silence();
                      ActivityModule::instance->onRec_globalActivityStateChange(
                          {"bundles", ActivityState::START});
                  }},
                 {"who else has come so far",
                  [&] { clearRoomOf(FightType::ADVENTURE, 14, "AdventureRandomSkillPanel"); }},
                 {"which boss is next", [&] {
                      clearRoomOf(FightType::CRUSADE, CrusadeFightModuleParams{0, 1, 5000, 1},
                                  "CrusadeRandomSkillPanel");
                  }}};
    for (auto& [asked, begin] : cases) {
        SCOPED_TRACE(asked);
        // Each case ends with a silent server, so the next one needs a new start.
        enter();
        begin();
        // Makes sure that a request is really open; otherwise the hero's steps would prove
        // nothing.
        EXPECT_TRUE(isAsking());
        push({0, 1});
        // `pass` and not `playFor`, because playing waits for the server, which is silent here.
        pass(0.1);
        EXPECT_TRUE(hero().isIn(StateType::Move));
        letGo();
    }
}

TEST_F(Battles, AnAdventureThatBeginsAnewGoesOnAtTheFirstLevel)
{
    enter();
    fight(FightType::ADVENTURE, 4);
    playUntil("AdventureRandomSkillPanel");
    auto& adventure = dynamic_cast<AdventureBattle&>(battle());
    // Empties itself when the first room goes, so the wait below cannot take the old room for the
    // new one.
    Ref first = &logic();
    adventure.BeginChapter(1); // while the screen holds the battle
    playUntil("the room", [&] { return !first && adventure.isBeginBattle; });
    start("AdventureRandomSkillPanel");
    giveHero("HP_MAX", 1e6);
    // Level 2 follows only if the adventure went on from level 1; from the level it began with it
    // would have come to 5.
    playAlone("the second level", [&] { return adventure.data->mapConfig->id == 2; });
}

TEST_F(Battles, ACrusadeGoesFromBossToBossAndCountsEachWoundOnce)
{
    enter();
    std::atomic<int32_t> next = 3;
    world.answer(44, 5, [&](auto&) {
        // The first answer names boss 3 with 7000 HP left, and each later one has -1 in its place,
        // after which the crusade ends. `exchange` does both in one step.
        return StandIn::success(ContinueChallengeVo{next.exchange(-1), 7000, 2});
    });
    fight(FightType::CRUSADE, CrusadeFightModuleParams{0, 1, 5000, 1});
    start("CrusadeRandomSkillPanel");
    struct {
        int32_t id;
        double hp, most, attack;
    } bosses[] = {{251, 5000, 300'000, 70 * 1.4}, {253, 7000, 1'800'000, 130 * 1.3 * 1.25}};
    // A boss starts with the HP that the server names and not with its full HP: the first has 5000
    // of 300,000 left.
    for (auto& [id, hp, most, attack] : bosses) {
        leaveRoom();
        auto& boss = *monsters().at(0);
        EXPECT_EQ(boss.configid, id);
        EXPECT_EQ(boss.attSet->CURRENT_HP, hp);
        EXPECT_EQ(boss.attSet->HP_MAX, most);
        EXPECT_NEAR(boss.attSet->ATTACK, attack, 0.01);
        clearRoom();
        EXPECT_TRUE(logic().rewardItems.empty());
    }
    playUntil("CrusadeResultPanel");
    // The panel shows the sum of both fights, 5000 + 7000. The server hears of the first 5000 by
    // the request for the next boss and so needs only the rest in the report.
    EXPECT_EQ(dynamic_cast<CrusadeBattle&>(battle()).allDamge, 12'000);
    close("CrusadeResultPanel");
    EXPECT_EQ(sent(44, 5).at(0).to<CrusadeFightEndVo>().damage, 5000);
    EXPECT_EQ(report().moduleResult.to<CrusadeFightEndVo>().remainHp, 0);
}

TEST_F(Battles, ACrusadeCountsEachWoundOnceHoweverSlowTheServerIs)
{
    enter();
    auto fall = [&] { killHero(); };
    auto leaveTwice = [&] { battle().Exit(), battle().Exit(); };
    // The pass of 11 seconds leaves the buff time to bring the hero back while the answer is still
    // held.
    auto comeBack = [&] {
        hero().AddBuff(Config::BuffEffectConfigLO::Get(221), true, false);
        killHero();
        pass(11);
    };
    struct {
        const char* meanwhile;
        std::function<void()> happen;
        bool isRefused, goesOn;
        // A wound is told once. If the server names a next boss, it has taken the 5000, so the end
        // speaks of that boss: 7000 left and no damage. If it refuses, the report itself must tell
        // them: none left and 5000 damage.
        int64_t left, damage; // as the end tells them
    } cases[] = {{"nothing", [] {}, false, true, 7000, 0},
                 {"the hero falls and comes back", comeBack, false, true, 7000, 0},
                 {"the hero falls", fall, false, false, 7000, 0},
                 {"the player leaves", leaveTwice, false, false, 7000, 0},
                 {"the hero falls, then a refusal", fall, true, false, 0, 5000},
                 {"the player leaves, then a refusal", leaveTwice, true, false, 0, 5000}};
    for (auto& [meanwhile, happen, isRefused, goesOn, left, damage] : cases) {
        SCOPED_TRACE(meanwhile);
        std::promise<void> answer; // comes at its end, if not before
        // Both values are captured as copies, because the handler stays with the world after this
        // round. The shared future holds the answer back until the test lets it go, and lets the
        // handler be copied.
        world.answer(44, 5, [isRefused = isRefused, due = answer.get_future().share()](auto&) {
            due.wait();
            if (isRefused)
                throw StandIn::Refusal{CrusadeResultCode::NOT_IN_FIGHT};
            return StandIn::success(ContinueChallengeVo{3, 7000, 2});
        });
        size_t before = sent(13, 3).size();
        fight(FightType::CRUSADE, CrusadeFightModuleParams{0, 1, 5000, 1});
        battle().revivalConfig->revivalCount = 0;
        start("CrusadeRandomSkillPanel");
        leaveRoom();
        killAll();
        pass(2);
        happen();
        pass(1);
        // As long as the server has not answered, it is open whether the crusade goes on, so
        // neither the portal nor the result may show.
        EXPECT_FALSE(battle().isWaitTeleport || shows("CrusadeResultPanel"));
        answer.set_value();
        // Where the hero stands again, the answer opens the portal and the test has to end the
        // battle. In the other cases the answer alone must bring the end.
        if (goesOn) {
            playUntil("the portal", [&] { return battle().isWaitTeleport; });
            battle().ShowEndPanel();
        }
        playUntil("CrusadeResultPanel");
        EXPECT_EQ(dynamic_cast<CrusadeBattle&>(battle()).allDamge, 5000);
        close("CrusadeResultPanel");
        // Exactly one more than before this round, even where the player left twice.
        EXPECT_EQ(sent(13, 3).size(), before + 1);
        auto end = sent(13, 3).back().to<FightEndVo>().moduleResult.to<CrusadeFightEndVo>();
        EXPECT_EQ(end.remainHp, left);
        EXPECT_EQ(end.damage, damage);
    }
}

TEST_F(Battles, ACrusadeEndsOnceWhicheverOfItsStepsAScriptReplaces)
{
    enter();
    int32_t ends = 0;
    auto end = hotfix::find("TQ.CrusadeBattle", "__Hotfix_OnShowEndPanel");
    // Counts the ends and still lets the original do its work, so the panel can come.
    end->fill([&](std::span<Any> args) { return ++ends, end->callOriginal(args); });
    auto answer = hotfix::find("TQ.CrusadeBattle", "__Hotfix_OnSendContinueChallenge");
    // Here the original step does not run at all, as if a script had taken it over without doing
    // anything in its place.
    answer->fill([](std::span<Any>) { return Any(); });
    std::promise<void> due;
    world.answer(44, 5, [due = due.get_future().share()](auto&) {
        due.wait();
        return StandIn::success(ContinueChallengeVo{3, 7000, 2});
    });
    fight(FightType::CRUSADE, CrusadeFightModuleParams{0, 1, 5000, 1});
    start("CrusadeRandomSkillPanel");
    leaveRoom();
    killAll();
    pass(2);
    // The end is asked for while the answer is still on its way, so two paths now lead to it; only
    // one may be taken.
    battle().ShowEndPanel();
    due.set_value();
    EXPECT_TRUE(play([&] { return shows("CrusadeResultPanel"); }));
    EXPECT_EQ(ends, 1);
    // The filling refers to locals of this test and must not be called after them.
    end->clear();
    answer->clear();
}

TEST_F(Battles, ACrusadeThatAScriptEndsWhileTheServerIsAskedTellsNoWoundAgain)
{
    enter();
    std::promise<void> due;
    world.answer(44, 5, [due = due.get_future().share()](auto&) {
        due.wait();
        return StandIn::success(ContinueChallengeVo{3, 7000, 2});
    });
    fight(FightType::CRUSADE, CrusadeFightModuleParams{0, 1, 5000, 1});
    start("CrusadeRandomSkillPanel");
    leaveRoom();
    killAll();
    pass(2);
    // Ends the battle without a result panel. The wound has gone out with the request for the next
    // boss, so no report may repeat it.
    battle().EndBattle();
    due.set_value();
    playUntil("MainPanel");
    // One more second, for anything that the late answer might still set off.
    playFor(1);
    EXPECT_EQ(sent(44, 5).size(), 1);
    EXPECT_TRUE(sent(13, 3).empty());
}

TEST_F(Battles, ACrusadeReportsTheBossWhateverItHasSummoned)
{
    enter();
    // HP are rounded up, so a boss that still lives is never reported as dead: 0.4 left becomes 1
    // left and 4999 damage, while 0 means the full 5000.
    for (double left : {3000.0, 0.4, 0.0}) {
        fight(FightType::CRUSADE, CrusadeFightModuleParams{0, 1, 5000, 1});
        start("CrusadeRandomSkillPanel");
        leaveRoom();
        Ref boss = monsters().at(0);
        // A second monster that is not the boss. Its HP must not get into the report, whether the
        // boss is alive or dead.
        logic().CreateMonster(201, {3.75f, 9});
        playUntil("the other one", [] { return monsters().size() == 2; });
        boss->attSet->setCurrentHp(left);
        battle().ShowEndPanel();
        close("CrusadeResultPanel");
        auto wounds = sent(13, 3).back().to<FightEndVo>().moduleResult.to<CrusadeFightEndVo>();
        EXPECT_EQ(wounds.remainHp, std::ceil(left)) << "it lives";
        EXPECT_EQ(wounds.damage, 5000 - std::ceil(left));
    }
}

TEST_F(Battles, ACrusadeForgetsWhoHasFallenBeforeTheBoss)
{
    enter();
    fight(FightType::CRUSADE, CrusadeFightModuleParams{0, 1, 5000, 1});
    start("CrusadeRandomSkillPanel");
    logic().CreateMonster(201, {3.75f, 9});
    playUntil("it", [] { return monsters().size() == 1; });
    // Somebody dies before the boss has come. This death must not be taken for the boss's own.
    monsters()[0]->attSet->setCurrentHp(0);
    auto& boss = const_cast<Config::MonsterConfigLO&>(*Config::MonsterConfigLO::Get(251));
    // Without the mark in its row the boss cannot be told by it, and its untouched 5000 HP must be
    // reported all the same.
    boss.isBoss = false;
    leaveRoom();
    battle().ShowEndPanel();
    close("CrusadeResultPanel");
    // The row is shared by the whole client, so the mark has to come back.
    boss.isBoss = true;
    EXPECT_EQ(report().moduleResult.to<CrusadeFightEndVo>().remainHp, 5000);
}

TEST_F(Battles, ACrusadeThatIsLeftBetweenFightsHurtsNobodyAndARefusedOneEnds)
{
    enter();
    struct {
        const char* what;
        bool isFought, isRefused;
        int64_t left, damage, shown;
    } cases[] = {{"in the rest room", false, false, 5000, 0, 0},
                 {"on the way to the next boss", true, false, 7000, 0, 5000},
                 {"without a next boss", true, true, 0, 5000, 5000}};
    for (auto& [what, isFought, isRefused, left, damage, shown] : cases) {
        SCOPED_TRACE(what);
        world.answer(44, 5, [isRefused = isRefused](auto&) -> Any {
            if (isRefused)
                throw StandIn::Refusal{CrusadeResultCode::NOT_IN_FIGHT};
            return StandIn::success(ContinueChallengeVo{3, 7000, 2});
        });
        fight(FightType::CRUSADE, CrusadeFightModuleParams{0, 1, 5000, 1});
        start("CrusadeRandomSkillPanel");
        if (isFought) {
            leaveRoom();
            clearRoom();
            playUntil("the answer",
                      [&] { return battle().isWaitTeleport || shows("CrusadeResultPanel"); });
        }
        // A refusal ends the crusade by itself; otherwise the player leaves.
        if (!isRefused)
            battle().ShowEndPanel();
        playUntil("CrusadeResultPanel");
        EXPECT_EQ(dynamic_cast<CrusadeBattle&>(battle()).allDamge, shown);
        close("CrusadeResultPanel");
        auto wounds = sent(13, 3).back().to<FightEndVo>().moduleResult.to<CrusadeFightEndVo>();
        EXPECT_EQ(wounds.remainHp, left);
        EXPECT_EQ(wounds.damage, damage);
    }
}

TEST_F(Battles, WhatTheServerRefusesStillLeadsToTheResult)
{
    enter();
    int32_t code = CrusadeResultCode::NOT_IN_FIGHT;
    // A refusal can come as a whole result or as a bare number, and the client has to understand
    // both.
    for (Any refusal : {Any(Result<>{{code}, {}}), Any(code)}) {
        for (int16_t request : {1, 3}) // a revival, and the report
            world.answer(13, request, [refusal](auto&) { return refusal; });
        chapter(2);
        auto& data = *dynamic_cast<ChapterBattle&>(battle()).data;
        // The fourth map, so that a report wrongly taken as accepted could raise the progress that
        // is compared below.
        data.mapConfig = data.Chapter->maps[3];
        int32_t before = DungeonModule::instance->GetCurrentProgress(2);
        killHero();
        playUntil("RevivalPanel");
        // The server refuses the revival as well, which must lead to the result and not leave the
        // player waiting.
        tap("立即复活");
        close("BattleResultPanel");
        EXPECT_EQ(DungeonModule::instance->GetCurrentProgress(2), before);
    }
}

TEST_F(Battles, TheServersNumbersMayBeOfAnyWidth)
{
    enter();
    world.answer(13, 3,
                 [](auto&) { return StandIn::success(FightResultVo{.moduleResult = int64_t{3}}); });
    // Here the level goes out as a 64-bit number, as does the rank in the answer above, where
    // other tests use plain ints.
    fight(FightType::ADVENTURE, int64_t{4});
    start("AdventureRandomSkillPanel");
    battle().ShowEndPanel();
    playUntil("AdventureResultPanel");
    EXPECT_TRUE(reads("当前排名：3"));
}

TEST_F(Battles, AFightThatCannotBePlayedLeavesThePlayerAtTheMainScreen)
{
    enter();
    // An unknown type, an unknown chapter, text and a plain number where something else is needed,
    // and a crusade with an unknown id.
    struct {
        FightType type;
        Any moduleInfo;
    } cases[] = {{FightType(7), 1},
                 {FightType::DUNGEON, 999},
                 {FightType::DUNGEON, "no number"},
                 {FightType::CRUSADE, 1},
                 {FightType::CRUSADE, CrusadeFightModuleParams{0, 999, 5000, 1}}};
    for (auto expected : {"id:999", "capterid:999", "chapter:999", "startFight:7",
                          "Source:BadValue", "SceneLogicConfig: not find!"})
        allowError(expected);
    for (auto& [type, moduleInfo] : cases) {
        SCOPED_TRACE(Network::Packet::ToString(moduleInfo));
        // A battle is already going on each time, so the failed start has something to leave and
        // the main screen has to be reached from there.
        room("street_1");
        BattleMgr::instance->BeginBattle({1, type, moduleInfo});
        EXPECT_TRUE(play([&] { return !BattleMgr::instance->isBattleing(); }, 5));
        playUntil("MainPanel");
        EXPECT_FALSE(files::isFile(file()));
    }
    EXPECT_TRUE(client.logged("startFight:7 type not find!"));
    EXPECT_TRUE(client.logged("capterid:999 not find!"));
}

TEST_F(Battles, NothingStaysOfOneThatIsLeftAtAnyMoment)
{
    enter();
    playFor(1); // the hero's page, which the main screen glides past, loads a portrait
    // Names and how often each occurs, so even a second copy of something that was there before
    // would be noticed.
    auto before = inWorld();
    auto leave = [&] {
        BattleMgr::instance->Release();
        playFor(1.6); // short effects end by themselves
        EXPECT_EQ(inWorld(), before);
        EXPECT_FALSE(LocalPlayer::instance || shows("BattlePanel") || shows("SceneLoadPanel"));
    };
    for (int frames = 0; frames < 30; ++frames) {
        SCOPED_TRACE(filled("after {0} frames of loading", frames));
        BattleMgr::instance->BeginCapter(1);
        // `pass` does not wait for assets as playing does, so the battle is left in the middle of
        // its loading, one frame later each time.
        pass(frames * frame);
        leave();
    }
    for (int moment = 0; moment < 16; ++moment) {
        SCOPED_TRACE(filled("after {0} moments of a fight", moment));
        room("forest_4");
        giveHero("HP_MAX", 1e6);
        // Many buffs and monsters at once, so that there is as much as possible to be left behind.
        for (int32_t buff : {213, 215, 216, 217, 219, 220, 222, 231})
            hero().buffMgr->AddBuff(buff, false);
        for (int32_t monster : {204, 205, 206, 251, 252, 253})
            logic().CreateMonster(monster, {3.75f, 7});
        // The moments differ in three ways. Moment 5, for instance, waits 1.35 seconds, fires
        // skill 2002 and leaves 0.2 seconds later. Over the 16 moments each of the four skills
        // meets each of the three delays.
        playFor(moment * 0.27);
        hero().FireSkill(2001 + moment % 4);
        playFor(moment % 3 * 0.1);
        leave();
    }
}

} // namespace
