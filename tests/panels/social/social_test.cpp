/*
 * Plays the mailbox, the friends and the achievements against the simulated server. The tests tap
 * their way through the panels and compare the rows, the hints and the requests sent. Mailbox
 * tests sign in themselves, since some change the mails first; friend tests start with their panel
 * open. Friends, gifts, blacklist and recommendations share one list, so what ids() returns
 * depends on the tab that was tapped last.
 */
#include "client/screen_test.h"

#include "modules/account/account_module.h"
#include "modules/task/task_module.h"
#include "panels/social/achievement_panel.h"
#include "panels/social/email_panel.h"
#include "panels/social/friend_panel.h"
#include "panels/widgets/rewards.h"

using namespace TQ;
using namespace TQ::UI;
using NetProto::CurrencyType;
using NetProto::EmailInfoVo;

namespace {

// Components are asked through their object, scene objects directly. A hidden parent hides the
// element too, which is why the state in the hierarchy counts and not the element's own.
template <class T>
bool isSeen(const Ref<T>& element)
{
    if constexpr (std::derived_from<T, Component>)
        return element->object().activeInHierarchy();
    else
        return element->activeInHierarchy();
}

struct Mailbox : ScreenTest {
    // The mails as the simulated server keeps them. Changes must come before enter() to be part of
    // what the client loads.
    auto& mails() { return world.kept<EmailInfoVo>(24)->mailVos; }
    EmailItemComponent& mail(int32_t index)
    {
        return row<EmailItemComponent>(shown<EmailPanel>().email_TileView, index);
    }
};

struct FriendScreen : ScreenTest {
    FriendScreen()
    {
        enter();
        panel = &open<FriendPanel>();
    }
    FriendMainItemComponent& player(int32_t index)
    {
        return row<FriendMainItemComponent>(panel->infoList, index);
    }
    // Reads the data behind the list and not the drawn rows, so rows out of view count as well.
    // Each id is followed by a space, hence "801 804 " with one at the end.
    std::string ids()
    {
        std::string all;
        for (auto& item : panel->infoList->GetDataSource<FriendMainItem>())
            all += filled("{0} ", item.player->playInfo->id);
        return all;
    }
    // Stays in use after the panel was hidden and opened again, which relies on open() bringing
    // back the same object.
    FriendPanel* panel;
};

using Achievements = ScreenTest;

} // namespace

TEST_F(Mailbox, MailsAreReadAndDrawn)
{
    enter();
    auto& box = open<EmailPanel>();
    picture("mailbox");
    EXPECT_TRUE(mail(0).txt_Time->text().ends_with("日"));
    EXPECT_TRUE(mail(1).txt_Time->text().starts_with("5时"));
    EXPECT_EQ(mail(2).txt_Name->text(), "系统");

    tap(mail(1).btn_Read);
    auto& letter = shown<EmailTips>();
    EXPECT_EQ(letter.txt_Content->text(), "你在昨天的探险中名列第3名，这是你应得的奖励。");
    picture("mail");
    tap(letter.button);
    // Covers both taps, the one that opened the mail and the one on its button. Row 1 holds the
    // mail with id 2.
    EXPECT_EQ(asked(), R"(24/4 {"emailId":2}; 24/5 {"emailId":2})");
    EXPECT_FALSE(isSeen(letter.button));
    tap(letter.closeUbutton);
    EXPECT_EQ(mail(1).state_Read->CurrentState(), 1);

    // The next mail appears in the same window, so letter is still valid and now shows other
    // content.
    tap(mail(3).btn_Read);
    EXPECT_EQ(letter.state_HasDrawEmail->CurrentState(), 2);
    picture("mail_plain");
    tap(letter.closeUbutton);
    auto gold = [] { return AccountModule::instance->walletInfo->HasCurrency(CurrencyType::GOLD); };
    // Taken after the first mail was drawn, so the 2000 come from the remaining ones alone.
    int64_t before = gold();
    tap(box.getAllBtn);
    EXPECT_FALSE(isSeen(box.getAllBtn));
    EXPECT_EQ(gold(), before + 2000);
}

TEST_F(Mailbox, ABrokenMailStillHandsOverItsAttachments)
{
    // Keeps only the second mail, which has attachments. The braces copy it before the list is
    // overwritten.
    mails() = {mails()[1]};
    // No config has this template, and the placeholder in the text has a word where its index
    // should be. Neither may keep the player from the attachments.
    mails()[0]->template_ = 999;
    mails()[0]->emailContent = "$RANK[first]$";
    allowError("不存在id:999");
    expectError("first is no index");
    enter();
    open<EmailPanel>();
    tap(mail(0).btn_Read);
    tap(shown<EmailTips>().button);
    EXPECT_TRUE(reads("已领取"));
}

TEST_F(Mailbox, MayBeEmpty)
{
    mails().clear();
    enter();
    EXPECT_FALSE(isSeen(open<EmailPanel>().getAllBtn));
    EXPECT_TRUE(reads("暂无邮件"));
    picture("mailbox_empty");
}

TEST_F(FriendScreen, GivesAndTakesVitality)
{
    EXPECT_EQ(panel->friendsCountTxt->text(), "5/50");
    picture("friends");
    asked();
    tap(player(0).sendGiftBtn);
    EXPECT_FALSE(isSeen(player(0).sendGiftBtn));
    tap(panel->sendGiftBtn);
    // The first request is for the single friend, the second for all who can still get a gift.
    // That leaves out 801, who just got one, and 802.
    EXPECT_EQ(asked(), R"(20/9 {"targets":[801]}; 20/9 {"targets":[803,804,805]})");
    EXPECT_EQ(panel->remainSendCountTxt->text(), "（剩余<color=#1ee719>15</color>次）");

    tap(panel->getGiftsBtn);
    tap(player(1).getGiftBtn);
    // The tab began with 801, 803 and 804; taking the gift in row 1 removes 803.
    EXPECT_EQ(ids(), "801 804 ");
    picture("friends_gifts");
    tap(panel->getGiftBtn);
    EXPECT_EQ(ids(), "");
    // Three gifts were taken, one alone and two together, which leaves 7 of 10.
    EXPECT_EQ(panel->remainGetCountTxt->text(), "（剩余<color=#1ee719>7</color>/10次）");
}

TEST_F(FriendScreen, AnswersApplicationsAndEmptiesTheBlacklist)
{
    tap(panel->applyBtn);
    auto& applications = shown<FriendApplyPanel>();
    picture("friends_applications");
    // Accepting this one adds 807 to the friends; the others are then rejected in one go.
    tap(row<FriendApplyItemComponent>(applications.infoList, 1).agreeBtn);
    tap(applications.rejectAllBtn);
    EXPECT_TRUE(isSeen(applications.noContentTips));
    tap(applications.closeUbutton);
    EXPECT_EQ(ids(), "801 802 803 804 805 807 ");
    tap(panel->applyBtn);
    // With no applications left, the button answers with a hint.
    EXPECT_TRUE(reads("当前没有好友申请"));

    tap(panel->blackListBtn);
    EXPECT_EQ(panel->blacklistCountTxt->text(), "1/20");
    tap(player(0).removeBtn);
    EXPECT_TRUE(isSeen(panel->noContentTips));
    picture("friends_blacklist");
}

TEST_F(FriendScreen, RecommendsOnceInAWhileAndSearches)
{
    pass(0.1); // from now on the test decides what time it is
    asked();
    tap(panel->addFriendsBtn);
    picture("friends_adding");
    // Neither the refresh button nor closing and reopening the panel may ask again so soon, so a
    // single 20/7 goes out for all of this.
    tap(panel->refreshBtn);
    panel->Hide(false);
    open<FriendPanel>();
    tap(panel->refreshBtn);
    EXPECT_EQ(asked(), "20/7 null");
    EXPECT_EQ(ids(), "806 810 812 814 ") << "until there are others";
    // Enough time for a new request: the same tab now brings other players.
    pass(5);
    tap(panel->myFriendsBtn);
    tap(panel->addFriendsBtn);
    EXPECT_EQ(ids(), "807 809 811 813 ");

    asked();
    // An empty search only shows a hint. The requests checked below begin with the one for Raven.
    tap(panel->searchBtn);
    EXPECT_TRUE(reads("请输入好友昵称"));
    panel->searchInput->setText("Raven");
    tap(panel->searchBtn);
    // The update comes between the search and the tap. It must not replace the result, or row 0
    // would be another player and the request would not name 810.
    EventSet::Global().fireEvent(EventID::UpdateFriends); // somebody has sent a present
    tap(player(0).addBtn);
    EXPECT_EQ(asked(), R"(20/6 {"name":"Raven"}; 20/1 {"targets":[810]})");
    EXPECT_EQ(ids(), "810 ");
    tap(panel->addFriendsBtn);
    EXPECT_EQ(ids(), "807 809 811 813 ");
    tap(panel->searchBtn);
    panel->Hide(false);
    open<FriendPanel>();
    EXPECT_EQ(ids(), "807 809 811 813 ") << "it opens with its tab";
}

TEST_F(FriendScreen, ALateAnswerLeavesTheNextTabAlone)
{
    // Both tabs are chosen without a pause, so the answer for the blacklist comes when the gifts
    // are already shown. The list must hold the gifts' players and not those of the blacklist.
    panel->tabState->CurrentState(int32_t(FriendUIState::Blacklist));
    panel->tabState->CurrentState(int32_t(FriendUIState::GetGifts));
    settle();
    EXPECT_EQ(ids(), "801 803 804 ");
}

TEST_F(Achievements, AreClaimedOneByOneOrAllAtOnce)
{
    enter();
    auto& panel = open<AchievementPanel>();
    // Finds the row anew on each call, because after a claim the same index can show another task.
    auto task = [&](int32_t index) {
        return &row<AchievementItemComponent>(panel.achievementList, index);
    };
    picture("achievements");
    auto isAtStart = [&] {
        // A vertical position of 1 is the top of the list; the small margin allows for rounding.
        return panel.achievementList->scrollView()->normalizedPosition().y > 0.99f;
    };
    EXPECT_TRUE(isAtStart());
    drag(task(0)->rewards->object(), {0, 200});
    EXPECT_FALSE(isAtStart()) << "the rewards let a finger scroll what they are in";
    EXPECT_FALSE(isSeen(panel.levelBadge->rootObj)) << "that tab is shown";
    EXPECT_TRUE(isSeen(panel.personalBadge->rootObj));
    tap(task(0)->getBtn);
    closeRewards();
    EXPECT_EQ(task(0)->nameTxt->text(), "角色等级达到40级") << "the next one of its chain";
    EXPECT_EQ(task(0)->progressTxt->text(), "30/40");

    tap(panel.personalBtn);
    EXPECT_FALSE(isSeen(panel.personalBadge->rootObj));
    EXPECT_FALSE(isSeen(task(3)->progressSld)) << "its row has no bar";
    picture("achievements_personal");
    // Drops the earlier requests, so that only the three of the common button are compared.
    asked();
    tap(panel.getAllBtn);
    EXPECT_EQ(asked(), R"(14/2 {"taskId":821}; 14/2 {"taskId":823}; 14/2 {"taskId":824})");
    EXPECT_FALSE(TaskModule::instance->AchievementCount());
    // Three requests went out, but their rewards are shown together in one window.
    EXPECT_EQ(shown<RewardTips>().reward_TileView->items().size(), 6) << "of all three";
}
