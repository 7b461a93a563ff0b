/*
 * Measures messages and transport apart. The first half encodes and decodes 500 EquipVo with
 * Transfer and with msgpack-cxx, for which the adaptors pack an EquipVo as an array of its
 * reflected members. The second half sends a message to and fro 1,000 times over loopback, through
 * the client's socket and through bare send and recv. Echo is the other end for both, a thread
 * that returns the bytes it receives.
 */
#include "net/messages/equip.h"
#include "net/protocol_helper.h"
#include "net/socket_client.h"

#include "versus.h"

#define MSGPACK_NO_BOOST
#include <msgpack.hpp>

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

using TQ::NetProto::EquipVo;

namespace msgpack {
// Opens the versioned namespace in which msgpack declares its adaptors; the specialisations must
// stand in the same one to be found.
MSGPACK_API_VERSION_NAMESPACE(MSGPACK_DEFAULT_API_NS)
{
    namespace adaptor {

    template <class Key, class Value>
    struct pack<OrderedMap<Key, Value>> {
        template <class Stream>
        packer<Stream>& operator()(packer<Stream>& out, const OrderedMap<Key, Value>& map) const
        {
            // The header announces the number of pairs, so exactly that many must follow.
            out.pack_map(uint32_t(map.size()));
            for (auto& [key, value] : map)
                out.pack(key).pack(value);
            return out;
        }
    };

    template <class Key, class Value>
    struct convert<OrderedMap<Key, Value>> {
        const msgpack::object& operator()(const msgpack::object& from,
                                          OrderedMap<Key, Value>& map) const
        {
            for (auto& [key, value] : from.via.map)
                map.emplace(key.template as<Key>(), value.template as<Value>());
            return from;
        }
    };

    template <>
    struct pack<EquipVo> {
        template <class Stream>
        packer<Stream>& operator()(packer<Stream>& out, const EquipVo& equip) const
        {
            // Must equal the number of members that EquipVo reflects. After a change there, a
            // wrong count here would garble what follows in the buffer.
            out.pack_array(9);
            EquipVo::reflect([&](auto, auto member) { out.pack(equip.*member); });
            return out;
        }
    };

    template <>
    struct convert<EquipVo> {
        const msgpack::object& operator()(const msgpack::object& from, EquipVo& equip) const
        {
            // Reads by position, in the order in which reflect packed the members. The object must
            // be an array with at least as many elements.
            const msgpack::object* next = from.via.array.ptr;
            EquipVo::reflect([&](auto, auto member) { (next++)->convert(equip.*member); });
            return from;
        }
    };

    } // namespace adaptor
}
} // namespace msgpack

namespace {

using Equips = std::vector<std::shared_ptr<EquipVo>>;

Equips someEquips()
{
    Equips equips;
    for (int32_t i = 0; i < 500; ++i) {
        auto equip = std::make_shared<EquipVo>();
        // Ids beyond 32 bits, so that they are coded at length, while the numbers below stay
        // short.
        equip->id = (int64_t{77} << 40) + i;
        equip->owner = int64_t{77} << 40;
        equip->baseId = 10'000 + i;
        equip->originalBaseAttrsId = equip->baseAttrsId = 300 + i;
        equip->additionAttrs = {i, 1000 + i, 100'000 + i};
        equip->gems = {{0, 5000 + i}, {1, 6000 + i}};
        equips.push_back(std::move(equip));
    }
    return equips;
}

void codec(benchmark::State& state)
{
    TQ::Transfer transfer;
    std::vector<std::string> fields;
    for (auto& field : typeOf<EquipVo>().fields)
        fields.emplace_back(field.name);
    // The transfer is told the type's id, name and fields before it encodes. The field names come
    // from reflection, so they match the type.
    transfer.desc.add(TQ::TypeDef::valueOf(300, "server.EquipVo", fields));
    Any equips = someEquips();
    for (auto _ : state) {
        Bytes bytes = transfer.Encode(equips);
        Equips read;
        transfer.Decode(bytes, typeOf<Equips>(), &read);
        // The count and the two gems of the last piece show that the list and the nested map both
        // came back.
        if (read.size() != 500 || read.back()->gems.size() != 2)
            state.SkipWithError("not all came back");
    }
}

void msgpackCxx(benchmark::State& state)
{
    Equips equips = someEquips();
    for (auto _ : state) {
        msgpack::sbuffer buffer;
        msgpack::pack(buffer, equips);
        auto handle = msgpack::unpack(buffer.data(), buffer.size());
        auto read = handle.get().as<Equips>();
        if (read.size() != 500 || read.back()->gems.size() != 2)
            state.SkipWithError("not all came back");
    }
}

bool coding = versus("500 pieces of equipment / msgpack-cxx", codec, msgpackCxx, timesAsFast(1));

constexpr int trips = 1000;
constexpr size_t frameSize = 30;

/// Sends back whatever comes.
class Echo {
public:
    Echo()
    {
        // The address starts zeroed, so bind picks a free port and getsockname writes it back for
        // connectTo. Listening begins here, so a client can connect before the thread reaches
        // accept.
        int listener = socket(AF_INET, SOCK_STREAM, 0);
        address_.sin_family = AF_INET;
        address_.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof(address_);
        bind(listener, plain(), size);
        listen(listener, 1);
        getsockname(listener, plain(), &size);
        // Takes a single connection and closes the listener, so an Echo serves one client. The
        // loop ends once recv returns 0 for a closed connection, or an error.
        thread_ = std::thread([listener] {
            int peer = accept(listener, nullptr, nullptr);
            close(listener);
            std::array<uint8_t, 4096> bytes;
            for (ssize_t count; (count = recv(peer, bytes.data(), bytes.size(), 0)) > 0;)
                send(peer, bytes.data(), size_t(count), MSG_NOSIGNAL);
            close(peer);
        });
    }
    // Waits for the thread, which ends when the client's side is closed. A benchmark must
    // therefore connect, and close its handle before its Echo is destroyed.
    ~Echo() { thread_.join(); }

    int connectTo()
    {
        int handle = socket(AF_INET, SOCK_STREAM, 0);
        int on = 1;
        // Without this the system may hold small messages back to join them, and the trips would
        // measure that wait.
        setsockopt(handle, IPPROTO_TCP, TCP_NODELAY, &on, sizeof(on));
        connect(handle, plain(), sizeof(address_));
        return handle;
    }

private:
    sockaddr* plain() { return reinterpret_cast<sockaddr*>(&address_); }

    sockaddr_in address_{};
    std::thread thread_;
};

void transport(benchmark::State& state)
{
    Echo echo;
    std::atomic<int> left = 0;
    Network::Packet packet(12, 2);
    auto sink = std::make_shared<Network::SCEvent>();
    // Each reply sends the next message until none are left: the loop below sends the first of the
    // 1,000, this handler the other 999.
    sink->mOnRecMessage = [&](auto& client, auto&) {
        if (--left > 0)
            client.SendMessageSync(packet);
        else
            left.notify_one();
    };
    auto client = Network::SocketFactory::Create(echo.connectTo(), sink);
    for (auto _ : state) {
        left = trips;
        client->SendMessageSync(packet);
        // The handler notifies at zero alone. left is read again after each wait, so a wake-up
        // before that doesn't end the pass.
        for (int now; (now = left) > 0;)
            left.wait(now);
    }
    // The handler refers to locals of this function, so it is replaced before the socket closes.
    client->setDispatcher(Network::EmptyEvent::empty);
    client->Close();
}

void bareSockets(benchmark::State& state)
{
    Echo echo;
    int handle = echo.connectTo();
    std::array<uint8_t, frameSize> frame{};
    for (auto _ : state)
        for (int i = 0; i < trips; ++i) {
            // One message at a time, like the client. MSG_WAITALL is needed because a stream may
            // deliver the 30 bytes in parts.
            send(handle, frame.data(), frame.size(), MSG_NOSIGNAL);
            recv(handle, frame.data(), frame.size(), MSG_WAITALL);
        }
    close(handle);
}

bool pingPong = versus("1000 round trips / bare sockets", transport, bareSockets, timesAsFast(0.5),
                       Time::Clock);

} // namespace
