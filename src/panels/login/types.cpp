/*
 * Registers the login panels and their list classes, then adds members that their REFLECT lists
 * leave out, such as OnCreateBtn and cacheLogin, along with members used through the list views
 * and their items.
 */
#include "panels/types.h"

#include "engine/script_members.h"
#include "panels/login/create_role_panel.h"
#include "panels/login/login_panel.h"

using namespace TQ::UI;

void registerLoginPanelTypes()
{
    // The structs nested in LoginPanel, ServerInfo and ServerList, have no entry of their own
    // here, and neither has LoginData.
    registerTypes({
        &typeOf<CreateRolePanel>(),
        &typeOf<LoginAnnouncementPanel>(),
        &typeOf<LoginPanel>(),
        &typeOf<ServerAreaItem>(),
        &typeOf<ServerAreaView>(),
        &typeOf<ServerListItem>(),
        &typeOf<ServerListView>(),
    });
    // clang-format off
    members::addMembers<
        &CreateRolePanel::OnCreateBtn,
        &LoginPanel::cacheLogin,
        &LoginPanel::ServerList::onSelect,
        &ServerAreaItem::config,
        &ServerAreaItem::SetData,
        &ServerAreaItem::SetSelect,
        &ServerAreaItem::SSR,
        &ServerAreaView::OnClickSR,
        &ServerAreaView::OnSelectItem,
        &ServerAreaView::selectConfig,
        &ServerListItem::config,
        &ServerListItem::SetData,
        &ServerListItem::SetSelect,
        &ServerListItem::SSR,
        &ServerListView::OnClickSR,
        &ServerListView::OnSelectItem,
        &ServerListView::selectConfig
    >();
    // clang-format on
}
