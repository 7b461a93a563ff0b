/*
 * Runs the client's side of the network against a GameServer on this machine and checks what the
 * server saw, what reached the callbacks and which spinners are left. A connection first agrees on
 * the schema, by 0/3 if a cached one has to be confirmed by its MD5 or by 0/1 for the whole, and
 * only then takes requests; seen() lists them as module/command. The client moves on while a test
 * waits in its world, so its state is checked after such a wait. Faults are set on the server
 * before the connection runs into them.
 */
#include "hex.h"
#include "net/world.h"

#include "engine/files/digest.h"
#include "engine/files/files.h"
#include "foundation/values/netenums.h"
#include "net/messages/account.h"
#include "net/messages/result.h"
#include "net/needs.h"
#include "net/proto_describe.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace TQ;
using StandIn::GameServer;
using StandIn::Step;
using StandIn::Trouble;
using StandIn::Where;
using State = LoginSocket::State;

namespace {

// Builds the layout of the cache file: one byte with the length of the MD5 text, that text, then
// the schema. An MD5 of 32 digits therefore starts with 0x20.
Bytes cacheOf(std::string md5, Bytes schema)
{
    md5.insert(md5.begin(), char(md5.size()));
    schema.insert(schema.begin(), md5.begin(), md5.end());
    return schema;
}

/// Waits for other threads while the main one stands.
bool meanwhile(const std::function<bool()>& condition)
{
    // Gives up after five seconds. The condition is asked once more at the end, so the result is
    // its latest state and not merely that time ran out.
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(5);
    while (!condition() && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return condition();
}

/// Listens at this machine's address of IPv6, if it has one, where nobody gets an answer: the only
/// place is taken.
struct Swallower {
    explicit Swallower(uint16_t port)
    {
        // The members below are initialized before this body runs, so both sockets exist here. The
        // guest is never accepted and fills the queue of length 0, which leaves later callers
        // without an answer. If the address can't be bound, the guest stays unconnected.
        sockaddr_in6 address{};
        address.sin6_family = AF_INET6;
        address.sin6_addr = in6addr_loopback;
        address.sin6_port = htons(port);
        auto place = reinterpret_cast<const sockaddr*>(&address);
        if (!bind(listener, place, sizeof address) && !listen(listener, 0))
            ::connect(guest, place, sizeof address);
    }
    ~Swallower()
    {
        close(guest);
        close(listener);
    }

    int listener = socket(AF_INET6, SOCK_STREAM | SOCK_CLOEXEC, 0);
    int guest = socket(AF_INET6, SOCK_STREAM | SOCK_CLOEXEC, 0);
};

} // namespace

TEST(Connection, AgreesOnTheSchemaThenSendsRequests)
{
    GameServer server;
    NetWorld world;
    EXPECT_TRUE(world.login(server.port()));
    EXPECT_EQ(world.socket.state, State::Connected);
    EXPECT_EQ(server.seen(), "0/1 12/2 12/7");
    EXPECT_EQ(world.spinners, 0);
    // The length 1A is 26: a header of 25 bytes and the one byte 01 for an empty body. The schema
    // request carries the number 0; the first ordinary request, checked next, has the number 2.
    EXPECT_EQ(hex(server.requests()[0].frame), "00 00 00 1A 00 00 00 00 00 00 00 00 00 00 00 00 00 "
                                               "00 00 00 00 00 00 00 00 00 01 00 00 01");
    EXPECT_EQ(server.requests()[1].number, 2);

    world.socket.Close();
    server.forget();
    EXPECT_TRUE(world.login(server.port())); // now the schema is on the disk
    EXPECT_EQ(server.seen(), "0/3 12/2 12/7");
}

TEST(Connection, TakesTheSchemaUnderAnyModule)
{
    GameServer server;
    NetWorld world;
    // The server's own answer is held back, so the frame built below is what has to bring the
    // schema.
    server.trouble(Trouble::Silence, {.at = Step::Schema}); // the answer as it is otherwise
    server.onRequest = [&](auto&) {
        Bytes frame = server.frame(7, 1, {}), schema = server.schema();
        frame.back() = schema.front(); // for the empty body
        frame.insert(frame.end(), schema.begin() + 1, schema.end());
        // The length doesn't count its own four bytes and is written highest byte first. It has to
        // be set anew because the schema has made the frame longer.
        size_t length = frame.size() - 4;
        for (int i = 0; i < 4; ++i)
            frame[i] = uint8_t(length >> (24 - 8 * i));
        for (Any early : {Any(), Any(5), Any("abc")}) // pushes for the connection before
            server.push(33, -1, early);
        server.sendRaw(frame);
    };
    EXPECT_EQ(world.connect(server.port()), true);
    EXPECT_EQ(server.seen(), "0/1");
}

TEST(Connection, TrustsOnlyACacheThatLoads)
{
    GameServer server;
    Bytes good = server.schema();
    Bytes damaged = good;
    damaged[damaged.size() / 2] ^= 0x40;
    Bytes nonsense(100, 7);
    std::string upper = md5(good);
    std::ranges::transform(upper, upper.begin(), ::toupper);
    // Each case gives the cache on the disk and the requests that follow. A stale cache is
    // consistent in itself, but the server's MD5 differs. A damaged one carries the right MD5 and
    // fails only on loading. The cut one announces 32 characters and holds one. In the end the
    // same good file must be there.
    struct {
        const char* what;
        Bytes cache;
        const char* requests;
        const char* error;
    } cases[] = {
        {"none", {}, "0/1", nullptr},
        {"good", cacheOf(md5(good), good), "0/3", nullptr},
        {"stale", cacheOf(md5(nonsense), nonsense), "0/3 0/1", nullptr},
        {"damaged", cacheOf(md5(good), damaged), "0/3 0/1", "proto.bytes is damaged"},
        {"cut", {0x20, 'a'}, "0/3 0/1", "the data end too early"},
    };
    for (auto& [what, cache, requests, error] : cases) {
        NetWorld world;
        if (!cache.empty())
            files::write(ProtoDescribe::cache_file(), ByteView(cache));
        if (error)
            expectError(error);
        EXPECT_EQ(world.connect(server.port()), true) << what;
        EXPECT_EQ(server.seen(), requests) << what;
        EXPECT_EQ(files::read(ProtoDescribe::cache_file()), cacheOf(md5(good), good)) << what;
        server.forget();
    }

    NetWorld world; // its MD5 is right, and the server even confirms it
    // Now the server offers the same nonsense as the cache, so neither 0/3 nor the fallback to 0/1
    // can help and the attempt must fail. The bad file stays behind and must not hinder the next
    // connection once the server has a good schema.
    server.setSchema(nonsense);
    files::write(ProtoDescribe::cache_file(), ByteView(cacheOf(md5(nonsense), nonsense)));
    for (auto expected :
         {"QuickLZ block", "proto.bytes is damaged", "the data end too early", "ip:127.0.0.1"})
        allowError(expected);
    EXPECT_EQ(world.connect(server.port(), 1), false);
    EXPECT_EQ(server.seen(), "0/3 0/1");
    EXPECT_EQ(files::read(ProtoDescribe::cache_file()), cacheOf(md5(nonsense), nonsense));
    world.socket.Close();
    server.setSchema(good);
    EXPECT_EQ(world.connect(server.port()), true);
}

TEST(Connection, SpeaksAsTheServerDoesSinceItsUpdate)
{
    GameServer server;
    NetWorld world;
    EXPECT_TRUE(world.login(server.port()));
    world.socket.Close();
    server.forget();
    server.update();
    EXPECT_TRUE(world.login(server.port()));
    EXPECT_EQ(server.seen(), "0/3 0/1 12/2 12/7");
    EXPECT_EQ(ProtoDescribe::GetCurrent()->schema, server.schema());
}

TEST(Connection, AllowsOneAttemptAtATime)
{
    GameServer server;
    NetWorld world;
    int32_t results = 0;
    auto count = [&](bool) { ++results; };
    world.socket.Connect("127.0.0.1", server.port(), 3, count);
    // A second attempt during the first is an error of the caller, so it throws instead of
    // reporting through the callback.
    EXPECT_THROW(world.socket.Connect("127.0.0.1", server.port(), 3, count), std::logic_error);
    world.socket.Close(); // ends it silently
    EXPECT_EQ(world.connect(server.port()), true);
    // Checked after another connection has been made, which gives a late call from the closed
    // attempt time to show up.
    EXPECT_EQ(results, 0);
}

/// No name means this machine: first its address of IPv6, where the server doesn't listen.
TEST(Connection, TriesEachAddressOfAName)
{
    GameServer server;
    NetWorld world;
    EXPECT_EQ(world.connect(server.port(), 10, ""), true) << "the first one refuses";
    world.socket.Close();
    // Until now the first address refused at once. From here on an attempt there simply hangs, and
    // the client has to go on to the next address by itself.
    Swallower swallower(server.port());
    EXPECT_EQ(world.connect(server.port(), 10, ""), true) << "the first one never answers";
}

TEST(Connection, ReportsAHostWithoutAddress)
{
    NetWorld world;
    std::optional<bool> result;
    world.socket.Connect("no such host", 80, 3, [&](bool isConnected) { result = isConnected; });
    EXPECT_TRUE(world.until([&] { return result.has_value(); }));
    EXPECT_EQ(result, false);
    EXPECT_EQ(world.socket.state, State::ConnectError);
}

TEST(Connection, HoldsModulesBackUntilTheirDataIsThere)
{
    GameServer server;
    NetWorld world;
    ASSERT_EQ(world.connect(server.port()), true);
    std::string heard;
    auto hear = [&](int16_t module) {
        world.netMgr.Reg<Any>(module, -1,
                              [&heard, module](const Any&) { heard += std::to_string(module); });
    };
    hear(12);
    hear(33);
    // Sent before the push for module 12, so once 12 is heard, 33 has been passed over and isn't
    // merely late.
    server.push(33, -1); // too early, with a warning
    server.push(12, -1);
    EXPECT_TRUE(world.until([&] { return !heard.empty(); }));
    EXPECT_EQ(heard, "12");
    world.netMgr.Reg<Any>(12, -2, [&](auto&) { world.accountReady = true; });
    // The first frame makes the account ready and the second needs that. Sent in one piece, they
    // show that readiness is looked up for each message and not once for everything that arrived
    // together.
    Bytes both = server.frame(12, -2, {}), push = server.frame(33, -1, {}); // arrive together
    both.insert(both.end(), push.begin(), push.end());
    server.sendRaw(both);
    EXPECT_TRUE(world.until([&] { return heard == "1233"; }));
}

TEST(Connection, RefusesRequestsUntilTheSchemaIsThere)
{
    GameServer server;
    NetWorld world;
    std::optional<bool> result;
    server.trouble(Trouble::Late, {.at = Step::Schema});
    world.socket.Connect("127.0.0.1", server.port(), 10, [&](bool good) { result = good; });
    // This wait doesn't run the client, so it is still in Connecting although the server has the
    // connection. With world.until the loop below could miss that state.
    EXPECT_TRUE(meanwhile([&] { return server.connections() == 1; }));
    expectError("SendRequest is dis!");
    for (State state : {State::Connecting, State::SyncProto}) {
        EXPECT_TRUE(world.until([&] { return world.socket.state == state; }));
        world.socket.SendRequest<int32_t>(12, 2, {}, [](auto&) { ADD_FAILURE(); });
    }
    EXPECT_TRUE(world.until([&] { return result.has_value(); }));
    EXPECT_EQ(result, true);
    EXPECT_EQ(server.seen(), "0/1");
}

TEST(Connection, EndsWithALoginThatFailsWithoutACode)
{
    GameServer server;
    NetWorld world;
    ASSERT_EQ(world.connect(server.port()), true);
    expectError("服务器处理出错!");
    server.trouble(Trouble::ErrorBit, {.at = Step::Login});
    world.socket.SendRequest<bool>(12, 2, {}, [](auto&) { ADD_FAILURE(); });
    EXPECT_TRUE(world.until([&] { return world.socket.isOffline; }));
}

TEST(Connection, ForgetsTheRepliesOfAClosedOne)
{
    GameServer server;
    NetWorld world;
    ASSERT_TRUE(world.login(server.port()));
    // Holds back the messages that have arrived, so that a reply is still waiting when its
    // connection ends. Close and Destroy must drop it before delivery is allowed again; otherwise
    // it would turn up in the next login.
    world.netDispatcher.isStopMessage = true;
    world.socket.SendRequest<int32_t>(12, 2, {}, [](auto&) { ADD_FAILURE(); });
    EXPECT_TRUE(world.until([&] { return server.seen().ends_with("12/7 12/2"); }));
    server.hangUp();
    EXPECT_TRUE(world.until([&] { return world.socket.isOffline; })); // so the reply waits by now
    world.socket.Close();
    world.netMgr.Destroy();
    world.netDispatcher.isStopMessage = false;
    EXPECT_TRUE(world.login(server.port())); // or the log names a request that nobody has sent
}

TEST(Connection, SendsNothingWithoutAServer)
{
    NetWorld world;
    expectError("SendRequest is dis!");
    world.socket.SendRequest<int32_t>(12, 2, {}, [](auto&) { ADD_FAILURE(); });
    world.socket.Send(12, 2, {});
    // The refused calls have used up no number: 2 is what a first request gets.
    EXPECT_EQ(world.netMgr.GetNextSN(), 2);
    EXPECT_EQ(world.spinners, 0);
}

TEST(Connection, EndsWithARequestThatCannotBeWritten)
{
    GameServer server;
    NetWorld world;
    ASSERT_TRUE(world.login(server.port()));
    expectError("类型[signed char]无效");
    world.socket.SendRequest<int32_t>(33, 1, int8_t{1}, [](auto&) { ADD_FAILURE(); });
    // The spinner starts before the body is written, so the failure to write it has to end the
    // spinner as well.
    EXPECT_EQ(world.spinners, 1);
    EXPECT_TRUE(world.until([&] { return world.spinners == 0; }));
}

namespace {

/// Sends a request and answers what became of it:
///   -  the reply came
///   e  the callback heard of a failure
///   x  the reply was skipped: no spinner any more, but no callback either
///   s  the spinner stays
///   l  the loss was noticed
///
/// Only what must not happen is waited for briefly: a busy machine may take its time otherwise.
template <class T>
char askFor(NetWorld& world, int16_t module, int16_t command, char expected)
{
    std::optional<int32_t> code;
    world.socket.SendRequest<T>(module, command, {}, [&](const T& reply) {
        // From here on other modules are let through, as after a real login; play asks module 33
        // next.
        world.accountReady = true;
        if constexpr (std::same_as<T, int32_t>)
            code = reply;
        else
            code = reply.code;
    });
    auto isLost = [&] { return world.count("[网络连接断开!]") > 0; };
    // The long limit costs nothing if all goes well, since the wait ends with the reply or the
    // spinner.
    world.until([&] { return code || world.spinners == 0; }, expected == 's' ? 0.2f : 10.0f);
    bool isAnswered = world.spinners == 0;
    // The spinner went without a callback, which fits both a skipped reply and a loss not yet
    // noticed. The log decides between x and l.
    if (!code && isAnswered)
        world.until(isLost, expected == 'l' ? 10.0f : 0.3f);
    // Has to come before any return, because the callback refers to the local code.
    world.netMgr.Release(); // forgets the local callback
    if (isLost())
        return 'l';
    if (!code)
        return isAnswered ? 'x' : 's';
    return *code ? 'e' : '-';
}

/// 'f' if there is no connection, or what became of the first request that went wrong.
char play(NetWorld& world, uint16_t port, char expected)
{
    if (world.connect(port, expected == 'f' ? 0.3f : 10.0f) != true)
        return 'f';
    char login = askFor<NetProto::Result<NetProto::LoginInfoVo>>(world, 12, 7, expected);
    // The second request tells something only if the login went well; otherwise the login's
    // outcome stands.
    return login != '-' ? login : askFor<int32_t>(world, 33, 1, expected);
}

} // namespace

TEST(Connection, SurvivesEveryFaultAtEveryStep)
{
    // The outcomes have one letter for each step, so \"---ss-\" means that only the login and the
    // reply were left with a spinner. A header takes 25 bytes, hence the complaint \"size:25 24\".
    // 17 << 20 is refused as a length, while 1 << 20 is accepted and the client waits for bytes
    // that don't come.
    struct {
        const char* what;
        Trouble trouble;
        Where where;
        const char* outcomes; // at accept, MD5, schema, login, reply, idle
        const char* log;
    } cases[] = {
        {"silence", Trouble::Silence, {}, "fffsss", nullptr},
        {"hang-up", Trouble::Close, {}, "ffflll", nullptr},
        {"cut in the length", Trouble::CutFrame, {.byte = 3}, "ffflll", nullptr},
        {"cut in the body", Trouble::CutFrame, {.byte = 30}, "ffflll", nullptr},
        {"slow", Trouble::Slowly, {}, "------", nullptr},
        {"crowd", Trouble::Crowd, {}, "------", "moduleid:0 cmdid:-1 not find handler!"},
        {"negative length", Trouble::Length, {.length = -1}, "ffflll", "a frame of -1 bytes"},
        {"huge length", Trouble::Length, {.length = 17 << 20}, "ffflll", "a frame of 17825792 b"},
        {"no header", Trouble::Length, {.length = 0}, "-ffss-", "CheckReadSize size:1 0"},
        {"half a header", Trouble::Length, {.length = 24}, "-ffls-", "CheckReadSize size:25 24"},
        {"too long", Trouble::Length, {.length = 1 << 20}, "fffsss", nullptr},
        {"damaged packing", Trouble::BadPacking, {}, "-ffls-", "block"},
        {"meaningless body", Trouble::BadContent, {}, "-fflx-", "类型[48]无效"},
        {"unknown types", Trouble::OtherSchema, {}, "-fflx-", "类型定义[5]无效"},
        {"answered twice", Trouble::Twice, {}, "------", "sn:2 module:12 cmd:7"},
        {"late", Trouble::Late, {}, "------", nullptr},
        {"unknown number", Trouble::UnknownNumber, {}, "---ss-", "sn:1000000 module:12 cmd:7"},
        {"flag of a failure", Trouble::ErrorBit, {}, "--fee-", "服务器处理出错!"},
    };
    for (auto& one : cases)
        if (one.log)
            expectError(one.log);
    for (auto consequence : {"ip:127.0.0.1:", "the body is no ", "SendRequest is dis!",
                             "handler invoke error!", "not find handler!", "查找处理回调失败!"})
        allowError(consequence);
    GameServer server;
    server.answer(33, 1, [](auto&) { return 0; });
    for (auto& [what, trouble, where, outcomes, log] : cases) {
        std::string seen;
        for (Step step :
             {Step::Accept, Step::Md5, Step::Schema, Step::Login, Step::Reply, Step::Idle}) {
            NetWorld world;
            // Without a cached schema the client would ask for the whole one at once and this step
            // would not occur.
            if (step == Step::Md5)
                ProtoDescribe::Save(server.schema());
            where.at = step;
            server.trouble(trouble, where);
            // One letter is added per step, so the length of seen is also the index of the outcome
            // expected now.
            seen += play(world, server.port(), outcomes[seen.size()]);
            world.socket.Close();
            EXPECT_EQ(world.spinners, 0) << what;
            server.forget();
            // The same world must work again after the fault. What the first play left is cleared,
            // because askFor answers l as soon as it counts a loss and itself sets accountReady.
            world.calls.clear();
            world.accountReady = false;
            EXPECT_EQ(play(world, server.port(), '-'), '-') << what << " at " << seen.size();
        }
        EXPECT_EQ(seen, outcomes) << what;
    }
}
