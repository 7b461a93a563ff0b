/*
 * Checks the battle panel and the pause and revival panels above it against the state of a running
 * fight. Most tests get the panel from begin(), change the hero, the battle's data or the clock
 * directly, and read what the widgets show. reshow() hides and shows the same panel, so it has to
 * rebuild itself from the battle and not from what it remembers. The last tests are about touches
 * that come while another finger is still steering, and about what a revival costs.
 */
#include "battle/battle_test.h"

#include "battle/skills/buff_mgr.h"
#include "modules/skill/skill_module.h"
#include "net/messages/skill.h"
#include "panels/battle/battle_panel.h"
#include "panels/battle/pause_panels.h"

using namespace TQ;
using namespace TQ::UI;
using NetProto::CurrencyType;

namespace {

/// The bolt (15 MP, 9 seconds) is worn on the left, the rage on the right.
struct Hud : BattleTest {
    // The skills are put into the world in the constructor, before any test enters, so the client
    // gets them when it starts.
    Hud()
    {
        using enum NetProto::SkillWearPosition;
        *world.kept<NetProto::SkillInfoVo>(29) = {{{412, 1}, {415, 1}},
                                                  {{412, LEFT}, {415, RIGHT}}};
    }
    BattlePanel& begin(int32_t id = 1)
    {
        enter();
        chapter(id);
        playUntil("BattlePanel");
        return shown<BattlePanel>();
    }
    void reshow(BattlePanel& panel)
    {
        panel.Hide(false);
        UISystem::instance->ShowPanel("BattlePanel");
    }
    void setMp(double mp) { hero().attSet->SetItem("CURRENT_MP", mp); }
};

} // namespace

TEST_F(Hud, ASkillCostsEnergyAndCoolsDownByTheBattlesClock)
{
    auto& panel = begin();
    auto& bolt = *panel.leftSkll;
    // 14 is one short of the bolt's cost and 15 is just enough, so both sides of the limit are
    // tried.
    setMp(14);
    EXPECT_EQ(bolt.skillState->CurrentState(), PlayerSkillItem::Unusable);
    setMp(15);
    EXPECT_TRUE(panel.playerMpTxt->text().starts_with("15/1"));
    playUntil("a target", [] { return hero().targetObj(); });
    // Set again because energy may have changed during the wait; the cast must then leave exactly
    // 0.
    setMp(15);
    // The click is fired directly, with no frame before the checks, so neither the energy nor the
    // cooldown has moved on yet.
    bolt.btn->onClick.fire();
    EXPECT_EQ(hero().attSet->CURRENT_MP, 0);
    EXPECT_EQ(bolt.cdTxt->text(), "9");
    setMp(100);
    playFor(1.5);
    picture("battle");

    tap(panel.pauseBtn);
    pass(0.2);
    float left = bolt.cdTime;
    // Three seconds pass for the client but none for the paused fight, so the cooldown must stand
    // still.
    pass(3);
    EXPECT_EQ(bolt.cdTime, left);
    // The battle's data holds the cooldown. Shown again, the panel must take the 4 seconds from
    // there, and the mask covers 4 of 9.
    battle().battleData->UpdateSkillCd(412, 4);
    reshow(panel);
    EXPECT_EQ(bolt.cdTxt->text(), "4");
    EXPECT_FLOAT_EQ(bolt.cdMask->fillAmount(), 4 / 9.0f);
    // Moving the fight's clock by the 4 seconds that are left is enough to make the skill ready.
    FightTime::time += 4;
    pass(0.2);
    EXPECT_EQ(bolt.skillState->CurrentState(), PlayerSkillItem::Ready);
}

TEST_F(Hud, WithoutATargetOnlyBuffsCanBeCast)
{
    enter();
    fight(FightType::ADVENTURE, 1); // which begins in an empty room
    playUntil("AdventureRandomSkillPanel");
    tap("开始挑战");
    auto& panel = shown<BattlePanel>();
    setMp(100);
    tap(panel.leftSkll->btn);
    EXPECT_TRUE(reads("释放技能失败"));
    EXPECT_TRUE(panel.leftSkll->skillAvalaible);
    // The second tap falls into the cooldown and must do nothing.
    tap(panel.rightSkill->btn);
    tap(panel.rightSkill->btn);
    EXPECT_EQ(hero().buffMgr->BuffCount(231), 1);
    // One rage costs 25. The bolt that failed and the second tap cost nothing, or less than 75
    // would be left.
    EXPECT_EQ(hero().attSet->CURRENT_MP, 75);
    EXPECT_EQ(panel.progressState->CurrentState(), BattlePanel::Neither);

    Vector2 start = hero().position();
    auto& stick = *panel.joystick;
    PointerEvent finger;
    finger.position = pointOf(*stick.root);
    stick.onPointerDown(finger);
    // The finger goes up by 60, and the hero has to move up in the world too.
    finger.position.y += 60;
    stick.onDrag(finger);
    playFor(0.4);
    EXPECT_GT(hero().position().y, start.y + 0.5f);
    picture("battle_steering");
}

TEST_F(Hud, ASkillWithoutCooldownStaysReadyAndAnEmptySlotForgetsIt)
{
    auto& panel = begin();
    auto& rage = *panel.rightSkill;
    // A row with nothing but the skill's id, so its cooldown is zero.
    Config::SkillLevelConfigLO instant;
    instant.skillId = 415;
    rage.skillLevelConfigLO = &instant;
    setMp(100);
    tap(rage.btn);
    EXPECT_EQ(rage.skillState->CurrentState(), PlayerSkillItem::Ready);

    SkillModule::instance->skillInfoVo->wearSkillMap.clear();
    reshow(panel);
    // A change of energy makes the slots look at their state again. One that still remembered its
    // old skill would turn ready here.
    setMp(90);
    EXPECT_EQ(rage.skillState->CurrentState(), PlayerSkillItem::Empty);
}

TEST_F(Hud, FollowsARunAndBeginsTheNextOneAfresh)
{
    auto& panel = begin();
    EXPECT_EQ(panel.sceneExpValue->text(), "Lv.1");
    clearRoom();
    playUntil("the new level", [&] { return panel.sceneExpValue->text() == "Lv.2"; });
    playUntil("SelectBuffPanel");
    pass(1);
    EXPECT_FLOAT_EQ(panel.sceneExp->value(), 0.2f);
    // Not being 0 is checked first, as the text and the amount would also agree if nothing had
    // been picked up.
    EXPECT_NE(panel.currencyItem->cdTxt->text(), "0");
    EXPECT_EQ(panel.currencyItem->cdTxt->text(), filled("{0}", panel.currencyItem->GetAmount()));

    UISystem::instance->livePanelMax = 99; // the same panel serves again
    // The new run begins while the old one is at its offer, and the checks below read the same
    // panel object.
    chapter(1);
    EXPECT_EQ(panel.sceneExpValue->text(), "Lv.1");
    EXPECT_EQ(panel.sceneExp->value(), 0);
    EXPECT_EQ(panel.currencyItem->cdTxt->text(), "0");
}

TEST_F(Hud, ShowsTheBossWhileItLives)
{
    auto& panel = begin();
    battle().BeginLogic("street_boss");
    playUntil("the boss", [&] { return panel.bossBloodBar->isActiveAndEnabled(); });
    awaitRoom();
    reshow(panel); // as in a battle that begins with the boss
    auto& life = *monsters()[0]->attSet;
    // Three quarters of the life must show as 0.75 on the bar, and as a whole number in the text.
    life.setCurrentHp(life.HP_MAX * 0.75);
    EXPECT_FLOAT_EQ(panel.bossBloodBar->value(), 0.75f);
    EXPECT_EQ(panel.bossTxt->text(), filled("{0}", int32_t(life.CURRENT_HP)));
    picture("battle_boss");
    life.setCurrentHp(0);
    // With the boss dead the bar's place goes back to experience.
    EXPECT_EQ(panel.progressState->CurrentState(), BattlePanel::Experience);
}

TEST_F(Hud, CountsTheWavesUpToTheLast)
{
    auto& panel = begin();
    Ref first = &logic();
    battle().BeginLogic("street_3");
    // The Ref tells that the old room is gone; without it awaitRoom() could be content with that
    // one.
    playUntil("the next room", [&] { return !first; });
    awaitRoom();
    playFor(1.2);
    EXPECT_TRUE(reads("波次 1/2   倒计时:"));
    picture("battle_waves");
    logic().KillAllMonster();
    // The first wave is dead and the second of two is the last, so the countdown has nothing left
    // to announce and is hidden.
    playUntil(
        "the last wave", [&] { return !panel.limitTimeRoot->activeSelf(); }, 5);
}

TEST_F(Hud, ThePauseListsTheBuffsAndLetsThePlayerLeave)
{
    auto& panel = begin();
    for (int32_t id : {201, 117, 205, 213, 217, 218, 221})
        hero().buffMgr->AddBuff(id, false);
    // The first time the fight goes on, the second time it is left. The pause then stays, because
    // the result panel holds it.
    for (int32_t time : {1, 2}) {
        tap(panel.pauseBtn);
        EXPECT_TRUE(FightTime::isPause);
        EXPECT_EQ(shown<BattlePausePanel>().buffPools->useds.size(), 6u) << "117 is not shown";
        picture("pause");
        tap(time == 1 ? "继续战斗" : "退出战斗");
        EXPECT_EQ(FightTime::isPause, time == 2);
    }
    EXPECT_TRUE(shows("BattleResultPanel"));
}

TEST_F(Hud, ARevivalIsBoughtOrLapses)
{
    // 59 pays for the first revival and is too little for the second.
    world.wallet[CurrencyType::JADE] = 59;
    begin();
    killHero();
    playUntil("RevivalPanel");
    EXPECT_TRUE(reads("剩余次数:2") && FightTime::isPause);
    picture("revival");
    tap("立即复活");
    EXPECT_FALSE(hero().isDeath() || FightTime::isPause || shows("BattleResultPanel"));

    killHero();
    playUntil("RevivalPanel");
    // Called to empty what was asked so far, so the check below sees just what the refused
    // purchase asked.
    asked();
    tap("立即复活");
    EXPECT_TRUE(reads("货币不足"));
    playFor(8);
    EXPECT_EQ(asked(), "");
    // Without a purchase the offer runs out by itself and the battle ends.
    playUntil("BattleResultPanel");
}

TEST_F(Hud, WhoStillSteersBuysNoRevival)
{
    tap(begin().leftSkll->btn);
    push({1, 0});
    letGo();
    killHero();
    auto isOpen = [&] {
        return shows("RevivalPanel") && shown("RevivalPanel").state == UIPanelBase::State::Show;
    };
    playUntil("the offer", isOpen);
    // A touch that lands the moment the panel is open comes from a thumb that was still steering,
    // so it may not buy. After settling, the same button works.
    ScreenTest::touch(pointOf(*shown("RevivalPanel").object().find("Box/Body/Revive")));
    settle();
    EXPECT_TRUE(hero().isDeath() && shows("RevivalPanel"));
    tap("立即复活");
    EXPECT_FALSE(hero().isDeath());
}

TEST_F(Hud, WhoPausesWhileTheOtherThumbSteersMayGoOnAtOnce)
{
    auto& button = *begin().object().find("pauseBtn");
    auto& pause = open<BattlePausePanel>(); // it is loaded from now on
    pause.Hide(false);
    push({1, 0});
    // The second finger presses the pause button while the first still holds the stick.
    for (auto phase : {input::Touch::Began, input::Touch::Ended}) {
        input::setTouch(1, phase, pointOf(button));
        pass(frame);
    }
    letGo();
    playUntil("the pause", [&] { return pause.state == UIPanelBase::State::Show; });
    // Unlike the revival, the pause takes a touch in its first moment: going on costs nothing.
    ScreenTest::touch(pointOf(*pause.object().find("Box/Body/Continue")));
    settle();
    EXPECT_FALSE(pause.isVisible());
}

TEST_F(Hud, ARevivalCostsTheFirstThingThatThePlayerHas)
{
    enter();
    auto config = std::make_shared<RevivalConfig>(FightType::DUNGEON);
    // The player lacks the 999 of the first cost, so the second, 7, is shown and the third is not
    // reached.
    config->costs = Config::CostSO::ReadCostSOs("2_1001_999,0_0_7,0_1_1");
    std::vector<bool> answers;
    auto answer = [&](bool is) { answers.push_back(is); };
    auto& panel = open<RevivalPanel>(RevivalPanel::Data{0, config, answer});
    EXPECT_EQ(panel.commonCost->num->text(), "x7");
    // The offer must still be there after twelve seconds, as no fight is running to let it lapse.
    pass(12);
    tap("立即复活");
    EXPECT_EQ(answers, std::vector{true});
    // Without a config the panel still opens, and shows no revivals left.
    open<RevivalPanel>(RevivalPanel::Data{0, nullptr, answer});
    EXPECT_TRUE(reads("剩余次数:0"));
}
