#include "battle/battle_test.h"

#include "app/sdk/unite_sdk.h"
#include "battle/chapter_battle.h"
#include "engine/platform/audio.h"
#include "modules/account/account_module.h"
#include "modules/dungeon/dungeon_module.h"
#include "modules/player/player_module.h"
#include "net/messages/crusade.h"
#include "net/messages/dungeon.h"
#include "panels/main/main_panel.h"
#include "panels/modes/challenge_panel.h"
#include "panels/widgets/role_widgets.h"
#include "ui/dialogs/dialog_panel.h"

using namespace TQ;
using namespace TQ::UI;

namespace {

/// The line breaks while the player is in the middle of something, or somebody else signs in.
struct Interruptions : BattleTest {
    Interruptions() { allowError("SendRequest is dis!"); } // until the loss is noticed

    /// The last room of the second chapter, and what the others have brought.
    void comeToTheEnd()
    {
        chapter(2);
        // The cast to a reference throws if another kind of battle is running, so a wrong setup
        // can't go unnoticed.
        auto& data = *dynamic_cast<ChapterBattle&>(battle()).data;
        data.mapConfig = data.Chapter->last();
        data.monsterRewards = {{201, 201, {{NetProto::RewardType::CURRENCY, 0, 5000}}}};
        clearRoom();
        // Cleared after the room, since its monsters have just added their own; the 5000 set above
        // then remain the only known sum.
        data.rewardings.clear(); // they differ from time to time
    }
    void interruptChapter()
    {
        chapter(1);
        // Taken before the release, after which `battle()` can't be asked for it any more.
        auto data = battle().battleData;
        BattleMgr::instance->Release();
        data->Save();
        // Opened anew, so that the main screen finds the saved battle and asks about it.
        hidePanel("MainPanel");
        open("MainPanel");
    }

    /// In which something is under way.
    struct Moment {
        const char* what;
        std::function<void()> reach;
        bool goesOn; // in the room that it has begun
    };
    std::vector<Moment> moments()
    {
        // The functions refer to this fixture and run only when a test calls `reach`, each from a
        // fresh `enter`.
        return {
            {"at a result",
             [&] {
                 chapter(1);
                 battle().ShowEndPanel();
                 playUntil("BattleResultPanel");
             },
             false},
            {"at a buff that revives",
             [&] {
                 chapter(1);
                 // The buff has to be there before the death, or the question about it would not
                 // come up.
                 hero().AddBuff(Config::BuffEffectConfigLO::Get(221), true, false);
                 killHero();
                 playUntil("the question", [&] { return reads("拥有复活BUFF"); });
             },
             true},
            {"at a revival for money",
             [&] {
                 chapter(1);
                 killHero();
                 playUntil("RevivalPanel");
             },
             true},
            {"at a choice of buffs",
             [&] {
                 chapter(1);
                 clearRoom();
                 playUntil("SelectBuffPanel");
             },
             true},
            {"as the last monster falls",
             [&] {
                 chapter(1);
                 // The kill is repeated with each check until the room itself reports that all are
                 // dead, so the test stops right at that change.
                 playUntil("its death",
                           [&] { return logic().KillAllMonster(), logic().allMonsterDeath; });
             },
             true},
            {"in a door",
             [&] {
                 chapter(1);
                 // Set by hand, which opens the way without clearing the room first.
                 battle().isWaitTeleport = true;
                 hero().setPosition(portal());
                 // Stops between two rooms: the old battle scene is no longer begun, and half a
                 // second later the change is still meant to be under way.
                 playUntil("the next room", [&] { return !BattleMgr::instance->isBeginBattle(); });
                 pass(0.5);
             },
             true},
            {"in a pause",
             [&] {
                 chapter(1);
                 open("BattlePausePanel");
             },
             true},
            {"before an adventure",
             [&] {
                 fight(FightType::ADVENTURE, 3);
                 playUntil("AdventureRandomSkillPanel");
             },
             false},
            {"at the question whether to go on", [&] { interruptChapter(); }, true},
            {"at the question whether to sweep",
             [&] {
                 DungeonModule::instance->SetChapterLevel(2, 5);
                 tap(page<ChallengePanel>().sweepBtn);
                 EXPECT_TRUE(reads("确定"));
             },
             false},
        };
    }

    /// Over the network, which takes time of its own.
    void await(std::string_view what, const std::function<bool()>& isSo)
    {
        // Each check first plays one frame, so the game goes on while the network is awaited. The
        // exception ends the whole test, which a failed expectation inside a helper would not do.
        if (!client.until([&] { return playFor(frame), isSo(); }, 30))
            throw std::runtime_error(filled("waited in vain for {0}", what));
    }
    void awaitReconnect()
    {
        // The old module is remembered when the wait begins, and its end shows that the loss was
        // noticed. Without this step a main screen that is still open from before would satisfy
        // the next wait at once.
        await("the loss", [before = PlayerModule::instance] { return before->isDestroy; });
        await("the game", [&] { return shows("MainPanel") || shows("BattlePanel"); });
        playFor(1);
    }
    void changePlayer()
    {
        UniteSDK::current->Logout({});
        // The server's player is changed before the login button is pressed, so the new login
        // already meets another id and name.
        world.player.id += 1;
        world.player.name = "Bo";
        await("the login", [&] { return shows("LoginPanel"); });
        client.press("登录");
        await("the servers", [&] { return client.said("本机 Local"); });
        client.press("进入游戏");
        await("the game", [&] { return shows("MainPanel"); });
        playFor(1);
    }

    /// Of anything that should have ended.
    std::string leftovers() const
    {
        // Empty when nothing is left; otherwise a list such as "1 dialogs 2 waits test ", where
        // the last words are the keys that still hold the clock.
        std::string all;
        if (int32_t dialogs = DialogPanel::instance->show_total)
            all += filled("{0} dialogs ", dialogs);
        if (int32_t waits = UISystem::instance->Waiting.count)
            all += filled("{0} waits ", waits);
        for (auto& key : FightTime::pauses)
            all += key + " ";
        return all;
    }
    static std::string music()
    {
        // Only a looping source counts as music, so short sounds that happen to play are passed
        // over.
        for (auto source : Scene::current().findAll<AudioSource>())
            if (source->loop && source->isPlaying())
                return source->clip->name();
        return {};
    }
    /// As the main screen has them.
    std::string player()
    {
        // `this->` is needed because the local variable hides the method of the same name.
        auto& page = this->page<ChallengePanel>();
        return page.object().inChildren<RoleInfo>()->nameTxt->text();
    }
};

} // namespace

TEST_F(Interruptions, LeaveNothingOfWhatWasUnderWay)
{
    for (auto& [what, reach, goesOn] : moments())
        for (bool isSomebodyElse : {false, true}) {
            SCOPED_TRACE(
                filled("{0}, {1}", what, isSomebodyElse ? "somebody else" : "a lost line"));
            enter();
            // Set again in each round, because `changePlayer` leaves another name behind.
            world.player.name = "Ayu";
            reach();
            asked();
            // Changed only after the moment is reached, so a screen that kept its old numbers
            // would not show 777K.
            world.wallet[NetProto::CurrencyType::GOLD] = 777'000;
            if (isSomebodyElse) {
                changePlayer();
            } else {
                client.game.hangUp();
                awaitReconnect();
            }
            // The battle is resumed only for the player who began it.
            EXPECT_EQ(BattleMgr::instance->isBattleing(), goesOn && !isSomebodyElse);
            EXPECT_EQ(leftovers(), "");
            bool isFighting = BattleMgr::instance->isBattleing();
            EXPECT_EQ(music(), isFighting ? "战斗音乐" : "背景音乐");
            // The remaining checks read the main screen, which a resumed battle doesn't show.
            if (isFighting)
                continue;
            EXPECT_EQ(player(), world.player.name);
            EXPECT_TRUE(reads("777K")) << "the gold of now";
        }
}

TEST_F(Interruptions, OfAClosedWindowLeaveWhatCanGoOn)
{
    for (auto& [what, reach, goesOn] : moments()) {
        SCOPED_TRACE(what);
        enter();
        reach();
        client.quit();
        enter();
        playFor(1);
        EXPECT_EQ(reads("检测到有上次未完成的战斗"), goesOn);
        // The question itself is the one dialog that may be open.
        EXPECT_EQ(leftovers(), goesOn ? "1 dialogs " : "");
        // Declined, so that the saved battle doesn't turn up in the next round.
        if (goesOn)
            tap("取消");
    }
}

TEST_F(Interruptions, TakeNobodyTheRewardsOfABattle)
{
    struct {
        const char* what;
        std::function<void()> breakLine;
        // False in the last case: the server has booked the reward before its answer is lost, so
        // the gold is already in the wallet and no reward window follows.
        bool isTold; // what it has brought
    } cases[] = {
        {"the report is lost", [&] { client.game.hangUp(); }, true},
        {"it is lost at the server",
         [&] {
             client.game.trouble(StandIn::Trouble::Refusal, {}); // which does nothing with it
             client.game.trouble(StandIn::Trouble::Close, {});
         },
         true},
        {"its answer is lost", [&] { client.game.trouble(StandIn::Trouble::Close, {}); }, false},
    };
    for (auto& [what, breakLine, isTold] : cases) {
        SCOPED_TRACE(what);
        enter();
        // Reckoned before the battle. In all three cases exactly 5000 must be added, so a report
        // that is repeated must not be booked twice.
        int32_t after = world.wallet[NetProto::CurrencyType::GOLD] + 5000;
        comeToTheEnd();
        // The trouble is prepared before the end panel, which sends the report.
        breakLine();
        battle().ShowEndPanel();
        awaitReconnect();
        EXPECT_EQ(world.wallet[NetProto::CurrencyType::GOLD], after);
        // The client's own wallet has to agree with the server's after the new login.
        EXPECT_EQ(AccountModule::instance->walletInfo->HasCurrency(NetProto::CurrencyType::GOLD),
                  after);
        EXPECT_TRUE(DungeonModule::instance->IsComplete(2));
        EXPECT_EQ(shows("RewardTips"), isTold);
        if (isTold)
            closeRewards();
        EXPECT_EQ(leftovers(), "");
        EXPECT_TRUE(shows("MainPanel"));
    }
}

TEST_F(Interruptions, TakeNobodyTheWoundsOfACrusade)
{
    auto hangUp = [&] { client.game.hangUp(); };
    struct {
        const char* what;
        std::function<void()> breakLine; // as the boss's death is told
        std::function<void()> goOn;
        bool isReported; // else it is over, as any that is left in the midst of a fight
    } cases[] = {
        {"the boss's death is not heard", hangUp, {}, true},
        {"its answer is lost", [&] { client.game.trouble(StandIn::Trouble::Close, {}); }, {}, true},
        {"its answer is lost while the player leaves",
         [&] { client.game.trouble(StandIn::Trouble::Close, {}); }, [&] { battle().Exit(); }, true},
        {"before the next boss", [] {},
         [&] {
             playUntil("the portal", [&] { return battle().isWaitTeleport; });
             hangUp();
         },
         false},
        {"while the next one is fought", [] {}, [&] { leaveRoom(), hangUp(); }, false},
    };
    for (auto& [what, breakLine, goOn, isReported] : cases) {
        SCOPED_TRACE(what);
        // Set back in every case, since a finished one leaves the boss at 2 and the damage at
        // 5000.
        auto info = world.kept<NetProto::CrusadeBossInfoVo>(44);
        info->currentBossConfigId = 1;
        info->bossRemainderHp = 5000;
        info->dailyAccumulativeDamage = 0;
        enter();
        // Drops the messages seen so far, so that the search for "13/3" below covers this crusade
        // alone.
        client.game.forget();
        fight(FightType::CRUSADE, NetProto::CrusadeFightModuleParams{0, 1, 5000, 1});
        playUntil("CrusadeRandomSkillPanel");
        tap("开始挑战");
        leaveRoom();
        // Subscribed before the room is cleared, so the line breaks in the very moment in which
        // the end of the room is told.
        battle().eventSet.Subscribe("SceneLogicEnd", breakLine);
        clearRoom();
        if (goOn)
            goOn();
        awaitReconnect();
        // The boss had 5000 left, so this is its whole remaining health, counted once, and the
        // next boss is due.
        EXPECT_EQ(info->dailyAccumulativeDamage, 5000);
        EXPECT_EQ(info->currentBossConfigId, 2);
        std::string seen = client.game.seen();
        // The first and the last find agree if the message was sent once or not at all; the next
        // line tells these two apart.
        EXPECT_EQ(seen.find("13/3"), seen.rfind("13/3")) << "one end";
        EXPECT_EQ(seen.find("13/3") != seen.npos, isReported);
        if (isReported)
            closeRewards();
        EXPECT_EQ(leftovers(), "");
    }
}

TEST_F(Interruptions, LeaveNoResultOverTheNextBattle)
{
    enter();
    chapter(1);
    battle().ShowEndPanel();
    playUntil("BattleResultPanel");
    // The next battle begins while the result is still open, so it has to close the panel itself.
    chapter(2);
    EXPECT_FALSE(shows("BattleResultPanel"));
    EXPECT_EQ(leftovers(), "");
}

TEST_F(Interruptions, KeepNobodyInABattleWhoseResultIsUnreadable)
{
    allowError("module:13 cmd:3");
    allowError("Source:FormatError");
    enter();
    chapter(1);
    // Spoils the answer to the report that the end panel sends next; the result has to appear
    // nonetheless.
    client.game.trouble(StandIn::Trouble::BadContent, {});
    battle().ShowEndPanel();
    playUntil("BattleResultPanel");
}

TEST_F(Interruptions, KeepNobodyInACrusadeWhoseNextBossIsUnreadable)
{
    allowError("module:44 cmd:5");
    allowError("Source:FormatError");
    enter();
    fight(FightType::CRUSADE, NetProto::CrusadeFightModuleParams{0, 1, 5000, 1});
    playUntil("CrusadeRandomSkillPanel");
    tap("开始挑战");
    leaveRoom();
    // Placed after the way into the room and right before the boss falls, so that it meets the
    // answer to that death.
    client.game.trouble(StandIn::Trouble::BadContent, {});
    clearRoom();
    playUntil("CrusadeResultPanel");
}

TEST_F(Interruptions, DecideNothingWhileTheServerIsAway)
{
    enter();
    chapter(1);
    killHero();
    playUntil("RevivalPanel");
    // The server closes first, or the client could reconnect at once after the line breaks.
    client.game.close();
    client.game.hangUp();
    await("the failure", [&] { return reads("重连失败，请确认#R网络状态#n之后重试!"); });
    // The revival offer must neither run out nor be answered while no server can take the
    // decision.
    playFor(15);
    EXPECT_TRUE(shows("RevivalPanel")) << "the offer waits";
    client.game.open();
    client.press("重连");
    awaitReconnect();
    awaitRoom();
    // The battle goes on in its room with a living hero, no open offer and a running clock.
    EXPECT_FALSE(hero().isDeath() || shows("RevivalPanel") || FightTime::isPause);
}

TEST_F(Interruptions, LeaveTheNewPlayerWhereverItHasGoneAfterTheFirstBattle)
{
    enter();
    BattleMgr::instance->BeginCapter(0);
    awaitRoom();
    battle().ShowEndPanel();
    playUntil("MainPanel");
    // The player opens the mail while the battle is still ending, and that end must not put the
    // main screen over it.
    tap("邮件");
    playUntil("the end", [] { return !BattleMgr::instance->isBattleing(); });
    playFor(1);
    EXPECT_EQ(UISystem::instance->PanelHeader->panelType, "EmailPanel");
    EXPECT_EQ(music(), "背景音乐");
}
