#pragma once
#include "net/messages/friend.h"
#include "panels/widgets/common_icon.h"
#include "panels/widgets/role_widgets.h"

namespace TQ::UI {

/// The tabs of the friends' screen.
enum class FriendUIState : int32_t { None, MyFriends, GetGifts, AddFriends, Blacklist };

/// A player on one of the tabs.
struct FriendMainItem {
    using Player = Shared<NetProto::BaseFriendInfoVo>;
    static std::vector<FriendMainItem> GetDatas(const std::vector<Player>& players,
                                                FriendUIState state);

    Player player;
    FriendUIState state{};
    REFLECT(FriendMainItem, player, state)
};

/// The row of a FriendMainItem, with the button of its tab.
class FriendMainItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;
    void OnStateChanged();

    void onCreated() override;

    Ref<RoleIcon> roleIcon;
    Ref<CommonName> commonName;
    Ref<Text> fight, onlineTxt;
    Ref<Button> roleIconBtn, sendGiftBtn, getGiftBtn, addBtn, removeBtn;
    Ref<StateRoot> stateRoot; // a FriendUIState
    Ref<StateRoot> sendState; // 1: has got a present today

private:
    FriendMainItem data;

    REFLECT_DERIVED(FriendMainItemComponent, ItemComponentBase, roleIcon, commonName, fight,
                    onlineTxt, roleIconBtn, sendGiftBtn, getGiftBtn, addBtn, removeBtn, stateRoot,
                    sendState, OnStateChanged)
};

/// The row of somebody who wants to be a friend.
class FriendApplyItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<RoleIcon> roleIcon;
    Ref<CommonName> commonName;
    Ref<Text> fight;
    Ref<Button> rejectBtn, agreeBtn;
    REFLECT_DERIVED(FriendApplyItemComponent, ItemComponentBase, roleIcon, commonName, fight,
                    rejectBtn, agreeBtn)
};

/// The row of another player's PetVo.
class FriendPetItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> petIcon;
    REFLECT_DERIVED(FriendPetItemComponent, ItemComponentBase, petIcon)
};

/// A skill of another player.
struct FriendSkillItem {
    int32_t skillId = 0, skillLv = 0;
    REFLECT(FriendSkillItem, skillId, skillLv)
};

/// The row of a FriendSkillItem.
class FriendSkillItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> skillIcon;
    REFLECT_DERIVED(FriendSkillItemComponent, ItemComponentBase, skillIcon)
};

} // namespace TQ::UI
