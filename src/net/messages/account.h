#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/currency.h"

namespace TQ::NetProto {

/// The account as the server keeps it, with its sign-in times.
struct AccountVo {
    int64_t id = 0;
    std::string name;
    DateTime createdOn;
    int32_t state = 0;
    DateTime loginOn;
    DateTime logoutOn;
    int64_t timeByDay = 0;
    int64_t timeByTotal = 0;
    int32_t dayByTotal = 0;
    int32_t dayByContinuous = 0;
    bool online = false;
    REFLECT(AccountVo, id, name, createdOn, state, loginOn, logoutOn, timeByDay, timeByTotal,
            dayByTotal, dayByContinuous, online)
};

/// The snapshot after a login: every module's data by the module's id.
struct LoginInfoVo {
    OrderedMap<int16_t, Any> content;
    Shared<WalletVo> wallet;
    DateTime openServer;
    int32_t worldLevel = 0;
    REFLECT(LoginInfoVo, content, wallet, openServer, worldLevel)
};

/// What the client tells the server about the player's device.
struct PlayerPeripheralInfo {
    int32_t game_channel_id = 0;
    std::string ip;
    std::string android_imei;
    std::string device_name;
    std::string ios_idfa;
    std::string net_type;
    std::string os_type;
    std::string os_ver;
    std::string package_name;
    std::string screen_height;
    std::string screen_width;
    std::string user_agent;
    REFLECT(PlayerPeripheralInfo, game_channel_id, ip, android_imei, device_name, ios_idfa,
            net_type, os_type, os_ver, package_name, screen_height, screen_width, user_agent)
};

} // namespace TQ::NetProto

DESCRIBED_ONCE(TQ::NetProto::LoginInfoVo);
