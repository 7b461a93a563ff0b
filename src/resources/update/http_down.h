#pragma once
#include "engine/files/files.h"
#include "engine/platform/http.h"

#include <future>

namespace Tovu {

/// A download that was started with its creation and is asked once a frame. It ends when nobody
/// keeps it.
class IHttpDown {
public:
    explicit IHttpDown(std::string url) : url(std::move(url)) {}
    IHttpDown(const IHttpDown&) = delete;
    virtual ~IHttpDown() = default;

    virtual bool isDone() = 0;
    /// Closes the file and drops the request.
    virtual void OnDispose() = 0;
    float progress() const { return size ? float(double(bytesDownloaded) / double(size)) : 0; }

    std::string url;
    std::string error;           // empty: all is well
    bool hasArrived = false;     // though the disk may still be writing
    bool isDisk = false;         // what failed: there is no room, or the file can't be written
    Bytes bytes;                 // of a download into memory
    int64_t bytesDownloaded = 0; // with those that an earlier download left in the file
    int64_t size = 0;            // 0: not known
    /// A file that turns out to be longer is an error; to be set at once.
    int64_t mostBytes = std::numeric_limits<int64_t>::max();
    int32_t speed = 0; // bytes a second

    REFLECT(IHttpDown, url, hasArrived, bytes, bytesDownloaded, size, speed, progress, OnDispose)
};
using HttpDown = Shared<IHttpDown>;

/// Starts every download of the client.
///
///     auto down = HttpFactory::Down(url, file, 0);
///     co_await until([&] { return down->isDone(); });
///     if (down->error.empty()) ...
struct HttpFactory {
    /// Into memory. The time-out for the connection is 5 seconds at least.
    static HttpDown Down(const std::string& url, int32_t timeout);
    /// Into a file; goes on where an earlier download stopped.
    static HttpDown Down(const std::string& url, const std::string& file, int32_t timeout);
};

/// Downloads into memory or into a file. Beside an unfinished file stands its record, "F_size_",
/// with the size that it is to have, or 0 where the server does not tell it. A file without a
/// record is complete.
class ResumableHttpDown : public IHttpDown {
public:
    static HttpDown Down(const std::string& url, int32_t timeout);
    static HttpDown Down(const std::string& url, const std::string& file, int32_t timeout);

    ResumableHttpDown(const std::string& url, int32_t timeout);
    ~ResumableHttpDown() override { OnDispose(); }

    void Begin(const std::string& file = {});
    bool isDone() override;
    void OnDispose() override;

    static int64_t ReadTempSize(const std::string& file); // -1: there is no record
    static void WriteTempSize(const std::string& file, int64_t size);
    static void DeleteTempSize(const std::string& file);

private:
    bool isComplete();
    void send();
    void OnStreamRequest(HttpRequest& answer);
    void OnFinishedByBytes(HttpRequest& answer);
    void receive(HttpRequest& answer, bool isEnd);
    bool CheckFirstSize(const HttpRequest& answer);
    void startOver();
    void removeFile() const;
    void WriteStream(HttpRequest& answer);
    void finish();
    void endFlush();
    void OnError(const std::string& text);

    int32_t timeout;
    bool isDone_ = false;
    std::string downfile; // empty: into memory
    File fs;
    std::future<void> flushing; // of the complete file
    int64_t temp_size = -1;     // as the record tells it
    bool isBegun = false;       // the body of this answer
    Shared<HttpRequest> request;
    double lastTime = 0; // when the speed was last taken
    int64_t last_size = 0;
};

} // namespace Tovu
