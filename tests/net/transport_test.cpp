#include "hex.h"
#include "log_guard.h"
#include "standin/game_server.h"

#include "engine/text/text.h"
#include "net/socket_client.h"

#include <gtest/gtest.h>

#include <future>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace Network;

namespace {

/// The far end of a connection, and what its client tells.
class Peer {
public:
    Peer()
    {
        int ends[2];
        EXPECT_EQ(socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends), 0);
        far_ = ends[0];
        near_ = ends[1];
        sink_->mOnRecMessage = [this](auto&, BitStream& stream) {
            // Noted before the throw below, so a one-byte frame shows up in the text even though
            // its handler fails.
            note(hex(stream.Unread()));
            if (stream.ReadSize() == 1)
                throw std::runtime_error("a frame that nobody wants");
        };
        sink_->mOnOffline = [this](auto&, int32_t code) { note(filled("offline {0}", code)); };
        client = SocketFactory::Create(near_, sink_);
    }
    ~Peer()
    {
        // The sink refers to this object, so it is taken off before Close could report anything to
        // it.
        client->setDispatcher(EmptyEvent::empty);
        client->Close();
        close(far_);
    }

    /// Answers once the client has taken the bytes.
    void write(ByteView bytes) const
    {
        EXPECT_EQ(::write(far_, bytes.data(), bytes.size()), ssize_t(bytes.size()));
        // Waits until the receive queue is empty, so that the next write cannot merge with this
        // one. If the client has closed its end, ioctl fails and the loop ends as well.
        for (int left = 1; left && ioctl(near_, FIONREAD, &left) == 0;)
            std::this_thread::yield();
    }
    std::string read(size_t size) const
    {
        Bytes bytes(size);
        EXPECT_EQ(recv(far_, bytes.data(), size, MSG_WAITALL), ssize_t(size));
        return hex(bytes);
    }
    void hangUp() const { shutdown(far_, SHUT_WR); }
    std::string heard(size_t events)
    {
        std::unique_lock lock(mutex_);
        // After five seconds the text is returned as it is, and the comparison in the test shows
        // what is lacking.
        changed_.wait_for(lock, std::chrono::seconds(5), [&] { return events_ >= events; });
        return heard_;
    }

    Shared<ISocketClient> client;

private:
    void note(const std::string& what)
    {
        std::lock_guard lock(mutex_);
        // An empty frame adds nothing but its bar, which is why events are counted and not read
        // off the text.
        heard_ += (events_++ ? "|" : "") + what;
        changed_.notify_all();
    }

    int far_, near_;
    Shared<SCEvent> sink_ = std::make_shared<SCEvent>();
    std::mutex mutex_;
    std::condition_variable changed_;
    std::string heard_;
    size_t events_ = 0;
};

/// A packet whose frame is what the test says.
struct RawPacket : IPacket {
    explicit RawPacket(std::string_view bytes) : bytes(unhex(bytes)) {}
    void Write(BitStream& stream) const override
    {
        // An empty packet stands for one that fails while it is being written.
        if (bytes.empty())
            throw std::runtime_error("nothing to write");
        stream.Write(bytes);
    }
    Bytes bytes;
};

} // namespace

TEST(Transport, CutsTheSameFramesHoweverTheyArrive)
{
    // Four frames in 22 bytes, with lengths 3, 1, 0 and 2. With the hang-up that makes five
    // events, and the loop tries all 23 places to split them, both ends included.
    const Bytes session =
        unhex("00 00 00 03 0A 0B 0C 00 00 00 01 0D 00 00 00 00 00 00 00 02 0E 0F");
    const std::string frames = "0A 0B 0C|0D||0E 0F|offline 0";
    allowError("a frame that nobody wants");
    allowError("ip:");
    for (size_t split = 0; split <= session.size(); ++split) {
        Peer peer;
        peer.write(ByteView(session).first(split));
        peer.write(ByteView(session).subspan(split));
        peer.hangUp();
        EXPECT_EQ(peer.heard(5), frames) << "split at " << split;
    }
    Peer slow;
    for (const uint8_t& byte : session)
        slow.write({&byte, 1});
    slow.hangUp();
    EXPECT_EQ(slow.heard(5), frames);
}

TEST(Transport, KeepsLongFramesTogether)
{
    Peer peer;
    Bytes frame(300'004, 7);
    BitStream length(4);
    length.WriteInt(Converter::GetBigEndian(300'000));
    std::ranges::copy(length.Unread(), frame.begin());
    for (int i = 0; i < 3; ++i)
        peer.write(frame);
    // Each byte becomes two digits and a space, without the last space: 899,999 characters a
    // frame. Three of them and two bars make 2,699,999.
    EXPECT_EQ(peer.heard(3).size(), 3 * 900'000 - 1);
}

TEST(Transport, EndsWithAnImpossibleLength)
{
    expectError("a frame of -1 bytes");
    expectError("a frame of 16777217 bytes");
    expectError("ip:");
    // Read as big-endian signed numbers these are -1 and 16777217, one more than 2 to the power of
    // 24. The client must hang up on the length alone, without waiting for a body.
    for (const char* length : {"FF FF FF FF 00", "01 00 00 01 00"}) {
        Peer peer;
        peer.write(unhex(length));
        EXPECT_EQ(peer.heard(1), "offline 0");
        EXPECT_FALSE(peer.client->isConnected());
    }
}

TEST(Transport, SendsFramesWholeAndInOrder)
{
    Peer peer;
    std::string expected;
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([&] {
            for (int j = 0; j < 100; ++j)
                peer.client->SendMessageSync(RawPacket("01 02 03"));
        });
    for (auto& thread : threads)
        thread.join();
    for (int i = 0; i < 400; ++i)
        expected += "01 02 03 ";
    expected.pop_back();
    // Four threads send 100 packets of three bytes, 1200 in all. A packet cut into by another
    // would break the pattern, and so would a length added by the client.
    EXPECT_EQ(peer.read(1200), expected);

    expectError("nothing to write");
    peer.client->SendMessageSync(RawPacket(""));
    EXPECT_EQ(peer.heard(1), "offline 125"); // the client's own doing
    peer.client->SendMessageSync(RawPacket("01"));
}

TEST(Transport, ReportsNothingForAnAddressThatIsNone)
{
    auto sink = std::make_shared<SCEvent>();
    sink->mOnConnectedError = [](auto&, auto&, int32_t) { ADD_FAILURE(); };
    // The first letter is left out so that either case of it matches.
    expectError("nvalid argument");
    SocketFactory::Create("nowhere", 80, sink)->Connect();
}

TEST(Transport, HasPatienceWithADeadLineForSecondsOnly)
{
    StandIn::GameServer server;
    std::promise<void> connected;
    auto sink = std::make_shared<SCEvent>();
    sink->mOnConnected = [&](auto&) { return connected.set_value(), true; };
    auto client = SocketFactory::Create("127.0.0.1", server.port(), sink);
    client->Connect();
    connected.get_future().wait();
    std::vector<int> patience; // of this process's connections to that port
    for (int file = 0; file < 1000; ++file) {
        sockaddr_in peer{};
        socklen_t size = sizeof peer;
        // The server's accepted sockets have the client's own port as their peer, so this finds
        // the client's side alone.
        if (getpeername(file, reinterpret_cast<sockaddr*>(&peer), &size) == 0 &&
            ntohs(peer.sin_port) == server.port()) {
            // getpeername has used this variable for the size of an address; getsockopt needs the
            // room for an int.
            size = sizeof(int);
            getsockopt(file, IPPROTO_TCP, TCP_USER_TIMEOUT, &patience.emplace_back(), &size);
        }
    }
    // Exactly one connection, with the timeout in milliseconds.
    EXPECT_EQ(patience, std::vector{15'000});
    client->setDispatcher(EmptyEvent::empty);
    client->Close();
}

TEST(Transport, SurvivesAThousandConnectionsUnderFire)
{
    StandIn::GameServer server;
    std::atomic<bool> isOver = false;
    std::thread fire([&] {
        while (!isOver)
            server.push(0, -1);
    });
    int32_t connected = 0;
    for (int i = 0; i < 1000; ++i) {
        std::atomic<int32_t> answer = 0; // once the sink is replaced, nobody writes here
        auto sink = std::make_shared<SCEvent>();
        sink->mOnConnected = [&](auto& client) {
            client.SendMessageSync(RawPacket("00 00 00 01 00"));
            return answer = 1, true;
        };
        sink->mOnConnectedError = [&](auto&, auto&, int32_t) { answer = 2; };
        auto client = SocketFactory::Create("127.0.0.1", server.port(), sink);
        client->Connect();
        // One connection in four waits for its outcome. The others are closed at whatever stage
        // they have reached.
        while (i % 4 == 0 && !answer)
            std::this_thread::yield();
        client->SendMessageSync(RawPacket("00 00 00 01 00"));
        client->setDispatcher(EmptyEvent::empty);
        client->Close();
        connected += answer == 1;
    }
    isOver = true;
    fire.join();
    // The connections that waited are i = 0, 4, up to 996, which makes 250. How many of the others
    // got through is a matter of timing.
    EXPECT_GE(connected, 250);
}
