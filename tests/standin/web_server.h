#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace StandIn {

/// What may go wrong with the next answer of a path.
enum class Fault {
    Status,      // that status instead of the file
    LoginPage,   // status 200 and the page of a hotel's network instead of the file
    NoLength,    // the length is not announced
    BreakAfter,  // the connection breaks after n bytes
    Silence,     // nothing ever comes; after n bytes, if there is an n
    IgnoreRange, // the whole file with status 200, whatever part was asked for
    Redirect     // to the same path
};

struct WebRequest {
    std::string method;
    std::string target; // with the query
    std::string range;  // "0-" without one
    std::string type;   // of the body
    std::string body;
};

struct WebAnswer {
    int status = 200;
    std::string body;
};

/// A small web server on a thread and a free port of its own. It gives out what `serve` put under a
/// path; a file that changes on the server is served anew.
///
///     web.serve("/patchs/1.0.2.awb", patch);
///     web.fault("/patchs/1.0.2.awb", Fault::BreakAfter, 300);   // the next request only
///     EXPECT_EQ(web.seen("/patchs/1.0.2.awb"), "0- 300-");      // the ranges asked for, in order
class WebServer {
public:
    using Answer = std::function<WebAnswer(const WebRequest&)>;

    explicit WebServer(uint16_t port = 0);
    ~WebServer();

    /// The address of a path, or of the server.
    std::string url(std::string_view path = "") const;

    void serve(std::string path, std::string content);
    /// Answers by code, on the server's thread.
    void answer(std::string path, Answer answer);
    /// Faults of one path queue up.
    void fault(std::string path, Fault fault, int64_t n = 0);
    /// While it is closed, clients are refused.
    void close();
    void open();

    std::string seen(const std::string& path) const;
    std::vector<WebRequest> requests(const std::string& path) const;

private:
    struct Place {
        Answer answer;
        std::vector<std::pair<Fault, int64_t>> faults;
        std::vector<WebRequest> requests;
    };
    struct Connections;
    friend struct Connections;

    mutable std::mutex mutex_;
    std::map<std::string, Place> places_; // by path as text, not percent-encoded
    uint16_t port_;
    std::unique_ptr<Connections> connections_; // none while it is closed
    std::thread thread_;
};

} // namespace StandIn
