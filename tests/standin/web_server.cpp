/*
 * Serves HTTP on the loopback address from one thread, which runs a coroutine that accepts and one
 * more for each connection. A request is noted under its path, takes the first waiting fault, if
 * any, and becomes the bytes of a reply. The places are shared with the callers' threads under a
 * mutex. They outlive close and open, which only destroy and rebuild the connections.
 */
#include "standin/web_server.h"

#include <boost/asio.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>

#include <charconv>

namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::ip::tcp;
using Parser = http::request_parser<http::string_body>;

namespace StandIn {
namespace {

std::string decoded(std::string_view text)
{
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        int code = 0;
        // "%41" becomes "A". A percent sign with fewer than two characters behind it, or with
        // others such as "zz", stays as it is.
        bool escaped = text[i] == '%' && i + 2 < text.size() &&
                       std::from_chars(&text[i + 1], &text[i + 3], code, 16).ptr == &text[i + 3];
        plain += escaped ? char(code) : text[i];
        i += escaped ? 2 : 0;
    }
    return plain;
}

std::string field(const Parser& parser, http::field name)
{
    // A missing field gives an empty text.
    auto value = parser.get()[name];
    return {value.data(), value.size()};
}

/// How the bytes of an answer go out.
struct Reply {
    std::string bytes;
    bool close = false;
    bool hang = false;
};

// Each line in `more` brings its own line end; the last one here makes the blank line that ends
// the head.
std::string head(int status, std::string_view more)
{
    auto reason = http::obsolete_reason(http::int_to_status(unsigned(status)));
    return "HTTP/1.1 " + std::to_string(status) + " " + std::string(reason) + "\r\n" +
           std::string(more) + "\r\n";
}

std::string lengthLine(size_t length)
{
    return "Content-Length: " + std::to_string(length) + "\r\n";
}

std::string whole(int status, std::string_view body)
{
    return head(status, lengthLine(body.size())) + std::string(body);
}

/// Of a range "n-", the only kind that a client of ours asks for.
size_t startOf(const std::string& range)
{
    // "300-" gives 300, as the reading stops at the dash.
    return std::strtoull(range.c_str(), nullptr, 10);
}

std::string part(const WebAnswer& answer, const std::string& range)
{
    // Of 1000 bytes, "300-" gets status 206, "bytes 300-999/1000" and a length of 700. "1000-"
    // lies behind the end and gets 416.
    size_t start = startOf(range), size = answer.body.size();
    if (answer.status != 200 || start == 0)
        return whole(answer.status, answer.body);
    std::string all = "/" + std::to_string(size) + "\r\n";
    if (start >= size)
        return head(416, "Content-Range: bytes *" + all + lengthLine(0));
    std::string span = std::to_string(start) + "-" + std::to_string(size - 1);
    return head(206, "Content-Range: bytes " + span + all + lengthLine(size - start)) +
           answer.body.substr(start);
}

Reply faulty(Fault fault, size_t n, const WebRequest& request, const WebAnswer& answer)
{
    std::string sound = part(answer, request.range);
    // n counts bytes of the body, so the head goes out whole. An n beyond the end cuts nothing
    // off.
    size_t cut = sound.find("\r\n\r\n") + 4 + n;
    switch (fault) {
    case Fault::Status:
        return {whole(int(n), "no such luck")};
    case Fault::LoginPage:
        return {whole(200, "<html><body>Welcome! Please sign in.</body></html>")};
    case Fault::NoLength:
        // Without a length, only the closed connection tells the client where the body ends.
        return {head(200, "Connection: close\r\n") + answer.body, true};
    case Fault::BreakAfter:
        // The head still announces the full length, by which the client can tell that bytes are
        // missing.
        return {sound.substr(0, cut), true};
    case Fault::Silence:
        return {n ? sound.substr(0, cut) : "", false, true};
    case Fault::IgnoreRange:
        return {whole(answer.status, answer.body)};
    case Fault::Redirect:
        // The fault is used up by now, so a client that follows gets the file, unless more faults
        // wait.
        return {head(302, "Location: " + request.target + "\r\n" + lengthLine(0))};
    }
    return {};
}

} // namespace

struct WebServer::Connections {
    Connections(WebServer& server, uint16_t port)
        : server(server), acceptor(io, {asio::ip::address_v4::loopback(), port})
    {
        // The acceptor listens already, so clients can connect before the thread runs this.
        asio::co_spawn(io, accept(), asio::detached);
    }

    asio::awaitable<void> accept()
    {
        while (true) {
            tcp::socket socket = co_await acceptor.async_accept(asio::use_awaitable);
            asio::co_spawn(io, talk(std::move(socket)), asio::detached);
        }
    }

    /// Ends by the exception of a closed connection.
    asio::awaitable<void> talk(tcp::socket socket)
    {
        // Outside the loop, since a read may bring in the start of the next request.
        boost::beast::flat_buffer buffer;
        Reply reply;
        while (!reply.close) {
            Parser parser;
            parser.body_limit(16 << 20);
            co_await http::async_read(socket, buffer, parser, asio::use_awaitable);
            reply = replyTo(parser);
            co_await asio::async_write(socket, asio::buffer(reply.bytes), asio::use_awaitable);
            if (reply.hang) {
                // Holds the connection open without a word until close destroys it.
                asio::steady_timer never(io, asio::steady_timer::time_point::max());
                co_await never.async_wait(asio::use_awaitable);
            }
        }
    }

    Reply replyTo(const Parser& parser)
    {
        auto target = parser.get().target(), method = parser.get().method_string();
        WebRequest request{std::string(method), std::string(target),
                           field(parser, http::field::range),
                           field(parser, http::field::content_type), parser.get().body()};
        // "bytes=300-" becomes "300-", the form that seen reports.
        request.range = request.range.empty() ? "0-" : request.range.substr(strlen("bytes="));

        Answer answer;
        std::optional<std::pair<Fault, int64_t>> fault;
        {
            // Held only while the place is read and changed. The answer is copied and called after
            // that, so it may itself use serve or fault without locking the mutex twice.
            std::lock_guard lock(server.mutex_);
            // Creates the place if there is none, so requests for paths that were never served are
            // noted, too.
            auto& place = server.places_[decoded(request.target.substr(0, target.find('?')))];
            place.requests.push_back(request);
            answer = place.answer;
            if (!place.faults.empty()) {
                fault = place.faults.front();
                place.faults.erase(place.faults.begin());
            }
        }
        // Runs on the thread of all connections: an answer that takes long holds up the others.
        WebAnswer sound = answer ? answer(request) : WebAnswer{404, "not found"};
        return fault ? faulty(fault->first, size_t(fault->second), request, sound)
                     : Reply{part(sound, request.range)};
    }

    WebServer& server;
    asio::io_context io;
    tcp::acceptor acceptor;
};

WebServer::WebServer(uint16_t port) : port_(port)
{
    open();
}

WebServer::~WebServer()
{
    close();
}

void WebServer::open()
{
    if (connections_)
        return;
    connections_ = std::make_unique<Connections>(*this, port_);
    // Port 0 lets the system choose. Keeping its choice makes a later open use the same port, so
    // addresses given out before stay right.
    port_ = connections_->acceptor.local_endpoint().port();
    thread_ = std::thread([this] { connections_->io.run(); });
}

void WebServer::close()
{
    if (!connections_)
        return;
    // The thread must have left run before the connections are destroyed. An answer must not call
    // this, as its thread would wait for itself.
    connections_->io.stop();
    thread_.join();
    connections_.reset();
}

std::string WebServer::url(std::string_view path) const
{
    return "http://127.0.0.1:" + std::to_string(port_) + std::string(path);
}

void WebServer::serve(std::string path, std::string content)
{
    answer(std::move(path), [content = std::move(content)](auto&) {
        return WebAnswer{200, content};
    });
}

void WebServer::answer(std::string path, Answer answer)
{
    std::lock_guard lock(mutex_);
    // Faults that wait and requests noted so far stay. A fault may also be queued before the path
    // is served.
    places_[std::move(path)].answer = std::move(answer);
}

void WebServer::fault(std::string path, Fault fault, int64_t n)
{
    std::lock_guard lock(mutex_);
    places_[std::move(path)].faults.emplace_back(fault, n);
}

std::vector<WebRequest> WebServer::requests(const std::string& path) const
{
    std::lock_guard lock(mutex_);
    auto found = places_.find(path);
    // A copy, since the server's thread may add requests once the lock is gone.
    return found == places_.end() ? std::vector<WebRequest>() : found->second.requests;
}

std::string WebServer::seen(const std::string& path) const
{
    std::string ranges;
    for (auto& request : requests(path))
        ranges += (ranges.empty() ? "" : " ") + request.range;
    return ranges;
}

} // namespace StandIn
