/*
 * These tests check the main panel: which of its six pages is shown after tabs, swipes and
 * openings, what is drawn beneath other panels, and what it offers when the player comes back to
 * it. Most begin with enter(), act on the strip of pages, let it settle and compare state(), where
 * page, tab and scroll position must agree. Page indices equal the values of ShowMode, with the
 * challenge at 3 as the place to start.
 */
#include "client/screen_test.h"

#include "battle/battle_data_base.h"
#include "battle/battle_mgr.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "modules/player/player_module.h"
#include "modules/train/train_module.h"
#include "panels/main/main_panel.h"
#include "panels/modes/challenge_panel.h"
#include "panels/player/player_panel.h"
#include "panels/widgets/fight_tips.h"

using namespace TQ::UI;

namespace {

struct MainScreen : ScreenTest {
    MainPanel& main() { return shown<MainPanel>(); }
    // The mode counts only when the panel is opened from hidden; opening a shown panel leaves its
    // page as it is. Hence the hiding first.
    void showAnew(ShowMode mode)
    {
        hidePanel("MainPanel");
        open<MainPanel>(mode);
    }
    /// The pages that are shown, the selected tab, and the page that the strip stands at.
    std::string state()
    {
        std::string pages;
        // Both branches advance the index, so hidden pages are counted too. Two pages shown at
        // once would give "34", which no expected state matches.
        for (int32_t index = 0; auto& one : main().subPanels)
            pages += one->isShow() ? filled("{0}", index++) : (++index, "");
        // Six pages leave five widths to scroll, so the position runs from 0 to 1 in steps of 0.2:
        // at page 3 it is 0.6, and 0.6 * 5 rounds to 3.
        return filled("{0} {1} {2}", pages, main().toggle->Select(),
                      std::lround(main().scrollArea->normalizedPosition().x * 5));
    }
    void swipe(float units)
    {
        auto& strip = *main().scrollArea;
        auto endAt = [&](float position) {
            strip.setHorizontal(position);
            client.frames(2);
            strip.onEndDrag_();
        };
        strip.onBegonDrag();
        // Units are those of a page 750 wide. A swipe of 160 moves the position by 160 / 3750,
        // about 0.043, far less than the 0.2 of a whole page; the rest is left to the strip.
        endAt(strip.normalizedPosition().x + units / (5 * 750));
        settle();
    }
};

} // namespace

TEST_F(MainScreen, OpensAtTheChallengeAndTurnsByTabsAndFingers)
{
    enter();
    EXPECT_FALSE(shows("LoginPanel"));
    EXPECT_EQ(state(), "3 3 3");
    picture("main");
    auto& social = page<SocialPage>();
    EXPECT_EQ(state(), "0 0 0");
    picture("social");
    drag(social.object(), {-screen::size().x / 2, 0});
    EXPECT_EQ(state(), "1 1 1");
    EXPECT_FLOAT_EQ(main().maskBtn->rect()->anchoredPosition().x, 120);

    showAnew(ShowMode::Player);
    EXPECT_EQ(state(), "2 2 2");
    open<MainPanel>(ShowMode::Skill); // it is shown already
    EXPECT_EQ(state(), "2 2 2");

    for (auto marker : main().object().allInChildren<BadgeComponent>()) {
        if (marker->Type() != TQ::BadgeType::MainUIBarrack)
            continue;
        bool isThere = marker->rootObj->activeSelf();
        // The mark is put into the wrong state on purpose. Within 1.2 seconds the regular check
        // has to set it right.
        marker->rootObj->setActive(!isThere);
        pass(1.2);
        EXPECT_EQ(marker->rootObj->activeSelf(), isThere) << "badges are looked at again";
    }
}

TEST_F(MainScreen, ATurnBlocksNoTapHoweverFarTheServerIs)
{
    enter();
    page<PlayerPanel>();
    // From here no request is answered, so the one that the turn causes stays open while the tabs
    // are tested.
    client.game.trouble(StandIn::Trouble::Silence, {});
    asked();
    touch(pointOf(main().toggle->list[1]->object())); // past the challenge, which loads the card
    pass(0.5);
    EXPECT_EQ(state(), "1 1 1");
    EXPECT_TRUE(isAsking());
    EXPECT_TRUE(isReachable(main().toggle->list[2]->object()));
}

TEST_F(MainScreen, IsOnlyDrawnWhereItIsSeen)
{
    enter();
    page<PlayerPanel>();
    auto& ui = *UISystem::instance;
    // Names what costs drawing: "page" if the mask image is not culled, "figure" if some camera
    // draws into a target of its own.
    auto drawn = [&] {
        bool hasFigure = std::ranges::any_of(
            Camera::inOrder(), [](auto camera) { return camera->target != nullptr; });
        return std::string(main().maskBtn->get<Image>()->isCulled() ? "" : "page ") +
               (hasFigure ? "figure" : "");
    };
    open("SettingPanel");
    EXPECT_EQ(drawn(), "page figure") << "around a popup";
    // Both screens are opened on top of each other and over the popup, so the page must stay
    // undrawn until the last of them has gone.
    for (auto screen : {"StorePanel", "ActivityMainPanel"}) {
        open(screen);
        EXPECT_EQ(drawn(), "") << "below " << screen;
    }
    ui.HidePanel("StorePanel", true);
    settle();
    EXPECT_EQ(drawn(), "") << "one of two has gone";
    for (auto panel : {"ActivityMainPanel", "SettingPanel"})
        ui.HidePanel(panel, true);
    client.frames(1);
    EXPECT_EQ(drawn(), "page figure") << "at once";
    settle();
    EXPECT_EQ(ui.PanelHeader->panelType, "MainPanel");
    page<SocialPage>();
}

TEST_F(MainScreen, ALongSwipeTurnsThePage)
{
    struct {
        float units;
        // The threshold lies between 100 and 160 units forwards, and between 100 and 200
        // backwards; below it the strip returns to page 3.
        const char* then;
    } cases[] = {{100, "3 3 3"}, {160, "4 4 4"}, {-100, "3 3 3"}, {-200, "2 2 2"}};
    enter();
    for (auto [units, then] : cases) {
        showAnew(ShowMode::Challege);
        swipe(units);
        EXPECT_EQ(state(), then) << units;
    }
}

TEST_F(MainScreen, ASwipeOverAListTurnsThePageToo)
{
    enter();
    // A drag to the left by half a screen leads to the next page, to the right to the previous
    // one. It starts on the page's own list, which must pass sideways movement on to the strip.
    for (auto [mode, way, then] : {std::tuple{ShowMode::Player, -0.5f, "3 3 3"},
                                   {ShowMode::Skill, -0.5f, "5 5 5"},
                                   {ShowMode::Sect, 0.5f, "4 4 4"}}) {
        showAnew(mode);
        auto& list = *main().subPanels[size_t(mode)]->object().inChildren<ItemTileView>();
        ASSERT_TRUE(isReachable(list.object()));
        drag(list.object(), {way * screen::size().x, 0});
        EXPECT_EQ(state(), then);
    }
}

TEST_F(MainScreen, TheCardKeepsUpWithThePower)
{
    enter();
    auto& player = *TQ::PlayerModule::instance;
    auto& card = *page<ChallengePanel>().commonMain->roleInfo->fightTxt;
    std::pair<const char*, std::function<void()>> gains[] = {
        {"training", [] { TQ::TrainModule::instance->SendTrain(); }},
        {"a garment", [&] { push(47, -2, world.give("9_2_1")); }}};
    for (auto& [what, gain] : gains) {
        int32_t before = player.GetFight();
        // One gain need not raise the power, so it is repeated up to 20 times until the figure
        // changes.
        for (int times = 0; times < 20 && player.GetFight() == before; ++times) {
            gain();
            client.frames(20);
            settle();
        }
        EXPECT_GT(player.GetFight(), before) << what;
        EXPECT_NE(card.text().find(std::to_string(player.GetFight())), std::string::npos) << what;
        EXPECT_EQ(FightTips::current().LastFight, player.GetFight()) << what;
    }
}

TEST_F(MainScreen, LockedPagesStayOutOfReach)
{
    // Set before enter(), since the client learns the level when it logs in.
    world.player.level = 1;
    enter();
    tap(main().toggle->list[4]);
    EXPECT_EQ(state(), "3 3 3");
    for (auto reach : std::vector<std::function<void()>>{[&] { swipe(400); },
                                                         [&] { showAnew(ShowMode::Skill); }}) {
        // In the first round this also shows that the tap on the locked tab gave no such message;
        // in the second, that the message of the first has faded.
        EXPECT_FALSE(reads("角色等级不足"));
        reach();
        EXPECT_EQ(state(), "3 3 3");
        EXPECT_TRUE(reads("角色等级不足"));
        pass(5);
    }
    page<SocialPage>();
    picture("social_locked");
}

TEST_F(MainScreen, AnInterruptedBattleIsOfferedBeforeTheRating)
{
    enter();
    auto comeBack = [&] {
        hidePanel("MainPanel");
        open<MainPanel>();
        return reads("检测到有上次未完成的战斗");
    };
    auto& battles = *TQ::BattleMgr::instance;
    battles.BeginCapter(1);
    ASSERT_TRUE(client.until([&] { return battles.isBeginBattle(); }, 30));
    // The data is held here because Release() ends the battle that refers to it. Saving it
    // afterwards leaves the record of a battle that no longer runs, as an interruption would.
    auto data = battles.current->battleData;
    battles.Release();
    data->Save();
    // At this level the rating is due as well, so the order of the two can be seen.
    TQ::PlayerModule::instance->playerVo->level = 50;

    ASSERT_TRUE(comeBack());
    EXPECT_FALSE(shows("StorescorePanel"));
    client.press("确定");
    ASSERT_TRUE(client.until([&] { return battles.isBeginBattle(); }, 30));
    // The same logic file shows that the old battle was resumed.
    EXPECT_EQ(battles.current->battleData->logicFileName, data->logicFileName);
    battles.Release();
    data->Save();

    ASSERT_TRUE(comeBack());
    tap("取消");
    // Declining drops the record: the next return has no battle to offer, and the rating gets its
    // turn.
    EXPECT_FALSE(comeBack());
    EXPECT_TRUE(shows("StorescorePanel"));
}
