/*
 * Takes the player from an account name into the game and keeps the wallet up to date afterwards.
 * BeginLogin runs the chain: LogIn sends the login, then asks for the snapshot, and EnterGame
 * spreads it over the features before the game state is entered. Each step starts in the reply to
 * the one before, and a null snapshot carries a failure back to the caller. Currency costs and
 * rewards reach the wallet through the handlers set up in OnAwake.
 */
#include "modules/account/account_module.h"

#include "app/app.h"
#include "app/device_info.h"
#include "app/module/module_mgr.h"
#include "app/sdk/unite_sdk.h"
#include "config/needs.h"
#include "engine/files/json.h"
#include "engine/platform/device.h"
#include "engine/reflection/hotfix.h"
#include "resources/packs/text_load.h"

namespace TQ {

using NetProto::LoginInfoVo;

void AccountModule::OnAwake()
{
    HOTFIX(OnAwake);
    hear(*this, NetProto::RewardType::CURRENCY, &AccountModule::RewardCurrency);
    hear(*this, NetProto::CostType::CURRENCY, &AccountModule::CostCurrency);
}

void AccountModule::OnRelease()
{
    HOTFIX(OnRelease);
    IsCreateRole = false;
}

void AccountModule::BeginLogin(const std::string& account, std::function<void(bool)> onEnd)
{
    HOTFIX(BeginLogin, account, onEnd);
    LogIn(account, [self = Ref(this), onEnd](auto& snapshot) {
        // EnterGame runs before the callback, so a caller that hears true finds the features
        // synced and the game state already requested.
        if (snapshot)
            self->EnterGame(*snapshot);
        if (onEnd)
            onEnd(snapshot != nullptr);
    });
}

void AccountModule::LogIn(const std::string& account, OnSnapshot onEnd)
{
    HOTFIX(LogIn, account, onEnd);
    SendLogin(account, [self = Ref(this), account, onEnd](int32_t code) {
        if (code != 0)
            return onEnd(nullptr);
        // Noted only after the server accepts the login, and before the snapshot is requested,
        // because EnterGame compares it with newRoleAccount.
        self->serverAcount = account;
        self->send_getLoginInfo(
            [onEnd](auto& reply) { onEnd(reply.code == 0 ? reply.content : nullptr); });
    });
}

void AccountModule::EnterGame(const LoginInfoVo& snapshot)
{
    HOTFIX(EnterGame, snapshot);
    SyncModuleData(snapshot);
    UniteSDK::current->UploadRoleData(UploadActionType::EnterServer);
    send_loginComplete({});
    // With a role just made for account A, signing in as B gives false. The flag is cleared below
    // in either case, so a later login as A doesn't count as new either.
    bool isNewRole = IsCreateRole && (newRoleAccount.empty() || newRoleAccount == serverAcount);
    App::my->appStateMgr.Enter(AppStateType::GameIn, isNewRole);
    IsCreateRole = false;
    if (isNewRole)
        UniteSDK::current->UploadRoleData(UploadActionType::CreateRole);
}

void AccountModule::SendLogin(const std::string& account, OnCode onReply)
{
    HOTFIX(SendLogin, account, onReply);
    // Empty device texts go out as the word "null", so these two parameters are never empty.
    auto orNull = [](const std::string& text) { return text.empty() ? "null" : text; };
    send_login(account, true, 0, LoginServerMgr::Instance()->gameSign(), orNull(DeviceInfo::model),
               orNull(DeviceInfo::net_physical_address), GetPlayerPeripheralInfo(),
               std::move(onReply));
}

void AccountModule::SendGetLoginInfo()
{
    HOTFIX(SendGetLoginInfo);
    send_getLoginInfo(onSuccess([self = Ref(this)](const LoginInfoVo& snapshot) {
        // Unlike EnterGame, this sends no login completion and uploads no role data, and it hands
        // the game state the snapshot instead of the new-role flag.
        self->SyncModuleData(snapshot);
        App::my->appStateMgr.Enter(AppStateType::GameIn, snapshot);
    }));
}

void AccountModule::SyncModuleData(const LoginInfoVo& snapshot)
{
    HOTFIX(SyncModuleData, snapshot);
    // A new object replaces the old wallet, so a pointer kept from before the sync no longer
    // follows the balance. Fetch walletInfo anew each time.
    walletInfo = std::make_shared<WalletInfo>(snapshot.wallet);
    ModuleMgr::current->Sync(snapshot.content);
    App::my->OnSync();
    isInitModelDataEnd = true;
}

void AccountModule::SendGetServerList(OnServers onServers)
{
    HOTFIX(SendGetServerList, onServers);
    // The callback owns the waiting handle and drops it as soon as it runs, before the list is
    // read, so the early return can't hold on to it. Resetting the captured handle is why the
    // lambda is mutable.
    App::my->mainTimer.Register(0.5f, 1, [onServers, wait = needs::waiting()]() mutable {
        wait = nullptr;
        std::string list = TextLoad::GetString("ServerList.json");
        if (list.empty())
            return Log::Error("获取ServerList失败");
        onServers(fromJson<std::vector<Shared<ServerData>>>(list));
    });
}

AccountModule::DeviceRecord AccountModule::GetPlayerPeripheralInfo() const
{
    HOTFIX(GetPlayerPeripheralInfo);
    return UniteSDK::current->GetPlayerPeripheralInfo();
}

const std::vector<Shared<LangData>>& AccountModule::LangDataList()
{
    HOTFIX(LangDataList);
    // Filled at the first call and kept; later calls return a reference to the same list.
    if (langDataList.empty())
        langDataList = {std::make_shared<LangData>("简体中文", device::Chinese),
                        std::make_shared<LangData>("繁體中文", device::ChineseTraditional),
                        std::make_shared<LangData>("English", device::English)};
    return langDataList;
}

void AccountModule::onRec_enforceLogout()
{
    HOTFIX(onRec_enforceLogout);
    App::my->socket->isForcedOffline = true;
}

void AccountModule::onRec_fatigueState(bool enable)
{
    HOTFIX(onRec_fatigueState, enable);
}

void AccountModule::onRec_changeState(int32_t state)
{
    HOTFIX(onRec_changeState, state);
}

void AccountModule::CostCurrency(const NetProto::CostItemResult& cost)
{
    HOTFIX(CostCurrency, cost);
    walletInfo->AddCurrency(cost);
}

void AccountModule::RewardCurrency(const NetProto::RewardResult& reward)
{
    HOTFIX(RewardCurrency, reward);
    walletInfo->AddCurrency(reward);
}

} // namespace TQ

DESCRIBE(TQ::AccountModule);
