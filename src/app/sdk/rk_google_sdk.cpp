/*
 * Links the game with the publisher's library on Android. SdkInit, Login, Pay and the other
 * requests call methods of the activity through CallSDK; the answers come back as
 * RecMsgFromAndroid_ messages, which update the session and finish the request through PhoneSDK. A
 * successful initialisation goes straight on to a login. OnLoginAction and sdkLoginSuccess
 * together tell whether a login is still open, and onNewIntent uses them to ask again.
 */
#include "app/sdk/rk_google_sdk.h"

#include "config/records/content/charge.h"
#include "engine/platform/platform_bridge.h"
#include "foundation/build_settings.h"
#include "foundation/time/frame_timer.h"
#include "resources/update/ab_server_info.h"

void RKGoogleSDK::Init(Done sdkInitEnd)
{
    HOTFIX(Init, sdkInitEnd);
    // Set before PhoneSDK::Init, whose callbacks may already lead to calls that log the tag.
    sdkTag = "RKGoogleSDK";
    sdkType = "GOOGLE";
    PhoneSDK::Init(std::move(sdkInitEnd));
}

void RKGoogleSDK::SdkInit()
{
    HOTFIX(SdkInit);
    BaseSDK::SdkInit();
    // The result comes as RecMsgFromAndroid_initSuccess or RecMsgFromAndroid_initFailed; the first
    // starts the login, the second offers this method again.
    CallSDK("initSdk");
}

void RKGoogleSDK::Login(Done fun)
{
    HOTFIX(Login, fun);
    BaseSDK::Login(fun);
    // Since fun is a copy, the callers below can pass OnLoginAction itself and have it stored
    // again. It must be in place before the platform is asked, for EndLogin to find it.
    OnLoginAction = std::move(fun);
    CallSDK("login");
}

void RKGoogleSDK::Logout(std::function<void()> func)
{
    HOTFIX(Logout, func);
    BaseSDK::Logout(std::move(func));
    CallSDK("logout");
}

void RKGoogleSDK::UploadRoleData(UploadActionType action)
{
    HOTFIX(UploadRoleData, action);
    // The activity is told the action as a number: EnterServer goes out as 8. An action without an
    // entry is not sent.
    static const std::map<UploadActionType, int32_t> codes = {{UploadActionType::EnterServer, 8},
                                                              {UploadActionType::CreateRole, 9},
                                                              {UploadActionType::RoleUpdate, 11}};
    auto code = codes.find(action);
    if (code == codes.end())
        return;
    RoleData role = CurrentRole();
    // The role comes before the server here, and the level is sent as text, so level 30 becomes
    // "30".
    CallSDK("submitUserInfo", {code->second, role.roleID, role.roleName, role.serverID,
                               std::to_string(role.roleLevel)});
}

void RKGoogleSDK::Pay(const std::string& orderId, const std::string& goodsId)
{
    HOTFIX(Pay, orderId, goodsId);
    BaseSDK::Pay(orderId, goodsId);
    auto goods = GoodsOf(goodsId);
    // An unknown product stops here, with no wait started and no call to the activity.
    if (!goods)
        return;
    // Begins before the call so that either payment answer has a wait to stop.
    AwaitPayment();
    RoleData role = CurrentRole();
    // Every number is turned into text, and the order is all that tells the activity which value
    // is which. The level of the role comes last.
    CallSDK("pay",
            {orderId, goods->id, goods->name.text(), "1", std::to_string(goods->discount), "1",
             goods->describe.text(), ABServerInfo::current().chargeURL, "USD", role.serverID,
             role.serverName, role.roleID, role.roleName, std::to_string(role.roleLevel)});
}

void RKGoogleSDK::GetProductsInformation()
{
    HOTFIX(GetProductsInformation);
    // One argument, a JSON text with all the ids, and not one argument for each product.
    CallSDK("getProductInfo", {GoodsIds()});
}

ProductInfo RKGoogleSDK::InfoOf(const StoreProduct& product) const
{
    HOTFIX(InfoOf, product);
    return ProductInfo::InitByPriceStr(product.currencySymbol, product.price);
}

void RKGoogleSDK::OnTrackEvent(const std::string& eventId)
{
    HOTFIX(OnTrackEvent, eventId);
    BaseSDK::OnTrackEvent(eventId);
    CallSDK("trackEvent", {eventId});
}

void RKGoogleSDK::ShareGameOnFacebookWithURL(const std::string& url, const std::string& title,
                                             const std::string& imgurl, const std::string& desc,
                                             Done onend)
{
    HOTFIX(ShareGameOnFacebookWithURL, url, title, imgurl, desc, onend);
    BaseSDK::ShareGameOnFacebookWithURL(url, title, imgurl, desc, nullptr);
    OnShareAction = std::move(onend);
    // Only the address reaches the activity; the title, the image and the description go to the
    // base alone.
    CallSDK("facebookShare", {url});
}

void RKGoogleSDK::UnlockAchievement(const std::string& achievementId)
{
    HOTFIX(UnlockAchievement, achievementId);
    BaseSDK::UnlockAchievement(achievementId);
    CallSDK("unlockAchievement", {achievementId});
}

void RKGoogleSDK::ShowAchievements()
{
    HOTFIX(ShowAchievements);
    BaseSDK::ShowAchievements();
    CallSDK("showAchievements");
}

void RKGoogleSDK::OpenAppStore()
{
    HOTFIX(OpenAppStore);
    BaseSDK::OpenAppStore();
    PlatformBridge::current().openUrl(buildSettings.androidStorePage);
}

void RKGoogleSDK::OnRequestSuccess(Shared<TQ::LoginServerInfo> info)
{
    HOTFIX(OnRequestSuccess, info);
    BaseSDK::OnRequestSuccess(info);
    // Put off to the late update, so the Ref and the shared info keep the bridge and the response
    // alive until then. A name or token that ReadUser could not find is sent as none.
    XTools::TimerMgrObj::Instance()->AddLateUpdate([self = Ref(this), info] {
        UserData user = self->ReadUser(info->others);
        self->CallSDK("onLoginRsp", {info->account, user.userName, user.token});
    });
}

void RKGoogleSDK::RecMsgFromAndroid_initSuccess()
{
    HOTFIX(RecMsgFromAndroid_initSuccess);
    LogMsg("sdk RecMsgFromAndroid_initSuccess");
    // Logs in with whatever callback is waiting. If there is none the login is still requested,
    // and EndLogin later has nothing to call.
    Login(OnLoginAction);
}

void RKGoogleSDK::RecMsgFromAndroid_initFailed()
{
    HOTFIX(RecMsgFromAndroid_initFailed);
    LogMsg("sdk RecMsgFromAndroid_initFailed");
    // The function passed on repeats the initialisation when it is called; it holds a Ref because
    // that may be after this method has returned.
    OnSdkInitFailed([self = Ref(this)] { self->SdkInit(); });
}

void RKGoogleSDK::RecMsgFromAndroid_loginSuccess(const std::string& authorizeCode)
{
    HOTFIX(RecMsgFromAndroid_loginSuccess, authorizeCode);
    LogMsg("sdk RecMsgFromAndroid_loginSuccess");
    // The flag and the session are set before EndLogin, whose callback runs at once and may rely
    // on them.
    sdkLoginSuccess = true;
    sessionId = authorizeCode;
    EndLogin(true);
}

void RKGoogleSDK::RecMsgFromAndroid_loginFailed()
{
    HOTFIX(RecMsgFromAndroid_loginFailed);
    LogMsg("sdk RecMsgFromAndroid_loginFailed");
    // This also takes the callback away, so a later onNewIntent does not repeat the failed login
    // unless a new one has been requested.
    EndLogin(false);
}

void RKGoogleSDK::RecMsgFromAndroid_logoutSuccess()
{
    HOTFIX(RecMsgFromAndroid_logoutSuccess);
    LogMsg("sdk RecMsgFromAndroid_logoutSuccess");
    // Cleared before EndLogout, so that a login started from its callbacks is not taken for one
    // already completed.
    sdkLoginSuccess = false;
    EndLogout();
}

void RKGoogleSDK::RecMsgFromAndroid_getProductsInformationWithProductIDs(
    const std::string& products)
{
    HOTFIX(RecMsgFromAndroid_getProductsInformationWithProductIDs, products);
    LogMsg("sdk RecMsgFromAndroid_getProductsInformationWithProductIDs:" + products);
    // Parsing and the refresh of the store happen in PhoneSDK, which asks InfoOf above for each
    // price.
    OnRecProductInfoFromSdk(products);
}

void RKGoogleSDK::RecMsgFromAndroid_paySuccess()
{
    HOTFIX(RecMsgFromAndroid_paySuccess);
    LogMsg("sdk RecMsgFromAndroid_paySuccess");
    // Stops the wait begun in Pay and tracks the purchase.
    EndPayment(true);
}

void RKGoogleSDK::RecMsgFromAndroid_payFail()
{
    HOTFIX(RecMsgFromAndroid_payFail);
    LogMsg("sdk RecMsgFromAndroid_payFail");
    EndPayment(false);
}

void RKGoogleSDK::RecMsgFromAndroid_facebookShareSuccess()
{
    HOTFIX(RecMsgFromAndroid_facebookShareSuccess);
    LogMsg("sdk RecMsgFromAndroid_facebookShareSuccess");
    EndShare(true);
}

void RKGoogleSDK::RecMsgFromAndroid_facebookShareFail()
{
    HOTFIX(RecMsgFromAndroid_facebookShareFail);
    LogMsg("sdk RecMsgFromAndroid_facebookShareFail");
    // The share callback hears of the failure as false and is then forgotten.
    EndShare(false);
}

void RKGoogleSDK::RecMsgFromAndroid_onNewIntent()
{
    HOTFIX(RecMsgFromAndroid_onNewIntent);
    LogMsg("sdk RecMsgFromAndroid_onNewIntent");
    // Repeats a login that has had no answer yet. Once one has come, EndLogin has emptied
    // OnLoginAction and a new intent changes nothing, whether the login succeeded or failed.
    if (!sdkLoginSuccess && OnLoginAction)
        Login(OnLoginAction);
}
