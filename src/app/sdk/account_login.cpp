#include "app/sdk/unite_sdk.h"
#include "config/lang.h"
#include "config/needs.h"
#include "engine/time/calendar.h"
#include "foundation/codes/md5.h"
#include "foundation/time/frame_timer.h"
#include "foundation/utility/time.h"
#include "resources/needs.h"
#include "resources/update/ab_server_info.h"

using TQ::LoginServerInfo;
using TQ::LoginServerMgr;

std::string BaseSDK::GetSign(int32_t agent, const std::string& sessionId,
                             const std::string& sdkType, int64_t timestamp)
{
    HOTFIX_STATIC(GetSign, agent, sessionId, sdkType, timestamp);
    return Md5::MD5Encode(filled("{0}{1}{2}{3}", agent, sessionId, sdkType, timestamp));
}

void BaseSDK::RequestLoginServer(OnServer onend)
{
    HOTFIX(RequestLoginServer, onend);
    OnRequestLoginServerEnd = std::move(onend);
    auto& settings = ABServerInfo::current();
    int64_t timestamp = XTools::Utility::ToTimeStamp(calendar::now());
    const AnyList form = {
        "oid",     settings.agent,   "authorizeCode",
        sessionId, "sdkType",        sdkType,
        "version", settings.version, "timestamp",
        timestamp, "sign",           GetSign(settings.agent, sessionId, sdkType, timestamp)};
    HttpRequestHelper::Request<TQ::LoginResultS2C>(
        settings.loginURL, HTTPMethods::Post,
        [self = Ref(this), session = Ref(&session)](ResponesState state, auto& result) {
            if (session)
                self->OnRequestEnd(state, result);
        },
        form);
}

void BaseSDK::OnRequestEnd(ResponesState state, const TQ::LoginResultS2C& result)
{
    HOTFIX(OnRequestEnd, state, result);
    if (state == ResponesState::Normal && result.code != 0) {
        ShowLoginTips(result.code);
        return LogError(filled("登录账号服失败 code:{0}", result.code));
    }
    if (state == ResponesState::Normal && !result.content)
        state = ResponesState::DecodeError;
    if (state != ResponesState::Normal)
        return ShowRequestTips(state);
    LogMsg("sdk login RequestLoginServer end");
    OnRequestSuccess(result.content);
}

void BaseSDK::OnRequestSuccess(Shared<LoginServerInfo> info)
{
    HOTFIX(OnRequestSuccess, info);
    XTools::TimerMgrObj::Instance()->AddLateUpdate([self = Ref(this), info] {
        if (auto callback = std::exchange(self->OnRequestLoginServerEnd, nullptr))
            callback(info);
    });
}

void BaseSDK::ShowLoginTips(int32_t code)
{
    HOTFIX(ShowLoginTips, code);
    showTips(LoginServerMgr::Instance()->loginErrorTips().GetLoginError(code));
}

void BaseSDK::ShowRequestTips(ResponesState state)
{
    HOTFIX(ShowRequestTips, state);
    showTips(LoginServerMgr::Instance()->loginErrorTips().GetRequestError(state));
}

void BaseSDK::showTips(const std::string& reason)
{
    OnRequestLoginServerEnd = nullptr; // gives back the wait
    needs::oneButton(Lang::To("提示"), filled("{0}\n{1}", reason, Lang::To("请尝试重新登陆")),
                     Lang::To("确定"), true,
                     [self = Ref(this)] { self->RetryRequestLoginServer(); });
}

void BaseSDK::RetryRequestLoginServer()
{
    HOTFIX(RetryRequestLoginServer);
    Logout(nullptr);
}

void BaseSDK::OnSdkInitFailed(std::function<void()> retry)
{
    HOTFIX_STATIC(OnSdkInitFailed, retry);
    needs::oneButton(Lang::To("提示"),
                     filled("{0}\n{1}", Lang::To("初始化失败"), Lang::To("请尝试重试或重新登陆")),
                     Lang::To("重试"), false, std::move(retry));
}
