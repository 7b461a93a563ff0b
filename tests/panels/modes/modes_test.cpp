/*
 * These tests cover the challenge page and the modes behind it: chapters, sweeps, adventure,
 * crusade, travel and invitations. Most arrange what the test server keeps, enter the game, act by
 * captions or buttons, and compare texts, panels and the requests sent. State that the login
 * carries is therefore set before enter(), while moments that a test waits for are set after it.
 * isFighting() and leaveBattle() frame the battles between the main panel and the result.
 */
#include "client/screen_test.h"

#include "battle/adventure_battle.h"
#include "battle/battle_mgr.h"
#include "battle/chapter_battle.h"
#include "battle/crusade_battle.h"
#include "config/records/combat/crusade.h"
#include "modules/account/account_module.h"
#include "modules/crusade/crusade_module.h"
#include "modules/dungeon/dungeon_module.h"
#include "modules/friend/friend_module.h"
#include "modules/player/player_module.h"
#include "modules/store/store_score_module.h"
#include "modules/system/server_time.h"
#include "modules/travel/travel_module.h"
#include "modules/vitality/vitality_module.h"
#include "net/messages/adventure.h"
#include "net/messages/crusade.h"
#include "net/messages/dungeon.h"
#include "net/messages/partner.h"
#include "net/messages/sect.h"
#include "panels/modes/adventure_panel.h"
#include "panels/modes/challenge_panel.h"
#include "panels/modes/chapter_select_panel.h"
#include "panels/modes/crusade_panel.h"
#include "panels/modes/sweep_panel.h"
#include "panels/modes/travel_tips.h"
#include "panels/partner/partner_panel.h"
#include "panels/sect/sect_panel.h"

using namespace TQ;
using namespace TQ::UI;
using namespace TQ::NetProto;

namespace {

/// The stand-in's player has completed chapter 1 and holds three tickets for sweeps.
struct ModeScreens : ScreenTest {
    ChallengePanel& challenge() { return page<ChallengePanel>(); }
    /// From chapter 2, which the page offers first.
    ChallengePanel& firstChapter()
    {
        tap(challenge().iconBtn);
        // A drag to the right leads to earlier chapters, here from the second to the first.
        swipe(500);
        tap("前往");
        return challenge();
    }
    void swipe(float by)
    {
        drag(shown<ChapterSelectPanel>().chapterTileView->object(), {by, 0});
        // The list needs this time to snap to a chapter; until then the button to go there does
        // nothing.
        pass(1.5);
    }
    template <class Battle>
    bool isFighting()
    {
        // The panel alone is not enough: the cast also proves that the battle is of the expected
        // kind. After a timeout it is not evaluated, so there need be no current battle then.
        return client.until([&] { return shows("BattlePanel") && !shows("MainPanel"); }, 30) &&
               cast<Battle>(BattleMgr::instance->current.get());
    }
    /// Gives it up and closes its result.
    void leaveBattle(std::string_view result)
    {
        BattleMgr::instance->current->ShowEndPanel();
        // A failed ASSERT leaves only this helper, not the test that called it.
        ASSERT_TRUE(client.until([&] { return shows(result); }, 30));
        settle();
        shown(result).Hide(false);
        ASSERT_TRUE(client.until([&] { return shows("MainPanel"); }, 30));
        settle();
    }
    static int64_t inSeconds(int64_t seconds)
    {
        // The times are in milliseconds: inSeconds(20) is 20,000 after now, and a negative number
        // lies in the past.
        return XTools::Utility::ToTimeStamp(calendar::now()) + seconds * 1000;
    }
    static Shared<PlayerBaseVo> player(int64_t id, std::string name)
    {
        return std::make_shared<PlayerBaseVo>(
            PlayerBaseVo{.id = id, .name = name, .level = 28, .fight = 4100});
    }
    static bool isShown(const auto& element) { return element->object().activeInHierarchy(); }
};

} // namespace

TEST_F(ModeScreens, TheChallengePageOffersTheNextChapterAndStartsIt)
{
    // A name that looks like markup. It must be shown as text, so its opening bracket is expected
    // in the full-width form below.
    world.player.name = "<GOD>1";
    enter();
    auto& page = challenge();
    EXPECT_EQ(page.nameTxt->text(), "2.迷雾森林");
    EXPECT_EQ(page.stageTxt->text(), "最高层数：0/5");
    EXPECT_TRUE(reads("我的通关：尚未通关"));
    EXPECT_FALSE(isShown(page.sweepBtn) || isShown(page.teamInfo) || isShown(page.teamInviteInfo));
    picture("challenge");

    // The record has a best run but no first one, so the same push has to fill one line and leave
    // the other at its text for nobody.
    auto record = std::make_shared<ChapterRecordVo>();
    record->optimalPlayerInfo = player(5, "<b>#R");
    record->optimalFight = 777;
    client.game.push(22, -2, DungeonChapterRecordVo{2, record});
    ASSERT_TRUE(client.until([&] { return reads("全服首通：尚未通关"); }));
    // Only "<" and "#" of the name are replaced: "<b>#R" becomes "＜b>＃R", while the line's own
    // tags stay intact.
    EXPECT_EQ(page.challengeRecords[1]->descTxt->text(),
              "<color=#a3bdffff>最佳通关：<color=#ffffffff><sprite n=img_nv w=26 h=28></color>"
              "＜b>＃R</color><color=#ffffffff><sprite n=img_zhali w=26 h=28></color>"
              "<color=#ffc000ff>777</color>");

    page.challengeRecords[2]->Refresh(1);
    EXPECT_TRUE(reads("＜GOD>1"));

    tap(page.battleBtn);
    EXPECT_EQ(asked(), R"(22/2 {"chapterId":2})");
    ASSERT_TRUE(isFighting<ChapterBattle>());
    leaveBattle("BattleResultPanel");
    // Giving up without a cleared floor brings no experience, yet the vitality is spent and the
    // chapter stays the one on offer.
    EXPECT_EQ(PlayerModule::instance->GetExp(), 1200) << "no floor was cleared";
    EXPECT_EQ(VitalityModule::instance->Record().vitality, 75);
    EXPECT_EQ(DungeonModule::instance->serverData->chapters[2], 201);
    EXPECT_EQ(challenge().currentChapter, 2);
}

TEST_F(ModeScreens, RecordsStayInTheirLinesWhateverTheNames)
{
    // Sixteen letters with wide ones among them, together with a power of nine digits, make the
    // longest line to be expected. The name stands in all three lines, so each is measured.
    const std::string name = "MightyWarMammoth";
    world.player.name = name;
    enter();
    auto& page = firstChapter();
    auto record = std::make_shared<ChapterRecordVo>();
    record->firstPassInfo = {player(5, name)};
    record->firstPassTime = inSeconds(0);
    record->optimalPlayerInfo = player(5, name);
    record->optimalFight = 123'456'789;
    push(22, -2, DungeonChapterRecordVo{1, record});
    settle();
    for (auto& line : page.challengeRecords) {
        auto& text = *line->descTxt;
        EXPECT_NE(text.text().find(name), std::string::npos);
        EXPECT_LE(text.preferredWidth(), text.rect().size().x) << text.text();
    }
    picture("records");
}

TEST(Levels, DropWhatTheThingsPromise)
{
    using StandIn::World;
    // The tables are joined in two steps: monsters give the reward groups in use, and the rows of
    // those groups give the items. A group that no monster refers to proves nothing.
    std::set<int32_t> groups, dropped;
    for (auto& monster : World::rows("MonsterConfigLO"))
        if (auto& drops = monster["rewardGroupIds"]; !drops.isNone())
            for (auto& group : drops.to<AnyList>())
                groups.insert(group.number<int32_t>());
    for (auto& row : World::rows("MonsterRewardConfigLO"))
        if (groups.contains(row["groupId"].number<int32_t>()) &&
            row["rewardTypeCode"].text() == "2")
            dropped.insert(row["baseId"].number<int32_t>());
    for (auto& item : World::rows("ItemConfigLO")) {
        bool isPromised = item["access"].text().find("关卡掉落") != std::string::npos;
        // An implication: items that do not name levels as their source pass, the others must be
        // among the drops.
        EXPECT_TRUE(!isPromised || dropped.contains(item["id"].number<int32_t>()))
            << item["name"].text();
    }
}

TEST_F(ModeScreens, WhoHasPaidForABattleCanDoNothingButWaitForIt)
{
    // The server takes the payment but starts no battle, so the client is left waiting until the
    // test starts one itself.
    world.answer(22, 2, [](auto&) { return StandIn::success(std::vector<CostItemResult>()); });
    enter();
    auto& button = challenge().battleBtn->object();
    tap(button);
    pass(1);
    EXPECT_FALSE(isReachable(button));
    // Blocked after 1 second, free again after 3.5 in all, so a battle that fails to come does not
    // lock the player out.
    pass(2.5);
    EXPECT_TRUE(isReachable(button)) << "it does not come";
    tap(button);
    world.startFight(FightType::DUNGEON, 2);
    ASSERT_TRUE(isFighting<ChapterBattle>());
    // Two presses have waited for one battle. The count must still return to zero, or the screen
    // would stay blocked.
    EXPECT_EQ(UISystem::instance->Waiting.count, 0);
}

TEST_F(ModeScreens, TheListOfChaptersSnapsToOneAndTellsWhatOpensIt)
{
    enter();
    tap(challenge().iconBtn);
    auto& list = shown<ChapterSelectPanel>();
    EXPECT_FALSE(shows("MainPanel"));
    // The index counts from zero, so 1 is chapter 2.
    EXPECT_EQ(list.curIndex, 1);
    swipe(200);
    EXPECT_EQ(list.curIndex, 0);
    swipe(-200);
    EXPECT_EQ(list.curIndex, 1);
    // Puts the list between two chapters and presses after a single frame, before it can snap.
    list.chapterTileView->scrollView()->setContentPosition({-500, 0});
    client.frames(1);
    tap("前往");
    EXPECT_TRUE(shows("ChapterSelectPanel")) << "it was still moving";
    pass(1.5);
    picture("chapters");
    // The next chapter is locked: the page names the one to complete and hides the button.
    swipe(-500);
    EXPECT_TRUE(reads("通关迷雾森林解锁"));
    EXPECT_FALSE(isShown(list.commitBtn));
    picture("chapters_locked");

    tap("精英章节");
    EXPECT_TRUE(reads("通关地下实验室解锁"));
    // Leaving by the back key must not take over the chapter last looked at.
    list.OnEscapeKey();
    settle();
    EXPECT_EQ(challenge().currentChapter, 2) << "nothing was chosen";
    // The panel comes back with the elite list, where chapter 2 does not occur, so it starts at
    // index 0. The normal list finds it again at index 1.
    tap(challenge().iconBtn);
    EXPECT_EQ(shown<ChapterSelectPanel>().curIndex, 0) << "the chosen one is not in this list";
    tap("普通章节");
    EXPECT_EQ(shown<ChapterSelectPanel>().curIndex, 1);
    swipe(500);
    tap("前往");
    EXPECT_EQ(challenge().nameTxt->text(), "1.废弃街区");
    EXPECT_TRUE(isShown(challenge().sweepBtn));
    picture("challenge_cleared");
}

TEST_F(ModeScreens, OnlyEasyChaptersAreSwept)
{
    // Chapter 13 becomes the current one, so the missing button comes from the chapter's kind and
    // not from another selection.
    world.kept<DungeonLoginInfoVo>(22)->chapters[13] = 1306;
    enter();
    EXPECT_EQ(challenge().currentChapter, 13);
    EXPECT_FALSE(isShown(challenge().sweepBtn));
}

TEST_F(ModeScreens, SweepsArePaidWithTicketsAndThenWithDiamonds)
{
    // This is enough for four sweeps but not for a fifth: one, then three in a row, and the last
    // tap is refused.
    world.kept<VitalityModuleVo>(16)->vo->vitality = 22;
    enter();
    tap(firstChapter().sweepBtn);
    EXPECT_TRUE(reads("<color=#00eaffff>1</color>个<color=#1ee719ff>扫荡券</color>进行一次"));
    picture("sweep_question");
    tap("确定");
    auto& panel = shown<SweepPanel>();
    EXPECT_EQ(asked(), R"(22/1 {"chapterId":1,"times":1})");
    EXPECT_EQ(panel.sweepAllBtn->sweepCostState, SweepBtnObject::SweepCostState::Item_Gold);
    // The first sweep took one of three tickets. Of the three sweeps still possible two are paid
    // with tickets and the third with 10 diamonds.
    EXPECT_EQ(panel.sweepAllBtn->itemCost->num->text(), "x2");
    EXPECT_EQ(panel.sweepAllBtn->currencyCost->num->text(), "x10");
    picture("sweep");

    tap("连续扫荡");
    EXPECT_EQ(asked(), R"(22/1 {"chapterId":1,"times":3})");
    EXPECT_TRUE(reads("第3次扫荡奖励"));
    picture("sweep_all");
    tap("扫荡一次");
    EXPECT_TRUE(reads("体力不足"));
    // The refusal comes from the client, before anything is sent.
    EXPECT_EQ(asked(), "");
}

TEST_F(ModeScreens, ASweepThatCannotBePaidIsNotSentAndOneThatIsRefusedShowsNothing)
{
    world.wallet[CurrencyType::JADE] = 10;
    enter();
    auto& panel = open<SweepPanel>(SweepPanel::OpenData{1, false});
    tap("连续扫荡");
    // Two sweeps are not covered by tickets and would cost 20 diamonds, but the wallet holds 10. A
    // single one is covered by a ticket and goes through.
    EXPECT_TRUE(reads("钻石不足")) << "five sweeps, three tickets, diamonds for one";
    EXPECT_EQ(asked(), "");
    tap("扫荡一次");
    EXPECT_TRUE(isShown(panel.itemList.at(0)));

    // The return type has to be named, because a body that only throws would give void.
    world.answer(22, 1, [](auto&) -> Any { throw StandIn::Refusal{-22007}; });
    tap("扫荡一次");
    EXPECT_TRUE(reads("扫荡次数已达上限"));
    // The rewards of the sweep before must vanish, or they would look like the result of the
    // refused one.
    EXPECT_FALSE(isShown(panel.itemList.at(0)));
}

TEST_F(ModeScreens, EveryRewardOfASweepIsInReach)
{
    world.answer(22, 1, [this](auto&) {
        auto rewards = world.give("0_0_1,0_1_1,1_0_1,2_1001_1,2_1002_1,2_1101_1,2_1301_1,2_1501_1");
        // One sweep with eight rewards, more than the view need show at once, so some may have to
        // be scrolled to.
        return StandIn::success(DungeonSweepVo{.showResult = {{0, rewards}}});
    });
    enter();
    auto& panel = open<SweepPanel>(SweepPanel::OpenData{1, true});
    picture("sweep_many");
    for (auto& reward : panel.itemList.at(0)->itemList) {
        tap(reward);
        // The tips lie over the list and have to go before the next reward is tapped.
        shown("ItemTipsPanel").Hide(false);
    }
    EXPECT_EQ(panel.itemList[0]->itemList.size(), 8u);
}

TEST_F(ModeScreens, AnAdventureTakesAnAttemptThatCanBeBought)
{
    *world.kept<AdventureLoginInfo>(43) = {.mostLevel = 5, .buyTimes = 2, .useTimes = 4};
    // Two attempts are free each day. With two bought and four used none is left, so the first
    // press is refused.
    enter();
    tap(*challenge().object().find("Modes/Adventure"));
    auto& panel = shown<DungeonAdventurePanel>();
    EXPECT_TRUE(reads("今日最高记录：未挑战") && reads("今日最高：12") && reads("老周"));
    pass(0.5);
    picture("adventure");
    tap(panel.challengeBtn);
    EXPECT_TRUE(reads("今日挑战次数已用尽"));

    tap(panel.addChallengeTimesBtn);
    EXPECT_TRUE(reads("是否花费50个钻石，购买一次地下探险挑战次数？（今日购买次数还有1次）"));
    tap("确定");
    // The third purchase makes it 2 + 3 - 4 = 1 of 5. It is also the last one of the day, as the
    // next tap shows.
    EXPECT_TRUE(reads("剩余挑战次数1/5次"));
    tap(panel.addChallengeTimesBtn);
    EXPECT_TRUE(reads("今日已无购买次数"));

    world.answer(43, 5, [](auto&) { return Result<AdventureDailyMostLvInfo>(); });
    open<DungeonAdventurePanel>();
    EXPECT_FALSE(isShown(panel.playerModel) || reads("今日最高：12")) << "nobody has played";
    tap(panel.challengeBtn);
    // In order: opening, purchase, opening again, start. The refused taps have left no trace.
    EXPECT_TRUE(asked().starts_with(R"(43/5 null; 43/1 null; 43/5 null; 43/3 {"level":2})"));
    EXPECT_FALSE(shows("DungeonAdventurePanel"));
    ASSERT_TRUE(isFighting<AdventureBattle>());
}

TEST_F(ModeScreens, TheCrusadeShowsItsBossAndLeadsToIt)
{
    // Three purchases a day are allowed, so one is left: it raises the attempts to 2, and the next
    // is refused.
    world.kept<CrusadeBossInfoVo>(44)->dailyBuyTimes = 2;
    enter();
    tap(*challenge().object().find("Modes/Crusade"));
    auto& boss = *shown<CrusadePanel>().pnlStart;
    EXPECT_EQ(boss.txtTitle->text(), "屠夫");
    EXPECT_FLOAT_EQ(boss.monsterHp->value(), 0.7f);
    pass(0.5);
    picture("crusade");

    auto& more = *boss.object().find("Attempts/More");
    tap(more);
    tap("确定");
    EXPECT_EQ(boss.txtFightTimes->text(), "2/1");
    tap(more);
    EXPECT_TRUE(reads("今日购买次数已达上限！"));
    tap(boss.txtBtnState);
    // Opening asks for the state, then come the purchase and the fight. The refused purchase is
    // not among them.
    EXPECT_EQ(asked(), "44/4 null; 44/1 null; 44/2 null");
    ASSERT_TRUE(isFighting<CrusadeBattle>());
    EXPECT_FALSE(shows("CrusadePanel"));
    leaveBattle("CrusadeResultPanel");
    EXPECT_EQ(open<CrusadePanel>().pnlStart->txtFightTimes->text(), "1/1");
}

TEST_F(ModeScreens, TheLastBossOfTheCrusadeIsFollowedByTheFirst)
{
    auto info = world.kept<CrusadeBossInfoVo>(44);
    info->currentBossConfigId = 3;
    info->bossRemainderHp = 10;
    enter();
    // Room 0 with a damage of 10, exactly what the boss has left. The third boss falls, and the
    // first returns with full health.
    CrusadeModule::instance->SendContinueChallenge({0, 10}, {}, {});
    settle();
    auto& next = CrusadeModule::instance->crusadeBossInfoVo;
    EXPECT_EQ(next.currentBossConfigId, 1);
    EXPECT_EQ(next.bossRemainderHp, Config::CrusadeBossConfigLO::Get(1)->initHp);
}

TEST_F(ModeScreens, TheCrusadeClosesWhileThePlayerLooksAtIt)
{
    auto info = world.kept<CrusadeBossInfoVo>(44);
    info->currentBossConfigId = -1;
    enter();
    pass(0.1);
    // Set after enter(), so that the time spent on logging in does not count. The end is 20
    // seconds away and the test waits 28.
    info->currentEndDate = inSeconds(20);
    info->nextStartDate = inSeconds(26 * 3600 + 1800);
    auto& panel = open<CrusadePanel>();
    EXPECT_TRUE(reads("首领已全部被击败"));
    EXPECT_FALSE(isShown(panel.pnlStart->txtContent)) << "nobody is there to speak";
    picture("crusade_empty");
    pass(28);
    settle();
    EXPECT_FALSE(isShown(panel.pnlStart));
    // The start was 26:30:00 away. Less some 28 seconds this is about 26:29:30, and the hours show
    // what is left after a full day: 02.
    EXPECT_TRUE(reads("活动开启倒计时:02：29："));
    picture("crusade_closed");
    tap(panel.pnlWaitStart->txtBtnState);
    // One question came with the opening and only one more since, in spite of the wait and the
    // tap.
    EXPECT_EQ(asked(), "44/4 null; 44/4 null");

    info->nextStartDate = inSeconds(-60);
    // Answers with the date as it is, already past, instead of letting the server move it on. The
    // client then keeps asking, and the test limits how often.
    world.answer(44, 4, [info](auto&) { return StandIn::success(*info); }); // a server that is late
    panel.Hide(false);
    open<CrusadePanel>();
    asked();
    pass(5);
    settle();
    std::string questions; // one a second, if the server keeps up
    EXPECT_TRUE(client.until([&] { return questions += asked(), !questions.empty(); }));
    // Requests are parted by a semicolon, so fewer than nine of them mean at most nine requests.
    EXPECT_LT(std::ranges::count(questions, ';'), 9) << questions;
}

TEST_F(ModeScreens, TheNextCrusadeOpensWhileThePlayerWaitsForIt)
{
    auto info = world.kept<CrusadeBossInfoVo>(44);
    *info = {.currentBossConfigId = 2, .bossRemainderHp = 5, .ratioConfigId = 1};
    info->dailyBuyTimes = info->leaveBuyTimes = 3;
    info->useTimes = 4;
    enter();
    pass(0.1);
    info->nextStartDate = inSeconds(20);
    auto& panel = open<CrusadePanel>();
    auto& boss = *panel.pnlStart;
    EXPECT_FALSE(isShown(panel.pnlStart));
    pass(28);
    settle();
    ASSERT_TRUE(isShown(panel.pnlStart));
    EXPECT_EQ(boss.txtTitle->text(), "屠夫");
    EXPECT_EQ(boss.monsterHp->value(), 1);
    EXPECT_EQ(boss.txtFightTimes->text(), "1/1");
    tap(*boss.object().find("Attempts/More"));
    EXPECT_TRUE(reads("今日购买次数还有3次"));

    // The kept start is 50 hours old, yet the answer must name one that lies ahead, or the client
    // would take the crusade for due at once.
    info->nextStartDate = inSeconds(-50 * 3600); // nobody has asked for two days
    CrusadeModule::instance->SendGetInfo();
    settle();
    EXPECT_GT(CrusadeModule::instance->crusadeBossInfoVo.nextStartDate, inSeconds(0));
    EXPECT_FALSE(isShown(panel.pnlStart)) << "the present one has begun ten hours ago";
}

TEST_F(ModeScreens, ACrusadesPrizeGoesByTheDamageOfAllItsRooms)
{
    enter();
    auto medals = [] {
        return AccountModule::instance->walletInfo->HasCurrency(CurrencyType::CRUSADE_MEDAL);
    };
    // The damage is dealt in two rooms and added up: 2 * 2499 = 4998 earns nothing, 2 * 2500 =
    // 5000 earns 20. Neither room alone would reach that step.
    for (auto [damage, prize] : {std::pair{2499, 0}, {2500, 20}, {29'999, 40}, {200'000, 60}}) {
        // Gives the attempt back, since each round starts a fight of its own.
        world.kept<CrusadeBossInfoVo>(44)->useTimes = 0;
        CrusadeModule::instance->SendChallengeBoss();
        ASSERT_TRUE(isFighting<CrusadeBattle>());
        for (int room : {1, 2})
            CrusadeModule::instance->SendContinueChallenge({room, damage}, {}, {});
        settle();
        // Read after the rooms but before the end, so the difference is what closing the battle
        // brings.
        auto before = medals();
        leaveBattle("CrusadeResultPanel");
        EXPECT_EQ(medals() - before, prize) << damage;
    }
}

TEST_F(ModeScreens, WhatIsLimitedPerDayBeginsAnewWhileTheGameStaysOpen)
{
    // For each panel, the text when the day's allowance is used and the one after midnight. The
    // adventure, for instance, goes from 2 + 3 - 5 = 0 of 5 back to 2 of 2, as bought attempts
    // lapse too.
    struct Limit {
        const char *panel, *used, *fresh;
    } limits[] = {
        {"DungeonAdventurePanel", "剩余挑战次数0/5次", "剩余挑战次数2/2次"},
        {"DungeonAdventurePanel", "今日最高记录：4", "今日最高记录：未挑战"},
        {"VitalityBuyTips", "<color=#ffd200>0</color>", "<color=#ffd200>4</color>"},
        {"SectDonationTips", "次数:<color=#1ee719>0</color>", "次数:<color=#1ee719>1</color>"},
        {"SectExerciseTips", "今日剩余次数:0", "今日剩余次数:3"},
        {"FriendPanel", "剩余<color=#1ee719>19</color>次", "剩余<color=#1ee719>20</color>次"},
        {"SignPanel", "<color=#1ee719>8</color>", "<color=#1ee719>9</color>"},
    };
    // The pointer to a member picks the column, so one loop serves both the old day and the new
    // one.
    auto expectAll = [&](auto Limit::*text) {
        for (auto& limit : limits) {
            auto& panel = open(limit.panel);
            EXPECT_TRUE(reads(limit.*text)) << limit.panel << " " << limit.*text;
            panel.Hide(false);
        }
    };
    *world.kept<AdventureLoginInfo>(43) = {
        .mostLevel = 5, .buyTimes = 3, .useTimes = 5, .currentDayLevel = 4};
    world.kept<VitalityModuleVo>(16)->boughtCount = 4;
    auto sect = world.kept<SectInfoVo>(27);
    sect->drawWage = true;
    sect->donationMap = {{1, 3}, {2, 2}, {3, 1}};
    sect->exerciseTimes = 3;
    world.kept<PartnerInfoVo>(28)->adventureTimes = 3;
    enter();
    FriendModule::instance->SendDraw();
    settle();
    EXPECT_EQ(FriendModule::instance->GetRemainGetCount(), 7);
    expectAll(&Limit::used);

    tap(challenge().battleBtn);
    ASSERT_TRUE(isFighting<ChapterBattle>());
    // The day ends in the middle of a battle. The client must stay connected until the battle is
    // over and only then log in again.
    world.dayEnd = inSeconds(0);
    pass(35);
    EXPECT_EQ(client.game.connections(), 1) << "nobody is torn out of a battle";
    leaveBattle("BattleResultPanel");
    auto isBack = [&] {
        // Time has to be moved on within the condition, because the new connection is made only
        // after some delay.
        pass(0.5);
        awaitOthers();
        return reads("网络重连成功!");
    };
    ASSERT_TRUE(client.until(isBack, 30));
    settle();
    expectAll(&Limit::fresh);
    EXPECT_EQ(FriendModule::instance->GetRemainGetCount(), 10);
    tap(page<SectPanel>().btn_DrawWage);
    EXPECT_TRUE(shows("SectDrawWageTips"));
    tap(open<PartnerPanel>().btn_Adventure);
    EXPECT_TRUE(reads("今日剩余次数：3"));
    pass(65);
    // One reconnection and no more: a client that still took the day for ended would have
    // connected a third time.
    EXPECT_EQ(client.game.connections(), 2) << "the new day lasts";
}

TEST_F(ModeScreens, TheDoorsOfTheModesLeadSomewhere)
{
    struct {
        const char *mode, *door, *panel;
    } cases[] = {
        {"DungeonAdventurePanel", "排行", "RankingPanel"},
        {"DungeonAdventurePanel", "排名奖励", "RankingRewardPanel"},
        {"CrusadePanel", "排行", "RankingPanel"},
        {"CrusadePanel", "排名奖励", "RankingRewardPanel"},
        {"CrusadePanel", "兑换", "SectExchangeTips"},
    };
    enter();
    for (auto [mode, door, panel] : cases) {
        auto& screen = open(mode);
        tap(door);
        // Both panels are closed before the next case, so that each door is opened from a fresh
        // screen.
        shown(panel).Hide(false);
        screen.Hide(false);
    }
    tap(*challenge().object().find("Modes/Training"));
    EXPECT_TRUE(shows("TrainPanel"));
}

TEST_F(ModeScreens, TravelGathersByTheMinute)
{
    *world.kept<int64_t>(37) = inSeconds(-30 * 3600 - 10);
    // The last return was 30 hours and 10 seconds ago. The ten seconds keep the count clear of the
    // full minute.
    enter();
    tap(challenge().travelBtn);
    auto& tips = shown<TravelTips>();
    auto gathered = [&] {
        return row<TravelRewardCompontent>(tips.reward_TileView, 0).txt_Amount->text();
    };
    EXPECT_TRUE(tips.txt_TravelTime->text().starts_with("30:00:"));
    // 30 hours are 1800 minutes at 120 each. The next minute makes 1801 * 120 = 216120.
    EXPECT_EQ(gathered(), "216000");
    picture("travel");
    // Moving the start back by 60,000 milliseconds is the same as waiting a minute; the open panel
    // notices within about a second.
    TravelModule::instance->LastTravelTime -= 60'000;
    pass(1.1);
    EXPECT_EQ(gathered(), "216120");

    for (auto& button : {tips.btn_Draw, tips.btn_travel}) {
        tap(button);
        shown("RewardTips").Hide(false);
    }
    EXPECT_TRUE(tips.grey_Draw->isEnabled() && tips.grey_Travel->isEnabled());
    EXPECT_EQ(tips.reward_TileView->rowCount(), 0);
    // The grey buttons can still be tapped. They explain themselves, and the log below holds only
    // the two requests from before.
    tap(tips.btn_Draw);
    tap(tips.btn_travel);
    EXPECT_TRUE(reads("时间未到，不能领取奖励") && reads("累计行动值不足"));
    EXPECT_EQ(asked(), "37/1 null; 37/2 null");
    picture("travel_drawn");
}

TEST_F(ModeScreens, OnlyThePlayersOwnReturnFromTravelBringsTheRating)
{
    world.player.level = 50;
    enter();
    // At level 50 the rating already appears on entering. It is closed here and made due once
    // more.
    shown("StorescorePanel").Hide(false);
    StoreScoreModule::instance->IsShowPanel = true; // as if it were due only now
    open<TravelTips>();
    // Hiding all panels closes the travel panel as well, but not by the player's hand, so the
    // rating has to wait for the close button.
    UISystem::instance->HideAllPanel(); // as a new login does it
    settle();
    EXPECT_FALSE(shows("StorescorePanel"));
    tap(open<TravelTips>().closeUbutton);
    EXPECT_TRUE(shows("StorescorePanel"));
}

TEST_F(ModeScreens, InvitationsLapseOrBringAPartner)
{
    world.kept<DungeonLoginInfoVo>(22)->chapters = {{11, 1106}};
    enter();
    auto& page = challenge();
    pass(0.1);
    // Two invitations lapse after 20 seconds and the third after 90. The waits of 6 and 22 seconds
    // pass the first limit and stay well below the second.
    for (auto [id, seconds] : {std::pair{1, 20}, {2, 20}, {3, 90}}) {
        auto inviter = player(id, "老周");
        // Close to the largest 32-bit number, 2,147,483,647, and still expected to fit on one
        // line.
        inviter->fight = 2'000'000'000;
        client.game.push(26, -1, InvitedVo{inviter, {}, 12, inSeconds(seconds)});
    }
    ASSERT_TRUE(client.until([&] { return page.teamInviteInfo->numTxt->text() == "3"; }));
    pass(6);
    picture("challenge_team");
    tap(page.teamInviteInfo);
    EXPECT_TRUE(reads("目标:精英·迷雾森林"));
    auto& first = row<TeamInviteItemComponent>(shown<TeamInviteListPanel>().inviteList, 0);
    EXPECT_EQ(first.fightTxt->lines().size(), 1u);
    picture("invitations");

    pass(22);
    settle();
    EXPECT_EQ(page.teamInviteInfo->numTxt->text(), "1");
    // A lapsed invitation is declined by the client itself, one request for each inviter.
    EXPECT_EQ(asked(), R"(26/3 {"inviterId":1,"agree":false}; 26/3 {"inviterId":2,"agree":false})");
    // Only the third is left, so this button accepts it. The list and the counter go, and the
    // partner takes their place.
    tap("同意");
    EXPECT_FALSE(shows("TeamInviteListPanel") || isShown(page.teamInviteInfo));
    EXPECT_TRUE(isShown(page.teamInfo->partnerName));
    EXPECT_EQ(page.teamInfo->partnerName->text(), "老周");
}
