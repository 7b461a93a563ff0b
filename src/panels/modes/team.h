#pragma once
#include "net/messages/team.h"
#include "panels/widgets/role_widgets.h"

namespace TQ::UI {

/// The player and the place beside it, for chapters that take two.
class TeamInfo : public Component {
public:
    void Init();
    void UpdateInfo();

    Ref<Image> myIcon, partnerIcon;
    Ref<Text> myName, partnerName;
    Ref<Button> inviteBtn, partnerBtn; // the place while it is free, and while it is taken
    REFLECT_DERIVED(TeamInfo, Component, myIcon, myName, inviteBtn, partnerBtn, partnerIcon,
                    partnerName, UpdateInfo)
};

/// Counts the invitations; hidden without any.
class TeamInviteInfoBtn : public Component {
public:
    void UpdateInfo();

    Ref<Text> numTxt;
    REFLECT_DERIVED(TeamInviteInfoBtn, Component, numTxt, UpdateInfo)
};

/// The row of an InvitedVo. It refuses by itself when the time is over.
class TeamInviteItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<RoleIcon> roleIcon;
    Ref<CommonName> roleName;
    Ref<Text> fightTxt, characterName, autoRefuseTime;
    Ref<Button> agreeBtn, refuseBtn;
    NetProto::InvitedVo Data;

private:
    /// Whether time is left.
    bool CountDown();
    void Answer(bool agree);

    RoutineId countDown = 0;

    REFLECT_DERIVED(TeamInviteItemComponent, ItemComponentBase, roleIcon, roleName, fightTxt,
                    characterName, autoRefuseTime, agreeBtn, refuseBtn)
};

/// The invitations that wait for an answer. It closes with the last one.
class TeamInviteListPanel : public UIPanelBase {
public:
    Ref<ItemTileView> inviteList;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void OnInvitesChange();

    REFLECT_DERIVED(TeamInviteListPanel, UIPanelBase, inviteList)
};

} // namespace TQ::UI
