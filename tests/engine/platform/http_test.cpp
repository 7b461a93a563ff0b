/*
 * Drives HttpRequest against a local web server whose answers and faults are set for a path
 * beforehand. Requests from the fixture count their callbacks and gather the data, and run sends
 * one and lets frames pass until it ends. Tests then compare the state, the text gathered and what
 * the server has seen. The state tells how the transfer ended and the status what the server said,
 * so a 404 is still Finished. Callbacks come while frames run and may themselves start or drop
 * requests.
 */
#include "standin/web_server.h"
#include "test_engine.h"

#include "engine/platform/http.h"
#include "engine/text/text.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

using State = HttpRequest::State;
using StandIn::Fault;

namespace {

struct Http : testing::Test {
    Shared<HttpRequest> request(std::string path)
    {
        auto one = std::make_shared<HttpRequest>(web.url(path), [this](HttpRequest& request) {
            ++calls;
            text += textOf(request.takeData());
        });
        return one;
    }

    /// Sends it and drives the frames until it ends, for some seconds at most.
    State run(const Shared<HttpRequest>& request)
    {
        // Cleared first, so calls and text belong to the latest run alone.
        calls = 0;
        text.clear();
        request->send();
        // If the time runs out first, the state returned is still Processing.
        engine.until([&] { return request->state() != State::Processing; });
        return request->state();
    }

    // Declared before engine and so destroyed after it: the server is still there while the engine
    // ends.
    StandIn::WebServer web;
    TestEngine engine;
    int calls = 0;
    std::string text;
};

} // namespace

TEST_F(Http, GetsAFileAndItsHeaders)
{
    web.serve("/数据 1.txt", "hello");
    auto get = request("/数据 1.txt");
    EXPECT_EQ(run(get), State::Finished);
    EXPECT_EQ(text, "hello");
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(get->isSuccess());
    EXPECT_EQ(get->header("content-length"), "5");
    EXPECT_EQ(get->header("x-none"), std::nullopt);

    auto missing = request("/none");
    EXPECT_EQ(run(missing), State::Finished);
    EXPECT_FALSE(missing->isSuccess());
    EXPECT_EQ(missing->status(), 404);
    EXPECT_EQ(missing->statusText(), "Not Found");
    EXPECT_EQ(text, "not found");
}

TEST_F(Http, PostsFieldsInOrderOrABody)
{
    web.answer("/login", [](auto& seen) { return StandIn::WebAnswer{200, seen.body}; });
    auto form = request("/login");
    form->addField("oid", "7");
    form->addField("authorizeCode", "a&b=c d+中");
    form->addField("empty", "");
    EXPECT_EQ(run(form), State::Finished);
    // The fields keep their order, and & = + and blanks in a value are escaped, so they can't pass
    // for separators.
    EXPECT_EQ(text, "oid=7&authorizeCode=a%26b%3Dc%20d%2B%E4%B8%AD&empty=");
    auto json = request("/login");
    json->setBody(R"({"a":1})");
    run(json);
    EXPECT_EQ(text, R"({"a":1})");
    auto bare = request("/login");
    // Makes it a POST though it has neither fields nor a body.
    bare->post = true;
    run(bare);
    auto seen = web.requests("/login");
    ASSERT_EQ(seen.size(), 3u);
    EXPECT_EQ(seen[0].type, "application/x-www-form-urlencoded");
    EXPECT_EQ(seen[1].type, "application/json");
    EXPECT_EQ(seen[2].method, "POST");
}

TEST_F(Http, StreamsLargeFilesAndParts)
{
    std::string file(3'000'000, 'x');
    // The last ten bytes can be told apart: a start at 2,999,993 is 3 into them and gives 3456789.
    file.replace(2'999'990, 10, "0123456789");
    web.serve("/file", file);
    auto streamed = request("/file");
    streamed->streamed = true;
    EXPECT_EQ(run(streamed), State::Finished);
    EXPECT_TRUE(text == file);
    EXPECT_GT(calls, 1);

    auto part = request("/file");
    part->rangeStart = 2'999'993;
    EXPECT_EQ(run(part), State::Finished);
    EXPECT_EQ(part->status(), 206);
    EXPECT_EQ(text, "3456789");
    part = request("/file");
    // The length of the file, one past its last byte, so there is nothing to send and 416 comes
    // back.
    part->rangeStart = 3'000'000;
    run(part);
    EXPECT_EQ(part->status(), 416);
    EXPECT_EQ(web.seen("/file"), "0- 2999993- 3000000-");
}

TEST_F(Http, AReceiverTakesTheDataPieceByPiece)
{
    web.serve("/file", "0123456789");
    std::string heard;
    auto get = request("/file");
    get->receiver = {[&](int64_t length) { heard += std::to_string(length) + ":"; },
                     [&](ByteView data) { return heard += textOf(data), true; },
                     [&] { heard += " end"; }};
    EXPECT_EQ(run(get), State::Finished);
    EXPECT_EQ(heard, "10:0123456789 end");
    // The receiver has taken the data, so the callback finds nothing to gather.
    EXPECT_EQ(text, "");

    auto refused = request("/file");
    // Returning false ends the request as Aborted, and the callback still comes once.
    refused->receiver.data = [](ByteView) { return false; };
    EXPECT_EQ(run(refused), State::Aborted);
    EXPECT_EQ(calls, 1);
}

TEST_F(Http, TellsFailuresApart)
{
    web.serve("/file", "0123456789");
    web.fault("/file", Fault::BreakAfter, 4);
    auto broken = request("/file");
    broken->streamed = true;
    EXPECT_EQ(run(broken), State::Error);
    EXPECT_EQ(text, "0123") << "what arrived counts";
    EXPECT_FALSE(broken->error().empty());
    // One call for the four bytes that came and one for the end.
    EXPECT_EQ(calls, 2);

    web.fault("/file", Fault::Silence, 4);
    auto silent = request("/file");
    silent->dataTimeout = 0;
    EXPECT_EQ(run(silent), State::TimedOut);

    web.fault("/slow", Fault::Silence, 4);
    auto slow = request("/slow");
    slow->wholeTimeout = 0;
    EXPECT_EQ(run(slow), State::TimedOut);
    web.answer("/late", [](auto&) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1100));
        return StandIn::WebAnswer{200, "x"};
    });
    auto steady = request("/late");
    // 4000 bytes in 1.1 s are about 3.6 KB a second, enough to outlast the limit of 1 s.
    steady->addField("text", std::string(4000, 'x'));
    steady->wholeTimeout = 1;
    EXPECT_EQ(run(steady), State::Finished)
        << "it takes its time, but more than 1 KB a second pass";
    // Without streaming the 17 MiB would have to be gathered whole, which ends in Error.
    web.serve("/long", std::string(17 << 20, 'x'));
    EXPECT_EQ(run(request("/long")), State::Error);

    // Six redirects in a row are too many, while a single one is followed to the file.
    for (int i = 0; i < 6; ++i)
        web.fault("/file", Fault::Redirect);
    EXPECT_EQ(run(request("/file")), State::Error);
    web.fault("/file", Fault::Redirect);
    EXPECT_EQ(run(request("/file")), State::Finished);

    struct {
        const char* what;
        const char* url;
    } cases[] = {{"nobody listens", "http://127.0.0.1:1/"},
                 {"a local file", "file:///etc/passwd"},
                 {"no address", "http://"},
                 {"nothing", ""}};
    for (auto& [what, url] : cases) {
        auto bad = std::make_shared<HttpRequest>(url);
        EXPECT_EQ(run(bad), State::Error) << what;
        EXPECT_TRUE(bad->data().empty()) << what;
    }
}

TEST_F(Http, ConnectingTimesOutAfterFiveSeconds)
{
    // A listener that accepts nobody lets a few in and keeps all others waiting.
    int listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
    socklen_t size = sizeof address;
    ASSERT_EQ(bind(listener, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(listen(listener, 0), 0);
    // Binding to port 0 let the system choose a free port, which is read back here for the address
    // below.
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    std::vector<int> inside(4);
    // These fill the listener's short queue, so the request after them can't connect. They don't
    // block, so the test goes on while some still wait.
    for (int& one : inside) {
        one = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
        (void)connect(one, reinterpret_cast<sockaddr*>(&address), size);
    }
    auto get =
        std::make_shared<HttpRequest>(filled("http://127.0.0.1:{0}/", ntohs(address.sin_port)));
    // Asking for 1 s doesn't shorten the wait to that: more than 4 s are expected below.
    get->connectTimeout = 1;
    auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(run(get), State::ConnectionTimedOut);
    EXPECT_GT(std::chrono::steady_clock::now() - start, std::chrono::seconds(4));
    for (int one : inside)
        close(one);
    close(listener);
}

TEST_F(Http, CallbacksMayDropAndStartRequests)
{
    web.serve("/file", std::string(100'000, 'x'));
    Shared<HttpRequest> first, second = request("/file");
    first = std::make_shared<HttpRequest>(web.url("/file"), [&](HttpRequest& request) {
        // The request is dropped inside its own callback, and run then drives frames from there,
        // so both have to work in the middle of a frame.
        request.dispose();
        run(second);
    });
    first->streamed = true;
    run(first);
    EXPECT_EQ(second->state(), State::Finished);
    // run(second) cleared text, so these are the bytes of the second request alone.
    EXPECT_EQ(text.size(), 100'000u);

    web.fault("/file", Fault::Silence, 10);
    auto aborted = request("/file");
    aborted->streamed = true;
    aborted->callback = [&](HttpRequest& request) { request.abort(); };
    EXPECT_EQ(run(aborted), State::Aborted);
}

TEST_F(Http, ForgottenRequestsEndAndTheEngineTakesTheRestAlong)
{
    web.serve("/file", "x");
    // The caller keeps no pointer, yet the request lives on until its callback has come.
    request("/file")->send();
    EXPECT_TRUE(engine.until([&] { return calls == 1; }));
    web.fault("/file", Fault::Silence);
    auto kept = request("/file");
    kept->send();
    request("/file")->send();
    engine.frames(3);
    // Shuts down after requests were sent and one was left in silence. Dropping it afterwards must
    // still work, and so must a new request, whose single call shows that the old ones report
    // nothing more.
    Engine::current().shutDown();
    kept->dispose();
    EXPECT_EQ(run(request("/file")), State::Finished);
    EXPECT_EQ(calls, 1);
}

TEST(HttpUrls, AreCheckedAndEscaped)
{
    // Relative paths and the empty text count as addresses. A blank may stand in the query but not
    // in the host, and a port beyond 65535 is refused.
    for (auto good : {"http://a.b/c?d=e f", "https://a.b:80", "/a/b", "版本.txt", ""})
        EXPECT_TRUE(http::isUrl(good)) << good;
    for (auto bad : {"http://", "http://a b/", "http://a:99999999/"})
        EXPECT_FALSE(http::isUrl(bad)) << bad;
    // Escapes a single part of an address, so the slash is escaped too, while ~ stays.
    EXPECT_EQ(http::escape("a/b c~"), "a%2Fb%20c~");
    EXPECT_EQ(http::escape(""), "");
}
