#pragma once
#include "config/lang.h"
#include "modules/account/account_facade.h"
#include "modules/wallet/wallet_info.h"
#include "net/auto_reg_net.h"
#include "net/login_server_mgr.h"

namespace TQ {

/// Signs the player into the chosen game server, hands the login snapshot out to all features, and
/// owns the wallet.
class AccountModule : public AccountFacade {
public:
    using OnServers = std::function<void(const std::vector<Shared<ServerData>>& servers)>;
    using OnSnapshot = std::function<void(const Shared<NetProto::LoginInfoVo>& snapshot)>;

    static inline Shared<AccountModule> instance;

    void OnAwake() override;
    void OnRelease() override;

    /// The whole way from the account to the game. The callback gets false for any failure.
    void BeginLogin(const std::string& account, std::function<void(bool isGood)> onEnd);
    /// Signs in and fetches the player's data; none after a refusal.
    void LogIn(const std::string& account, OnSnapshot onEnd);
    void SendLogin(const std::string& account, OnCode onReply);
    /// Once more into the game, with a fresh snapshot.
    void SendGetLoginInfo();
    /// The wallet comes first: features read it when they are synced.
    void SyncModuleData(const NetProto::LoginInfoVo& snapshot);
    /// Those of the client itself. The callback waits for ever if there are none.
    void SendGetServerList(OnServers onServers);
    DeviceRecord GetPlayerPeripheralInfo() const;
    const std::vector<Shared<LangData>>& LangDataList();

    void onRec_enforceLogout();
    void onRec_fatigueState(bool enable);
    void onRec_changeState(int32_t state);

    Shared<WalletInfo> walletInfo = std::make_shared<WalletInfo>(); // new at each snapshot
    std::string serverAcount;                                       // signed in as
    Shared<ServerData> current;                                     // the chosen server
    bool isInitModelDataEnd = false;                                // every feature has its data
    bool IsCreateRole = false;                                      // a role was just made
    std::string newRoleAccount; // whose it is; empty: of whoever signs in next

    static constexpr std::tuple pushes{
        NetCmd{PUSH_ENFORCE_LOGOUT, &AccountModule::onRec_enforceLogout},
        NetCmd{PUSH_FATIGUE_STATE, &AccountModule::onRec_fatigueState},
        NetCmd{PUSH_CHANGE_STATE, &AccountModule::onRec_changeState}};

private:
    void EnterGame(const NetProto::LoginInfoVo& snapshot);
    void CostCurrency(const NetProto::CostItemResult& cost);
    void RewardCurrency(const NetProto::RewardResult& reward);

    std::vector<Shared<LangData>> langDataList;

    REFLECT_DERIVED(AccountModule, AccountFacade, instance, walletInfo, serverAcount, current,
                    isInitModelDataEnd, IsCreateRole, newRoleAccount)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::AccountModule);
