/*
 * Downloads one address into memory or onto the end of a file, going on from what the file already
 * holds. Begin opens the file and sends the request; its callbacks count and store the body, and
 * `end` turns the answer into success or an error. bytesDownloaded ties these together as the
 * start of the range, the place of the next write and the length to compare with the server's. The
 * owner has to keep asking isDone, since the wait for the first answer is timed there.
 */
#include "resources/update/web_request_down.h"

#include "engine/numbers.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "foundation/log/log.h"

#include <random>

namespace Tovu {

// Counts only until the first sign of an answer; from then on the request's own time limits apply.
constexpr double answerTime = 5; // seconds

HttpDown WebRequestDown::Down(const std::string& url, int32_t timeout)
{
    HOTFIX_STATIC(Down, url, timeout);
    return Down(url, {}, timeout);
}

HttpDown WebRequestDown::Down(const std::string& url, const std::string& file, int32_t timeout)
{
    HOTFIX_STATIC(Down, url, file, timeout);
    auto down = std::make_shared<WebRequestDown>(url, timeout);
    down->Begin(file);
    return down;
}

WebRequestDown::WebRequestDown(const std::string& url, int32_t timeout)
    : IHttpDown(url), timeout(timeout)
{
    HOTFIX_CTOR(url, timeout);
}

int32_t WebRequestDown::GetNextRandom()
{
    HOTFIX_STATIC(GetNextRandom);
    // -1 marks a count not yet begun. A remainder of 0 starts it at 1, so the first number handed
    // out is 2. All downloads share the count and therefore get different numbers.
    if (random_count == -1)
        random_count = int32_t(std::random_device()() % 9'999'999) + 1;
    return ++random_count;
}

void WebRequestDown::Begin(const std::string& file)
{
    HOTFIX(Begin, file);
    this->file = file;
    startTime = last_time = Clock::realTime();
    try {
        // A file that can't be opened ends the download before any request exists; the caller
        // learns of it from isDone and `error`.
        open();
    } catch (const std::exception& failure) {
        error = failure.what();
        isDone_ = true;
        return Log::Exception(failure);
    }
    // The callbacks hold a bare `this`, which is why the destructor disposes of the request.
    request = std::make_shared<HttpRequest>(filled("{0}?{1}", url, GetNextRandom()),
                                            [this](HttpRequest& answer) { end(answer); });
    // A file of 1000 bytes holds the bytes 0 to 999, so the range starts at 1000; an empty one
    // starts at 0.
    request->rangeStart = bytesDownloaded;
    request->receiver.length = [this](int64_t length) { ReceiveContentLength(length); };
    request->receiver.data = [this](ByteView data) { return ReceiveData(data); };
    if (timeout > 0)
        request->dataTimeout = timeout;
    // A big file may take long as long as data keeps coming, so the limit on the whole time is
    // lifted for files.
    if (!file.empty())
        request->wholeTimeout = std::numeric_limits<int32_t>::max();
    request->send();
}

void WebRequestDown::open()
{
    if (file.empty())
        return;
    fs = File(file, File::Extend);
    bytesDownloaded = fs.size();
}

/// Or a part of it; the rest are error pages, of which the end tells.
bool WebRequestDown::isFile() const
{
    return request->status() == 200 || request->status() == 206;
}

void WebRequestDown::ReceiveContentLength(int64_t length)
{
    HOTFIX(ReceiveContentLength, length);
    isDowning = true;
    // The length covers only what is sent now: 600 bytes in a 206 answer after 400 held make 1000,
    // while a 200 answer already tells the whole.
    if (isFile())
        size = length + (request->status() == 206 ? bytesDownloaded : 0);
}

bool WebRequestDown::ReceiveData(ByteView data)
{
    HOTFIX(ReceiveData, data);
    isDowning = true;
    // The body of an error page is passed over, or it would end up inside the file.
    if (!isFile())
        return true;
    // Only downloads into memory are limited; the test comes before the data is stored.
    if (file.empty() && bytes.size() + data.size() > http::mostText)
        return false;
    return Log::Guard([&] {
        // Asked only for the first piece of the body, for a later one would wipe out what has just
        // been written. With 400 bytes held and status 200, the file starts again from 0.
        if (!std::exchange(isBegun, true) && request->status() == 200 && bytesDownloaded > 0) {
            fs = File(file, File::Create); // the whole file in spite of the range
            bytesDownloaded = 0;
        }
        if (file.empty())
            bytes.insert(bytes.end(), data.begin(), data.end());
        else
            fs.write(bytesDownloaded, data);
        // Moves on only after the write, which uses it as the offset.
        bytesDownloaded += int64_t(data.size());
        if (Clock::realTime() - last_time < 1) {
            total_length += int64_t(data.size());
            return;
        }
        speed = saturate<int32_t>(total_length);
        last_time = Clock::realTime();
        total_length = 0;
    });
}

void WebRequestDown::end(HttpRequest& answer)
{
    // Without a finished request there is no status to judge, so this test comes first.
    if (answer.state() != HttpRequest::State::Finished)
        return OnError(answer.error().empty() ? "aborted" : answer.error());
    if (!isFile() && !isComplete(answer))
        return OnError(filled("responseCode:{0}", answer.status()));
    CompleteContent();
}

void WebRequestDown::CompleteContent()
{
    HOTFIX(CompleteContent);
    // The file must be closed before isDone_ is set, because the caller may use it right after.
    OnDispose();
    isDone_ = true;
}

/// There is nothing behind what we have, which is as long as the server's file.
bool WebRequestDown::isComplete(const HttpRequest& answer) const
{
    return answer.status() == 416 &&
           answer.header("content-range") == filled("bytes */{0}", bytesDownloaded);
}

/// A file that is longer than the server's is none of it.
void WebRequestDown::OnError(const std::string& text)
{
    HOTFIX(OnError, text);
    // Has to be worked out before OnDispose, which empties `request`. After other failures a file
    // with content stays, and the next download continues it.
    bool isUseless = bytesDownloaded == 0 || (request && request->status() == 416);
    OnDispose();
    if (!file.empty() && isUseless)
        Log::Guard([this] { files::remove(file); });
    error = text;
    isDone_ = true;
}

bool WebRequestDown::isDone()
{
    HOTFIX(isDone);
    if (!isDone_ && !isDowning && Clock::realTime() - startTime >= answerTime)
        OnError("timeout");
    return isDone_;
}

void WebRequestDown::OnDispose()
{
    HOTFIX(OnDispose);
    fs.close();
    // The member is emptied first, so a repeated call, such as the destructor's, finds nothing
    // more to dispose of.
    if (auto dropped = std::exchange(request, nullptr))
        dropped->dispose();
}

} // namespace Tovu
