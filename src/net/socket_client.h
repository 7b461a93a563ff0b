#pragma once
#include "foundation/log/log.h"
#include "net/packet.h"

/// The TCP connection to a game server: cuts what arrives into frames and sends frames in order.
///
/// One thread serves every connection. Sinks are called on it, and must hand their work on. A sink
/// that has been replaced is not called any more, not even by a call that was on its way.
namespace Network {

class ISocketClient;

/// What hears the events of a connection.
class SocketClientEvent {
public:
    virtual ~SocketClientEvent() = default;
    /// False leaves the connection open without receiving.
    virtual bool OnConnected(ISocketClient& socket) = 0;
    virtual void OnConnectedError(ISocketClient& socket, const std::string& message,
                                  int32_t code) = 0;
    /// Once a client at most, whoever closed the connection.
    virtual void OnOffline(ISocketClient& socket, int32_t code) = 0;
    /// The stream stands behind the length of a frame and ends with it.
    virtual void OnRecMessage(ISocketClient& socket, BitStream& stream) = 0;
};

/// A sink of optional callbacks.
class SCEvent : public SocketClientEvent {
public:
    std::function<bool(ISocketClient&)> mOnConnected;
    std::function<void(ISocketClient&, const std::string&, int32_t)> mOnConnectedError;
    std::function<void(ISocketClient&, int32_t)> mOnOffline;
    std::function<void(ISocketClient&, BitStream&)> mOnRecMessage;

    bool OnConnected(ISocketClient& socket) override;
    void OnConnectedError(ISocketClient& socket, const std::string& message, int32_t code) override;
    void OnOffline(ISocketClient& socket, int32_t code) override;
    void OnRecMessage(ISocketClient& socket, BitStream& stream) override;
};

/// Hears nothing.
class EmptyEvent final : public SocketClientEvent {
public:
    static const Shared<EmptyEvent> empty;

    bool OnConnected(ISocketClient&) override { return false; }
    void OnConnectedError(ISocketClient&, const std::string&, int32_t) override {}
    void OnOffline(ISocketClient&, int32_t) override {}
    void OnRecMessage(ISocketClient&, BitStream&) override {}
};

/// A packet that would be sent again after a short loss; no client supports that.
struct CachePack {
    uint8_t seq = 0;
    Shared<IPacket> packet;
};

enum class AddressFamily { IPv4, IPv6 };

/// One connection. A closed one is not used again.
class ISocketClient {
public:
    virtual ~ISocketClient() = default;

    virtual void setDispatcher(Shared<SocketClientEvent> sink) = 0;
    const std::string& remote_ip() const { return mAddress; }
    virtual bool isConnected() const = 0;
    /// To an address that is a number.
    virtual void Connect(AddressFamily family = AddressFamily::IPv4) = 0;
    /// To the first address of a host that answers. None at all counts as a refused connection.
    virtual void ConnectHost() = 0;
    /// Drops the packet if there is no connection. One that cannot be written ends the connection.
    virtual void SendMessageSync(const IPacket& packet) = 0;
    /// The sink still hears that the connection is lost.
    virtual void Close() = 0;

    /// Runs what reads the other side's data. A failure is logged behind its address.
    template <class F>
    bool Guard(F&& read, std::source_location place = std::source_location::current()) const
    {
        return Log::GuardNamed(read, {"ip:{0}:{1}", place}, mAddress, mPort);
    }

    void GetReconnection(uint8_t sendSeq, uint8_t recSeq, std::vector<CachePack>& packs);

    std::string mAddress; // or the host's name
    int32_t mPort = 0;
    Any user_token; // its owner's
};

struct SocketFactory {
    static Shared<ISocketClient> Create(std::string address, int32_t port,
                                        Shared<SocketClientEvent> sink);
    /// Takes a connected socket over and begins to receive, after the call of `ready`.
    static Shared<ISocketClient>
    Create(int connected, Shared<SocketClientEvent> sink,
           const std::function<void(const Shared<ISocketClient>&)>& ready = {});
};

} // namespace Network
