#include "panels/battle/battle_test.h"

#include "battle/actors/state_mgr.h"
#include "battle/adventure_battle.h"
#include "battle/chapter_battle.h"
#include "battle/crusade_battle.h"
#include "battle/needs.h"
#include "battle/skills/buff_mgr.h"
#include "engine/draw/renderer.h"
#include "engine/files.h"
#include "engine/physics/collider.h"
#include "engine/scene.h"
#include "net/messages/adventure.h"
#include "net/messages/dungeon.h"
#include "panels/battle/choice_panels.h"

using namespace TQ;
using namespace TQ::NetProto;

namespace {

class Battles : public BattleTest {
public:
    /// Takes whatever is offered, and begins what waits for that.
    void accept()
    {
        // At most one icon is taken per call, because the return ends the search. The demon's
        // button is pressed when no clickable choice is left.
        for (auto* icon : Scene::current().findAll<UI::BuffEffectIcon>())
            if (icon->canClick && icon->object().inParents<UI::BuffChoicePanel>())
                return icon->OnClickBtn();
        if (shows("DemonBuffPanel"))
            client.press("接受");
    }
    void playAlone(std::string_view what, const std::function<bool()>& isSo)
    {
        hero().setAutoBattle(true);
        // The comma runs accept() before each look at the condition, so offers are answered for as
        // long as the wait lasts.
        playUntil(
            what, [&] { return accept(), isSo(); }, 600);
    }
    void finishRoom()
    {
        clearRoom();
        approachPortal();
        // Offers may come between the cleared room and the open portal, so they are taken here.
        // leaveRoom() must come after isWaitTeleport is set.
        playUntil("the portal", [&] { return accept(), battle().isWaitTeleport; });
        leaveRoom();
    }
    void start(std::string_view skillPanel)
    {
        playUntil(skillPanel);
        tap("开始挑战");
    }
    void close(std::string_view resultPanel)
    {
        playUntil(resultPanel);
        shown(resultPanel).Hide(true);
        // The battle is checked once the main screen is back, not right after Hide.
        playUntil("MainPanel");
        EXPECT_FALSE(BattleMgr::instance->isBattleing());
    }

    // Gives the "result" argument of each matching request in the order they were sent, and an
    // empty list if there was none.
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
        // A second report fails here. With none at all, at(0) throws after the failed check, so
        // the test can't go on with an empty result.
        EXPECT_EQ(sent(13, 3).size(), 1u);
        return sent(13, 3).at(0).to<FightEndVo>();
    }
    // Sources are gathered in a set: it tells which of them paid, not how many monsters each had.
    static std::set<std::string> sources(const FightEndVo& report)
    {
        std::set<std::string> all;
        for (auto& unit : report.rewardUnitVos)
            all.insert(unit.monsterSource);
        return all;
    }
    // A fresh ChapterBattleData names the path, so it can be asked for when no battle is running.
    static std::string file() { return ChapterBattleData().temp_file(); }
    /// The roots of all that can be seen or hit in the world.
    static std::multiset<std::string> inWorld()
    {
        // A multiset keeps equal names apart, so a second copy of something that was there before
        // is noticed too.
        std::multiset<std::string> names;
        for (auto* root : Scene::current().roots())
            if (root->activeSelf() &&
                (root->inChildren<Renderer>() || root->inChildren<Collider>()))
                names.insert(root->name());
        return names;
    }
};

TEST_F(Battles, AHeroOnItsOwnFightsThroughAChapterAndIsPaid)
{
    enter();
    int32_t gold = world.wallet[CurrencyType::GOLD];
    chapter(2);
    // With a million hit points the run ends by its last level and not by a death.
    giveHero("HP_MAX", 1e6);
    EXPECT_TRUE(files::isFile(file()));
    for (int32_t level = 0; level < 6; ++level) {
        // isBeginBattle is part of the condition because the level alone doesn't tell that its
        // fight has begun.
        playAlone("the room",
                  [&] { return battle().isBeginBattle && battle().chapterMap()->level == level; });
        playFor(2.5);
        picture(filled("chapter_{0}", level));
    }
    playAlone("the result", [&] { return shows("BattleResultPanel"); });
    EXPECT_GE(battle().battleData->buffers.size(), 5u) << "levels, the angel and the box";
    close("BattleResultPanel");

    auto end = report();
    // Levels count from 0, so the sixth and last room reports 5.
    EXPECT_EQ(end.moduleResult.to<ChallengeEndParam>().level, 5);
    // Six levels give five sources: no reward names 203.
    EXPECT_EQ(sources(end), (std::set<std::string>{"201", "202", "204", "205", "206"}));
    EXPECT_EQ(end.rewardUnitVos.back().monsterId, "252");
    EXPECT_GT(world.wallet[CurrencyType::GOLD], gold);
    EXPECT_EQ(needs::chapterProgress(2), 5);
    EXPECT_FALSE(files::isFile(file()));
}

TEST_F(Battles, ABoxOpensForAHeroThatComesNearAndThenThePortalShowsWhatIsNext)
{
    enter();
    chapter(1);
    // Three rooms are finished; the fourth, which holds the box, is cleared but not left.
    for (int i = 0; i < 3; ++i)
        finishRoom();
    clearRoom();
    playFor(3);
    auto& box = *logic().treasures.at(0);
    // After three seconds the box is known to the logic but still hidden, and the portal waits for
    // it. Coming near is what brings it out.
    EXPECT_FALSE(box.root->activeSelf() || battle().isWaitTeleport);
    // The reward with mid 290 is already in the list before the box opens.
    EXPECT_EQ(battle().battleData->rewardings.back().mid, 290);
    approachPortal();
    playFor(0.8);
    picture("box");
    // The box must be seen for a while before its offer covers it, so 0.8 seconds in, the box is
    // there and the panel isn't.
    EXPECT_TRUE(box.root->activeSelf() && !shows("SelectBuffPanel"));
    playUntil("SelectBuffPanel");
    EXPECT_TRUE(reads("金币x"));
    playUntil("the portal", [&] { return accept(), battle().isWaitTeleport; });
    EXPECT_TRUE(logic().treasures.empty());
    leaveRoom();
    clearRoom();
    approachPortal();
    playUntil("the portal", [&] { return accept(), battle().isWaitTeleport; });
    playFor(1);
    picture("portal");
    // The sign is looked for in the room after the box, once its portal is open.
    EXPECT_TRUE(TerrainLoad::currentTerran->portal->find("Sign/Boss")->activeInHierarchy());
}

TEST_F(Battles, TheNewbieChapterIsWonWithTheFirstLevelsStrengthAndReportsNothing)
{
    enter();
    // No pets fight along, so the hero's own attributes decide the outcome.
    needs::battlePets = [] { return std::vector<needs::BattlePet>(); };
    BattleMgr::instance->BeginCapter(0);
    awaitRoom();
    // The attributes can be set once the room is there, since the hero comes with it.
    hero().attSet->InitBaseAtt({{"ATTACK", 50}, {"ATTACK_SPEED", 1}}, false);
    giveHero("HP_MAX", 600);
    // A death ends the wait as well, so a lost fight fails at the ASSERT below without waiting out
    // the limit.
    playAlone("the end", [&] { return !BattleMgr::instance->isBattleing() || hero().isDeath(); });
    ASSERT_FALSE(BattleMgr::instance->isBattleing());
    settle();
    EXPECT_TRUE(shows("MainPanel"));
    // Winning sends one request of its own kind (50, 2) and none of the kind that report() reads.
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
    hero().AddBuff(Config::BuffEffectConfigLO::Get(221), true, false);
    killHero();
    playFor(9);
    // Nine seconds after the death the fight is still paused, under the note that a revival buff
    // is held. The hero must then rise within the next three.
    EXPECT_TRUE(reads("拥有复活BUFF") && FightTime::isPause);
    playUntil(
        "the revival", [&] { return !hero().isDeath(); }, 3);
    // The buff gives back exactly half of the hit points; a paid revival below must give more than
    // 60%.
    EXPECT_EQ(atts.CURRENT_HP, atts.HP_MAX / 2);

    for (int paid = 0; paid < 2; ++paid) {
        settle();
        killHero();
        playUntil("RevivalPanel");
        tap("立即复活");
        EXPECT_FALSE(hero().isDeath() || FightTime::isPause);
        EXPECT_GT(atts.CURRENT_HP, atts.HP_MAX * 0.6);
    }
    // After two paid revivals the third death goes straight to the result, so no offer is awaited
    // here.
    killHero();
    close("BattleResultPanel");
    // One request for each paid revival; the one by the buff sent none.
    EXPECT_EQ(sent(13, 1).size(), 2u);
    // Level 0 is the first room, the last one that was finished. The hero died in the second.
    EXPECT_EQ(report().moduleResult.to<ChallengeEndParam>().level, 0);
    // The monster killed in the second room would have added another source, had its drops been
    // counted.
    EXPECT_EQ(sources(report()), std::set<std::string>{"101"});
    EXPECT_FALSE(files::isFile(file()));
}

TEST_F(Battles, WhatHappensWhileTheResultIsOnItsWayChangesNothing)
{
    enter();
    chapter(1);
    logic().KillAllMonster();
    // The end is asked for twice with a death in between. Neither a revival nor a buff offer may
    // open over the result, and the second call may not send a second report.
    battle().ShowEndPanel();
    killHero();
    battle().ShowEndPanel();
    playFor(4);
    EXPECT_FALSE(shows("RevivalPanel") || shows("SelectBuffPanel"));
    close("BattleResultPanel");
    // Called for its own check that exactly one result was sent.
    report();
}

TEST_F(Battles, ALostConnectionLeadsBackToTheRoomWithTheSameDrops)
{
    enter();
    chapter(1);
    // Hit points and the buff are changed before the room is finished, so that they belong to what
    // has to come back.
    hero().attSet->setCurrentHp(500);
    hero().AddBuff(Config::BuffEffectConfigLO::Get(205), true, false);
    finishRoom();
    auto before = battle().battleData;
    // Kills all that is in the room and writes the rewards as text, so that two runs of the same
    // room can be compared by content.
    auto drops = [&] {
        logic().KillAllMonster();
        return Network::Packet::ToString(battle().battleData->rewardings);
    };
    std::string first = drops();

    // The Ref turns false when the old battle is destroyed, which tells the resumed battle from
    // the interrupted one.
    Ref interrupted = &battle();
    client.game.hangUp();
    // The loss shows either as a pause or, if the client is quicker, by the old battle being gone
    // already. Each check steps the game by one frame, as nothing else moves it on here.
    ASSERT_TRUE(client.until([&] { return pass(frame), FightTime::isPause || !interrupted; }));
    ASSERT_TRUE(client.until([&] { return !interrupted && BattleMgr::instance->isBattleing(); }));
    awaitRoom();
    auto& data = *battle().battleData;
    EXPECT_TRUE(shows("BattlePanel") && !FightTime::isPause);
    // The first room was finished, so the run goes on in the second, 102.
    EXPECT_EQ(battle().chapterMap()->id, 102);
    EXPECT_EQ(data.logicFileName, before->logicFileName);
    EXPECT_EQ(data.fightId, before->fightId);
    EXPECT_EQ(data.buffers, before->buffers);
    EXPECT_EQ(data.monsterRewards.size(), 3u);
    // The fraction of a hit point is lost on the way.
    EXPECT_EQ(hero().attSet->CURRENT_HP, std::floor(before->currentHp));
    EXPECT_GE(hero().attSet->TRAJE_FACE, 1);
    // The same monsters are killed a second time and must drop the same, so breaking the
    // connection is no way to roll again.
    EXPECT_EQ(drops(), first);
}

TEST_F(Battles, AClientThatWasClosedOffersToGoOn)
{
    enter();
    chapter(1);
    finishRoom();
    // Entering again without ending the battle leaves the saved file in place, and the new client
    // finds it.
    enter();
    EXPECT_TRUE(reads("检测到有上次未完成的战斗，是否继续？"));
    tap("确定");
    awaitRoom();
    EXPECT_EQ(battle().chapterMap()->id, 102);
    // The buff taken in the first room has come along.
    EXPECT_EQ(battle().battleData->buffers.size(), 1u);
    giveHero("HP_MAX", 1e6);
    // Reaching 103 shows that the resumed battle can be played on and not just looked at.
    playAlone("the next room", [&] { return battle().chapterMap()->id == 103; });
}

TEST_F(Battles, ADamagedFileIsDeletedOrStillMakesABattle)
{
    enter();
    chapter(1);
    finishRoom();
    Bytes good = files::read(file()).value();
    BattleMgr::instance->Release();
    allowError(""); // each says what is wrong with it
    // Cuts the file at every length from empty to one byte short. None of these may load, and the
    // reader itself has to delete the file.
    for (size_t size = 0; size < good.size(); ++size) {
        files::write(file(), ByteView(good).first(size));
        EXPECT_FALSE(BattleDataBase::ReaderCache()) << size;
        EXPECT_FALSE(files::isFile(file())) << size;
    }
    for (size_t i = 0; i < good.size(); ++i) {
        Bytes damaged = good;
        // Turns over all eight bits of one byte at a time. Some of these files still load, so what
        // is checked is the rule: the file is kept exactly when a battle came out of it.
        damaged[i] ^= 0xff;
        files::write(file(), ByteView(damaged));
        auto saved = BattleDataBase::ReaderCache();
        EXPECT_EQ(files::isFile(file()), saved != nullptr) << i;
        // Each byte is tried with the reader, but a battle is started just for every eighth, such
        // as 0, 8 and 16, and then only if the file loaded.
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
    EXPECT_TRUE(monsters().empty());
    // The first room has no monsters, so it is left without a fight. Level 14 begins behind it.
    leaveRoom();
    for (int32_t level : {14, 15}) {
        EXPECT_EQ(dynamic_cast<AdventureBattle&>(battle()).data->mapConfig->id, level);
        clearRoom();
        playUntil("AdventureSuccessPanel");
        picture("adventure_cleared");
        // Leaving 14 leads to 15, and leaving 15, the last, to the result.
        leaveRoom();
    }
    close("AdventureResultPanel");
    EXPECT_EQ(report().moduleResult.to<AdventureFightEndParam>().endLevel, 15);
    EXPECT_EQ(sources(report()), (std::set<std::string>{"14", "15"}));
}

TEST_F(Battles, AnAdventureThatBeginsAnewGoesOnAtTheFirstLevel)
{
    enter();
    fight(FightType::ADVENTURE, 4);
    playUntil("AdventureRandomSkillPanel");
    auto& adventure = dynamic_cast<AdventureBattle&>(battle());
    // The old room may already count as begun, so the wait below also asks that its logic is gone.
    Ref first = &logic();
    adventure.BeginChapter(1); // while the screen holds the battle
    playUntil("the room", [&] { return !first && adventure.isBeginBattle; });
    start("AdventureRandomSkillPanel");
    giveHero("HP_MAX", 1e6);
    playAlone("the second level", [&] { return adventure.data->mapConfig->id == 2; });
}

TEST_F(Battles, ACrusadeGoesFromBossToBossAndCountsEachWoundOnce)
{
    enter();
    // The first question for the next boss gets 3, later ones get -1. That makes one more boss,
    // with 7000 hit points left, and then the end.
    std::atomic<int32_t> next = 3;
    world.answer(44, 5, [&](auto&) {
        return StandIn::success(ContinueChallengeVo{next.exchange(-1), 7000, 2});
    });
    fight(FightType::CRUSADE, CrusadeFightModuleParams{0, 1, 5000, 1});
    start("CrusadeRandomSkillPanel");
    // hp is what the boss has left and most its full life. The attack is a base times its factors:
    // 70 * 1.4 = 98 for the first, 130 * 1.3 * 1.25 = 211.25 for the second.
    struct {
        int32_t id;
        double hp, most, attack;
    } bosses[] = {{251, 5000, 20'000, 70 * 1.4}, {253, 7000, 120'000, 130 * 1.3 * 1.25}};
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
    // Damage counts what was left of each boss, 5000 + 7000, and not their full lives.
    EXPECT_EQ(dynamic_cast<CrusadeBattle&>(battle()).allDamge, 12'000);
    close("CrusadeResultPanel");
    // The first message holds the first boss's 5000 alone, not a running total.
    EXPECT_EQ(sent(44, 5).at(0).to<CrusadeFightEndVo>().damage, 5000);
    EXPECT_EQ(report().moduleResult.to<CrusadeFightEndVo>().remainHp, 0);
}

TEST_F(Battles, AFightThatCannotBePlayedLeavesThePlayerAtTheMainScreen)
{
    enter();
    // An unknown type, a number without a row, a text in place of a number, a plain number where a
    // struct is due, and a struct that names a missing row.
    struct {
        FightType type;
        Any moduleInfo;
    } cases[] = {{FightType(7), 1},
                 {FightType::DUNGEON, 999},
                 {FightType::DUNGEON, "no number"},
                 {FightType::CRUSADE, 1},
                 {FightType::CRUSADE, CrusadeFightModuleParams{0, 999, 5000, 1}}};
    allowError("");
    for (auto& [type, moduleInfo] : cases) {
        SCOPED_TRACE(Network::Packet::ToString(moduleInfo));
        // A room is entered first, so each bad start has to clear away a battle that was there.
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
    // Taken at the main screen before any battle, as the measure for every round below.
    auto before = inWorld();
    auto leave = [&] {
        BattleMgr::instance->Release();
        playFor(1.6); // short effects end by themselves
        EXPECT_EQ(inWorld(), before);
        EXPECT_FALSE(LocalPlayer::instance || shows("BattlePanel") || shows("SceneLoadPanel"));
    };
    // Each round loads for one frame longer than the last, from 0 to 29, so the release falls into
    // a different step of loading.
    for (int frames = 0; frames < 30; ++frames) {
        SCOPED_TRACE(filled("after {0} frames of loading", frames));
        BattleMgr::instance->BeginCapter(1);
        pass(frames * frame);
        leave();
    }
    for (int moment = 0; moment < 16; ++moment) {
        SCOPED_TRACE(filled("after {0} moments of a fight", moment));
        room("forest_4");
        giveHero("HP_MAX", 1e6);
        for (int32_t buff : {213, 215, 216, 217, 219, 220, 222, 231})
            hero().buffMgr->AddBuff(buff, false);
        for (int32_t monster : {204, 205, 206, 251, 252, 253})
            logic().CreateMonster(monster, {3.75f, 7});
        // The release moves through the fight: moment 15 waits 4.05 seconds. The skill changes
        // with every moment in a cycle of four and the wait after it in a cycle of three (0, 0.1,
        // 0.2), so twelve moments meet each pair once.
        playFor(moment * 0.27);
        hero().FireSkill(2001 + moment % 4);
        playFor(moment % 3 * 0.1);
        leave();
    }
}

} // namespace
