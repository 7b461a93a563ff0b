#include "app/sdk/base_sdk.h"

#include "app/app.h"
#include "app/device_info.h"
#include "config/lang.h"
#include "config/records/content/charge.h"
#include "engine/draw/screen.h"
#include "engine/platform/device.h"
#include "foundation/build_settings.h"
#include "foundation/log/log.h"

ProductInfo ProductInfo::Init(std::string_view symbol, std::string_view price)
{
    HOTFIX_STATIC(Init, symbol, price);
    std::string sign = symbol.empty() ? Lang::To("$") : std::string(symbol);
    return {sign, std::string(price), sign + std::string(price)};
}

ProductInfo ProductInfo::InitByPriceStr(std::string_view symbol, std::string_view priceStr)
{
    HOTFIX_STATIC(InitByPriceStr, symbol, priceStr);
    return {Init(symbol, "").currencySymbol, "", std::string(priceStr)};
}

void BaseSDK::LogMsg(std::string_view text) const
{
    Log::Warning("sdk log-->{0}:\n{1}", sdkTag, text);
}

void BaseSDK::LogError(std::string_view text) const
{
    Log::Error("sdk log-->{0}:\n{1}", sdkTag, text);
}

void BaseSDK::Init(Done sdkInitEnd)
{
    HOTFIX(Init, sdkInitEnd);
    LogMsg("OnInit");
    OnSDKInit = std::move(sdkInitEnd);
}

void BaseSDK::SdkInit()
{
    HOTFIX(SdkInit);
    LogMsg("OnSDKInit");
}

void BaseSDK::Login(Done fun)
{
    HOTFIX(Login, fun);
    LogMsg("OnLogin");
    StartDeviceActive();
}

void BaseSDK::OnLoginEnd()
{
    HOTFIX(OnLoginEnd);
    LogMsg("OnLoginEnd");
}

void BaseSDK::Logout(std::function<void()> func)
{
    HOTFIX(Logout, func);
    LogMsg("OnLogout");
    OnLogoutAction = std::move(func);
}

void BaseSDK::Quit()
{
    HOTFIX(Quit);
    LogMsg("OnQuit");
}

void BaseSDK::OnSdkLogout()
{
    HOTFIX(OnSdkLogout);
    session.renew();
    OnRequestLoginServerEnd = nullptr;
    if (TQ::App::my) // the platform may speak after the end
        TQ::App::my->Relogin();
}

void BaseSDK::UploadRoleData(UploadActionType action)
{
    HOTFIX(UploadRoleData, action);
    LogMsg(filled("UploadRoleData:{0}", action));
}

void BaseSDK::Pay(const std::string& orderId, const std::string& goodsId)
{
    HOTFIX(Pay, orderId, goodsId);
    LogMsg(filled("Pay    orderId:{0}, goodsId:{1}", orderId, goodsId));
}

static ProductInfo tablePrice(const Config::ChargeGoodsConfigLO& goods)
{
    return ProductInfo::Init("", numberText(float(goods.discount) / 100));
}

void BaseSDK::GetProductsInformation()
{
    HOTFIX(GetProductsInformation);
    InitProductDictByLO();
}

void BaseSDK::InitProductDictByLO()
{
    HOTFIX(InitProductDictByLO);
    for (auto& [id, goods] : Config::ChargeGoodsConfigLO::GetAll())
        productInfoDic[id] = tablePrice(*goods);
}

void BaseSDK::AddTablePrices()
{
    HOTFIX(AddTablePrices);
    for (auto& [id, goods] : Config::ChargeGoodsConfigLO::GetAll())
        productInfoDic.emplace(id, tablePrice(*goods));
}

ProductInfo BaseSDK::GetProductInfo(const std::string& goodsId)
{
    HOTFIX(GetProductInfo, goodsId);
    auto known = productInfoDic.find(goodsId);
    return known == productInfoDic.end() ? ProductInfo::Init("", "") : known->second;
}

void BaseSDK::OnTrackEvent(const std::string& eventId)
{
    HOTFIX(OnTrackEvent, eventId);
    LogMsg("OnTrackEvent:" + eventId);
}

void BaseSDK::ShareGameOnFacebookWithURL(const std::string& url, const std::string& title,
                                         const std::string& imgurl, const std::string& desc,
                                         Done onend)
{
    HOTFIX(ShareGameOnFacebookWithURL, url, title, imgurl, desc, onend);
    LogMsg("ShareGameOnFacebookWithURL:" + url);
}

void BaseSDK::UnlockAchievement(const std::string& achievementId)
{
    HOTFIX(UnlockAchievement, achievementId);
    LogMsg("UnlockAchievement:" + achievementId);
}

void BaseSDK::ShowAchievements()
{
    HOTFIX(ShowAchievements);
    LogMsg("ShowAchievements");
}

void BaseSDK::OpenAppStore()
{
    HOTFIX(OpenAppStore);
    LogMsg("OpenAppStore");
}

int32_t BaseSDK::GetChannelId() const
{
    HOTFIX(GetChannelId);
    return buildSettings.androidChannelId;
}

bool BaseSDK::isShowActivityBtn() const
{
    HOTFIX(isShowActivityBtn);
    return false;
}

bool BaseSDK::isShowXXBtn() const
{
    HOTFIX(isShowXXBtn);
    return false;
}

TQ::NetProto::PlayerPeripheralInfo BaseSDK::GetPlayerPeripheralInfo() const
{
    HOTFIX(GetPlayerPeripheralInfo);
    TQ::NetProto::PlayerPeripheralInfo info;
    info.game_channel_id = GetChannelId();
    info.ip = DeviceInfo::GetAddressIP();
    info.android_imei = DeviceInfo::model; // the servers know no other
    info.device_name = device::name();
    info.net_type = device::network() == device::Network::Local ? "wifi" : "4g";
    info.os_type = info.os_ver = device::operatingSystem();
    info.package_name = buildSettings.packageId;
    info.screen_height = filled("{0}", int32_t(screen::size().y));
    info.screen_width = filled("{0}", int32_t(screen::size().x));
    return info;
}
