/*
 * Declares the Android bridge: overrides that send requests to the activity, and messages through
 * which it answers. Each request returns without a result; what came of it is known only when the
 * matching message arrives.
 */
#pragma once
#include "app/sdk/phone_sdk.h"

/// The bridge to the publisher on Android. It calls the methods of the activity by their names and
/// is answered by messages.
class RKGoogleSDK final : public PhoneSDK {
public:
    void Init(Done sdkInitEnd) override;
    // Separate from Init, which makes no platform call of its own here, so that it can be repeated
    // after a failure.
    void SdkInit() override;
    void Login(Done fun) override;
    void Logout(std::function<void()> func) override;
    void UploadRoleData(UploadActionType action) override;
    void Pay(const std::string& orderId, const std::string& goodsId) override;
    void GetProductsInformation() override;
    void OnTrackEvent(const std::string& eventId) override;
    void ShareGameOnFacebookWithURL(const std::string& url, const std::string& title,
                                    const std::string& imgurl, const std::string& desc,
                                    Done onend) override;
    void UnlockAchievement(const std::string& achievementId) override;
    void ShowAchievements() override;
    void OpenAppStore() override;

    // These names also stand in REFLECT_DERIVED below; a message that is added or renamed has to
    // be changed in both places.
    void RecMsgFromAndroid_initSuccess();
    void RecMsgFromAndroid_initFailed();
    // The code becomes the sessionId of the bridge.
    void RecMsgFromAndroid_loginSuccess(const std::string& authorizeCode);
    void RecMsgFromAndroid_loginFailed();
    void RecMsgFromAndroid_logoutSuccess();
    void RecMsgFromAndroid_getProductsInformationWithProductIDs(const std::string& products);
    void RecMsgFromAndroid_paySuccess();
    void RecMsgFromAndroid_payFail();
    void RecMsgFromAndroid_facebookShareSuccess();
    void RecMsgFromAndroid_facebookShareFail();
    // Asks for the login again, but only while one is still waiting for its answer.
    void RecMsgFromAndroid_onNewIntent();

protected:
    ProductInfo InfoOf(const StoreProduct& product) const override;
    void OnRequestSuccess(Shared<TQ::LoginServerInfo> info) override;

private:
    // True from a login's success until the logout message; a mere call of Logout does not clear
    // it.
    bool sdkLoginSuccess = false;

    REFLECT_DERIVED(RKGoogleSDK, PhoneSDK, RecMsgFromAndroid_initSuccess,
                    RecMsgFromAndroid_initFailed, RecMsgFromAndroid_loginSuccess,
                    RecMsgFromAndroid_loginFailed, RecMsgFromAndroid_logoutSuccess,
                    RecMsgFromAndroid_getProductsInformationWithProductIDs,
                    RecMsgFromAndroid_paySuccess, RecMsgFromAndroid_payFail,
                    RecMsgFromAndroid_facebookShareSuccess, RecMsgFromAndroid_facebookShareFail,
                    RecMsgFromAndroid_onNewIntent)
};
