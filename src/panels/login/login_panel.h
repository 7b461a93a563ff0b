#pragma once
#include "app/cache_data.h"
#include "engine/ui/input_field.h"
#include "panels/login/server_list.h"

namespace TQ::UI {

/// What the device remembers of the login.
struct LoginData {
    std::string account; // as it was typed last
    // A preferred server, for those who write the file by hand:
    int32_t serverId = 0;
    LoginServerMgr::Server serverData;
    REFLECT(LoginData, account, serverId, serverData)
};

/// The first screen: signs the player in, lets it choose a server, and enters the game there.
/// Whatever comes next hides it.
class LoginPanel : public UIPanelBase {
public:
    using Server = LoginServerMgr::Server;

    /// The states of `loginSR`.
    enum Step : int32_t { ByAccount, AccountWithoutServer, ServerChosen = 3, BySdk };

    /// The line that names the chosen server.
    struct ServerInfo {
        void SetData(const ServerData& server);

        Ref<StateRoot> sr;
        Ref<Text> name;
        REFLECT(ServerInfo, sr, name, SetData)
    };

    /// The popup with all servers.
    struct ServerList {
        enum Tab : int32_t { Recommended = 1, All };

        void Init(std::function<void(Server)> chosen);
        void Show();

        Ref<SceneObject> root;
        Ref<Button> recommendServerBtn, allServerBtn, closeBtn;
        Ref<StateRoot> tabState;
        Ref<ServerAreaView> saView;
        Ref<ServerListView> slView;
        std::function<void(Server)> onSelect;
        bool isShowRecommend = false;

    private:
        void Filter(bool onlyRecommended);
        void ShowServers();

        REFLECT(ServerList, root, recommendServerBtn, allServerBtn, closeBtn, tabState, saView,
                slView, isShowRecommend, Show)
    };

    /// There is nothing behind it.
    bool OnEscapeKey() override;

    // Of the template's buttons:
    void OnAccountBtn();
    void OnSDKLoginBtn();
    void OnShowServerList();
    void EnterGame();

    void OnLoginFinish(bool success);
    void RequestLoginServer();
    void OnSelectServerItem(Server server);
    void BeginLogin(const std::string& token, Server server);
    void OnConnectEnd(bool value, const std::string& token, Server server);
    /// What an account is called on one server.
    static std::string ServerAccount(const std::string& account, const ServerData& server);

    Ref<StateRoot> loginSR;
    Ref<InputField> account;
    Ref<Text> version;
    ServerList serverList;
    ServerInfo serverInfo;
    Ref<Button> noticeBtn;

    LocalCacheData<LoginData> cacheLogin;
    Shared<LoginServerInfo> loginServerInfo;
    Server currentServerData; // the chosen one

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void AskForServers(const std::function<void()>& onReply);
    void OnSdkServers();
    void OnAccountServers();
    void Offer(Server server, Step withoutOne);
    void AskAgain();
    void EnterIfOpen();
    void SignIn(const std::string& gameAccount);
    void CreateRole(const std::string& gameAccount);

    REFLECT_DERIVED(LoginPanel, UIPanelBase, loginSR, account, version, serverList, serverInfo,
                    noticeBtn, loginServerInfo, currentServerData, OnAccountBtn, OnSDKLoginBtn,
                    OnShowServerList, EnterGame, OnLoginFinish, RequestLoginServer,
                    OnSelectServerItem, BeginLogin, ServerAccount)
};

} // namespace TQ::UI
