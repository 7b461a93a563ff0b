/*
 * Declares the account requests and the numbers that tell them apart. The class only sends:
 * AccountModule derives from it, decides the order of the requests and ties the negative numbers
 * to its own handlers.
 */
#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/account.h"

namespace TQ {

/// The requests that bring a player into the game.
class AccountFacade : public ModuleBase {
public:
    using DeviceRecord = NetProto::PlayerPeripheralInfo;

    static constexpr int16_t MODULE = 12;
    // Values without a number count up from the one before: COMMAND_CHECK_ACCOUNT is 4 and
    // COMMAND_LOGIN_INFO is 7. The explicit 9 and 11 leave out 8 and 10. A new name put among the
    // first seven would shift those after it, so give it a number of its own. The negative ones
    // are pushes, which arrive without a request.
    enum : int16_t {
        COMMAND_CREATE = 1,
        COMMAND_LOGIN,
        COMMAND_RELOGIN,
        COMMAND_CHECK_ACCOUNT,
        COMMAND_CHECK_FATIGUE_STATE,
        COMMAND_UPDATE_INCOME_RATE,
        COMMAND_LOGIN_INFO,
        COMMAND_LOGIN_COMPLETE = 9,
        GET_TIME_ZONE = 11,
        PUSH_ENFORCE_LOGOUT = -1,
        PUSH_FATIGUE_STATE = -2,
        PUSH_CHANGE_STATE = -3
    };

    /// Creates the account's role on this server.
    void send_create(const std::string& account, const std::string& name, NetProto::Sex sex,
                     int32_t channel, bool roll, const DeviceRecord& device, OnCode onReply);
    void send_login(const std::string& account, bool adult, int64_t timestamp,
                    const std::string& key, const std::string& phoneType, const std::string& mac,
                    const DeviceRecord& device, OnCode onReply);
    void send_relogin(const std::string& account, int64_t timestamp, const std::string& key,
                      OnCode onReply);
    /// Whether the account has a role on this server.
    void send_checkAccount(const std::string& account, OnFlag onReply);
    void send_checkFatigueState(OnFlag onReply);
    void send_updateIncomeRate(NetProto::IncomeRate rate, OnCode onReply);
    void send_getLoginInfo(OnReply<NetProto::LoginInfoVo> onReply);
    void send_loginComplete(OnCode onReply);
    void send_getTimeZone(OnCode onReply); // the zone, not a code

    REFLECT_DERIVED(AccountFacade, ModuleBase)
};

} // namespace TQ
