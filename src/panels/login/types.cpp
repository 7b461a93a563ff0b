#include "panels/types.h"

#include "engine/script_members.h"
#include "panels/login/create_role_panel.h"
#include "panels/login/login_panel.h"

using namespace TQ::UI;

void registerLoginPanelTypes()
{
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
        &LoginPanel::ServerList::onSelect
    >();
    // clang-format on
}
