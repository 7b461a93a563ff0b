/*
 * Drives the friends' screen and the window of applications from the lists that FriendModule
 * holds. In FriendPanel a tab change runs OnTabChanged, which reads or requests the list of that
 * tab, and the rows are set in Fill, which drops an answer for a tab that is no longer current.
 * Search results are kept in found and take the place of the tab's own list while it isn't empty.
 * Both panels subscribe to their module event and refresh from it.
 */
#include "panels/social/friend_panel.h"

#include "engine/time/clock.h"
#include "modules/friend/friend_module.h"
#include "panels/widgets/tabs.h"

namespace TQ::UI {

using enum FriendUIState;

static constexpr float recommendPeriod = 5; // seconds

static FriendModule& friends()
{
    return *FriendModule::instance;
}

static void openApplications()
{
    if (friends().Applies.empty())
        return toast("当前没有好友申请");
    showPanel("FriendApplyPanel");
}

void FriendPanel::OnInit()
{
    HOTFIX(OnInit);
    infoList->Init();
    tabState->onStateChange.add([self = Ref(this)] { self->OnTabChanged(); });
    bindTabs(tabState, {myFriendsBtn, getGiftsBtn, addFriendsBtn, blackListBtn}, int32_t(MyFriends),
             OpenTab::ShowsAnew);
    onClick(sendGiftBtn, [] { friends().SendPresent(); });
    onClick(getGiftBtn, [] { friends().SendDraw(); });
    onClick(refreshBtn, this, &FriendPanel::RefreshRecommends);
    onClick(searchBtn, this, &FriendPanel::Search);
    onClick(applyBtn, openApplications);
}

void FriendPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::UpdateFriends, [self = Ref(this)] { self->OnRefresh({}); });
    // A panel shown again starts with the list of its tab, not with the results of an old search.
    found.clear();
    OnRefresh(args);
}

void FriendPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    // Setting the tab state leads to OnTabChanged, which loads the list but also clears found.
    // Search results are therefore filled in directly, or each UpdateFriends would remove them.
    if (found.empty())
        tabState->SetState(int32_t(currentState));
    else
        Fill(currentState, found);
    ShowCounts();
}

void FriendPanel::ResetRequireFriend()
{
    HOTFIX(ResetRequireFriend);
    // Any time since startup is at least 0, so the next request for recommendations needn't wait.
    nextRequire = 0;
}

void FriendPanel::ShowCounts()
{
    HOTFIX(ShowCounts);
    friendsCountTxt->setText(friends().GetFriendsCount());
    blacklistCountTxt->setText(friends().GetBlacklistsCount());
    remainSendCountTxt->setText(
        Lang::To("（剩余<color=#1ee719>{0}</color>次）", friends().GetRemainSendCount()));
    remainGetCountTxt->setText(Lang::To("（剩余<color=#1ee719>{0}</color>/{1}次）",
                                        friends().GetRemainGetCount(), friends().GetMaxGetCount()));
}

void FriendPanel::OnTabChanged()
{
    HOTFIX(OnTabChanged);
    found.clear();
    auto tab = FriendUIState(tabState->CurrentState());
    // The new tab is stored before a list is requested, because Fill compares against it. Rows go
    // only when the tab really differs; a reload of the same tab keeps them until the answer
    // comes.
    if (std::exchange(currentState, tab) != tab)
        infoList->items().clear(); // the answer may take a while, or never come
    if (tab == MyFriends)
        ShowFriendList();
    else if (tab == GetGifts)
        ShowGiftList();
    else if (tab == AddFriends)
        ShowRecommendFriends();
    else if (tab == Blacklist)
        ShowBlacklist();
}

void FriendPanel::Fill(FriendUIState tab, const FriendModule::Friends& players)
{
    HOTFIX(Fill, tab, players);
    // Answers arrive later than requests: without this check the blacklist could land under
    // another tab.
    if (tab != currentState)
        return;
    // The tab of presents never shows the tip, even when it is empty.
    setShown(noContentTips, players.empty() && tab != GetGifts);
    infoList->SetDatas(FriendMainItem::GetDatas(players, tab));
    ShowCounts();
}

void FriendPanel::ShowFriendList()
{
    HOTFIX(ShowFriendList);
    friends().SendGetAllFriend([self = Ref(this)] { self->Fill(MyFriends, friends().AllFriends); });
}

void FriendPanel::ShowGiftList()
{
    HOTFIX(ShowGiftList);
    Fill(GetGifts, friends().Presents);
}

void FriendPanel::ShowRecommendFriends()
{
    HOTFIX(ShowRecommendFriends);
    // Recommendations that are already there are shown without a request and without regard to the
    // waiting time.
    if (!friends().Recommends.empty())
        return Fill(AddFriends, friends().Recommends);
    float now = Clock::realtimeSinceStartup();
    // After a request at second 100 nextRequire is 105: a call at 103 sends nothing and only
    // settles whether the tip shows, one at 105 asks again.
    if (now < nextRequire)
        return setShown(noContentTips, infoList->items().size() == 0);
    // Set before sending, so the period runs from the request and also holds if no answer comes.
    nextRequire = now + recommendPeriod;
    friends().SendSuggestFriend(
        [self = Ref(this)] { self->Fill(AddFriends, friends().Recommends); });
}

/// The rows stay until there are others.
void FriendPanel::RefreshRecommends()
{
    HOTFIX(RefreshRecommends);
    found.clear();
    // ShowRecommendFriends would otherwise show the same players again instead of asking for
    // others.
    friends().Recommends.clear();
    ShowRecommendFriends();
}

void FriendPanel::ShowBlacklist()
{
    HOTFIX(ShowBlacklist);
    friends().SendGetBlacklist([self = Ref(this)] { self->Fill(Blacklist, friends().Blacklists); });
}

void FriendPanel::Search()
{
    HOTFIX(Search);
    if (searchInput->text().empty())
        return toast("请输入好友昵称");
    friends().SendFind(searchInput->text(), [self = Ref(this), tab = currentState](auto& players) {
        if (tab != self->currentState)
            return;
        // Kept as well as shown, since OnRefresh fills the list from found. A search without a hit
        // leaves it empty, so the next refresh returns to the tab's own list.
        self->found = players;
        self->Fill(tab, players);
    });
}

void FriendApplyPanel::OnInit()
{
    HOTFIX(OnInit);
    infoList->Init();
    onClick(rejectAllBtn, [] { friends().SendRejectAllApply(); });
    onClick(agreeAllBtn, [] { friends().SendAgreeAllApply(); });
}

void FriendApplyPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::UpdateFriendApplies, [self = Ref(this)] { self->OnRefresh({}); });
    OnRefresh(args);
}

void FriendApplyPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    setShown(noContentTips, friends().Applies.empty());
    infoList->SetDatas(friends().Applies);
}

} // namespace TQ::UI
