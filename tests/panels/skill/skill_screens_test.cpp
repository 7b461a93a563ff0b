/*
 * Checks the skill page, where skills are raised, learned and put into slots, and the training
 * panel, which trains step by step or by itself. The fixtures write the server's skill or training
 * record first and then enter the game, so the client starts from it. Tests then tap, and read
 * asked() to see which requests went out; reading it also clears it, which is how the training
 * tests prove that nothing more is sent.
 */
#include "client/screen_test.h"

#include "app/markers/badge.h"
#include "config/needs.h"
#include "modules/player/player_module.h"
#include "modules/skill/skill_module.h"
#include "modules/train/train_module.h"
#include "net/messages/skill.h"
#include "panels/skill/skill_panel.h"
#include "panels/skill/train_panel.h"

using namespace TQ;
using namespace TQ::UI;
using NetProto::CurrencyType;

namespace {

struct SkillPage : ScreenTest {
    // The skill page lives inside MainPanel, so that panel is hidden and opened again in its skill
    // mode. Set levels before calling this.
    SkillPanel& openPage()
    {
        enter();
        hidePanel("MainPanel");
        return *open("MainPanel", ShowMode::Skill).object().inChildren<SkillPanel>(true);
    }
    OrderedMap<int32_t, int32_t>& levels = world.kept<NetProto::SkillInfoVo>(29)->skillInfoMap;
};

struct Training : ScreenTest {
    // Writes the training record before entering, as the client takes its state from there.
    TrainPanel& openAt(int32_t level, int32_t exp = 0)
    {
        *world.kept<NetProto::TrainInfoVo>(30) = {level, exp, 401};
        enter();
        return open<TrainPanel>();
    }
};

} // namespace

TEST_F(SkillPage, RaisesWhatThePlayerMayAndCanPay)
{
    // Maps skill to level. On the first tab 401 can be raised, 402 waits for a higher player level
    // and 403 is already at its highest.
    levels = {{401, 3}, {402, 4}, {403, 5}, {421, 1}};
    world.wallet[CurrencyType::GOLD] = 1600;
    world.give("2_1313_1");
    auto& page = openPage();
    auto skill = [&](int32_t i) -> auto&
    {
        return row<SkillCompontent>(page.panel_TileView, i);
    };
    EXPECT_EQ(skill(1).txt_Attribute->text(), "攻击+32\n弩伤害+16");
    EXPECT_TRUE(reads("生存者35级可继续升级"));
    EXPECT_EQ(skill(2).state_Btn->CurrentState(), SkillCompontent::Highest);
    picture("skills_passive");

    int32_t fight = PlayerModule::instance->GetFight();
    tap(skill(0).btn_Update);
    EXPECT_EQ(asked(), R"(29/2 {"skillId":401})");
    EXPECT_EQ(skill(0).txt_Name->text(), "体能训练(4级)");
    EXPECT_EQ(skill(0).commonIcon->skillIcon->levelVal->text(), "LV.4");
    EXPECT_EQ(PlayerModule::instance->GetFight(), fight + 50);

    tap(page.btn_JueXue);
    EXPECT_FALSE(skill(0).txt_Sect->object().activeSelf());
    picture("skills_special");
    // The 1600 gold covered the first upgrade, but what remains is too little for this one, so no
    // request goes out.
    tap(skill(0).btn_Update);
    EXPECT_TRUE(reads("金币不足"));
    EXPECT_EQ(asked(), "");

    tap(page.btn_ZhaoShi);
    EXPECT_TRUE(reads("还没有学会这类技能"));
    tap(page.skillWearExs[0]->button);
    EXPECT_FALSE(shown<SkillActiveTips>().btn_PutOn->isActiveAndEnabled());
    // Sent through the module while the page is open, to show that the list picks up a new skill
    // without being opened again.
    SkillModule::instance->SendLearnSkill(413, true);
    settle();
    EXPECT_EQ(asked(), R"(29/1 {"skillId":413,"useItem":true})");
    EXPECT_EQ(skill(0).txt_Name->text(), "陨星坠落(1级)");
}

TEST_F(SkillPage, MovesSkillsBetweenTheSlots)
{
    auto& page = openPage();
    tap(page.btn_ZhaoShi);
    picture("skills_active");
    auto &left = *page.skillWearExs[0], &right = *page.skillWearExs[1];
    tap(right.button);
    auto& chooser = shown<SkillActiveTips>();
    picture("skill_chooser");
    // A skill is worn in one slot at a time: putting 411 on the right, position 1, empties the
    // left.
    tap(chooser.btn_PutOn); // the first one, which is worn on the left
    EXPECT_EQ(asked(), R"(29/3 {"skillId":411,"position":1,"wear":true})");
    EXPECT_EQ(left.stateRoot->CurrentState(), 0);
    EXPECT_EQ(right.commonIcon->iconData->code, 411);

    tap(row<SkillActiveTipsCompontent>(chooser.skill_TileView, 1));
    tap(chooser.btn_PutOn);
    // The choice must stay on the second skill after the refresh.
    EXPECT_EQ(chooser.skill_TileView->SelectedIndex(), 1);
    EXPECT_EQ(right.commonIcon->iconData->code, 412);
    tap(chooser.btn_PutOff);
    EXPECT_EQ(right.stateRoot->CurrentState(), 0);
    tap(chooser.closeUbutton);
    tap(*page.object().find("Top/Help"));
    picture("skill_tips");
}

TEST_F(Training, AStepShowsWhatItsMonsterGave)
{
    // A stage spans eleven levels, from 0 to 10 stars: 0 to 10 are the first stage, 11 to 21 the
    // second, 22 to 32 the third. Level 23 is therefore stage three with one star.
    auto& panel = openAt(23, 10);
    EXPECT_EQ(panel.txt_CurrentLv->text(), "（三阶1星）");
    tap(panel.btn_Train);
    EXPECT_TRUE(reads("经验+60"));
    EXPECT_EQ(panel.txt_Exp->text(), "经验：70/270");
    EXPECT_EQ(panel.trainMonsters[1]->state_Effect->CurrentState(), 1);
    picture("training");
    // The gain is shown for about a second only.
    pass(1.1);
    EXPECT_FALSE(reads("经验+60"));
}

TEST_F(Training, GoesOnByItselfUntilTheGoldRunsOut)
{
    // Pays for three steps of 650 and leaves one coin. Automatic training then ends quietly, with
    // the train button back and no message about missing gold.
    world.wallet[CurrencyType::GOLD] = 3 * 650 + 1;
    auto& panel = openAt(9);
    pass(0.1);
    tap(panel.btn_AutoTain);
    EXPECT_TRUE(panel.btn_Stop->isActiveAndEnabled());
    for (int i = 0; i < 12; ++i)
        settle();
    EXPECT_EQ(asked(), "30/1 null; 30/1 null; 30/1 null");
    EXPECT_TRUE(panel.btn_Train->isActiveAndEnabled());
    EXPECT_FALSE(reads("不足"));
}

TEST_F(Training, StopsWhenItIsToldToOrHidden)
{
    auto& panel = openAt(12);
    pass(0.1);
    tap(panel.btn_AutoTain);
    // Once stopped, two seconds must pass without a request. Hiding the panel has to end the
    // training just the same, even after it is opened again.
    tap(panel.btn_Stop);
    asked();
    pass(2);
    EXPECT_EQ(asked(), "");

    tap(panel.btn_AutoTain);
    panel.Hide(false);
    open<TrainPanel>();
    asked();
    pass(2);
    EXPECT_EQ(asked(), "");
    EXPECT_EQ(panel.stateRoot->CurrentState(), TrainPanel::Monsters);
}

TEST_F(Training, ItsStepsBlockNothingButOtherRequestsDo)
{
    auto& panel = openAt(12);
    pass(0.1);
    tap(panel.btn_AutoTain);
    // With no answers coming, the step stays pending, and the stop button must still be reachable.
    client.game.trouble(StandIn::Trouble::Silence, {});
    pass(1.5);
    auto& stop = panel.btn_Stop->object();
    EXPECT_TRUE(isReachable(stop));
    TrainModule::instance->SendGetInfo();
    pass(0.1);
    EXPECT_FALSE(isReachable(stop)) << "or a second tap would pay again";
    // click() works on the button directly, although a touch could not reach it. Stopping does not
    // release the step that is still waiting for its answer.
    panel.btn_Stop->click();
    EXPECT_TRUE(ShieldProto::isShield(TrainModule::MODULE, TrainModule::TRAIN));
}

TEST_F(Training, EvolvesAtAFullStageAndEndsAtTheTop)
{
    world.give("2_1301_1");
    auto& panel = openAt(10);
    EXPECT_TRUE(reads("（一阶满星）") && reads("经验已满"));
    picture("training_evolution");
    tap(panel.btn_Evolution);
    EXPECT_EQ(panel.txt_CurrentLv->text(), "（二阶0星）");

    asked();
    // Level 32 is the full third stage and the top, so the tap brings a message and no request.
    TrainModule::instance->trainInfoVo->currentLv = 32;
    panel.RefreshData();
    tap(panel.btn_Train);
    EXPECT_TRUE(reads("已达最大等级"));
    EXPECT_EQ(asked(), "");
}
