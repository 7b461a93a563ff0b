/*
 * Checks the ranking panel and the panel of its rewards against the simulated server: which title,
 * rank and value each kind of ranking shows, what becomes of entries without a matching config,
 * and how the rewards change with mode and tab. Opening a panel again reuses the same object, so
 * the references taken first stay in use after a panel was closed or opened for another ranking.
 */
#include "client/screen_test.h"

#include "engine/time/calendar.h"
#include "foundation/utility/time.h"
#include "modules/adventure/adventure_module.h"
#include "panels/social/ranking_panel.h"
#include "panels/social/ranking_reward_panel.h"

using namespace TQ;
using namespace TQ::UI;
using enum NetProto::RankingType;

namespace {

using Rankings = ScreenTest;

// A line shows its value in one text or, in the other states, as a title and a value. Both forms
// become one string here, such as "史诗·废弃街区 1关", so that the cases can compare them alike.
std::string valueOf(const RankingCompontent& line)
{
    if (line.state_Value->CurrentState() == 0)
        return line.txt_Value->text();
    return line.txt_DoubleTitle->text() + " " + line.txt_DoubleValue->text();
}

} // namespace

TEST_F(Rankings, EachShowsItsOwnKindOfValue)
{
    enter();
    auto& panel = open<RankingPanel>(PLAYER_LEVEL);
    EXPECT_EQ(valueOf(*panel.rankSelf), "LV.30");
    EXPECT_EQ(panel.rankSelf->txt_Rank->text(), "128");
    EXPECT_EQ(row<RankingCompontent>(panel.ranking_TileView, 0).txt_Sect->text(), "基地：无");
    picture("ranking");

    // Each case taps an option of the dropdown and looks at one row, given by its place counted
    // from 0. Where own is null, the player's own line is not checked.
    struct {
        const char *option, *title;
        int32_t place;
        const char *value, *own;
    } cases[] = {
        {"史诗章节", "进度排行榜", 13, "史诗·废弃街区 1关", "史诗·废弃街区 1关"},
        {"训练", "训练排行榜", 4, "精英 (三阶2星)", "新兵 （一阶3星）"},
        {"普通章节", "进度排行榜", 0, "地下实验室 4关", nullptr},
        {"讨伐", "讨伐排行榜", 0, "167620", nullptr},
        {"探险", "探险排行榜", 1, "28关", nullptr},
    };
    for (auto& [option, title, place, value, own] : cases) {
        tap(panel.dropdown);
        tap(option);
        EXPECT_EQ(panel.txt_Name->text(), title);
        EXPECT_EQ(valueOf(row<RankingCompontent>(panel.ranking_TileView, place)), value);
        if (own) {
            EXPECT_EQ(valueOf(*panel.rankSelf), own);
        }
    }
    open<RankingPanel>(DUNGEON_EPIC);
    // The player has no place in this ranking, and the line says so where it showed a number
    // before.
    EXPECT_EQ(panel.rankSelf->txt_Rank->text(), "未上榜");
    tap(panel.dropdown);
    picture("ranking_choice");
}

TEST_F(Rankings, StrangeEntriesShowWhatTheyCan)
{
    // The only entry has a value and a camp that no config knows. The answer is set before the
    // panel asks for it.
    world.answer(35, 1, [](auto&) {
        return StandIn::success(NetProto::RankingVo{
            0,
            DUNGEON_EASY,
            {"nobody", NetProto::CommonRankItemVo{.rank = 150, .value = 77777, .camp = 77777}}});
    });
    allowError("不存在id:77777");
    enter();
    auto& panel = open<RankingPanel>(DUNGEON_EASY);
    ASSERT_EQ(panel.ranking_TileView->items().size(), 1);
    auto& line = row<RankingCompontent>(panel.ranking_TileView, 0);
    // Ranks come counted from 0 and are shown counted from 1, so 150 becomes 151.
    EXPECT_EQ(line.txt_Rank->text(), "151");
    EXPECT_EQ(line.state_Rank->CurrentState(), 4);
    // Without its config the value stays empty, but the line is drawn all the same.
    EXPECT_EQ(valueOf(line), "");
}

TEST_F(Rankings, RewardsFollowTheirModeAndTab)
{
    enter();
    auto& panel = open<RankingRewardPanel>(CRUSADE);
    auto tier = [&] { return &row<RankingRewardCompontent>(panel.ranking_TileView, 1); };
    EXPECT_EQ(tier()->state_Ranking->CurrentState(), 1);
    EXPECT_EQ(panel.txt_CurrentRank->text(), "今日排名：<color=#00EAFF>128</color>");
    picture("ranking_rewards");
    tap(panel.btn_Adventure);
    EXPECT_TRUE(reads("20000"));
    picture("ranking_rewards_damage");
    tap(panel.closeUbutton);

    // One hour from now in milliseconds, so that the countdown is still running when the panel
    // opens.
    AdventureModule::instance->LoginInfo.sendRewardTime =
        XTools::Utility::ToTimeStamp(calendar::now()) + 3'600'000;
    open<RankingRewardPanel>(ADVENTURE);
    // The damage tab was chosen for the other mode and must not show up in this one.
    EXPECT_FALSE(reads("伤害达到"));
    std::string before = panel.txt_AdventureSendRewwardTime->text();
    EXPECT_TRUE(before.ends_with("后通过邮件发放排名奖励！"));
    pass(2.5);
    // This compares text, not numbers: with less time left, the later text has to sort before the
    // earlier one.
    EXPECT_LT(panel.txt_AdventureSendRewwardTime->text(), before);
    picture("ranking_rewards_adventure");
    tap(panel.closeUbutton);

    open<RankingRewardPanel>(CRUSADE);
    EXPECT_TRUE(reads("伤害达到")) << "the tab that was left";
}
