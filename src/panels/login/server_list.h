#pragma once
#include "net/login_server_mgr.h"
#include "panels/widgets/role_widgets.h"
#include "ui/widgets/state_list_view.h"

namespace TQ::UI {

class ServerAreaItem : public SListViewItem<LoginServerMgr::Area> {
public:
    void UpdateData() override;

    Ref<Text> text;
    REFLECT_DERIVED(ServerAreaItem, SListViewItem, text)
};

/// A server, with the role that the account has there.
class ServerListItem : public SListViewItem<LoginServerMgr::Server> {
public:
    void UpdateData() override;

    Ref<Text> text, level;
    Ref<StateRoot> sr; // recommended, normal, closed
    Ref<RoleIcon> roleIcon;
    REFLECT_DERIVED(ServerListItem, SListViewItem, text, level, sr, roleIcon)
};

class ServerAreaView : public SListView<ServerAreaItem, LoginServerMgr::Area> {
    REFLECT_DERIVED(ServerAreaView, StateSelectingView)
};

class ServerListView : public SListView<ServerListItem, LoginServerMgr::Server> {
    REFLECT_DERIVED(ServerListView, StateSelectingView)
};

/// The newest notice of the operators. Without one it goes at once.
class LoginAnnouncementPanel : public UIPanelBase {
public:
    Ref<Text> titleTxt, contentTxt;
    Ref<Button> getItBtn;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(LoginAnnouncementPanel, UIPanelBase, titleTxt, contentTxt, getItBtn)
};

} // namespace TQ::UI
