#include "engine/platform/http.h"

#include "engine/engine.h"
#include "engine/guard.h"
#include "engine/text/parse.h"

#include <cassert>
#include <charconv>
#include <curl/curl.h>

namespace {

using Steady = std::chrono::steady_clock;

constexpr size_t mostData = 256 << 20; // that nobody took yet
constexpr double slowest = 1024;       // bytes a second, of an answer that may take its time

/// Addresses may come with blanks and Chinese characters, which don't travel as they are.
std::string encodedUrl(std::string_view url)
{
    std::string encoded;
    for (unsigned char c : url)
        encoded += c > ' ' && c < 0x7f ? std::string(1, char(c)) : filled("%{0:X2}", c);
    return encoded;
}

} // namespace

struct HttpRequest::Exchange {
    CURL* easy = curl_easy_init();
    curl_slist* headers = nullptr;
    char error[CURL_ERROR_SIZE] = "";
    int64_t progress = 0;
    const Steady::time_point begun = Steady::now();
    Steady::time_point lastProgress = begun;

    ~Exchange()
    {
        curl_easy_cleanup(easy);
        curl_slist_free_all(headers);
    }

    template <class T>
    T info(CURLINFO which) const
    {
        T value{};
        curl_easy_getinfo(easy, which, &value);
        return value;
    }
};

/// All requests that are under way. The engine's frame drives them; they end with it.
class HttpPump {
public:
    static std::shared_ptr<HttpPump> current()
    {
        static std::weak_ptr<HttpPump> present;
        auto pump = present.lock();
        if (!pump) {
            present = pump = std::make_shared<HttpPump>();
            Engine::current().join(Engine::Phase::Input, "http", [pump] { pump->update(); });
        }
        return pump;
    }

    HttpPump()
    {
        static CURLcode once = curl_global_init(CURL_GLOBAL_DEFAULT);
        (void)once;
        multi_ = curl_multi_init();
    }
    ~HttpPump()
    {
        while (!running_.empty())
            remove(*running_.back());
        curl_multi_cleanup(multi_);
    }

    void add(std::shared_ptr<HttpRequest> request)
    {
        curl_multi_add_handle(multi_, request->exchange_->easy);
        running_.push_back(std::move(request));
    }

    void remove(HttpRequest& request)
    {
        auto held = request.shared_from_this(); // its end may end others
        curl_multi_remove_handle(multi_, request.exchange_->easy);
        request.exchange_.reset();
        std::erase_if(running_, [&](auto& one) { return one.get() == &request; });
    }

    void update()
    {
        int ignored;
        curl_multi_perform(multi_, &ignored);
        auto present = running_;
        std::unordered_map<CURL*, CURLcode> ended;
        while (CURLMsg* message = curl_multi_info_read(multi_, &ignored))
            if (message->msg == CURLMSG_DONE)
                ended[message->easy_handle] = message->data.result;
        for (auto& request : present) {
            if (!request->exchange_)
                continue; // disposed by the callback of another
            auto found = ended.find(request->exchange_->easy);
            if (request->aborted_)
                request->end(HttpRequest::State::Aborted);
            else if (found != ended.end())
                finish(*request, found->second);
            else if (request->isStalled())
                request->end(HttpRequest::State::TimedOut);
            else
                request->deliver();
        }
    }

private:
    static void finish(HttpRequest& request, CURLcode result)
    {
        using State = HttpRequest::State;
        if (result == CURLE_OK)
            return request.end(State::Finished);
        if (request.error_.empty())
            request.error_ = curl_easy_strerror(result);
        request.errorDetail_ = request.exchange_->error;
        request.end(result == CURLE_OPERATION_TIMEDOUT ? State::ConnectionTimedOut : State::Error);
    }

    CURLM* multi_;
    std::vector<std::shared_ptr<HttpRequest>> running_;
};

HttpRequest::HttpRequest(std::string url, Callback callback)
    : url(std::move(url)), callback(std::move(callback))
{
}

HttpRequest::~HttpRequest() = default;

void HttpRequest::addField(std::string_view name, std::string_view value)
{
    post = true;
    bodyType_ = "application/x-www-form-urlencoded";
    body_ += (body_.empty() ? "" : "&") + http::escape(name) + "=" + http::escape(value);
}

void HttpRequest::setBody(std::string content, std::string_view type)
{
    post = true;
    bodyType_ = type;
    body_ = std::move(content);
}

void HttpRequest::send()
{
    assert(state_ == State::Initial);
    auto pump = HttpPump::current();
    state_ = State::Processing;
    exchange_ = std::make_unique<Exchange>();
    auto set = [easy = exchange_->easy](CURLoption option, auto value) {
        curl_easy_setopt(easy, option, value);
    };
    set(CURLOPT_URL, encodedUrl(url).c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    bool isSecure = equalIgnoringCase(std::string_view(url).substr(0, 8), "https://");
    set(CURLOPT_REDIR_PROTOCOLS_STR, isSecure ? "https" : "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_CONNECTTIMEOUT, long(std::max(connectTimeout, 5)));
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L); // don't wait for a name server when a request is dropped
    set(CURLOPT_ERRORBUFFER, exchange_->error);
    if (rangeStart > 0)
        set(CURLOPT_RANGE, (std::to_string(rangeStart) + "-").c_str());
    if (post) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(body_.size()));
        set(CURLOPT_POSTFIELDS, body_.c_str());
        exchange_->headers = curl_slist_append(nullptr, ("Content-Type: " + bodyType_).c_str());
        set(CURLOPT_HTTPHEADER, exchange_->headers);
    }
    using Reader = size_t (*)(char*, size_t, size_t, HttpRequest*);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_HEADERFUNCTION, Reader([](char* line, size_t, size_t size, HttpRequest* request) {
            request->readHeader({line, size});
            return size;
        }));
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_WRITEFUNCTION, Reader([](char* data, size_t, size_t size, HttpRequest* request) {
            return request->readData(bytesOf({data, size})) ? size : 0;
        }));
    pump->add(shared_from_this());
}

void HttpRequest::abort()
{
    aborted_ = true;
}

void HttpRequest::dispose()
{
    auto self = weak_from_this().lock();
    callback = {};
    receiver = {};
    if (exchange_)
        HttpPump::current()->remove(*this);
}

std::optional<std::string> HttpRequest::header(std::string_view name) const
{
    for (auto& [present, value] : headers_)
        if (equalIgnoringCase(present, name))
            return value;
    return {};
}

void HttpRequest::readHeader(std::string_view line)
{
    if (trimmed(line).empty()) {
        hasHead_ = status_ >= 200 && !(status_ / 100 == 3 && header("location"));
    } else if (line.starts_with("HTTP/")) {
        headers_.clear(); // those of the answer before a redirect
        status_ = 0;
        line = trimmed(line.substr(std::min(line.find(' '), line.size())));
        std::from_chars(line.data(), line.data() + line.size(), status_);
        statusText_ = trimmed(line.substr(std::min(line.find(' '), line.size())));
    } else if (auto colon = line.find(':'); colon != line.npos) {
        headers_.emplace_back(line.substr(0, colon), trimmed(line.substr(colon + 1)));
    }
}

bool HttpRequest::readData(ByteView bytes)
{
    bool isTakenMeanwhile = streamed || receiver.data;
    if (data_.size() + bytes.size() > (isTakenMeanwhile ? mostData : http::mostText)) {
        error_ = "The answer is too large";
        return false;
    }
    data_.insert(data_.end(), bytes.begin(), bytes.end());
    return true;
}

/// Anything since the last look? While it still connects, libcurl watches the time itself.
bool HttpRequest::isStalled()
{
    auto& e = *exchange_;
    auto connected = e.info<curl_off_t>(CURLINFO_PRETRANSFER_TIME_T);
    int64_t progress = e.info<curl_off_t>(CURLINFO_SIZE_DOWNLOAD_T) +
                       e.info<curl_off_t>(CURLINFO_SIZE_UPLOAD_T) +
                       e.info<long>(CURLINFO_HEADER_SIZE);
    auto now = Steady::now();
    if (!connected || progress != e.progress)
        e.lastProgress = now;
    e.progress = progress;
    auto passed = now - e.begun;
    bool isSlow = double(progress) < slowest * std::chrono::duration<double>(passed).count();
    return now - e.lastProgress > std::chrono::seconds(dataTimeout) ||
           (!streamed && isSlow && passed > std::chrono::seconds(wholeTimeout));
}

void HttpRequest::deliver()
{
    feedReceiver(false);
    if (streamed && !data_.empty())
        notify();
}

void HttpRequest::end(State state)
{
    auto self = shared_from_this();
    if (state != State::Finished && state != State::Aborted)
        deliver(); // what arrived before the failure counts
    if (!exchange_)
        return; // disposed meanwhile
    if (state == State::Finished)
        feedReceiver(true);
    state_ = aborted_ ? State::Aborted : state;
    if (exchange_)
        HttpPump::current()->remove(*this);
    notify();
}

void HttpRequest::feedReceiver(bool last)
{
    if (!receiver.data || !hasHead_)
        return;
    auto [length, data, end] = receiver; // they may dispose the request
    auto announced = header("content-length");
    if (!std::exchange(lengthTold_, true) && announced && length)
        guarded([&] { length(std::strtoll(announced->c_str(), nullptr, 10)); });
    if (!exchange_ || (data_.empty() && !last))
        return;
    bool taken = data_.empty();
    if (!taken)
        guarded([&] { taken = data(takeData()); });
    if (!taken)
        aborted_ = true;
    else if (last && end)
        guarded(end);
}

void HttpRequest::notify()
{
    auto held = callback; // it may clear or replace itself
    if (held)
        guarded([&] { held(*this); });
}

namespace http {

bool isUrl(std::string_view text)
{
    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    curl_url_set(url.get(), CURLUPART_URL, "http://host/", 0);
    return curl_url_set(url.get(), CURLUPART_URL, encodedUrl(text).c_str(),
                        CURLU_NON_SUPPORT_SCHEME) == CURLUE_OK;
}

std::string escape(std::string_view text)
{
    if (text.empty())
        return {}; // a length of 0 means all up to the closing zero
    std::unique_ptr<char, decltype(&curl_free)> escaped(
        curl_easy_escape(nullptr, text.data(), int(text.size())), curl_free);
    return escaped.get();
}

} // namespace http
