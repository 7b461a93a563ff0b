/*
 * Checks the panels that open over a battle and hold it: buff offers, the draws before an
 * adventure or a crusade, and the results. An offer gets its rows and a callback, and the tests
 * count the answers, because a battle waits for exactly one. Panels are opened either by playing
 * up to them or directly with made-up data. FightTime::isPause is read throughout, since a panel
 * that closes without releasing it would leave the fight frozen.
 */
#include "battle/battle_test.h"

#include "battle/skills/att_help.h"
#include "battle/skills/buff_mgr.h"
#include "modules/adventure/adventure_module.h"
#include "modules/crusade/crusade_module.h"
#include "panels/battle/battle_panel.h"
#include "panels/battle/choice_panels.h"
#include "panels/battle/random_skill_panels.h"
#include "panels/battle/result_panels.h"
#include "panels/equip/equip_operate_panel.h"

using namespace TQ;
using namespace TQ::UI;

namespace {

struct Offers : BattleTest {
    static BuffRow buff(int32_t id) { return Config::BuffEffectConfigLO::Get(id); }
    // Notes each answer by the buff's id, or -1 for none, so one list shows their order and that
    // none came twice.
    BuffOfferPanel::OnBuff choose()
    {
        return [this](BuffRow buff) { chosen.push_back(buff ? buff->id : -1); };
    }
    // A buff that was drawn twice must be on the hero twice, so the count is compared with how
    // often the row stands in the list.
    static void expectOnHero(const BuffRows& buffs)
    {
        for (auto buff : buffs)
            EXPECT_EQ(hero().buffMgr->BuffCount(buff->id), std::ranges::count(buffs, buff));
    }

    std::vector<int32_t> chosen;
};

struct Results : BattleTest {
    std::vector<NetProto::RewardResult> rewards{{NetProto::RewardType::CURRENCY, 0, 1200},
                                                {NetProto::RewardType::EXP, 0, 80},
                                                {NetProto::RewardType::ITEM, 1301, 2}};
};

} // namespace

TEST_F(Offers, ANewLevelRollsThreeBuffsAndAnnouncesTheChosenOne)
{
    enter();
    chapter(1);
    clearRoom();
    playUntil("SelectBuffPanel");
    auto& panel = shown<SelectBuffPanel>();
    // The panel is there at once but empty, and the fight still runs. The offer and the pause
    // follow within 1.3 seconds.
    EXPECT_FALSE(panel.contentRoot->activeSelf() || FightTime::isPause);
    playUntil(
        "the offer", [] { return FightTime::isPause; }, 1.3);
    EXPECT_TRUE(reads("本次冒险升到了2级"));
    auto &first = *panel.icons[0], &last = *panel.icons[2];
    playUntil(
        "the first icon", [&] { return first.canClick; }, 2);
    picture("choice_rolling");
    // The icons come to rest one after another. The last still rolls here, so a click on it must
    // be ignored, and escape may not close an offer that has no answer yet.
    last.OnClickBtn();
    EXPECT_FALSE(panel.OnEscapeKey());
    ASSERT_TRUE(panel.isVisible());

    playUntil(
        "the last icon", [&] { return last.canClick; }, 2);
    // Kept before the tap, which closes the offer.
    auto taken = last.config;
    EXPECT_EQ(last.Name->text(), taken->name.text());
    picture("choice");
    tap(last);
    expectOnHero({taken});
    EXPECT_FALSE(FightTime::isPause);
    EXPECT_TRUE(reads(taken->desc.text()));
    picture("choice_told");
}

TEST_F(Offers, TipsComeInTurnAndInEveryBattle)
{
    enter();
    UISystem::instance->livePanelMax = 99; // the same panel serves again
    // The second battle gets the same panel, so tips left over from the first would show up here.
    for (int battles = 0; battles < 2; ++battles) {
        room("street_rest");
        playUntil("BattlePanel");
        auto& tips = *shown<BattlePanel>().buffTips;
        // Three tips are asked for at once: the first is up at 4.5 seconds, at 5.5 there is a gap,
        // at 6.5 the second is up. The third is still waiting when the next battle begins.
        for (int32_t id : {201, 202, 203})
            EventSet::Global().FireEvent(EventID::OnSelectedBuff, buff(id));
        playFor(4.5);
        EXPECT_TRUE(reads("攻击强化"));
        playFor(1);
        EXPECT_FALSE(tips.tipsRoot->activeSelf());
        playFor(1);
        EXPECT_TRUE(reads("快速装填"));
    }
}

TEST_F(Offers, EachIsAnsweredOnce)
{
    allowError("Source:BadValue"); // of the arguments that no panel takes
    enter();
    auto offer = [&](BuffRows buffs) { return AnyArray{buffs, choose()}; };
    auto& angel = open<AngelBuffPanel>(offer({buff(230), buff(204), buff(201)}));
    picture("angel");
    tap(angel.icons[1]);
    // The offer is already answered with 204, so a second click may not add 230.
    angel.icons[0]->OnClickBtn();
    // An empty offer has no icon to tap. The panel itself is the way out and answers with no buff.
    tap(open<AngelBuffPanel>(offer({})));

    auto& select =
        open<SelectBuffPanel>(SelectBuffPanel::Data{ShowState::BoxReward, {buff(210)}, choose()});
    EXPECT_FALSE(select.icons[1]->isActiveAndEnabled());
    picture("box");
    tap(select.icons[0]);

    // The demon's offer answers yes or no, which land in the same list as 1 and 0.
    std::function<void(bool)> answer = [this](bool isTaken) { chosen.push_back(isTaken); };
    AnyArray bargain{BuffRows{buff(0), buff(209)}, answer};
    open("DemonBuffPanel", bargain);
    picture("demon");
    tap("接受");
    // Escape counts as a refusal here, unlike in the choice after a new level.
    open("DemonBuffPanel", bargain).OnEscapeKey();
    EXPECT_EQ(chosen, (std::vector{204, -1, 210, 1, 0}));
    EXPECT_FALSE(FightTime::isPause);

    for (auto panel : {"SelectBuffPanel", "AngelBuffPanel", "DemonBuffPanel", "RevivalPanel",
                       "BattleResultPanel", "CrusadeResultPanel", "AdventureResultPanel"}) {
        // A 5 is no data for any of them, so each has to close again by itself and leave the fight
        // unpaused.
        UISystem::instance->ShowPanel(panel, 5);
        settle();
        EXPECT_FALSE(shows(panel) || FightTime::isPause) << "it would have no way out: " << panel;
    }
}

TEST_F(Offers, AnAdventureBeginsWithDrawnBuffsAtAChosenLevel)
{
    enter();
    fight(FightType::ADVENTURE, 3);
    playUntil("AdventureRandomSkillPanel");
    auto& panel = shown<AdventureRandomSkillPanel>();
    EXPECT_TRUE(reads("本次开始层数：3") && FightTime::isPause);
    picture("adventure_draw");
    // Emptied first, so that whatever is there after the tap must come from the new draw.
    panel.randomBuffs.clear();
    tap(panel.randomBtn);
    EXPECT_FALSE(panel.randomBuffs.empty());

    // The restart loads the first level and draws again. From there it isn't offered a second
    // time.
    tap(panel.reStartBtn);
    playUntil("the first level", [&] { return !shows("SceneLoadPanel"); });
    EXPECT_TRUE(reads("本次开始层数：1") && FightTime::isPause);
    EXPECT_FALSE(panel.reStartBtn->isActiveAndEnabled());
    auto drawn = panel.randomBuffs;
    tap(panel.startBtn);
    expectOnHero(drawn);

    // The first room is empty; the monsters are in the next one.
    leaveRoom();
    playUntil("the monsters", [&] { return !monsters().empty(); });
    auto& attributes = *monsters()[0]->attSet;
    attributes.InitAtt("HP_MAX", 1e15, true); // a drawn buff may kill at once
    attributes.SetItem("CURRENT_HP", attributes.HP_MAX);
    playFor(1);
    float before = hero().attSet->CURRENT_HP;
    // One hit may be dodged, so up to fifty are tried, and the loop ends with the first that
    // hurts.
    for (int i = 0; i < 50 && hero().attSet->CURRENT_HP >= before; ++i) // a hero may dodge
        AttHelp::OnColliderDamage(monsters().at(0).get());
    EXPECT_LT(hero().attSet->CURRENT_HP, before) << "the restart protects nobody";
    clearRoom();
    playUntil("AdventureSuccessPanel");
    picture("adventure_banner");
}

TEST_F(Results, TheBannerTellsWhoHasComeSoFar)
{
    enter();
    // The best of the day is level 4, so 4 is nothing new and 5 is.
    AdventureModule::instance->DailyMostLvInfo.reset(
        new NetProto::AdventureDailyMostLvInfo{.level = 4});
    // For a new level the text depends on who the server says was there: an empty name makes the
    // player the first, any other name is shown.
    for (auto [level, name, text] : {std::tuple{4, "", "挑战成功"},
                                     {5, "", "挑战成功，您已率先通关第5层"},
                                     {5, "老周", "老周"}}) {
        world.answer(43, 4, [other = std::string(name)](auto&) {
            return StandIn::success(NetProto::AnyPlayerInfoVo{other, NetProto::Sex::MALE});
        });
        AdventureSuccessPanel::Show(level);
        settle();
        EXPECT_EQ(shown("AdventureSuccessPanel").object().inChildren<Text>()->text(), text);
        AdventureSuccessPanel::Hide();
        settle();
    }
    // Hidden before the answer is in; when it comes it may not open the banner again.
    AdventureSuccessPanel::Show(5);
    AdventureSuccessPanel::Hide();
    settle();
    EXPECT_FALSE(shows("AdventureSuccessPanel")) << "the next level has begun";
    // A refused request leaves no banner either.
    client.game.trouble(StandIn::Trouble::Refusal, {});
    AdventureSuccessPanel::Show(5);
    settle();
    EXPECT_FALSE(shows("AdventureSuccessPanel"));
}

TEST_F(Offers, ACrusadeBeginsByItselfAfterAMinute)
{
    enter();
    CrusadeModule::instance->SendChallengeBoss();
    playUntil("CrusadeRandomSkillPanel");
    awaitRoom();
    auto& panel = shown<CrusadeRandomSkillPanel>();
    picture("crusade_draw");
    tap("重新随机");
    EXPECT_EQ(panel.comCost->num->text(), "20");
    auto drawn = panel.randomBuffs;
    // All fifteen drawn buffs have an icon, and all fifteen must be on the hero at the end.
    EXPECT_EQ(drawn.size(), 15u);
    EXPECT_EQ(panel.buffPools->useds.size(), 15u);
    // 45 seconds are not enough, 15 more make the minute.
    playFor(45);
    EXPECT_TRUE(FightTime::isPause);
    playFor(15);
    EXPECT_FALSE(panel.isVisible() || FightTime::isPause);
    expectOnHero(drawn);
}

TEST_F(Offers, WhoPaysForOtherBuffsInTheLastSecondGetsThem)
{
    enter();
    CrusadeModule::instance->SendChallengeBoss();
    playUntil("CrusadeRandomSkillPanel");
    awaitRoom();
    auto& panel = shown<CrusadeRandomSkillPanel>();
    playFor(59);
    auto first = panel.randomBuffs;
    // Holds back the server's answer. The flag must be cleared before notify_all, or the waiting
    // thread would see true and go on waiting.
    std::atomic<bool> isSlow = true;
    client.game.onRequest = [&](auto&) { isSlow.wait(true); };
    // Asked for with one second left. The 5 seconds that follow go past the minute, yet the panel
    // has to stay until the answer is in.
    panel.OnBtnRandom();
    pass(5);
    EXPECT_TRUE(panel.isVisible());
    isSlow = false;
    isSlow.notify_all();
    settle();
    EXPECT_NE(panel.randomBuffs, first);
    auto paid = panel.randomBuffs;
    // The rest of the countdown runs out after the answer, and the hero gets the new draw, not the
    // first one.
    playFor(1.5);
    EXPECT_FALSE(panel.isVisible());
    expectOnHero(paid);
}

TEST_F(Results, ADefeatLeadsToWhatMakesStronger)
{
    enter();
    for (auto [button, panel] : {std::pair{"强化装备", "EquipOperatePanel"},
                                 {"装甲", "ArmorPanel"},
                                 {"首充", "FirstChargePanel"}}) {
        chapter(1);
        // Ended before a single room is cleared, which makes it a defeat.
        battle().ShowEndPanel();
        playUntil("BattleResultPanel");
        tap(button);
        EXPECT_FALSE(BattleMgr::instance->isBattleing());
        // The panel must lie above the main screen, or the player would be led to something
        // hidden.
        EXPECT_GT(shown(panel).currentDepth(), UISystem::Get("MainPanel")->currentDepth()) << panel;
        // The forge must open on a piece the hero is wearing.
        if (auto forge = cast<EquipOperatePanel>(&shown(panel))) {
            EXPECT_TRUE(forge->currentEquip->IsWeared());
        }
    }
}

TEST_F(Results, TellTheirNumbersAndEndTheBattleOnce)
{
    enter();
    int32_t ends = 0;
    auto end = [&] { ++ends; };
    // Each row is a panel, its data and the texts it has to show. The crusade's numbers are beyond
    // 32 bits, so they must come through uncut.
    struct {
        const char* panel;
        Any data;
        std::vector<const char*> texts;
    } cases[] = {
        {"BattleResultPanel",
         BattleResultData{2, 5, 87, false, rewards, end},
         {"第2章", "层数：5", "87%", "首充", "1200"}},
        {"BattleResultPanel", BattleResultData{3, 6, 99, true, {}, end}, {"第3章"}},
        {"CrusadeResultPanel",
         CrusadeResultData{5'000'000'000, 6'000'000'001, rewards, end},
         {"5000000000", "6000000001", "1200"}},
        {"AdventureResultPanel", AdventureResultData{rewards, 17, 0, end}, {"17", "未入榜"}},
        {"AdventureResultPanel", AdventureResultData{{}, 18, 3, end}, {"当前排名：3"}},
    };
    for (int32_t done = 0; auto& [name, data, texts] : cases) {
        auto& panel = open(name, data);
        for (auto text : texts)
            EXPECT_TRUE(reads(text)) << text;
        // The way to get stronger is offered in the first row alone, the lost battle.
        EXPECT_EQ(reads("变得更强"), done == 0);
        EXPECT_TRUE(FightTime::isPause);
        picture(filled("result_{0}", done));
        // Results ignore taps in their first moments, so a second passes before the tap.
        playFor(1);
        tap(panel);
        // Each row adds exactly one end; done is raised here and numbers the next row.
        EXPECT_EQ(ends, ++done);
        EXPECT_FALSE(FightTime::isPause);
    }
}

TEST_F(Results, AreNotTappedAwayUnread)
{
    enter();
    chapter(1);
    // The place of the pause button is kept, to touch it later through the result that covers it.
    Vector2 pause = pointOf(shown<BattlePanel>().pauseBtn->object());
    int32_t ends = 0;
    auto show = [&] {
        open("AdventureResultPanel", AdventureResultData{rewards, 17, 0, [&] { ++ends; }});
    };
    auto touchPause = [&] {
        ScreenTest::touch(pause);
        settle();
    };
    show();
    // Hiding the panel counts as an end as well, which is why the loop expects 2 and 3.
    hidePanel("AdventureResultPanel");
    for (int time : {2, 3}) { // the same panel serves again
        show();
        // Too early: the touch may neither close the result nor reach the pause button. The same
        // touch a second later closes it.
        touchPause();
        EXPECT_TRUE(shows("AdventureResultPanel"));
        EXPECT_FALSE(shows("BattlePausePanel")) << "below it";
        playFor(1);
        touchPause();
        EXPECT_FALSE(shows("AdventureResultPanel"));
        EXPECT_EQ(ends, time);
    }
}

TEST_F(Results, ScrollWhenTheyAreMany)
{
    enter();
    std::vector<NetProto::RewardResult> many(40, rewards[0]);
    for (auto& [name, data] :
         {std::pair<const char*, Any>{"CrusadeResultPanel", CrusadeResultData{1, 1, many}},
          {"AdventureResultPanel", AdventureResultData{many, 1}}}) {
        auto& panel = dynamic_cast<IconResultPanel&>(open(name, data));
        auto icons = panel.rewardIconPools->CloneUsed();
        // All forty need an icon; the test stops otherwise, since the first and the last are used
        // below.
        ASSERT_EQ(icons.size(), many.size());
        picture(name);
        // Dragged up by 600 to bring the last icon into reach.
        drag(*icons[0], {0, 600});
        tap(icons.back());
        // The tip opened by the icon is closed first, so that the next tap meets the result.
        tap(shown("ItemTipsPanel").closeUbutton);
        playFor(1);
        tap(panel);
        EXPECT_FALSE(shows(name));
    }
}
