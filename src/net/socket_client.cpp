/*
 * Runs TCP connections on one network thread. A connect call dials, success goes through begin to
 * the sink, and then onReceive and cutFrames take turns with the next read. Sending may start on
 * another thread: frames gather in WriteStream under a lock, and send passes them to the socket
 * one batch at a time. Read and write errors meet in lose, which tells the sink and closes. Socket
 * work after the start is dispatched to the network thread, and pending operations hold the client
 * by a shared pointer.
 */
#include "net/socket_client.h"

#include "engine/files/binary.h"
#include "foundation/log/log.h"
#include "net/limits.h"

#include <utility> // Asio forgets it
//
#include <boost/asio.hpp>

namespace Network {

namespace asio = boost::asio;
using asio::ip::tcp;
using Error = boost::system::error_code;

const Shared<EmptyEvent> EmptyEvent::empty = std::make_shared<EmptyEvent>();

namespace {

/// The thread of all connections, from the first connect to the end of the program.
class IoThread {
public:
    static asio::io_context& context()
    {
        static IoThread thread;
        return *thread.io_;
    }

private:
    // The thread is declared last, so the context and its guard exist before run() starts.
    IoThread() : thread_([this] { io_->run(); }) {}
    ~IoThread()
    {
        io_->stop();
        thread_.join();
    }

    // Never destroyed: that would wait for a name look-up that hangs.
    asio::io_context* io_ = new asio::io_context(1);
    // Without this guard run() would return as soon as no operation is pending, and later ones
    // would never complete.
    asio::executor_work_guard<asio::io_context::executor_type> work_ = asio::make_work_guard(*io_);
    std::thread thread_;
};

/// Small frames go out at once, and a line that has gone dead without a word is noticed.
void prepare(tcp::socket& socket)
{
    Error ignored;
    socket.set_option(tcp::no_delay(true), ignored);
    constexpr int patience = 15; // seconds that sent bytes may stay without an answer
#if defined(TCP_USER_TIMEOUT)
    // This option counts in milliseconds, 15000 here; the one below takes seconds.
    int option = TCP_USER_TIMEOUT, time = patience * 1000;
#else
    int option = TCP_RXT_CONNDROPTIME, time = patience;
#endif
    setsockopt(socket.native_handle(), IPPROTO_TCP, option, &time, sizeof time);
}

/// For an address that has others behind it: lines may swallow all that goes to one kind of them.
/// The limit above only counts once there is a connection, save on newer systems.
void limitDialing(tcp::socket& socket)
{
#if defined(TCP_SYNCNT)
    int option = TCP_SYNCNT, limit = 1; // repeats: that ends after two or three seconds
#else
    int option = TCP_CONNECTIONTIMEOUT, limit = 3; // seconds
#endif
    setsockopt(socket.native_handle(), IPPROTO_TCP, option, &limit, sizeof limit);
}

// The socket and the receiving state belong to the network thread; the sink and the sending queue
// have a lock each. An instance must be held by a shared pointer before it connects, since its
// callbacks take shared_from_this.
class SocketClient final : public ISocketClient, public std::enable_shared_from_this<SocketClient> {
public:
    explicit SocketClient(Shared<SocketClientEvent> sink) : mDispatcher(std::move(sink)) {}

    void setDispatcher(Shared<SocketClientEvent> sink) override
    {
        std::lock_guard lock(sinkMutex_);
        mDispatcher = std::move(sink);
    }
    bool isConnected() const override { return isConnected_; }
    void Connect(AddressFamily family) override;
    void ConnectHost() override;
    void SendMessageSync(const IPacket& packet) override;
    void Close() override;
    void takeOver(int connected);
    void startReceiving();

private:
    template <class F>
    auto tell(F&& event)
    {
        // Held during the call, so setDispatcher on another thread waits until a running event is
        // over. Its caller must not hold a lock that the sink needs.
        std::lock_guard lock(sinkMutex_);
        // A copy keeps the sink alive while it runs, even if it replaces itself.
        auto sink = mDispatcher;
        return event(*sink);
    }
    using Place = tcp::resolver::results_type::const_iterator;
    void dial(const tcp::endpoint& to, const tcp& protocol);
    void dialFrom(Place place, Error failed);
    void onConnected(const Error& error);
    void begin();
    void onReceive(const Error& error, size_t length);
    void cutFrames();
    void send();
    void lose(const Error& error);

    tcp::socket mSocket{IoThread::context()}; // of the network thread, as all that has no lock
    std::atomic<bool> isConnected_ = false;
    bool isOffline = false;
    bool isClosed = false;
    std::array<uint8_t, 8192> mTemp;
    BitStream mRecevieStream{1024};

    std::recursive_mutex sinkMutex_; // a sink may replace itself
    Shared<SocketClientEvent> mDispatcher;

    std::mutex sendMutex_;
    BitStream WriteStream{1024}; // frames that wait
    bool isSend = false;
    BitStream SendStream{1024}; // the bytes in flight
};

void SocketClient::Connect(AddressFamily family)
{
    Error error;
    auto address = asio::ip::make_address(mAddress, error);
    if (error)
        return Log::Error("{0}", error.message());
    dial({address, uint16_t(mPort)}, family == AddressFamily::IPv6 ? tcp::v6() : tcp::v4());
}

void SocketClient::ConnectHost()
{
    Error notANumber;
    // A numeric address needs no look-up and is dialed directly.
    auto address = asio::ip::make_address(mAddress, notANumber);
    if (!notANumber)
        return dial({address, uint16_t(mPort)}, address.is_v6() ? tcp::v6() : tcp::v4());
    // The handler holds the resolver, because destroying it would cancel the look-up.
    auto resolver = std::make_shared<tcp::resolver>(IoThread::context());
    auto onFound = [self = shared_from_this(), resolver](const Error& error, const auto& found) {
        // The error given here is reported only if there is no address to try; later the last
        // failed try replaces it.
        self->dialFrom(found.begin(), error ? error : asio::error::host_not_found);
    };
    resolver->async_resolve(mAddress, std::to_string(uint16_t(mPort)),
                            tcp::resolver::numeric_service, onFound);
}

/// A server may listen at some of its host's addresses only.
void SocketClient::dialFrom(Place place, Error failed)
{
    // A default iterator marks the end of the list. Closing during the look-up or between two
    // tries stops the dialing here.
    if (isClosed || place == Place())
        return onConnected(failed);
    // Steps on before dialing, so the test below asks whether another address remains. Of two
    // addresses, the first gets the short limit and the second does not; if both fail, the sink
    // hears the second's error.
    tcp::endpoint to = *place++;
    Error ignored;
    // The socket of the failed try must be closed, as an open one cannot be opened again.
    mSocket.close(ignored);
    mSocket.open(to.protocol(), failed);
    if (failed)
        return dialFrom(place, failed);
    if (place != Place())
        limitDialing(mSocket);
    mSocket.async_connect(to, [self = shared_from_this(), place](const Error& error) {
        error ? self->dialFrom(place, error) : self->onConnected({});
    });
}

void SocketClient::dial(const tcp::endpoint& to, const tcp& protocol)
{
    asio::dispatch(IoThread::context(), [self = shared_from_this(), to, protocol] {
        Error failed;
        self->mSocket.open(protocol, failed);
        if (failed)
            return Log::Error("{0}", failed.message());
        self->mSocket.async_connect(to, [self](const Error& error) { self->onConnected(error); });
    });
}

void SocketClient::onConnected(const Error& error)
{
    if (!error)
        return begin();
    Log::Guard([&] {
        tell([&](auto& sink) { sink.OnConnectedError(*this, error.message(), error.value()); });
    });
}

void SocketClient::begin()
{
    prepare(mSocket);
    // Set before the sink is told, so that it can already send from OnConnected; SendMessageSync
    // drops packets until then.
    isConnected_ = true;
    bool receives = false;
    if (!Log::Guard([&] { receives = tell([&](auto& sink) { return sink.OnConnected(*this); }); }))
        return Close();
    if (receives)
        startReceiving();
}

void SocketClient::takeOver(int connected)
{
    Error error;
    sockaddr_storage address{};
    socklen_t size = sizeof(address);
    // The handle alone does not tell its address family, which assign needs. No operation is
    // pending yet, so this may run on the caller's thread.
    getpeername(connected, reinterpret_cast<sockaddr*>(&address), &size);
    mSocket.assign(address.ss_family == AF_INET6 ? tcp::v6() : tcp::v4(), connected, error);
    auto peer = mSocket.remote_endpoint(error);
    mAddress = peer.address().to_string();
    mPort = peer.port();
    prepare(mSocket);
    isConnected_ = true;
}

void SocketClient::SendMessageSync(const IPacket& packet)
{
    if (!isConnected())
        return;
    bool written = Log::Guard([&] {
        // Written to a frame of its own first: a packet that throws halfway leaves no torn frame
        // in the queue, and other senders need not wait for it.
        BitStream frame(64);
        packet.Write(frame);
        std::lock_guard lock(sendMutex_);
        WriteStream.Write(frame.Unread());
    });
    if (!written)
        return Close();
    std::unique_lock lock(sendMutex_);
    // True while a send is under way, which will then pick the new frame up. If the loop took the
    // frame and finished between the two locks, the send started here finds nothing and resets the
    // flag.
    if (std::exchange(isSend, true))
        return;
    // On the network thread dispatch may call send at once, and that takes the same mutex.
    lock.unlock();
    asio::dispatch(IoThread::context(), [self = shared_from_this()] { self->send(); });
}

void SocketClient::send()
{
    {
        std::lock_guard lock(sendMutex_);
        SendStream.Reset();
        // The bytes in flight must stay unchanged until the write completes, so new frames go to
        // the other stream. Three frames queued meanwhile leave together in the next write.
        std::swap(SendStream, WriteStream);
        isSend = SendStream.ReadSize() > 0;
        if (!isSend)
            return;
    }
    ByteView bytes = SendStream.Unread();
    asio::async_write(mSocket, asio::buffer(bytes.data(), bytes.size()),
                      [self = shared_from_this()](const Error& error, size_t) {
                          error ? self->lose(error) : self->send();
                      });
}

void SocketClient::startReceiving()
{
    mSocket.async_read_some(asio::buffer(mTemp),
                            [self = shared_from_this()](const Error& error, size_t length) {
                                self->onReceive(error, length);
                            });
}

void SocketClient::onReceive(const Error& error, size_t length)
{
    if (error)
        return lose(error == asio::error::eof ? Error() : error);
    mRecevieStream.Write(ByteView(mTemp).first(length));
    if (!Guard([&] { cutFrames(); }))
        return lose({});
    startReceiving(); // ends in a loss if the sink has closed the connection
}

void SocketClient::cutFrames()
{
    auto& stream = mRecevieStream;
    // Needs the four bytes of the length and at least one behind them.
    while (stream.ReadSize() >= 5) {
        int32_t start = stream.mReadPos;
        int32_t length = Converter::GetBigEndian(stream.ReadInt32());
        if (length < 0 || length > limits::frame)
            throw FormatError(filled("a frame of {0} bytes", length));
        if (stream.ReadSize() < length) {
            // With a length of 10 and only 6 bytes behind it, the position goes back to the
            // length, which is read again when more has arrived.
            stream.mReadPos = start;
            break;
        }
        int32_t end = stream.mReadPos + length;
        // The stream ends at the frame while the sink reads, so it cannot run into the next one.
        // Reading from 4 with a length of 10 and data up to 30, it sees 4 to 14.
        int32_t all = std::exchange(stream.mWritePos, end);
        // The result is ignored: a sink that throws loses this frame, not the connection.
        Guard([&] { tell([&](auto& sink) { sink.OnRecMessage(*this, stream); }); });
        // Set from the length, however much the sink has read.
        stream.mReadPos = end;
        stream.mWritePos = all;
    }
    // Waits for 512 read bytes, so that small frames do not each pay for a move.
    if (stream.mReadPos >= 512)
        stream.Move(stream.mReadPos);
}

void SocketClient::lose(const Error& error)
{
    isConnected_ = false;
    // A pending read and a pending write can both fail after one loss; only the first comes
    // through.
    if (!std::exchange(isOffline, true))
        Log::Guard([&] { tell([&](auto& sink) { sink.OnOffline(*this, error.value()); }); });
    Close();
}

void SocketClient::Close()
{
    isConnected_ = false;
    // Closing makes a pending receive fail, and its handler calls lose. That is how the sink hears
    // of a close from this side.
    asio::dispatch(IoThread::context(), [self = shared_from_this()] {
        Error ignored;
        self->isClosed = true;
        self->mSocket.shutdown(tcp::socket::shutdown_both, ignored);
        self->mSocket.close(ignored);
    });
}

} // namespace

bool SCEvent::OnConnected(ISocketClient& socket)
{
    // Without a callback the connection receives.
    return mOnConnected ? mOnConnected(socket) : true;
}

void SCEvent::OnConnectedError(ISocketClient& socket, const std::string& message, int32_t code)
{
    if (mOnConnectedError)
        mOnConnectedError(socket, message, code);
}

void SCEvent::OnOffline(ISocketClient& socket, int32_t code)
{
    if (mOnOffline)
        mOnOffline(socket, code);
}

void SCEvent::OnRecMessage(ISocketClient& socket, BitStream& stream)
{
    if (mOnRecMessage)
        mOnRecMessage(socket, stream);
}

void ISocketClient::GetReconnection(uint8_t, uint8_t, std::vector<CachePack>&)
{
    throw std::logic_error("GetReconnection is not supported");
}

Shared<ISocketClient> SocketFactory::Create(std::string address, int32_t port,
                                            Shared<SocketClientEvent> sink)
{
    auto client = std::make_shared<SocketClient>(std::move(sink));
    client->mAddress = std::move(address);
    client->mPort = port;
    return client;
}

Shared<ISocketClient>
SocketFactory::Create(int connected, Shared<SocketClientEvent> sink,
                      const std::function<void(const Shared<ISocketClient>&)>& ready)
{
    auto client = std::make_shared<SocketClient>(std::move(sink));
    client->takeOver(connected);
    if (ready)
        ready(client);
    // Posted, so the first read starts on the network thread and no frame can arrive before
    // `ready` has returned.
    asio::post(IoThread::context(), [client] { client->startReceiving(); });
    return client;
}

} // namespace Network
