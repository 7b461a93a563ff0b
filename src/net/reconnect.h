#pragma once
#include "engine/reflection/hotfix.h"
#include "engine/reflection/need.h"
#include "engine/scene/ref.h"

namespace TQ {

class LoginSocket;
class ServerData;
namespace NetProto {
struct LoginInfoVo;
} // namespace NetProto

/// Brings the player back into the game after the connection was lost, battle included. The battle
/// stands still from the loss on. Whatever goes wrong on the way leads to a question: once more, or
/// back to the login?
class Reconnect : public std::enable_shared_from_this<Reconnect> {
public:
    explicit Reconnect(LoginSocket& socket);

    void Begin(const Shared<ServerData>& sd, const std::string& serverAccount);
    void Fail();

private:
    static constexpr const char* pause_offline = "pause_offline";

    void Connect(float windowStart);
    void OnConnect(bool isConnected);
    void Restore(const NetProto::LoginInfoVo& snapshot);
    void End();

    Ref<LoginSocket> socket;
    Shared<ServerData> server;
    std::string account;
    Lease wait;
    Lease pause;  // of the battle that was running
    Run question; // whether to go on after a failure
};

} // namespace TQ
