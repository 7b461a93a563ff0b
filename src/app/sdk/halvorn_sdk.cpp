/*
 * Sends the game's requests to the publisher's library on iOS and takes its answers. A request
 * such as Login stores its callback and calls a native function by name; the answer arrives later
 * in one of the RecMsgFromiOS_ methods, which passes it to the matching method of PhoneSDK.
 * Without a platform bridge, Login answers itself with the test user of the build settings, and
 * CallNative writes to the log instead.
 */
#include "app/sdk/halvorn_sdk.h"

#include "config/records/content/charge.h"
#include "engine/platform/platform_bridge.h"
#include "foundation/build_settings.h"
#include "foundation/time/frame_timer.h"
#include "resources/update/ab_server_info.h"

/// A desktop that imitates the phone has only its own bridge.
static bool hasPlatform()
{
    // typeid on a reference gives the type of the object itself, so a bridge of any derived class
    // counts as a platform and only a plain PlatformBridge does not.
    const PlatformBridge& bridge = PlatformBridge::current();
    return typeid(bridge) != typeid(PlatformBridge);
}

void HalvornSDK::CallNative(const std::string& function, AnyList args,
                            const std::string& detail) const
{
    HOTFIX(CallNative, function, args, detail);
    if (hasPlatform())
        CallSDK(function, std::move(args));
    else
        LogMsg(function + detail);
}

void HalvornSDK::Init(Done sdkInitEnd)
{
    HOTFIX(Init, sdkInitEnd);
    // Set before PhoneSDK::Init, which runs the callbacks of the initialisation; CallSDK writes
    // this tag in its log lines.
    sdkTag = "HalvornSDK";
    sdkType = "IOS";
    PhoneSDK::Init(std::move(sdkInitEnd));
}

void HalvornSDK::Login(Done fun)
{
    HOTFIX(Login, fun);
    BaseSDK::Login(fun);
    // Must be stored before the call below: on a desktop the success handler runs inside Login
    // itself, and EndLogin would find no callback.
    OnLoginAction = std::move(fun);
    if (hasPlatform())
        CallSDK("___login");
    else
        RecMsgFromiOS_loginSuccess(buildSettings.testUserId);
}

void HalvornSDK::Logout(std::function<void()> func)
{
    HOTFIX(Logout, func);
    BaseSDK::Logout(std::move(func));
    CallNative("___logout");
}

void HalvornSDK::UploadRoleData(UploadActionType action)
{
    HOTFIX(UploadRoleData, action);
    BaseSDK::UploadRoleData(action);
    // Only these three actions have a native name. For another one the base is still told, but
    // nothing goes to the platform.
    static const std::map<UploadActionType, std::string> names = {
        {UploadActionType::EnterServer, "WyonEnterServer"},
        {UploadActionType::CreateRole, "WyonCreateRole"},
        {UploadActionType::RoleUpdate, "WyonRoleUpdate"}};
    auto name = names.find(action);
    if (name == names.end())
        return;
    RoleData role = CurrentRole();
    // The values go by position, and the level goes as a number.
    CallNative("___submitGameDataWithAction",
               {name->second, role.serverID, role.roleID, role.roleName, role.roleLevel},
               ":" + name->second);
}

void HalvornSDK::Pay(const std::string& orderId, const std::string& goodsId)
{
    HOTFIX(Pay, orderId, goodsId);
    BaseSDK::Pay(orderId, goodsId);
    auto goods = GoodsOf(goodsId);
    // Goods missing from the table end the payment here, before a wait is started or the platform
    // is called.
    if (!goods)
        return;
    // Started before the native call, so that the wait already exists when EndPayment comes to
    // stop it.
    AwaitPayment();
    RoleData role = CurrentRole();
    CallNative("___pay", {orderId, goods->id, goods->name.text(), 1, goods->discount, 1,
                          goods->describe.text(), ABServerInfo::current().chargeURL, "USD",
                          role.serverID, role.serverName, role.roleID, role.roleName});
}

void HalvornSDK::GetProductsInformation()
{
    HOTFIX(GetProductsInformation);
    // GoodsIds is one JSON text, so the list holds a single argument however many products there
    // are.
    CallNative("___getProductsInformationWithProductIDs", {GoodsIds()});
}

ProductInfo HalvornSDK::InfoOf(const StoreProduct& product) const
{
    HOTFIX(InfoOf, product);
    // OnRecProductInfoFromSdk calls this for each product in the store's answer and keeps the
    // result under the product's id.
    return ProductInfo::Init(product.currencySymbol, product.price);
}

void HalvornSDK::OnTrackEvent(const std::string& eventId)
{
    HOTFIX(OnTrackEvent, eventId);
    BaseSDK::OnTrackEvent(eventId);
    CallNative("___onTrackEvent", {eventId}, ":" + eventId);
}

void HalvornSDK::ShareGameOnFacebookWithURL(const std::string& url, const std::string& title,
                                            const std::string& imgurl, const std::string& desc,
                                            Done onend)
{
    HOTFIX(ShareGameOnFacebookWithURL, url, title, imgurl, desc, onend);
    BaseSDK::ShareGameOnFacebookWithURL(url, title, imgurl, desc, nullptr);
    // Kept for EndShare, which calls it with the result; the base was given no callback above, so
    // it is not called from there.
    OnShareAction = std::move(onend);
    CallNative("___facebookShare", {url, title, imgurl, desc}, ":" + url);
}

void HalvornSDK::OpenAppStore()
{
    HOTFIX(OpenAppStore);
    BaseSDK::OpenAppStore();
    PlatformBridge::current().openUrl(buildSettings.iosStorePage);
}

int32_t HalvornSDK::GetChannelId() const
{
    HOTFIX(GetChannelId);
    return buildSettings.iosChannelId;
}

void HalvornSDK::OnRequestSuccess(Shared<TQ::LoginServerInfo> info)
{
    HOTFIX(OnRequestSuccess, info);
    BaseSDK::OnRequestSuccess(info);
    // Runs from the late update, not inside the handling of the response. The lambda holds a Ref
    // to the bridge and a share of info, because both are used after this method has returned.
    XTools::TimerMgrObj::Instance()->AddLateUpdate([self = Ref(this), info] {
        UserData user = self->ReadUser(info->others);
        self->CallNative("___onLoginResponseWithUserID",
                         {info->account, user.userName, user.token});
    });
}

void HalvornSDK::RecMsgFromiOS_loginSuccess(const std::string& authorizeCode)
{
    HOTFIX(RecMsgFromiOS_loginSuccess, authorizeCode);
    LogMsg("sdk RecMsgFromiOS_loginSuccess");
    // Set before EndLogin, which runs the login callback at once, so that the callback finds the
    // new session.
    sessionId = authorizeCode;
    EndLogin(true);
}

void HalvornSDK::RecMsgFromiOS_loginFailed()
{
    HOTFIX(RecMsgFromiOS_loginFailed);
    LogMsg("sdk RecMsgFromiOS_loginFailed");
    EndLogin(false);
}

void HalvornSDK::RecMsgFromiOS_logout()
{
    HOTFIX(RecMsgFromiOS_logout);
    LogMsg("sdk RecMsgFromiOS_logout");
    // Works without a waiting callback too: EndLogout then goes straight on to OnSdkLogout.
    EndLogout();
}

void HalvornSDK::RecMsgFromiOS_getProductsInformationWithProductIDs(const std::string& products)
{
    HOTFIX(RecMsgFromiOS_getProductsInformationWithProductIDs, products);
    LogMsg("sdk RecMsgFromiOS_getProductsInformationWithProductIDs:" + products);
    // The text is passed on as it came; parsing it, and coping with a bad one, is left to
    // PhoneSDK.
    OnRecProductInfoFromSdk(products);
}

void HalvornSDK::RecMsgFromiOS_paySuccess()
{
    HOTFIX(RecMsgFromiOS_paySuccess);
    LogMsg("sdk RecMsgFromiOS_paySuccess");
    EndPayment(true);
}

void HalvornSDK::RecMsgFromiOS_payFail()
{
    HOTFIX(RecMsgFromiOS_payFail);
    LogMsg("sdk RecMsgFromiOS_payFail");
    // A failure only stops the wait; the purchase event is tracked for a success alone.
    EndPayment(false);
}

void HalvornSDK::RecMsgFromiOS_facebookShareSuccess()
{
    HOTFIX(RecMsgFromiOS_facebookShareSuccess);
    LogMsg("sdk RecMsgFromiOS_facebookShareSuccess");
    EndShare(true);
}

void HalvornSDK::RecMsgFromiOS_facebookShareFail()
{
    HOTFIX(RecMsgFromiOS_facebookShareFail);
    LogMsg("sdk RecMsgFromiOS_facebookShareFail");
    EndShare(false);
}
