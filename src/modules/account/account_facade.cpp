/*
 * Packs the arguments of each account request into named parameters and hands them to Send,
 * together with the command number and the callback for the reply. Nothing is kept here between
 * calls; what an answer means is up to the caller. Each method passes its arguments to HOTFIX
 * first, so onReply has to be whole at that point and is moved away only in the last step.
 */
#include "modules/account/account_facade.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

void AccountFacade::send_create(const std::string& account, const std::string& name,
                                NetProto::Sex sex, int32_t channel, bool roll,
                                const DeviceRecord& device, OnCode onReply)
{
    HOTFIX(send_create, account, name, sex, channel, roll, device, onReply);
    Send(COMMAND_CREATE,
         Params{{"account", account},
                {"name", name},
                {"sex", sex},
                {"channel", channel},
                {"roll", roll},
                {"perpheralInfo", device}},
         std::move(onReply));
}

void AccountFacade::send_login(const std::string& account, bool adult, int64_t timestamp,
                               const std::string& key, const std::string& phoneType,
                               const std::string& mac, const DeviceRecord& device, OnCode onReply)
{
    HOTFIX(send_login, account, adult, timestamp, key, phoneType, mac, device, onReply);
    // The string keys are independent of the C++ argument names, and the compiler checks neither
    // their spelling nor their completeness. Renaming an argument is harmless, renaming a key
    // changes the request.
    Send(COMMAND_LOGIN,
         Params{{"account", account},
                {"adult", adult},
                {"timestamp", timestamp},
                {"key", key},
                {"phoneType", phoneType},
                {"mac", mac},
                {"peripheralInfo", device}},
         std::move(onReply));
}

void AccountFacade::send_relogin(const std::string& account, int64_t timestamp,
                                 const std::string& key, OnCode onReply)
{
    HOTFIX(send_relogin, account, timestamp, key, onReply);
    // Takes less than send_login: neither the device record nor the adult flag, phone type or mac
    // goes along.
    Send(COMMAND_RELOGIN, Params{{"account", account}, {"timestamp", timestamp}, {"key", key}},
         std::move(onReply));
}

void AccountFacade::send_checkAccount(const std::string& account, OnFlag onReply)
{
    HOTFIX(send_checkAccount, account, onReply);
    // The answer comes back through OnFlag, as with send_checkFatigueState, so these two callers
    // have no numeric code to compare with 0.
    Send(COMMAND_CHECK_ACCOUNT, Params{{"account", account}}, std::move(onReply));
}

void AccountFacade::send_checkFatigueState(OnFlag onReply)
{
    HOTFIX(send_checkFatigueState, onReply);
    Send(COMMAND_CHECK_FATIGUE_STATE, {}, std::move(onReply));
}

void AccountFacade::send_updateIncomeRate(NetProto::IncomeRate rate, OnCode onReply)
{
    HOTFIX(send_updateIncomeRate, rate, onReply);
    Send(COMMAND_UPDATE_INCOME_RATE, Params{{"rate", rate}}, std::move(onReply));
}

void AccountFacade::send_getLoginInfo(OnReply<NetProto::LoginInfoVo> onReply)
{
    HOTFIX(send_getLoginInfo, onReply);
    Send(COMMAND_LOGIN_INFO, {}, std::move(onReply));
}

void AccountFacade::send_loginComplete(OnCode onReply)
{
    HOTFIX(send_loginComplete, onReply);
    Send(COMMAND_LOGIN_COMPLETE, {}, std::move(onReply));
}

void AccountFacade::send_getTimeZone(OnCode onReply)
{
    HOTFIX(send_getTimeZone, onReply);
    Send(GET_TIME_ZONE, {}, std::move(onReply));
}

} // namespace TQ
