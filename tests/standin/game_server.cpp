/*
 * Plays the server's side of the game protocol over real sockets and spoils chosen steps when a
 * test asks for it. One thread accepts, and each client gets a thread that reads a frame, decodes
 * it, looks up the answer and sends it through deliver(). Troubles wait in a list: those of
 * content change the value before it is encoded, the others change the finished frame or the
 * connection. mutex_ guards the lists, the schema and transfer_; it is not recursive, so answers
 * and onRequest are called without it, but `change` is called with it.
 */
#include "standin/game_server.h"

#include "engine/files/digest.h"
#include "engine/files/quicklz.h"
#include "foundation/log/log.h"
#include "net/messages/result.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

namespace StandIn {

namespace {

// The header as frameOf() writes it: length at 0, a zero byte at 4, state at 5, number at 9, eight
// zero bytes at 17, command at 25, module at 27. The body starts at 29.
constexpr size_t headerSize = 29;
constexpr int32_t packedState = 1 << 1;
constexpr int32_t errorState = 1 << 16;

template <class T>
void putBig(Bytes& bytes, T value)
{
    for (int shift = int(sizeof(T)) * 8 - 8; shift >= 0; shift -= 8)
        bytes.push_back(uint8_t(uint64_t(value) >> shift));
}

// The caller sees to it that there are sizeof(T) bytes from `at` on. The cast brings the sign
// back: FF FF as int16_t is -1.
template <class T>
T bigAt(ByteView bytes, size_t at)
{
    uint64_t value = 0;
    for (size_t i = 0; i < sizeof(T); ++i)
        value = value << 8 | bytes[at + i];
    return T(value);
}

void setLength(Bytes& frame, int32_t length)
{
    Bytes field;
    putBig(field, length);
    std::ranges::copy(field, frame.begin());
}

Step stepOf(const GameServer::Request& request)
{
    if (request.module == 0 && request.command == 3)
        return Step::Md5;
    if (request.module == 0 && request.command == 1)
        return Step::Schema;
    return request.module == 12 ? Step::Login : Step::Reply;
}

// Splits the troubles between the two places that take them: reply() takes these, deliver() the
// rest.
bool isOfContent(Trouble what)
{
    return what == Trouble::Refusal || what == Trouble::NoContent;
}

/// The answer with this code and nothing else. One that has no code stays as it is.
Any bare(Any answer, int32_t code)
{
    if (answer.as<TQ::NetProto::IResult>())
        return TQ::NetProto::Result<>{{code}};
    return answer.get<int32_t>() ? Any(code) : answer;
}

[[noreturn]] void fail(int handle)
{
    // Kept first, because close() may change errno.
    int reason = errno;
    close(handle);
    throw std::system_error(reason, std::system_category(), "the stand-in game server");
}

uint16_t portOf(int handle)
{
    sockaddr_in address{};
    socklen_t size = sizeof(address);
    if (getsockname(handle, reinterpret_cast<sockaddr*>(&address), &size))
        fail(handle);
    return ntohs(address.sin_port);
}

/// A socket at this port; 0: at a free one.
int bound(uint16_t port)
{
    int handle = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    int on = 1;
    // place_ holds the port without listening, and open() binds a second socket to it. Linux
    // allows that if both have this option and neither is listening yet.
    setsockopt(handle, SOL_SOCKET, SO_REUSEADDR, &on, sizeof(on));
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(port);
    if (bind(handle, reinterpret_cast<sockaddr*>(&address), sizeof(address)))
        fail(handle);
    return handle;
}

} // namespace

const Any& Params::operator[](std::string_view name) const
{
    static const Any none{};
    auto map = body.get<AnyMap>();
    if (!map)
        return none;
    auto at = map->find(Any(name));
    return at == map->end() ? none : at->second;
}

/// One client. Its socket is written by several threads, one at a time.
struct GameServer::Connection {
    explicit Connection(int handle) : handle(handle) {}
    ~Connection() { ::close(handle); }

    bool read(std::span<uint8_t> to) const
    {
        return recv(handle, to.data(), to.size(), MSG_WAITALL) == ssize_t(to.size());
    }
    void write(ByteView bytes)
    {
        // Held until all the bytes are out, so that a push can't land in the middle of a reply.
        std::lock_guard lock(mutex);
        while (!isSilent && !bytes.empty()) {
            ssize_t count = ::send(handle, bytes.data(), bytes.size(), MSG_NOSIGNAL);
            if (count <= 0)
                return;
            bytes = bytes.subspan(size_t(count));
        }
    }
    // Only shuts down, which wakes a thread blocked in recv(). The handle is closed with the last
    // ConnectionPtr, so its number can't go to another socket while a thread still uses it.
    void hangUp() const { shutdown(handle, SHUT_RDWR); }

    const int handle;
    std::mutex mutex;
    std::atomic<bool> isSilent = false;
};

GameServer::GameServer(uint16_t port) : place_(bound(port)), port_(portOf(place_))
{
    schema_ = schemaBytes(transfer_.desc);
    md5_ = md5(schema_);
    addLoginAnswers(*this);
    // Comes last, because a client may connect at once and then needs the schema and the answers.
    open();
}

GameServer::~GameServer()
{
    close();
    // Set before hangUp(): a client that accept() has added by then is hung up there, and one that
    // comes later is turned away by this flag.
    isOver_ = true;
    hangUp();
    ::close(place_);
    // Joins without the lock, which the threads need to finish. The accept thread may have added
    // another in the meantime, so this looks again until none is left.
    for (;;) {
        std::unique_lock lock(mutex_);
        auto threads = std::exchange(threads_, {});
        lock.unlock();
        if (threads.empty())
            return;
        for (auto& thread : threads)
            thread.join();
    }
}

void GameServer::open()
{
    int listener = bound(port_);
    if (::listen(listener, 64))
        fail(listener);
    std::lock_guard lock(mutex_);
    listener_ = listener;
    threads_.emplace_back([this, listener] { accept(listener); });
}

void GameServer::close()
{
    std::lock_guard lock(mutex_);
    // shutdown() wakes accept4() with an error, and the accept thread then closes the handle
    // itself. The -1 makes a second call do nothing. Clients already connected stay.
    if (listener_ >= 0)
        shutdown(std::exchange(listener_, -1), SHUT_RDWR);
}

void GameServer::accept(int listener)
{
    for (int handle; (handle = ::accept4(listener, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;) {
        int on = 1;
        // Without this the system may gather small writes, and the single bytes of Slowly would
        // come in lumps.
        setsockopt(handle, IPPROTO_TCP, TCP_NODELAY, &on, sizeof(on));
        auto client = std::make_shared<Connection>(handle);
        std::lock_guard lock(mutex_);
        if (isOver_)
            break;
        clients_.push_back(client);
        ++connections_;
        threads_.emplace_back([this, client] {
            Log::Guard([&] { serve(client); });
            client->hangUp();
            std::lock_guard lock(mutex_);
            std::erase(clients_, client);
        });
    }
    ::close(listener);
}

void GameServer::serve(const ConnectionPtr& client)
{
    deliver(client, Step::Accept, {});
    Bytes frame(4);
    while (client->read(frame)) {
        auto length = bigAt<uint32_t>(frame, 0);
        // The length leaves out its own four bytes, so 25 means a frame of 29 with an empty body.
        // The cap of 16 MiB keeps a wild length from asking for a huge buffer.
        frame.resize(4 + std::min(length, 16u << 20));
        if (frame.size() < headerSize || !client->read(std::span(frame).subspan(4)))
            return;
        Request request{bigAt<int16_t>(frame, 27),
                        bigAt<int16_t>(frame, 25),
                        bigAt<int64_t>(frame, 9),
                        {},
                        frame};
        reply(client, request);
        frame.resize(4);
    }
}

void GameServer::reply(const ConnectionPtr& client, const Request& received)
{
    Request request = received;
    Bytes answer;
    bool isKnown = false;
    {
        std::lock_guard lock(mutex_);
        transfer_.Decode(ByteView(request.frame).subspan(headerSize), typeOf<Any>(), &request.body);
        requests_.push_back(request);
    }
    // Called without the lock, so it may use the server's methods; the request is already in
    // requests() by now.
    if (onRequest)
        onRequest(request);
    // Comes before the trouble is taken, so that the answer can still be told of a refusal planned
    // for this reply.
    Any value = answerTo(request, isKnown);
    if (auto planned = takeTrouble(
            [&](auto& one) { return one.where.at == stepOf(request) && isOfContent(one.what); }))
        value = bare(value, planned->what == Trouble::Refusal ? planned->where.code : 0);
    if (!isKnown) {
        Log::Error("the stand-in has no answer for {0}/{1}", request.module, request.command);
        answer = frameOf(request.module, request.command, request.number, {}, errorState);
    } else if (stepOf(request) == Step::Schema) {
        answer = frameOf(0, 1, 0, schema());
    } else {
        answer =
            frameOf(request.module, request.command, request.number, bodyOf(request.module, value));
    }
    deliver(client, stepOf(request), std::move(answer));
    if (request.module == 12 && request.command == 7)
        deliver(client, Step::Idle, {});
}

Any GameServer::answerTo(const Request& request, bool& isKnown)
{
    Answer answer;
    {
        std::lock_guard lock(mutex_);
        isKnown = stepOf(request) == Step::Md5 || stepOf(request) == Step::Schema;
        if (isKnown)
            return md5_;
        auto at = answers_.find({request.module, request.command});
        isKnown = at != answers_.end();
        // Copied, so that it runs after the lock is released and may call the server itself.
        if (isKnown)
            answer = at->second;
    }
    int32_t refusal = stepOf(request) == Step::Reply ? plannedRefusal() : 0;
    return answer ? answer({request.body, refusal}) : Any();
}

/// Of the next reply. It stays planned until that goes out.
int32_t GameServer::plannedRefusal() const
{
    std::lock_guard lock(mutex_);
    auto at = std::ranges::find_if(troubles_, [&](auto& one) {
        return one.where.at == Step::Reply &&
               (one.what == Trouble::Refusal || one.what == Trouble::ErrorBit);
    });
    return at == troubles_.end() ? 0 : at->where.code;
}

Bytes GameServer::bodyOf(int16_t module, const Any& body)
{
    std::lock_guard lock(mutex_);
    Bytes bytes = transfer_.Encode(body);
    if (!change || module == 0)
        return bytes;
    Any copy; // of records that nobody else holds
    transfer_.Decode(bytes, typeOf<Any>(), &copy);
    // Runs under mutex_, so it must not call a method of the server that locks it too.
    change(copy);
    return transfer_.Encode(copy);
}

Bytes GameServer::frameOf(int16_t module, int16_t command, int64_t number, ByteView body,
                          int32_t state)
{
    Bytes packed;
    if (packsFrames && !body.empty()) {
        packed = quicklz::compress(body);
        body = packed;
        state |= packedState;
    }
    Bytes frame;
    // A body of 10 bytes gives 29 - 4 + 10 = 35.
    putBig(frame, int32_t(headerSize - 4 + body.size()));
    frame.push_back(0);
    putBig(frame, state);
    putBig(frame, number);
    putBig(frame, int64_t{0});
    putBig(frame, command);
    putBig(frame, module);
    frame.insert(frame.end(), body.begin(), body.end());
    return frame;
}

/// Without a frame there is something to say only if it goes wrong.
void GameServer::deliver(const ConnectionPtr& client, Step step, Bytes frame)
{
    auto planned =
        takeTrouble([&](auto& one) { return one.where.at == step && !isOfContent(one.what); });
    if (!planned)
        return client->write(frame);
    // spoil() reads the header fields back out of the frame, so Accept and Idle need a message
    // that it can spoil.
    if (frame.empty())
        frame = frameOf(0, -1, 0, bodyOf(0, int64_t{1}));
    spoil(client, *planned, std::move(frame));
}

auto GameServer::takeTrouble(const std::function<bool(const Planned&)>& isDue)
    -> std::optional<Planned>
{
    std::lock_guard lock(mutex_);
    auto at = std::ranges::find_if(troubles_, isDue);
    if (at == troubles_.end())
        return {};
    // Of those that fit, the one planned first is taken and erased, so each trouble happens once.
    Planned planned = *at;
    troubles_.erase(at);
    return planned;
}

void GameServer::spoil(const ConnectionPtr& client, const Planned& planned, Bytes frame)
{
    using namespace std::chrono_literals;
    auto command = bigAt<int16_t>(frame, 25), module = bigAt<int16_t>(frame, 27);
    auto number = bigAt<int64_t>(frame, 9);
    Bytes body(frame.begin() + headerSize, frame.end());
    switch (planned.what) {
    case Trouble::Silence:
        client->isSilent = true;
        return;
    case Trouble::Close:
        return client->hangUp();
    case Trouble::CutFrame:
        client->write(ByteView(frame).first(std::min(frame.size(), size_t(planned.where.byte))));
        return client->hangUp();
    case Trouble::Slowly:
        for (uint8_t& byte : frame) {
            client->write({&byte, 1});
            // Pauses follow the bytes at 0, 64, 128 and so on, but not the last one: a frame of
            // 100 bytes has two.
            if (&byte < &frame.back() && (&byte - frame.data()) % 64 == 0)
                std::this_thread::sleep_for(1ms);
        }
        return;
    case Trouble::Crowd:
        for (int i = 0; i < 10; ++i) {
            Bytes more = frameOf(0, -1, 0, bodyOf(0, int64_t{i}));
            frame.insert(frame.end(), more.begin(), more.end());
        }
        break;
    case Trouble::Length:
        setLength(frame, planned.where.length);
        // With a length of 10 the frame shrinks to 14 bytes, so that nothing is left over behind
        // it. From 25 on, or below zero, the bytes stay and only the field is changed.
        if (planned.where.length >= 0 && planned.where.length < int32_t(headerSize) - 4)
            frame.resize(4 + size_t(planned.where.length)); // too short, but true
        break;
    case Trouble::BadPacking:
        frame = frameOf(module, command, number, Bytes(20, 0xEE), packedState);
        break;
    case Trouble::BadContent:
        frame = frameOf(module, command, number, Bytes(20, 0x33));
        break;
    case Trouble::OtherSchema:
        frame = frameOf(module, command, number, Bytes{0xF0, 0x05, 0x01, 0x11, 0x00});
        break;
    case Trouble::Twice:
        // A copy, since a vector can't insert a range of its own elements.
        body = frame;
        frame.insert(frame.end(), body.begin(), body.end());
        break;
    case Trouble::Late:
        std::this_thread::sleep_for(50ms);
        break;
    case Trouble::Refusal:
    case Trouble::NoContent:
        break; // the frame has it already
    case Trouble::UnknownNumber:
        frame = frameOf(module, command, 1'000'000, body);
        break;
    case Trouble::ErrorBit:
        frame = frameOf(module, command, number, {}, errorState);
        break;
    }
    client->write(frame);
}

void GameServer::answer(int16_t module, int16_t command, Answer answer)
{
    std::lock_guard lock(mutex_);
    answers_[{module, command}] = std::move(answer);
}

void GameServer::push(int16_t module, int16_t command, const Any& body)
{
    sendRaw(frame(module, command, body));
}

Bytes GameServer::frame(int16_t module, int16_t command, const Any& body)
{
    return frameOf(module, command, 0, bodyOf(module, body));
}

void GameServer::sendRaw(ByteView bytes)
{
    std::unique_lock lock(mutex_);
    // Copied, so that a slow client doesn't hold up those who need mutex_. The shared pointers
    // keep the connections alive meanwhile.
    auto clients = clients_;
    lock.unlock();
    for (auto& client : clients)
        client->write(bytes);
}

void GameServer::trouble(Trouble what, Where where)
{
    std::lock_guard lock(mutex_);
    troubles_.push_back({what, where});
}

void GameServer::hangUp()
{
    std::lock_guard lock(mutex_);
    for (auto& client : clients_)
        client->hangUp();
}

std::string GameServer::seen() const
{
    std::lock_guard lock(mutex_);
    std::string all;
    for (auto& request : requests_)
        all += filled(all.empty() ? "{0}/{1}" : " {0}/{1}", request.module, request.command);
    return all;
}

std::vector<GameServer::Request> GameServer::requests() const
{
    std::lock_guard lock(mutex_);
    return requests_;
}

void GameServer::forget()
{
    std::lock_guard lock(mutex_);
    requests_.clear();
    // Troubles that have not come up yet go too, while the answers stay.
    troubles_.clear();
}

int32_t GameServer::connections() const
{
    std::lock_guard lock(mutex_);
    return connections_;
}

Bytes GameServer::schema() const
{
    std::lock_guard lock(mutex_);
    return schema_;
}

void GameServer::setSchema(Bytes schema)
{
    std::lock_guard lock(mutex_);
    schema_ = std::move(schema);
    md5_ = md5(schema_);
}

void GameServer::update()
{
    std::lock_guard lock(mutex_);
    // Passes 400 where the constructor leaves the default of 300. Description, schema and checksum
    // change under one lock, so that no body is encoded halfway between them. This sends nothing:
    // connected clients are not told.
    transfer_.desc = {};
    schema_ = schemaBytes(transfer_.desc, 400);
    md5_ = md5(schema_);
}

} // namespace StandIn
