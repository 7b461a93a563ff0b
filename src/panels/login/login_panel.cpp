/*
 * Takes the player from signing in to a chosen server and on into the game. Both ways in, the
 * platform's login and a typed account, meet in AskForServers, whose reply fills LoginServerMgr
 * and loginServerInfo before a server is offered. EnterGame then connects the socket, asks whether
 * the account has a role there, and either signs in or shows CreateRolePanel first. The steps are
 * chained by callbacks that hold a Ref to the panel, and currentServerData carries the choice
 * between them.
 */
#include "panels/login/login_panel.h"

#include "app/app.h"
#include "app/sdk/track_event.h"
#include "app/sdk/unite_sdk.h"
#include "engine/platform/device.h"
#include "modules/account/account_module.h"
#include "resources/assets/asset_manager.h"
#include "resources/update/ab_server_info.h"

namespace TQ::UI {

static constexpr float CONNECT_TIME = 10; // seconds

// The choice of a server

void LoginPanel::ServerInfo::SetData(const ServerData& server)
{
    HOTFIX(SetData, server);
    sr->CurrentState(LoginServerMgr::Instance()->GetShowState(server.states));
    name->setText(server.name);
}

/// Its elements end with the panel, and so does it.
void LoginPanel::ServerList::Init(std::function<void(Server)> chosen)
{
    HOTFIX(Init, chosen);
    onSelect = std::move(chosen);
    // Picking an area only refills the server rows, while picking a server reports it and closes
    // the popup.
    saView->OnSelectItem = [this](auto&) { ShowServers(); };
    slView->OnSelectItem = [this](auto& row) {
        onSelect(row.config);
        root->setActive(false);
    };
    onClick(recommendServerBtn, [this] { Filter(true); });
    onClick(allServerBtn, [this] { Filter(false); });
    onClick(closeBtn, [this] { root->setActive(false); });
}

void LoginPanel::ServerList::Show()
{
    HOTFIX(Show);
    auto servers = LoginServerMgr::Instance();
    root->setActive(true);
    saView->startView();
    slView->startView();
    // The selection has to be known before Filter runs, since ShowServers takes its rows from the
    // selected area.
    servers->GetSelectInfo(saView->selectConfig, slView->selectConfig);
    auto areas = servers->GetServerAreaList();
    saView->items().replace(ItemList::Items(areas.begin(), areas.end()));
    // Each opening starts on the tab with all servers. This also fills slView, so it must come
    // before the search for the selected row below.
    Filter(false);
    if (!saView->selectConfig)
        return;
    saView->reveal(saView->items().indexOf(saView->selectConfig));
    slView->reveal(slView->items().indexOf(slView->selectConfig));
}

void LoginPanel::ServerList::Filter(bool onlyRecommended)
{
    HOTFIX(Filter, onlyRecommended);
    isShowRecommend = onlyRecommended;
    tabState->CurrentState(onlyRecommended ? Recommended : All);
    ShowServers();
}

void LoginPanel::ServerList::ShowServers()
{
    HOTFIX(ShowServers);
    ItemList::Items shown;
    // With no area selected the list is simply emptied.
    if (auto& area = saView->selectConfig)
        for (auto& server : area->servers)
            if (!isShowRecommend || server->isRecommended)
                shown.emplace_back(server);
    slView->items().replace(std::move(shown));
}

// Signing in

void LoginPanel::OnInit()
{
    HOTFIX(OnInit);
    cacheLogin.Init();
    // Until an account has been saved, the device's id stands in for it.
    if (cacheLogin.data.account.empty())
        cacheLogin.data.account = device::uniqueId();
    serverList.Init([self = Ref(this)](Server server) { self->OnSelectServerItem(server); });
    onClick(noticeBtn, [] { showPanel("LoginAnnouncementPanel"); });
}

void LoginPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    App::my->socket->Close(); // nobody goes on with a login that was under way
    serverList.root->setActive(false);
    loginSR->CurrentState(UniteSDK::current->showloginState);
    account->setText(cacheLogin.data.account);
    XTools::TimerMgrObj::Instance()->AddUpdate([self = Ref(this)] { self->OnSDKLoginBtn(); });
    version->setText(Tovu::AssetManager::VersionInfo());
}

void LoginPanel::OnHide()
{
    HOTFIX(OnHide);
    cacheLogin.Save();
}

bool LoginPanel::OnEscapeKey()
{
    HOTFIX(OnEscapeKey);
    return false;
}

void LoginPanel::OnSDKLoginBtn()
{
    HOTFIX(OnSDKLoginBtn);
    UniteSDK::current->Login([self = Ref(this)](bool success) { self->OnLoginFinish(success); });
}

// A failure goes to the log only; the panel keeps its state.
void LoginPanel::OnLoginFinish(bool success)
{
    HOTFIX(OnLoginFinish, success);
    if (!success)
        return Log::Error("logfailed");
    RequestLoginServer();
}

void LoginPanel::RequestLoginServer()
{
    HOTFIX(RequestLoginServer);
    AskForServers([self = Ref(this)] { self->OnSdkServers(); });
}

void LoginPanel::OnAccountBtn()
{
    HOTFIX(OnAccountBtn);
    if (account->text().empty())
        return toast("请输入账号!");
    // Saved before the request, so the typed account is remembered even if no reply comes.
    cacheLogin.data.account = account->text();
    cacheLogin.Save();
    AskForServers([self = Ref(this)] { self->OnAccountServers(); });
}

void LoginPanel::AskForServers(const std::function<void()>& onReply)
{
    HOTFIX(AskForServers, onReply);
    // The callback owns the waiting token and drops it first, before onReply can open anything. A
    // null reply ends there, and the earlier server list stays in use.
    UniteSDK::current->RequestLoginServer(
        [self = Ref(this), onReply, wait = needs::waiting()](auto info) mutable {
            wait = nullptr;
            if (!info)
                return;
            LoginServerMgr::Instance()->Init(info);
            self->loginServerInfo = info;
            onReply();
        });
}

void LoginPanel::OnSdkServers()
{
    HOTFIX(OnSdkServers);
    showPanel("LoginAnnouncementPanel");
    // EnterGame reads the account from this field, so the one in the reply has to replace what was
    // typed or cached.
    account->setText(loginServerInfo->account);
    Offer(LoginServerMgr::Instance()->GetDefaultServer(), BySdk);
    UniteSDK::current->OnTrackEvent(TrackEvent::af_login);
}

void LoginPanel::OnAccountServers()
{
    HOTFIX(OnAccountServers);
    auto servers = LoginServerMgr::Instance();
    auto& kept = cacheLogin.data;
    // A nonzero serverId takes precedence over serverData. If it is 7 and the list has no server
    // 7, the result is null and the default server is offered, even when serverData is set.
    auto wished = kept.serverId ? servers->GetServerDataByServerId(kept.serverId) : kept.serverData;
    Offer(wished ? wished : servers->GetDefaultServer(), AccountWithoutServer);
}

// A null server selects the caller's fallback state and opens the server list at once.
// loginServerInfo must be set by now, which holds because both callers run from a reply in
// AskForServers.
void LoginPanel::Offer(Server server, Step withoutOne)
{
    HOTFIX(Offer, server, withoutOne);
    currentServerData = server;
    loginSR->CurrentState(server ? ServerChosen : withoutOne);
    server ? serverInfo.SetData(*server) : serverList.Show();
    setShown(noticeBtn, !loginServerInfo->updateNotices.empty());
}

void LoginPanel::OnShowServerList()
{
    HOTFIX(OnShowServerList);
    serverList.Show();
}

// The server must not be null, since it is dereferenced for the name line.
void LoginPanel::OnSelectServerItem(Server server)
{
    HOTFIX(OnSelectServerItem, server);
    currentServerData = server;
    serverInfo.SetData(*server);
}

// Into the game

void LoginPanel::EnterGame()
{
    HOTFIX(EnterGame);
    if (!currentServerData)
        return toast("请选择服务器!");
    // The state dates from the last server list, so a closed server leads to a new request and not
    // straight to a refusal.
    if (currentServerData->states == LoginServerMgr::Close)
        return AskAgain();
    BeginLogin(account->text(), currentServerData);
}

/// The maintenance may have ended since. What a platform's login brings is good for one list.
void LoginPanel::AskAgain()
{
    HOTFIX(AskAgain);
    auto ask = [self = Ref(this)](bool success) {
        if (!success)
            return toast("服务器维护中!");
        self->AskForServers([self] { self->EnterIfOpen(); });
    };
    auto& sdk = *UniteSDK::current;
    // In the ByAccount state no platform login is needed, so the request starts directly.
    // Otherwise it waits for the result of a fresh login.
    sdk.showloginState == ByAccount ? ask(true) : sdk.Login(ask);
}

void LoginPanel::EnterIfOpen()
{
    HOTFIX(EnterIfOpen);
    if (UniteSDK::current->showloginState != ByAccount)
        account->setText(loginServerInfo->account); // it may be another one now
    // The new list has its own entry for the server, with its present state. If the id is no
    // longer listed, the old entry and its old state remain.
    if (auto now = LoginServerMgr::Instance()->GetServerDataByServerId(currentServerData->id))
        OnSelectServerItem(now);
    // A server that is still closed ends the attempt here. Calling EnterGame instead would ask
    // again and could go round without end.
    if (currentServerData->states == LoginServerMgr::Close)
        return toast("服务器维护中!");
    BeginLogin(account->text(), currentServerData);
}

void LoginPanel::BeginLogin(const std::string& token, Server server)
{
    HOTFIX(BeginLogin, token, server);
    AccountModule::instance->current = server;
    // Holds the waiting token until the connection attempt reports its end. Token and server are
    // captured by value, so a later choice in the panel does not change this attempt.
    auto onEnd = [self = Ref(this), token, server, wait = needs::waiting()](bool value) mutable {
        wait = nullptr;
        self->OnConnectEnd(value, token, server);
    };
    // Fails if another attempt goes on.
    auto& socket = *App::my->socket;
    Log::Guard(
        [&] { socket.Connect(server->Ip(), server->Port(), CONNECT_TIME, std::move(onEnd)); });
}

// Joins account, agent and server id, so one account has a different name on each server. Account
// "abc" with agent "x" on server 12 becomes "abc.x_12".
std::string LoginPanel::ServerAccount(const std::string& account, const ServerData& server)
{
    HOTFIX_STATIC(ServerAccount, account, server);
    return filled("{0}.{1}_{2}", account, ABServerInfo::current().agent, server.id);
}

void LoginPanel::OnConnectEnd(bool value, const std::string& token, Server server)
{
    HOTFIX(OnConnectEnd, value, token, server);
    if (!value) {
        toast("连接失败，请确认网络情况!");
        return App::my->socket->Close();
    }
    // The same composed name goes into the check, the creation and the sign-in; they must agree on
    // it.
    auto name = ServerAccount(token, *server);
    AccountModule::instance->send_checkAccount(name, [self = Ref(this), name](bool hasRole) {
        hasRole ? self->SignIn(name) : self->CreateRole(name);
    });
}

void LoginPanel::SignIn(const std::string& gameAccount)
{
    HOTFIX(SignIn, gameAccount);
    // Success needs nothing more here. After a failure the connection is closed, and the next
    // attempt opens its own in BeginLogin.
    AccountModule::instance->BeginLogin(gameAccount, [](bool isGood) {
        if (isGood)
            return;
        App::my->socket->Close();
        hidePanel("CreateRolePanel"); // it would hide the way to another attempt
    });
}

void LoginPanel::CreateRole(const std::string& gameAccount)
{
    HOTFIX(CreateRole, gameAccount);
    // Both module fields are set before SignIn, so they already hold during the login that follows
    // the creation.
    auto onCreated = onSuccess([self = Ref(this), gameAccount] {
        AccountModule::instance->IsCreateRole = true;
        AccountModule::instance->newRoleAccount = gameAccount;
        UniteSDK::current->OnTrackEvent(TrackEvent::complete_create_role);
        self->SignIn(gameAccount);
    });
    // Must be a std::function and not a bare lambda: the panel takes it out of an Any as its
    // Create type, and the deduced signature is that very type.
    std::function create = [gameAccount, onCreated](const std::string& name, NetProto::Sex sex) {
        auto& module = *AccountModule::instance;
        module.send_create(gameAccount, name, sex, 0, false, module.GetPlayerPeripheralInfo(),
                           onCreated);
    };
    showPanel("CreateRolePanel", create);
}

} // namespace TQ::UI
