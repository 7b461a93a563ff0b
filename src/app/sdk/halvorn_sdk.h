#pragma once
#include "app/sdk/phone_sdk.h"

/// The bridge to the publisher on iOS. Its functions begin with three underscores; on a desktop
/// that imitates the phone they only log, and a login succeeds at once.
class HalvornSDK final : public PhoneSDK {
public:
    void Init(Done sdkInitEnd) override;
    void Login(Done fun) override;
    void Logout(std::function<void()> func) override;
    void UploadRoleData(UploadActionType action) override;
    void Pay(const std::string& orderId, const std::string& goodsId) override;
    void GetProductsInformation() override;
    void OnTrackEvent(const std::string& eventId) override;
    void ShareGameOnFacebookWithURL(const std::string& url, const std::string& title,
                                    const std::string& imgurl, const std::string& desc,
                                    Done onend) override;
    void OpenAppStore() override;
    int32_t GetChannelId() const override;

    void RecMsgFromiOS_loginSuccess(const std::string& authorizeCode);
    void RecMsgFromiOS_loginFailed();
    void RecMsgFromiOS_logout();
    void RecMsgFromiOS_getProductsInformationWithProductIDs(const std::string& products);
    void RecMsgFromiOS_paySuccess();
    void RecMsgFromiOS_payFail();
    void RecMsgFromiOS_facebookShareSuccess();
    void RecMsgFromiOS_facebookShareFail();

protected:
    ProductInfo InfoOf(const StoreProduct& product) const override;
    void OnRequestSuccess(Shared<TQ::LoginServerInfo> info) override;

private:
    /// `detail` is what the log shows where there is no platform.
    void CallNative(const std::string& function, AnyList args = {},
                    const std::string& detail = "") const;

    REFLECT_DERIVED(HalvornSDK, PhoneSDK, RecMsgFromiOS_loginSuccess, RecMsgFromiOS_loginFailed,
                    RecMsgFromiOS_logout, RecMsgFromiOS_getProductsInformationWithProductIDs,
                    RecMsgFromiOS_paySuccess, RecMsgFromiOS_payFail,
                    RecMsgFromiOS_facebookShareSuccess, RecMsgFromiOS_facebookShareFail)
};
