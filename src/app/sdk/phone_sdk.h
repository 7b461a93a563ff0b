#pragma once
#include "app/sdk/base_sdk.h"

namespace Config {
struct ChargeGoodsConfigLO;
}

/// What the bridges of both phones share: the role, the prices of the store, and the callbacks that
/// wait for the platform's answers. Each answer calls its callback once.
class PhoneSDK : public BaseSDK {
public:
    void Init(Done sdkInitEnd) override;
    void OnLoginEnd() override;
    void Quit() override;

protected:
    /// The player's role as the publisher hears of it.
    struct RoleData {
        std::string serverID = "-1", serverName; // none is chosen
        std::string roleID, roleName;
        int32_t roleLevel = 0;
    };
    /// Who has signed in: texts, or none for what the account service did not tell.
    struct UserData {
        Any userName, token;
    };
    /// A product as the store's answer describes it.
    struct StoreProduct {
        std::string id, currencySymbol, price, name, desc;
        REFLECT(StoreProduct, id, currencySymbol, price, name, desc)
    };

    virtual ProductInfo InfoOf(const StoreProduct& product) const = 0;

    static RoleData CurrentRole();
    UserData ReadUser(const std::string& others) const;
    /// Of a product to pay; null, with a line in the log, for one that is not sold.
    Ptr<const Config::ChargeGoodsConfigLO> GoodsOf(const std::string& goodsId) const;
    /// Of all that is sold, as the platform wants them.
    std::string GoodsIds() const;
    void CallSDK(std::string_view method, AnyList args = {}) const;

    void EndLogin(bool isGood);
    void EndLogout();
    void EndShare(bool isGood);
    /// The platform's window for a payment comes a moment after the call for it.
    void AwaitPayment();
    void EndPayment(bool isGood);
    void OnRecProductInfoFromSdk(const std::string& products);

private:
    RoutineId awaiting = 0;

    REFLECT_DERIVED(PhoneSDK, BaseSDK)
};
