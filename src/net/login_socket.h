#pragma once
#include "foundation/time/timer.h"
#include "net/net_dispatcher.h"
#include "net/net_mgr.h"

namespace TQ {

class Reconnect;

/// The client's one connection to the game server.
///
/// It agrees with the server on the message schema before it counts as connected, holds messages
/// back until the player's data is there, and answers a loss with a notice and a reconnect. A login
/// or a reconnect that waits for a message which nobody can use has lost the connection, too.
class LoginSocket : public Referable {
public:
    enum class State : int32_t { Null, Connecting, Connected, SyncProto, ConnectError };

    LoginSocket(NetMgr& netMgr, NetDispatcher& netDispatcher, MsgDispatcher& mainDispatcher,
                qTimer::ITimerMgr& mainTimer);
    ~LoginSocket();

    /// Only in state Null. The result comes at most once, and not after Close; a false one is to be
    /// answered with Close.
    void Connect(const std::string& ip, int32_t port, float timeout,
                 std::function<void(bool)> result);
    void Close();

    /// The callback never runs if the connection is lost before the reply.
    template <class T>
    void SendRequest(int16_t module, int16_t cmdid, const Any& data,
                     std::function<void(const T&)> callback)
    {
        SendRequestTo(module, cmdid, data, NetHandler::Typed<T>(std::move(callback)));
    }
    void SendRequestHot(int16_t module, int16_t cmdid, const Any& data, const Type& type,
                        std::function<void(const Any&)> callback);
    /// Without a reply.
    void Send(int16_t module, int16_t cmdid, const Any& data);

    State state = State::Null;
    bool isOffline = false;       // a loss has been dealt with
    bool isForcedOffline = false; // the account has signed in elsewhere
    int32_t reconnect_key = 0;
    float last_send_timer = 0; // real time of the last request

    bool isReconnecting() const { return reconnect != nullptr; }
    Shared<Reconnect> reconnect; // from a loss in the game until the player is back or signs out

    NetMgr& netMgr;
    qTimer::ITimerMgr& mainTimer;

private:
    class Attempt;
    using AttemptPtr = Shared<Attempt>;

    void SendRequestTo(int16_t module, int16_t cmdid, const Any& data, NetHandler handler);
    bool isConnected() const;
    void DropClient();
    void Finish(bool isConnected);

    void OnConnected(const AttemptPtr& from);
    void OnConnectedError(const AttemptPtr& from);
    void OnOffline(const AttemptPtr& from);
    void OnRecMessage(const AttemptPtr& from, Bytes frame);
    void SyncProto(const Network::Packet& packet, const Bytes& body);
    bool LoadCache(std::string_view serverMd5);
    void Dispatch(const Network::Packet& packet, const Bytes& body);
    void OnUseless();
    void NoticeLoss();
    void BeginReconnect();

    NetDispatcher& netDispatcher;
    MsgDispatcher& mainDispatcher;
    AttemptPtr attempt;
};

} // namespace TQ
