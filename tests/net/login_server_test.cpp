#include "log_guard.h"
#include "standin/web_server.h"
#include "test_engine.h"

#include "engine/text/text.h"
#include "engine/time/calendar.h"
#include "engine/time/clock.h"
#include "net/login_server_mgr.h"
#include "net/needs.h"
#include "net/relay.h"
#include "net/server_get_time.h"

#include <gtest/gtest.h>

using namespace TQ;
using HttpState = HttpRequestHelper::ResponesState;

namespace {

// Writes each area as its index and its server ids in list order, with "!" after a recommended
// one. Area 0 with server 1 and the recommended server 2 gives "0:1 2! ".
std::string areasOf(const LoginServerMgr& servers)
{
    std::string text;
    for (auto& area : servers.GetServerAreaList()) {
        text += filled("{0}:", area->index);
        for (auto& server : area->servers)
            text += filled("{0}{1} ", server->id, server->isRecommended ? "!" : "");
    }
    return text;
}

/// "state code areas default"
std::string loginWith(TestEngine& engine, StandIn::WebServer& web, const std::string& body)
{
    web.serve("/login", body);
    std::string seen;
    // The callback writes to the local variable seen, so the function must not return before
    // until() has seen it filled. On a DecodeError the callback still runs, with a reply whose
    // code is 0.
    HttpRequestHelper::Request<LoginResultS2C>(
        web.url("/login"), HTTPMethods::Post, [&](HttpState state, const LoginResultS2C& reply) {
            LoginServerMgr servers;
            servers.Init(reply.content);
            auto server = servers.GetDefaultServer();
            seen = filled("{0} {1} {2}-> {3}", toText(state), reply.code, areasOf(servers),
                          server ? server->id : 0);
        });
    engine.until([&] { return !seen.empty(); });
    return seen;
}

} // namespace

TEST(LoginServer, MakesAreasAndADefaultOfEachReply)
{
    TestEngine engine;
    StandIn::WebServer web;
    // Ticks of 100 ns, 864000000000 to a day. sameDay lies 365 days before the timestamp of the
    // reply, on the same day of the year, and otherDay one day after it.
    const std::string sameDay = "638083008000000000";  // 2023-01-03
    const std::string otherDay = "638399232000000000"; // 2024-01-04
    auto reply = [&](const std::string& rest) {        // of 2024-01-03
        return R"({"code":0,"content":{"timestamp":638398368000000000,)" + rest + "}}";
    };
    // Areas hold a hundred ids and start at 1: 1 and 100 fall into area 0, 101 into area 1, 250
    // into area 2. In the case of the newest, server 2 is marked for its day and 3 for the latest
    // start; 4 starts at the same time but comes later in the list and gets no mark. A login
    // record decides the default before the start time does, unless its server is not in the list.
    struct {
        const char* what;
        std::string body;
        const char* seen;
    } cases[] = {
        {"no servers", reply(R"("servers":[],"records":[])"), "Normal 0 -> 0"},
        {"null everywhere",
         R"({"code":0,"content":{"servers":null,"records":null,"account":null,)"
         R"("updateNotices":null,"timestamp":null}})",
         "Normal 0 -> 0"},
        {"no content", R"({"code":-4,"content":null})", "Normal -4 -> 0"},
        {"areas of a hundred", reply(R"("servers":[{"id":250},{"id":1},{"id":100},{"id":101}])"),
         "Normal 0 2:250 0:1 100 1:101 -> 250"},
        {"the newest, and those of the same day",
         reply(R"("servers":[{"id":1},{"id":2,"startTime":)" + sameDay +
               R"(},{"id":3,"startTime":)" + otherDay + R"(},{"id":4,"startTime":)" + otherDay +
               R"(},{"id":5,"startTime":null}])"),
         "Normal 0 0:1 2! 3! 4 5 -> 3"},
        {"the latest login",
         reply(R"("servers":[{"id":1},{"id":2}],"records":[)"
               R"({"serverId":1,"loginTime":5},{"serverId":2,"loginTime":9}])"),
         "Normal 0 0:1 2 -> 2"},
        {"a login at a server that is gone",
         reply(R"("servers":[{"id":1},{"id":2,"startTime":5}],"records":[{"serverId":7}])"),
         "Normal 0 0:1 2! -> 2"},
        {"two of one id", reply(R"("servers":[{"id":1,"name":"a"},{"id":1,"name":"b"}])"),
         "Normal 0 0:1 -> 1"},
        {"impossible times",
         reply(R"("servers":[{"id":1,"startTime":-5},{"id":2,)"
               R"("startTime":99999999999999999999}])"),
         "Normal 0 0:1 2! -> 2"},
        {"broken", R"({"code":0,"content":)", "DecodeError 0 -> 0"},
        {"a text for a number", R"({"code":"x"})", "DecodeError 0 -> 0"},
    };
    for (auto& [what, body, seen] : cases)
        EXPECT_EQ(loginWith(engine, web, body), seen) << what;
}

TEST(LoginServer, ReadsAddresses)
{
    struct {
        const char* address;
        const char* ip;
        int32_t port;
        bool isError;
    } cases[] = {
        {"10.0.0.1:8001", "10.0.0.1", 8001, false},
        {"10.0.0.1:", "10.0.0.1", 0, false},
        {"10.0.0.1", "10.0.0.1", 0, false},
        {"", "", 0, false},
        {"10.0.0.1:x", "10.0.0.1", 0, true},
        {"a:8001x", "a", 0, true},
        {"a:65536", "a", 0, true},
        {"a:-1", "a", 0, true},
    };
    // A port that is absent or empty counts as 0 without an error. One with other characters in it
    // or outside 16 bits, such as 65536 or -1, also gives 0 but is reported. The host is returned
    // in each case.
    for (auto& [address, ip, port, isError] : cases) {
        ServerData server;
        server.address = address;
        // Must be announced before Port() is asked, since the error is logged during the calls
        // below.
        if (isError)
            expectError(filled("address {0} error!", address));
        EXPECT_EQ(server.Ip(), ip);
        EXPECT_EQ(server.Port(), port);
    }
    // Fields of their own win over the address: "b" and 2, not "a" and 1.
    auto given = fromJson<ServerData>(R"({"address":"a:1","ip":"b","port":2})");
    EXPECT_EQ(given.Ip(), "b");
    EXPECT_EQ(given.Port(), 2);
    given.port = 70000; // in 16 bits it would be another one
    // Cut to 16 bits, 70000 would pass as port 4464. The message names the address although the
    // number came from the port field.
    expectError("address a:1 error!");
    EXPECT_EQ(given.Port(), 0);
}

TEST(LoginServer, SelectsTheLatestServerThatIsStillThere)
{
    LoginServerMgr servers;
    LoginServerMgr::Area area;
    LoginServerMgr::Server server;
    // Before Init there is nothing to select, and the server comes back null.
    servers.GetSelectInfo(area, server);
    EXPECT_EQ(server, nullptr);
    EXPECT_EQ(servers.gameSign(), "");

    // The latest login, at time 7, belongs to server 9, which is not listed, so the one at time 5
    // on server 101 decides. That server has two records; the later one, with level 3, is the one
    // to be found.
    auto info = fromJson<Shared<LoginServerInfo>>(
        R"({"gameSign":"s","servers":[{"id":1},{"id":101}],"records":[{"serverId":101,"loginTime":5,
            "level":3},{"serverId":9,"loginTime":7},{"serverId":101,"loginTime":1,"level":2}],
            "updateNotices":[{"name":"old","start":1},{"name":"new","start":2}]})");
    servers.Init(info);
    servers.Init(nullptr); // changes nothing
    servers.GetSelectInfo(area, server);
    EXPECT_EQ(server->id, 101);
    EXPECT_EQ(area->index, 1);
    LoginRecord record;
    EXPECT_TRUE(servers.GetLoginRecordByServerId(101, record));
    EXPECT_EQ(record.level, 3);
    // A miss also clears the record: level goes back to 0 instead of keeping the 3 of the call
    // before.
    EXPECT_FALSE(servers.GetLoginRecordByServerId(1, record));
    EXPECT_EQ(record.level, 0);
    // Notices are ordered by start with the latest first, so the second one given comes out in
    // front.
    EXPECT_EQ(servers.GetUpdateNoticeList()[0].name, "new");
    EXPECT_EQ(servers.gameSign(), "s");
    EXPECT_EQ(servers.GetShowState(LoginServerMgr::Recommend), 0);
    EXPECT_EQ(servers.GetShowState(LoginServerMgr::CloseRegister), 1);
    EXPECT_EQ(servers.GetShowState(LoginServerMgr::Close), 2);
    EXPECT_EQ(servers.loginErrorTips().GetLoginError(-9), "运营商不存在");
    EXPECT_EQ(servers.loginErrorTips().GetLoginError(-12), "");
    EXPECT_EQ(servers.loginErrorTips().GetRequestError(HttpState::ParamError), "参数错误");
}

TEST(HttpRequestHelper, TellsEveryOutcomeByItsState)
{
    TestEngine engine;
    StandIn::WebServer web;
    // Sends back what the server received, which shows whether the arguments travelled in the
    // address or in the body.
    web.answer("/echo", [](auto& seen) {
        return StandIn::WebAnswer{200, seen.method + " " + seen.target + " " + seen.body};
    });
    web.serve("/cut", "half of it");
    web.fault("/cut", StandIn::Fault::BreakAfter, 4);
    // Arguments are a flat list of names and values in turn, so an odd number is a ParamError. The
    // "&" inside a value must become %26, or it would split the value in two. A transfer that is
    // cut off hands over no partial text: nothing follows its state.
    struct {
        const char* what;
        std::string url;
        HTTPMethods method;
        AnyList args;
        const char* seen;
    } cases[] = {
        {"arguments in the address",
         web.url("/echo"),
         HTTPMethods::Get,
         {"a", 1, "b", "x&y"},
         "Normal GET /echo?a=1&b=x%26y "},
        {"arguments as a form",
         web.url("/echo"),
         HTTPMethods::Post,
         {"a", 1, "b", "x&y"},
         "Normal POST /echo a=1&b=x%26y"},
        {"an odd number of them", web.url("/echo"), HTTPMethods::Get, {"a"}, "ParamError "},
        {"and in a form", web.url("/echo"), HTTPMethods::Post, {"a"}, "ParamError "},
        {"no address", "http://[", HTTPMethods::Get, {}, "ParamError "},
        {"no such page", web.url("/none"), HTTPMethods::Get, {}, "RequestError "},
        {"cut off", web.url("/cut"), HTTPMethods::Get, {}, "RequestError "},
    };
    for (auto& [what, url, method, args, expected] : cases) {
        std::string seen;
        HttpRequestHelper::Request<std::string>(
            url, method, [&](HttpState state, auto& text) { seen = toText(state) + " " + text; },
            args);
        engine.until([&] { return !seen.empty(); });
        EXPECT_EQ(seen, expected) << what;
    }

    std::string states;
    auto posted = [&](HttpState state) { states += toText(state); };
    HttpRequestHelper::Request_PostJson(web.url("/echo"), AnyMap{{"a", 1}}, posted);
    engine.until([&] { return !states.empty(); });
    EXPECT_EQ(web.requests("/echo").back().body, R"({"a":1})");
    HttpRequestHelper::Request_PostJson("http://[", {}, posted);
    // There is no until() before this check: a bad address is reported before Request_PostJson
    // returns.
    EXPECT_EQ(states, "NormalParamError");

    states.clear(); // a callback that fails hears of it
    HttpRequestHelper::Request<std::string>(web.url("/echo"), HTTPMethods::Get,
                                            [&](HttpState state, auto&) {
                                                states += toText(state) + " ";
                                                if (state == HttpState::Normal)
                                                    throw std::runtime_error("again");
                                            });
    // "Normal " has 7 characters, so more than 10 means that the second call has come as well.
    engine.until([&] { return states.size() > 10; });
    EXPECT_EQ(states, "Normal DecodeError ");
}

TEST(ServerGetTime, MovesWithTheDeviceBetweenReports)
{
    constexpr int64_t hour = 3600 * calendar::ticksPerSecond;
    Clock::setRealTime(0);
    calendar::set({hour * 24 * 1000});
    ServerGetTime clock;
    EXPECT_EQ(clock.GetCurrentTime(), calendar::now().ticks);
    // The report sets the server one hour ahead of the device. When the device then jumps from day
    // 1000 to day 2000, the hour must stay on top.
    clock.SetCurrentServerTime({calendar::now().ticks + hour});
    calendar::set({hour * 24 * 2000});
    EXPECT_EQ(clock.currentServerTime().ticks, hour * (24 * 2000 + 1));
    calendar::reset();
    Clock::reset();
}

TEST(Relay, PutsTheTargetBeforeThePart)
{
    Bytes sent;
    needs::transmit = [&](Bytes message) { sent = std::move(message); };
    Desc::Server relay;
    // Sends 3 bytes starting at offset 2, behind the target as a varint: the low seven bits of 300
    // with the continuation bit give 0xAC, the rest gives 0x02.
    relay.Send(300, Bytes{9, 8, 7, 6, 5, 4}, 2, 3);
    EXPECT_EQ(sent, (Bytes{0xAC, 0x02, 7, 6, 5}));
    // Two bytes out of a message of one must throw instead of reading past its end.
    EXPECT_THROW(relay.Send(1, Bytes{1}, 0, 2), std::out_of_range);
    relay.OnRec(sent);
    // transmit holds a reference to the local variable sent, so it has to be dropped before the
    // test ends.
    NeedBase::resetAll();
}
