#include "panels/login/login_panel.h"

#include "app/sdk/unite_sdk.h"
#include "engine/hotfix.h"
#include "resources/asset_manager.h"

namespace TQ::UI {

void LoginPanel::OnInit()
{
    HOTFIX(OnInit);
    version->setText(Tovu::AssetManager::VersionInfo());
}

void LoginPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    if (!UniteSDK::current)
        return;
    UniteSDK::current->RequestLoginServer([self = Ref(this)](auto info) {
        std::string names;
        if (info)
            for (auto& server : info->servers)
                names += server->name + "\n";
        self->servers->setText(names);
    });
}

} // namespace TQ::UI
