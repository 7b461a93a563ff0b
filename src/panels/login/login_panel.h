#pragma once
#include "engine/ui/text.h"
#include "net/login_server_mgr.h"
#include "ui/panels/ui_panel_base.h"

namespace TQ::UI {

/// The first screen after the start. So far it lists the servers and enters the default one.
class LoginPanel : public UIPanelBase {
public:
    /// There is nothing behind it.
    bool OnEscapeKey() override { return false; }

    void EnterGame();
    void BeginLogin(const std::string& token, std::shared_ptr<ServerData> server);
    /// What an account is called on one server.
    static std::string ServerAccount(const std::string& account, const ServerData& server);

    Ref<Text> version, servers;
    std::shared_ptr<ServerData> currentServerData; // the chosen one

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void OnServers(std::shared_ptr<LoginServerInfo> info);
    void OnConnectEnd(bool isConnected, const std::string& account);
    void SignIn(const std::string& account);
    void CreateRole(const std::string& account);

    REFLECT_DERIVED(LoginPanel, UIPanelBase, version, servers, currentServerData, EnterGame)
};

} // namespace TQ::UI
