/*
 * Drives the partner panel by taps and compares its texts, sliders and states, along with the
 * requests that asked() hands back. Server data is changed through partners before enter(), so
 * that the client logs in with it. Changes during play, such as the finish time of an adventure,
 * go straight into the client's PartnerModule.
 */
#include "client/screen_test.h"

#include "engine/time/calendar.h"
#include "foundation/utility/time.h"
#include "modules/partner/partner_module.h"
#include "panels/partner/partner_panel.h"
#include "panels/partner/partner_rows.h"
#include "panels/partner/progress.h"

using namespace TQ;
using namespace TQ::UI;
using namespace TQ::NetProto;

namespace {

struct PartnerScreen : ScreenTest {
    // Calls enter() itself, so a test has to change partners before it calls this and leaves out
    // its own enter().
    PartnerPanel& adventure()
    {
        enter();
        auto& panel = open<PartnerPanel>();
        tap(panel.btn_Adventure);
        return panel;
    }
    PartnerInfoVo& partners = *world.kept<PartnerInfoVo>(28);
};

} // namespace

TEST_F(PartnerScreen, ListsHowFarEachHasRecovered)
{
    partners.partnerMap[14]->level = 4;
    enter();
    auto& panel = open<PartnerPanel>();
    auto line = [&](int32_t index) {
        auto& one = row<PartnerComponent>(panel.partner_TileView, index);
        auto& grade = *one.partneGrade;
        return filled("{0} {1} {2} {3} look {4} button {5}", one.txt_Name->text(),
                      grade.txt_Grade->text(), grade.txt_Value->text(), grade.slider->value(),
                      grade.stateRoot->CurrentState(), one.state_btn->CurrentState());
    };
    EXPECT_EQ(line(0), "阿澈 康复级 经验已满 1 look 3 button 1");
    EXPECT_EQ(line(1), "石头 感染级 90/100 0.9 look 1 button 1");
    EXPECT_EQ(line(2), "大锤 灾难级 0/50 0 look 0 button 0");

    tap(row<PartnerComponent>(panel.partner_TileView, 1).btn_Treat);
    tap("交谈");
    tap("治疗");
    tap("使用药剂");
    tap("返回");
    tap(shown("SectPartnerTips").closeUbutton);
    // The treatment carries the bar past its limit: 90 of 100 turns into 15 of 200 at the next
    // grade, and the slider shows 15 / 200 = 0.075.
    EXPECT_EQ(line(1), "石头 变异级 15/200 0.075 look 3 button 1");
    EXPECT_EQ(panel.chat_TileView->items().size(), 1);
    picture("partners");

    tap(panel.btn_3);
    EXPECT_EQ(panel.partner_TileView->items().size(), 2);
}

TEST_F(PartnerScreen, AHelpMateGoesOnAnAdventure)
{
    partners.adventureTimes = 2;
    auto& panel = adventure();
    tap(panel.btn_Start);
    EXPECT_TRUE(reads("请选择伙伴"));
    pass(3);
    tap(row<AdventurePartnerComponent>(panel.adventure_TileView, 0));
    picture("adventure");
    tap(panel.btn_Start);
    EXPECT_EQ(panel.txt_ResidueNum->text(), "今日剩余次数：0");

    // Refers to the client's own data, so the adventure can be moved to 30'000 ms before its end,
    // and with 0 to the end itself, without waiting. Each pass(0.1) gives the panel time to
    // notice.
    auto& end = PartnerModule::instance->partnerInfoVo->adventureFinishTime;
    end = XTools::Utility::ToTimeStamp(calendar::now()) + 30'000;
    pass(0.1);
    EXPECT_NEAR(panel.slider->value(), 0.75, 0.15);
    picture("away");
    end = 0;
    pass(0.1);
    EXPECT_EQ(panel.reward_TileView->items().size(), 3);
    picture("back");
    tap(panel.btn_Finish);
    closeRewards();
    EXPECT_EQ(panel.state_Adventure->CurrentState(), Idle);

    tap(row<AdventurePartnerComponent>(panel.adventure_TileView, 0));
    tap(panel.btn_Start);
    EXPECT_TRUE(reads("冒险次数不足"));
    // Start was tapped three times but asked for once: the first tap lacks a partner and the last
    // lacks attempts, and neither sends a request.
    EXPECT_EQ(asked(), R"(28/5 {"partnerId":14}; 28/6 null)");
    tap(panel.btn_Record);
    EXPECT_TRUE(reads("伙伴从废墟深处回来了"));
    picture("records");
}

TEST_F(PartnerScreen, WhoWasSentAwayIsNoLongerSelected)
{
    auto& panel = adventure();
    tap(row<AdventurePartnerComponent>(panel.adventure_TileView, 0));
    tap(panel.btn_Break);
    tap("确定");
    EXPECT_EQ(panel.txt_PartnerNum->text(), "冒险伙伴上限:0/3");
    picture("nobody");
    EXPECT_FALSE(panel.partnerData);
    EXPECT_FALSE(panel.btn_Start->isActiveAndEnabled());
    EXPECT_EQ(asked(), R"(28/4 {"partnerId":14})");
}
