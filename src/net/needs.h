#pragma once
#include "config/needs.h"

/// What the connection asks of the floors above it.

namespace TQ {
class NetMgr;
class ServerData;
namespace NetProto {
struct LoginInfoVo;
} // namespace NetProto
} // namespace TQ

namespace needs {

struct Login {
    Shared<TQ::ServerData> server;
    std::string account;
};

struct TwoButtons {
    std::string title, content;
    std::string first, second;
    std::function<void()> onFirst, onSecond;
    Ref<Referable> asker; // the dialog closes with it; none: at the next login at the latest
};

// the application shell
inline Need<void()> toLogin; // closes the connection, resets the client, shows the login panel
inline Need<void()> quit;
inline Need<void()> resetKeepingConnection;
inline Need<std::string(int16_t id)> moduleName([](int16_t id) { return std::to_string(id); });
/// Runs it on the main thread, among the received frames.
inline Need<void(std::function<void(TQ::NetMgr&)> step)> onNetMgr;

// the interface
/// The answer lasts until the dialog has closed.
inline Need<Ref<Run>(const TwoButtons& dialog)> twoButtons;

// the feature modules
inline Need<bool()> accountReady; // the modules have the player's data
inline Need<Login()> currentLogin;
inline Need<void(const Login& login)> setCurrentLogin;
/// Signs in on the connection and fetches the player's data; none after a refusal.
inline Need<void(std::string_view account,
                 std::function<void(const Shared<TQ::NetProto::LoginInfoVo>& snapshot)> done)>
    logIn;
inline Need<void(const TQ::NetProto::LoginInfoVo& snapshot)> syncModules;
inline Need<void()> releaseSystemModule;
inline Need<void(Bytes message)> transmit;

// battles
inline Need<bool()> battleRunning;
/// Until the answer is given back.
inline Need<Lease(std::string_view key)> pauseBattle;
inline Need<bool()> resumeBattle; // false if none was saved

// content
/// The text of a result code, maybe empty; none where the module speaks for itself.
inline Need<std::optional<std::string>(int32_t code, int16_t module, int16_t command)> resultText;

} // namespace needs
