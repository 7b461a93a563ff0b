#pragma once
#include "net/protocol_helper.h"

#include <mutex>
#include <thread>

namespace StandIn {

/// What a request brought along.
struct Params {
    Any body;
    int32_t refusal = 0; // that a test has planned: whoever answers does nothing but give it

    /// None if there is no such argument.
    const Any& operator[](std::string_view name) const;
};

/// Where in a session something may go wrong.
enum class Step {
    Accept, // unasked, before the first request
    Md5,    // the answer to 0/3
    Schema, // the answer to 0/1
    Login,  // the answers to module 12
    Reply,  // all other answers
    Idle,   // unasked, right after the snapshot
};

enum class Trouble {
    Silence,     // nothing comes any more
    Close,       // the server hangs up instead
    CutFrame,    // the frame ends at `byte`, then the server hangs up
    Slowly,      // byte by byte
    Crowd,       // ten more messages in the same write
    Length,      // the length field says `length`
    BadPacking,  // damaged compression
    BadContent,  // a body that means nothing
    OtherSchema, // the answer names types that nobody knows
    Twice,
    Late,          // a while after the request
    Refusal,       // a result code instead of the answer
    NoContent,     // success, but nothing to show for it
    UnknownNumber, // the answer to a request that nobody sent
    ErrorBit       // no answer, but the flag of a failure
};

struct Where {
    Step at = Step::Reply;
    int32_t byte = 0;
    int32_t length = 0;
    int32_t code = -1;
};

/// Now, as messages carry a date: by the device's zone, but without daylight saving.
DateTime serverClock();

/// A small game server on threads and a free port of its own. Its schema has the client's records,
/// but with codes and an order of fields of its own.
///
///     StandIn::GameServer server;
///     server.answer(33, 1, [](const Params& p) { return Result<>{0, rewardsOf(p["day"])}; });
///     server.push(12, -1);
///     server.trouble(Trouble::CutFrame, {.at = Step::Schema, .byte = 7});
///     EXPECT_EQ(server.seen(), "0/3 0/1 12/2 12/7");
///
/// Out of the box it knows what a login needs. A request without an answer gets the flag of a
/// failure and an error in the log.
class GameServer {
public:
    using Answer = std::function<Any(const Params&)>;
    struct Request {
        int16_t module, command;
        int64_t number;
        Any body;
        Bytes frame; // as it came, with its length
    };

    explicit GameServer(uint16_t port = 0);
    ~GameServer();

    uint16_t port() const { return port_; }
    void answer(int16_t module, int16_t command, Answer answer);
    /// To every client.
    void push(int16_t module, int16_t command, const Any& body = {});
    void sendRaw(ByteView bytes);
    Bytes frame(int16_t module, int16_t command, const Any& body);
    /// The next time that the step comes.
    void trouble(Trouble what, Where where);

    /// Ends every connection.
    void hangUp();
    /// While it is closed, clients are refused.
    void close();
    void open();

    std::string seen() const; // "module/command" in order
    std::vector<Request> requests() const;
    void forget();
    int32_t connections() const; // so far

    /// As the answer to 0/1 carries it.
    Bytes schema() const;
    void setSchema(Bytes schema);
    /// As a new version of the server may do it: its types get other codes.
    void update();
    bool packsFrames = false;
    // Set these before a client comes:
    std::function<void(const Request&)> onRequest;
    std::function<void(Any& body)> change; // of all that features get

private:
    struct Connection;
    using ConnectionPtr = Shared<Connection>;
    struct Planned {
        Trouble what;
        Where where;
    };

    void accept(int listener);
    void serve(const ConnectionPtr& client);
    void reply(const ConnectionPtr& client, const Request& request);
    std::optional<Planned> takeTrouble(const std::function<bool(const Planned&)>& isDue);
    int32_t plannedRefusal() const;
    Any answerTo(const Request& request, bool& isKnown);
    Bytes frameOf(int16_t module, int16_t command, int64_t number, ByteView body,
                  int32_t state = 0);
    Bytes bodyOf(int16_t module, const Any& body);
    void deliver(const ConnectionPtr& client, Step step, Bytes frame);
    void spoil(const ConnectionPtr& client, const Planned& planned, Bytes frame);

    mutable std::mutex mutex_;
    TQ::Transfer transfer_;
    Bytes schema_;
    std::string md5_;
    std::map<std::pair<int16_t, int16_t>, Answer> answers_;
    std::vector<Planned> troubles_;
    std::vector<Request> requests_;
    std::vector<ConnectionPtr> clients_;
    std::vector<std::thread> threads_;
    const int place_; // keeps the port while the server is closed
    const uint16_t port_;
    int listener_ = -1;
    int32_t connections_ = 0;
    std::atomic<bool> isOver_ = false;
};

/// The schema that stands for the client's own records.
Bytes schemaBytes(TQ::Description& description, int32_t firstCode = 300);

/// The answers of each area, in a file of their own.
void addLoginAnswers(GameServer& server);

} // namespace StandIn
