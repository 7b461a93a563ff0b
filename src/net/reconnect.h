#pragma once
#include "engine/reflection/hotfix.h"
#include "engine/reflection/need.h"

namespace TQ {

class LoginSocket;
class ServerData;
namespace NetProto {
struct LoginInfoVo;
template <class T>
struct Result;
} // namespace NetProto

/// Brings the player back into the game after the connection was lost, battle included. It lives
/// as long as a callback of it is waiting.
class Reconnect : public std::enable_shared_from_this<Reconnect> {
public:
    explicit Reconnect(LoginSocket& socket);

    void Begin(const Shared<ServerData>& sd, const std::string& serverAccount);

private:
    static constexpr const char* pause_offline = "pause_offline";

    void Connect(float windowStart);
    void OnConnect(bool isConnected);
    void OnLogin(int32_t code);
    void OnSnapshot(const NetProto::Result<NetProto::LoginInfoVo>& reply);
    void Restore(const NetProto::LoginInfoVo& snapshot);
    void Fail();
    void End();

    Ref<LoginSocket> socket;
    Shared<ServerData> server;
    std::string account;
    Lease wait;
    Run question; // whether to go on after a failure
    bool isInBattle;
};

} // namespace TQ
