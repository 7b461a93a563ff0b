/*
 * Reports the installation to the address in the build settings until one report has got through.
 * StartDeviceActive enters with a count of 0, and DeviceActive posts the game, channel and device
 * data as JSON. The reply decides what follows: a normal one writes the preference that stops
 * later reports, another one calls DeviceActive again with a higher count.
 */
#include "app/device_info.h"
#include "app/sdk/base_sdk.h"
#include "engine/files/preferences.h"
#include "engine/time/calendar.h"
#include "foundation/build_settings.h"
#include "foundation/utility/time.h"

namespace {

constexpr const char* device_active_key = "device_active";
// Counts the repeats, not the posts: with 3, the calls run with 0, 1, 2 and 3, so at most four
// posts go out for one start.
constexpr int32_t maxRetryCount = 3;

struct GameInfo {
    std::string game_id, game_ver;
    REFLECT(GameInfo, game_id, game_ver)
};

struct AgentInfo {
    std::string game_channel_id;
    REFLECT(AgentInfo, game_channel_id)
};

struct Deviceinfo {
    std::string android_imei, device_name, ios_idfa, net_type, os_type, os_ver, package_name,
        screen_height, screen_width, user_agent;
    REFLECT(Deviceinfo, android_imei, device_name, ios_idfa, net_type, os_type, os_ver,
            package_name, screen_height, screen_width, user_agent)
};

/// Tells the publisher of a new installation.
struct Activation {
    std::string event = "active", data_ver = "1.10", server_ts, client_ip, is_test = "test";
    GameInfo game;
    AgentInfo agent;
    Deviceinfo device;
    REFLECT(Activation, event, data_ver, server_ts, client_ip, is_test, game, agent, device)
};

int64_t now()
{
    return XTools::Utility::ToTimeStamp(calendar::now());
}

Activation GetPostInfo(const TQ::NetProto::PlayerPeripheralInfo& info)
{
    Activation post;
    // The post carries a thousandth of now(), with the remainder dropped, while the preference
    // below keeps the undivided value.
    post.server_ts = std::to_string(now() / 1000);
    post.client_ip = info.ip;
    post.game = {buildSettings.gameId, "1.0"};
    post.agent = {std::to_string(info.game_channel_id)};
    // The values go in by position, and a swap of two texts would still compile, so this order
    // must follow the declaration of Deviceinfo.
    post.device = {info.android_imei, info.device_name, info.ios_idfa,     info.net_type,
                   info.os_type,      info.os_ver,      info.package_name, info.screen_height,
                   info.screen_width, info.user_agent};
    return post;
}

} // namespace

void BaseSDK::StartDeviceActive()
{
    HOTFIX(StartDeviceActive);
    if (!buildSettings.reportUrl.empty())
        DeviceActive(0);
}

void BaseSDK::DeviceActive(int32_t retryCount)
{
    HOTFIX(DeviceActive, retryCount);
    // Only the presence of the key counts, not the time kept in it. Repeats pass this test too.
    if (preferences::has(device_active_key))
        return;
    HttpRequestHelper::Request_PostJson(
        buildSettings.reportUrl, GetPostInfo(GetPlayerPeripheralInfo()),
        [self = Ref(this), retryCount](ResponesState state) {
            // After the last failed repeat nothing is written, so the next StartDeviceActive
            // begins again at 0.
            if (state == ResponesState::Normal)
                preferences::set(device_active_key, std::to_string(now()));
            else if (retryCount < maxRetryCount)
                self->DeviceActive(retryCount + 1);
        });
}
