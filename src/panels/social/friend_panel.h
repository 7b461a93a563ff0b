#pragma once
#include "engine/ui/input_field.h"
#include "panels/social/friend_rows.h"

namespace TQ::UI {

/// Friends, their presents, players to befriend and the blacklist, as the tabs of one list.
class FriendPanel : public UIPanelBase {
public:
    void OnTabChanged();
    void ShowFriendList();
    void ShowGiftList();
    void ShowRecommendFriends();
    void ShowBlacklist();
    void ResetRequireFriend();

    Ref<StateRoot> tabState; // a FriendUIState
    Ref<Button> myFriendsBtn, getGiftsBtn, addFriendsBtn, blackListBtn;
    Ref<Text> friendsCountTxt, blacklistCountTxt, remainSendCountTxt, remainGetCountTxt;
    Ref<InputField> searchInput;
    Ref<Button> searchBtn, applyBtn, sendGiftBtn, getGiftBtn, refreshBtn;
    Ref<ItemTileView> infoList;
    Ref<SceneObject> noContentTips;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    /// Nothing once the player has left that tab.
    void Fill(FriendUIState tab, const std::vector<FriendMainItem::Player>& players);
    void ShowCounts();
    void RefreshRecommends();
    void Search();

    FriendUIState currentState = FriendUIState::MyFriends;
    std::vector<FriendMainItem::Player> found; // they stand in the list until another tab or search
    float nextRequire = 0; // from then on recommendations may be asked for again

    REFLECT_DERIVED(FriendPanel, UIPanelBase, tabState, myFriendsBtn, getGiftsBtn, addFriendsBtn,
                    blackListBtn, friendsCountTxt, blacklistCountTxt, remainSendCountTxt,
                    remainGetCountTxt, searchInput, searchBtn, applyBtn, sendGiftBtn, getGiftBtn,
                    refreshBtn, infoList, noContentTips, OnTabChanged, ShowFriendList, ShowGiftList,
                    ShowRecommendFriends, ShowBlacklist, ResetRequireFriend, currentState)
};

/// Those who wait for an answer.
class FriendApplyPanel : public UIPanelBase {
public:
    Ref<ItemTileView> infoList;
    Ref<SceneObject> noContentTips;
    Ref<Button> rejectAllBtn, agreeAllBtn;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

    REFLECT_DERIVED(FriendApplyPanel, UIPanelBase, infoList, noContentTips, rejectAllBtn,
                    agreeAllBtn)
};

} // namespace TQ::UI
