#include "panels/login/login_panel.h"

#include "app/app.h"
#include "app/sdk/track_event.h"
#include "app/sdk/unite_sdk.h"
#include "config/lang.h"
#include "config/needs.h"
#include "engine/device.h"
#include "engine/hotfix.h"
#include "modules/account/account_module.h"
#include "resources/ab_server_info.h"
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
    if (UniteSDK::current)
        UniteSDK::current->RequestLoginServer(
            [self = Ref(this)](auto info) { self->OnServers(info); });
}

void LoginPanel::OnServers(std::shared_ptr<LoginServerInfo> info)
{
    HOTFIX(OnServers, info);
    if (!info)
        return;
    std::string names;
    for (auto& server : info->servers)
        names += server->name + "\n";
    servers->setText(names);
    LoginServerMgr::Instance()->Init(info);
    currentServerData = LoginServerMgr::Instance()->GetDefaultServer();
}

void LoginPanel::EnterGame()
{
    HOTFIX(EnterGame);
    if (!currentServerData)
        return needs::toast(Lang::To("请选择服务器!"));
    if (currentServerData->states == LoginServerMgr::Close)
        return needs::toast(Lang::To("服务器维护中!"));
    BeginLogin(device::uniqueId(), currentServerData);
}

void LoginPanel::BeginLogin(const std::string& token, std::shared_ptr<ServerData> server)
{
    HOTFIX(BeginLogin, token, server);
    AccountModule::instance->current = server;
    needs::waiting(true);
    auto onEnd = [self = Ref(this), account = ServerAccount(token, *server)](bool isConnected) {
        needs::waiting(false);
        self->OnConnectEnd(isConnected, account);
    };
    if (!Log::Guard([&] { App::my->socket->Connect(server->Ip(), server->Port(), 10, onEnd); }))
        needs::waiting(false); // another attempt goes on
}

std::string LoginPanel::ServerAccount(const std::string& account, const ServerData& server)
{
    HOTFIX_STATIC(ServerAccount, account, server);
    return filled("{0}.{1}_{2}", account, ABServerInfo::current().agent, server.id);
}

void LoginPanel::OnConnectEnd(bool isConnected, const std::string& account)
{
    HOTFIX(OnConnectEnd, isConnected, account);
    if (!isConnected) {
        needs::toast(Lang::To("连接失败，请确认网络情况!"));
        return App::my->socket->Close();
    }
    AccountModule::instance->send_checkAccount(account, [self = Ref(this), account](bool hasRole) {
        hasRole ? self->SignIn(account) : self->CreateRole(account);
    });
}

void LoginPanel::SignIn(const std::string& account)
{
    HOTFIX(SignIn, account);
    AccountModule::instance->BeginLogin(account, [](bool isGood) {
        if (!isGood)
            App::my->socket->Close();
    });
}

void LoginPanel::CreateRole(const std::string& account)
{
    HOTFIX(CreateRole, account);
    std::function create = [self = Ref(this), account](const std::string& name, NetProto::Sex sex) {
        auto& module = *AccountModule::instance;
        module.send_create(account, name, sex, 0, false, module.GetPlayerPeripheralInfo(),
                           onSuccess([self, account] {
                               AccountModule::instance->IsCreateRole = true;
                               UniteSDK::current->OnTrackEvent(TrackEvent::complete_create_role);
                               self->SignIn(account);
                           }));
    };
    needs::showPanel("CreateRolePanel", {create}, true);
}

} // namespace TQ::UI
