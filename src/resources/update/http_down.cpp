/*
 * Downloads over HTTP into memory or into a file, where it can go on from what an earlier try
 * left. Begin looks at the file and its record and sends a request from the byte where the file
 * ends; the request's callback then checks, writes and counts the body in parts. The owner polls
 * isDone, which also takes the last step: once a finished file is flushed on another thread, its
 * record is deleted. bytesDownloaded is both the write offset and the start of the range.
 */
#include "resources/update/http_down.h"

#include "engine/numbers.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "engine/time/clock.h"
#include "foundation/log/log.h"

namespace Tovu {
namespace {

constexpr size_t longestMessage = 200; // of an error page

std::string recordOf(const std::string& file)
{
    return file + "_size_";
}

/// Everything else that a server sends is no part of the file.
bool hasBody(const HttpRequest& answer)
{
    return answer.status() == 200 || answer.status() == 206;
}

std::string whyFailed(HttpRequest& answer)
{
    switch (answer.state()) {
    case HttpRequest::State::Processing:
    case HttpRequest::State::Finished:
        return filled("Request finished Successfully, but the server sent an error. Status Code: "
                      "{0}-{1} Message: {2}",
                      answer.status(), answer.statusText(),
                      textOf(answer.data()).substr(0, longestMessage));
    case HttpRequest::State::Aborted:
        return "Request Aborted!";
    case HttpRequest::State::ConnectionTimedOut:
        return "Connection Timed Out!";
    case HttpRequest::State::TimedOut:
        return "Processing the request Timed Out!";
    default:
        return "Request Finished with Error! " +
               (answer.error().empty() ? "No Exception"
                                       : answer.error() + "\n" + answer.errorDetail());
    }
}

} // namespace

HttpDown HttpFactory::Down(const std::string& url, int32_t timeout)
{
    HOTFIX_STATIC(Down, url, timeout);
    return ResumableHttpDown::Down(url, timeout);
}

HttpDown HttpFactory::Down(const std::string& url, const std::string& file, int32_t timeout)
{
    HOTFIX_STATIC(Down, url, file, timeout);
    return ResumableHttpDown::Down(url, file, timeout);
}

HttpDown ResumableHttpDown::Down(const std::string& url, int32_t timeout)
{
    HOTFIX_STATIC(Down, url, timeout);
    return Down(url, {}, timeout);
}

HttpDown ResumableHttpDown::Down(const std::string& url, const std::string& file, int32_t timeout)
{
    HOTFIX_STATIC(Down, url, file, timeout);
    auto down = std::make_shared<ResumableHttpDown>(url, timeout);
    down->Begin(file);
    return down;
}

ResumableHttpDown::ResumableHttpDown(const std::string& url, int32_t timeout)
    : IHttpDown(url), timeout(timeout)
{
    HOTFIX_CTOR(url, timeout);
}

// Gives -1 for a missing, unreadable or negative record and deletes one that makes no sense. 0 is
// a good value: the size was not known.
int64_t ResumableHttpDown::ReadTempSize(const std::string& file)
{
    HOTFIX_STATIC(ReadTempSize, file);
    auto text = files::readText(recordOf(file));
    if (!text)
        return -1;
    auto size = parseNumber<int64_t>(*text);
    if (!size || *size < 0)
        DeleteTempSize(file);
    return size ? std::max<int64_t>(-1, *size) : -1;
}

void ResumableHttpDown::WriteTempSize(const std::string& file, int64_t size)
{
    HOTFIX_STATIC(WriteTempSize, file, size);
    std::string text = std::to_string(size);
    File(recordOf(file), File::Create).write(0, bytesOf(text)); // one that is lost costs a download
}

void ResumableHttpDown::DeleteTempSize(const std::string& file)
{
    HOTFIX_STATIC(DeleteTempSize, file);
    Log::Guard([&] { files::remove(recordOf(file)); });
}

// An exception during the set-up does not leave here. It becomes the error of a finished download,
// so the owner learns of it by polling.
void ResumableHttpDown::Begin(const std::string& file)
{
    HOTFIX(Begin, file);
    downfile = file;
    bytesDownloaded = size = 0;
    temp_size = -1;
    try {
        if (!file.empty() && isComplete()) {
            size = bytesDownloaded;
            isDone_ = true;
        } else {
            send();
        }
    } catch (const std::exception& failure) {
        isDisk = true;
        error = failure.what();
        isDone_ = true;
        Log::Error("url:{0} error!", url);
        Log::Exception(failure);
    }
}

/// Whether the file needs no download. If it does, it is open from here on.
bool ResumableHttpDown::isComplete()
{
    if (!files::isFile(downfile))
        return false;
    temp_size = ReadTempSize(downfile);
    bytesDownloaded = files::size(downfile);
    if (temp_size < 0)
        return true;
    // All bytes came, but the record was left. With 1000 of 1000 there, a range from byte 1000
    // would have nothing to fetch.
    if (temp_size > 0 && temp_size == bytesDownloaded) {
        DeleteTempSize(downfile);
        return true;
    }
    fs = File(downfile, File::Extend);
    return false;
}

void ResumableHttpDown::send()
{
    isBegun = false;
    lastTime = Clock::realTime();
    last_size = bytesDownloaded;
    // The callback keeps a bare this, so the destructor has to drop the request, which it does
    // through OnDispose.
    request = std::make_shared<HttpRequest>(url, [this](HttpRequest& answer) {
        downfile.empty() ? OnFinishedByBytes(answer) : OnStreamRequest(answer);
    });
    request->streamed = !downfile.empty();
    request->rangeStart = bytesDownloaded;
    request->connectTimeout = timeout;
    request->send();
}

void ResumableHttpDown::OnFinishedByBytes(HttpRequest& answer)
{
    HOTFIX(OnFinishedByBytes, answer);
    if (answer.state() != HttpRequest::State::Finished || !answer.isSuccess())
        return OnError(whyFailed(answer));
    bytes = answer.takeData();
    size = bytesDownloaded = int64_t(bytes.size());
    isDone_ = true;
}

// Takes parts on the way as well as the end. A 416 means that the range starts behind the server's
// file; startOver then asks from byte 0, where another 416 is an error, so this can't go round for
// ever. An error answer that is still running is left until it ends or has more than 200 bytes to
// quote.
void ResumableHttpDown::OnStreamRequest(HttpRequest& answer)
{
    HOTFIX(OnStreamRequest, answer);
    bool isRunning = answer.state() == HttpRequest::State::Processing;
    bool isEnd = answer.state() == HttpRequest::State::Finished;
    try {
        if ((isRunning || isEnd) && answer.status() == 416 && bytesDownloaded > 0)
            startOver(); // the file there is shorter now
        else if ((isRunning || isEnd) && hasBody(answer))
            receive(answer, isEnd);
        else if (!isRunning || answer.data().size() > longestMessage)
            OnError(whyFailed(answer));
    } catch (const std::exception& failure) { // a file that misses bytes must not pass for complete
        Log::Exception(failure);
        isDisk = true;
        OnError(failure.what());
    }
}

void ResumableHttpDown::receive(HttpRequest& answer, bool isEnd)
{
    if (!std::exchange(isBegun, true) && !CheckFirstSize(answer))
        return startOver(); // the file there is another one now
    // Checked before the write, by the announced size and by the real one. With mostBytes at 100,
    // a size of 150 fails at the first part; with no size told, 90 bytes and 20 more fail at 110.
    // OnError closes the file before it is removed.
    if (std::max(size, bytesDownloaded + int64_t(answer.data().size())) > mostBytes) {
        OnError(filled("it has more than {0} bytes", mostBytes));
        return removeFile();
    }
    WriteStream(answer);
    if (isEnd)
        finish();
}

/// Learns the size before the first byte is written. False if what is in the file belongs to
/// another one.
bool ResumableHttpDown::CheckFirstSize(const HttpRequest& answer)
{
    HOTFIX(CheckFirstSize, answer);
    if (answer.status() == 200 && bytesDownloaded > 0) { // the whole file in spite of the range
        fs = File(downfile, File::Create);
        bytesDownloaded = last_size = 0;
        temp_size = -1;
    }
    // For a range, content-length is the rest alone: with 400 bytes there and 600 to come, size is
    // 1000. A record of 1000 lets the download go on, one of 900 makes the caller start over.
    auto length = parseNumber<int64_t>(answer.header("content-length").value_or(""));
    size = length ? *length + bytesDownloaded : 0;
    if (temp_size > 0)
        return !length || size == temp_size;
    // Has to be written before the body, or a part left by a sudden stop would pass for a complete
    // file.
    WriteTempSize(downfile, size);
    return true;
}

// The request, and the answer with it, may be gone after this, so callers return without touching
// them. Begin assigns to downfile, hence the copy.
void ResumableHttpDown::startOver()
{
    OnDispose();
    removeFile();
    Begin(std::string(downfile));
}

void ResumableHttpDown::removeFile() const
{
    // The file goes before its record: a record alone does no harm, as isComplete looks for the
    // file first, while a part without a record would count as complete.
    files::remove(downfile);
    files::remove(recordOf(downfile));
}

void ResumableHttpDown::WriteStream(HttpRequest& answer)
{
    HOTFIX(WriteStream, answer);
    if (!fs)
        fs = File(downfile, File::Create);
    Bytes data = answer.takeData();
    fs.write(bytesDownloaded, data);
    bytesDownloaded += int64_t(data.size());
    double now = Clock::realTime();
    // The speed is taken over a second or more: 3,000,000 bytes in 1.5 s give 2,000,000.
    if (now - lastTime < 1)
        return;
    speed = saturate<int32_t>(double(bytesDownloaded - last_size) / (now - lastTime));
    lastTime = now;
    last_size = bytesDownloaded;
}

/// Without a record it counts as complete, also after a power cut. So the disk has it first, and no
/// frame waits for that.
void ResumableHttpDown::finish()
{
    if (size && size != bytesDownloaded &&
        !equalIgnoringCase(url.substr(url.rfind('.') + 1), "txt"))
        Log::Error("url:{0} size error! {1}->{2}", url, size, bytesDownloaded);
    hasArrived = true;
    // The task owns the file from here on. A future from std::async waits in its destructor, so a
    // download that is dropped now still finishes the flush.
    flushing = std::async(std::launch::async, [file = std::move(fs)]() mutable { file.flush(); });
    OnDispose();
}

// get rethrows here, on the polling thread, what the flush threw. It also leaves flushing invalid,
// so isDone does not come back for the same flush.
void ResumableHttpDown::endFlush()
{
    try {
        flushing.get();
        DeleteTempSize(downfile);
        isDone_ = true;
    } catch (const std::exception& failure) {
        isDisk = true;
        OnError(failure.what());
    }
}

/// The file and its record stay for the next download.
void ResumableHttpDown::OnError(const std::string& text)
{
    HOTFIX(OnError, text);
    error = text;
    Log::Error("url:{0} error:{1}", url, text);
    OnDispose();
    isDone_ = true;
}

bool ResumableHttpDown::isDone()
{
    HOTFIX(isDone);
    if (flushing.valid() && flushing.wait_for(std::chrono::seconds(0)) == std::future_status::ready)
        endFlush();
    // No request, no flush and no end: the download was disposed of from outside. It gets an
    // error, or the owner would poll for ever.
    if (!isDone_ && !request && !flushing.valid())
        OnError("request == null");
    return isDone_;
}

void ResumableHttpDown::OnDispose()
{
    HOTFIX(OnDispose);
    fs.close();
    if (auto dropped = std::exchange(request, nullptr))
        dropped->dispose();
}

} // namespace Tovu
