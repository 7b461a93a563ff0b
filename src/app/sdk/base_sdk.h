#pragma once
#include "engine/scene/component.h"
#include "net/http_request_helper.h"
#include "net/login_server_mgr.h"
#include "net/messages/account.h"

/// What the platform's store asks for a product.
struct ProductInfo {
    std::string currencySymbol;
    std::string price;
    std::string priceStr; // as buttons show it
    REFLECT(ProductInfo, currencySymbol, price, priceStr)

    /// Without a symbol it is the translated "$".
    static ProductInfo Init(std::string_view symbol, std::string_view price);
    /// For a store that brings the whole text.
    static ProductInfo InitByPriceStr(std::string_view symbol, std::string_view priceStr);
};

/// When the platform hears of the player's role.
enum class UploadActionType : int32_t { EnterServer, CreateRole, RoleUpdate };

/// The road to the publisher of the platform: account, payment, prices, tracking, sharing. This
/// base logs each step and signs in at the account service; the bridges add the platform's part.
///
/// It sits on the scene object "SDKMsgListener", which gets the platform's answers by the names of
/// methods.
class BaseSDK : public Component {
public:
    using Done = std::function<void(bool isGood)>;
    using OnServer = std::function<void(Shared<TQ::LoginServerInfo> info)>;
    using ResponesState = HttpRequestHelper::ResponesState;

    virtual void Init(Done sdkInitEnd);
    virtual void SdkInit();
    virtual void Login(Done fun);
    virtual void OnLoginEnd();
    virtual void Logout(std::function<void()> func);
    virtual void Quit();
    /// Once the platform has signed the player in: asks the account service for the servers.
    virtual void RequestLoginServer(OnServer onend);

    virtual void UploadRoleData(UploadActionType action);
    virtual void Pay(const std::string& orderId, const std::string& goodsId);
    virtual void GetProductsInformation();
    /// Of an unknown id: the symbol alone.
    ProductInfo GetProductInfo(const std::string& goodsId);
    virtual void OnTrackEvent(const std::string& eventId);
    virtual void ShareGameOnFacebookWithURL(const std::string& url, const std::string& title,
                                            const std::string& imgurl, const std::string& desc,
                                            Done onend);
    virtual void UnlockAchievement(const std::string& achievementId);
    virtual void ShowAchievements();
    virtual void OpenAppStore();
    virtual int32_t GetChannelId() const;
    bool isShowActivityBtn() const;
    bool isShowXXBtn() const;

    /// The facts about the device that the servers want, without anything about the player.
    TQ::NetProto::PlayerPeripheralInfo GetPlayerPeripheralInfo() const;
    static std::string GetSign(int32_t agent, const std::string& sessionId,
                               const std::string& sdkType, int64_t timestamp);
    /// Asks the player to try again.
    static void OnSdkInitFailed(std::function<void()> retry);

    int32_t showloginState = 4; // what the login panel opens with
    OrderedMap<std::string, ProductInfo> productInfoDic;

protected:
    /// The account service has signed the player in: the caller hears of it late in the frame.
    virtual void OnRequestSuccess(Shared<TQ::LoginServerInfo> info);
    /// The player has signed out: the client begins anew.
    void OnSdkLogout();
    /// The prices of the tables.
    void InitProductDictByLO();
    /// The same, for the products that have none yet.
    void AddTablePrices();
    void LogMsg(std::string_view text) const;
    void LogError(std::string_view text) const;

    std::string sdkTag = "BaseSDK";
    std::string sdkType = "IOS";
    std::string sessionId; // the authorize code of the latest login

    Done OnSDKInit, OnLoginAction, OnShareAction;
    std::function<void()> OnLogoutAction;
    OnServer OnRequestLoginServerEnd;
    Run session; // until the player signs out

private:
    void OnRequestEnd(ResponesState state, const TQ::LoginResultS2C& result);
    void ShowLoginTips(int32_t code);
    void ShowRequestTips(ResponesState state);
    void RetryRequestLoginServer();
    void showTips(const std::string& reason);
    void StartDeviceActive();
    void DeviceActive(int32_t retryCount);

public:
    REFLECT_DERIVED(BaseSDK, Component, showloginState, Login, Logout, UploadRoleData, Pay,
                    GetProductInfo, OnTrackEvent, UnlockAchievement, ShowAchievements, OpenAppStore,
                    GetChannelId, isShowActivityBtn, isShowXXBtn)
};
