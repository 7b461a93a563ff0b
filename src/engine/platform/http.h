#pragma once
#include "engine/files/bytes.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

/// What wants an answer piece by piece. Each part may be empty.
struct HttpReceiver {
    std::function<void(int64_t length)> length; // if the server tells it, when the answer begins
    std::function<bool(ByteView data)> data;    // false refuses it: the request ends as aborted
    std::function<void()> end;                  // the whole answer has arrived
};

/// One request over HTTP or HTTPS and its answer. Everything happens on the main thread, and only
/// the engine's frame calls back.
///
///     auto request = std::make_shared<HttpRequest>(url, [](HttpRequest& request) { ... });
///     request->addField("oid", "7");
///     request->send();
///
/// A request that was sent lives until its end, whether anybody keeps it or not.
class HttpRequest : public std::enable_shared_from_this<HttpRequest> {
public:
    enum class State {
        Initial,
        Processing,
        Finished, // answered, with whatever status
        Error,
        Aborted,
        ConnectionTimedOut,
        TimedOut // connected, but no data for `dataTimeout`, or not all in `wholeTimeout`
    };
    using Callback = std::function<void(HttpRequest&)>;

    explicit HttpRequest(std::string url, Callback callback = {});
    ~HttpRequest();

    // To be set before `send`.
    std::string url;
    Callback callback;          // called at the end; clear it to detach
    bool streamed = false;      // the callback also hears each delivery of data
    HttpReceiver receiver;      // takes the data if it has a `data`
    int64_t rangeStart = 0;     // asks for the bytes from here to the end
    int32_t connectTimeout = 5; // seconds, at least 5
    int32_t dataTimeout = 30;
    int32_t wholeTimeout = 60; // for all of an answer, unless it is streamed or 1 KB a second come
    bool post = false;
    /// Both make it a POST: a form of fields in this order, or a body of that type.
    void addField(std::string_view name, std::string_view value);
    void setBody(std::string content, std::string_view type = "application/json");

    void send();
    void abort();   // ends at the next update, with the callback
    void dispose(); // ends now, without

    State state() const { return state_; }
    int32_t status() const { return status_; }
    const std::string& statusText() const { return statusText_; }
    bool isSuccess() const { return (status_ >= 200 && status_ < 300) || status_ == 304; }
    /// The first value of that header, in whatever letter case.
    std::optional<std::string> header(std::string_view name) const;
    /// What has arrived and was not taken yet. In the last callback that is all the rest.
    Bytes takeData() { return std::exchange(data_, {}); }
    const Bytes& data() const { return data_; }
    /// Of the states but Finished: what happened, and more about it.
    const std::string& error() const { return error_; }
    const std::string& errorDetail() const { return errorDetail_; }

private:
    friend class HttpPump;
    struct Exchange;

    void readHeader(std::string_view line);
    bool readData(ByteView bytes);
    void end(State state);
    void deliver();
    void feedReceiver(bool last);
    void notify();
    bool isStalled();

    State state_ = State::Initial;
    int32_t status_ = 0;
    std::string statusText_, error_, errorDetail_;
    std::vector<std::pair<std::string, std::string>> headers_;
    Bytes data_;
    std::string body_, bodyType_;
    bool aborted_ = false;
    bool hasHead_ = false; // of the answer that counts, not of a redirect
    bool lengthTold_ = false;
    std::unique_ptr<Exchange> exchange_;
};

namespace http {

/// The longest answer that is collected in memory.
inline constexpr size_t mostText = 16 << 20;

/// Whether the text can be read as an address, absolute or relative.
bool isUrl(std::string_view text);
/// Percent-encodes everything but letters, digits and "-._~".
std::string escape(std::string_view text);

} // namespace http
