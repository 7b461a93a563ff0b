/*
 * Holds the work that the bridges of both phones have in common. On the way out it gathers the
 * role and the product ids and calls the platform by method name. On the way back the End methods
 * take a stored callback out of its field and run it, and the store's answer becomes the price
 * table. A derived class supplies InfoOf and decides when each of these is called.
 */
#include "app/sdk/phone_sdk.h"

#include "app/brief_wait.h"
#include "app/needs.h"
#include "app/sdk/track_event.h"
#include "app/sdk/unite_sdk.h"
#include "config/records/content/charge.h"
#include "engine/platform/platform_bridge.h"
#include "foundation/log/log.h"
#include "net/needs.h"

using Config::ChargeGoodsConfigLO;

void PhoneSDK::Init(Done sdkInitEnd)
{
    HOTFIX(Init, sdkInitEnd);
    BaseSDK::Init(std::move(sdkInitEnd));
    if (OnSDKInit)
        OnSDKInit(true);
}

void PhoneSDK::OnLoginEnd()
{
    HOTFIX(OnLoginEnd);
}

void PhoneSDK::Quit()
{
    HOTFIX(Quit);
}

void PhoneSDK::CallSDK(std::string_view method, AnyList args) const
{
    HOTFIX(CallSDK, method, args);
    // Names the tag and the method but not the arguments, which carry the player's token after a
    // login.
    LogMsg(filled("sdk call-->{0}, method:{1}", sdkTag, method));
    PlatformBridge::current().call(method, args);
}

PhoneSDK::RoleData PhoneSDK::CurrentRole()
{
    RoleData role;
    // Without a chosen server the role keeps its defaults, an id of "-1" and an empty name.
    if (auto server = needs::currentLogin().server) {
        role.serverID = std::to_string(server->id);
        role.serverName = server->name;
    }
    auto player = needs::player().value_or(needs::Player());
    role.roleID = std::to_string(player.longId);
    role.roleName = player.name;
    role.roleLevel = player.level;
    return role;
}

static Any textOrNone(const Any& value)
{
    // None stays none, so that ReadUser can tell a missing value from a text.
    return value.isNone() ? Any() : Any(value.text());
}

/// Its reader would quote what is no JSON, and so bring the player's token into the log.
static AnyMap readSecrets(const std::string& json)
{
    try {
        return fromJson<AnyMap>(json);
    } catch (const BadJson&) {
        throw BadJson("login result can't be read!");
    }
}

PhoneSDK::UserData PhoneSDK::ReadUser(const std::string& others) const
{
    HOTFIX(ReadUser, others);
    UserData user;
    // When the text can't be read, the assignment is never reached and both fields stay none; the
    // caller gets a user in any case.
    Log::Guard([&] {
        auto all = readSecrets(others);
        user = {textOrNone(all["userName"]), textOrNone(all["accessToken"])};
        if (user.userName.isNone())
            LogError("login result userName is empty!");
        if (user.token.isNone())
            LogError("login result accessToken is empty!");
    });
    return user;
}

Ptr<const ChargeGoodsConfigLO> PhoneSDK::GoodsOf(const std::string& goodsId) const
{
    HOTFIX(GoodsOf, goodsId);
    auto goods = ChargeGoodsConfigLO::TryGetValue(goodsId);
    if (!goods)
        LogMsg("商品配置不存在");
    return goods;
}

std::string PhoneSDK::GoodsIds() const
{
    HOTFIX(GoodsIds);
    std::vector<std::string> ids;
    for (auto& [id, goods] : ChargeGoodsConfigLO::GetAll())
        ids.push_back(id);
    // A JSON array of the ids; with no goods in the table it is an empty array.
    std::string json = toJson(ids);
    LogMsg("GetProductsInformation:" + json);
    return json;
}

void PhoneSDK::OnRecProductInfoFromSdk(const std::string& products)
{
    HOTFIX(OnRecProductInfoFromSdk, products);
    std::vector<StoreProduct> all;
    try {
        all = fromJson<std::vector<StoreProduct>>(products);
    } catch (const std::exception& error) {
        // A bad answer counts as an empty one: the table prices are still added and the store is
        // still refreshed.
        all.clear();
        for (auto& part : {std::string(error.what()), Log::GetStackTraceAsset()})
            LogError("OnRecProductInfoFromSdk parse data error:" + part);
    }
    for (auto& product : all)
        productInfoDic[product.id] = InfoOf(product);
    AddTablePrices();
    // Fired last, so that listeners find the prices already in place.
    TQ::EventSet::Global().fireEvent(TQ::EventID::OnRefreshStore);
}

void PhoneSDK::EndLogin(bool isGood)
{
    HOTFIX(EndLogin, isGood);
    // The field is emptied before the call. A callback that starts another login can thus store a
    // new one without losing it, and a second answer finds nothing to call.
    if (auto callback = std::exchange(OnLoginAction, nullptr))
        callback(isGood);
}

void PhoneSDK::EndLogout()
{
    HOTFIX(EndLogout);
    // Guarded because OnSdkLogout has to run even if the callback throws.
    if (auto callback = std::exchange(OnLogoutAction, nullptr))
        Log::Guard(callback);
    OnSdkLogout();
}

void PhoneSDK::EndShare(bool isGood)
{
    HOTFIX(EndShare, isGood);
    if (auto callback = std::exchange(OnShareAction, nullptr))
        callback(isGood);
}

void PhoneSDK::AwaitPayment()
{
    HOTFIX(AwaitPayment);
    // The new wait starts first, then the one it replaces is stopped, so a second payment does not
    // leave two waits running.
    stop(std::exchange(awaiting, start(TQ::waitBriefly())));
}

void PhoneSDK::EndPayment(bool isGood)
{
    HOTFIX(EndPayment, isGood);
    // Zero stands for no wait, as at the start, so a repeated answer does not stop the same
    // routine twice.
    stop(std::exchange(awaiting, 0));
    if (isGood)
        UniteSDK::current->OnTrackEvent(TrackEvent::af_purchase);
}
