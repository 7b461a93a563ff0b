#pragma once
#include "resources/update/http_down.h"

namespace Tovu {

/// Another way to download, for scripts: it asks past all caches by a number in the address, and
/// keeps no record beside the file. Whatever is in the file counts as its first part.
class WebRequestDown final : public IHttpDown {
public:
    static HttpDown Down(const std::string& url, int32_t timeout);
    static HttpDown Down(const std::string& url, const std::string& file, int32_t timeout);

    explicit WebRequestDown(const std::string& url, int32_t timeout);
    ~WebRequestDown() override { OnDispose(); }

    void Begin(const std::string& file = {});
    bool isDone() override;
    void OnDispose() override;

    /// Another one for each request of the run.
    static int32_t GetNextRandom();

private:
    void open();
    void ReceiveContentLength(int64_t length);
    bool ReceiveData(ByteView data);
    void end(HttpRequest& answer);
    void CompleteContent();
    bool isFile() const;
    bool isComplete(const HttpRequest& answer) const;
    void OnError(const std::string& text);

    const int32_t timeout;
    bool isDone_ = false;
    bool isDowning = false; // the server has answered
    std::string file;       // empty: into memory
    File fs;
    Shared<HttpRequest> request;
    double startTime = 0, last_time = 0;
    int64_t total_length = 0; // since then
    bool isBegun = false;     // the body of this answer

    static inline int32_t random_count = -1;
};

} // namespace Tovu
