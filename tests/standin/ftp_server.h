#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <thread>
#include <vector>

namespace StandIn {

/// A small FTP server on a thread and a free port of its own, which keeps what it gets in memory.
/// Paths have neither a "/" at the start nor one at the end; the root is "".
class FtpServer {
public:
    FtpServer();
    ~FtpServer();

    std::string url(const std::string& path = "") const; // "ftp://127.0.0.1:port/path"

    std::map<std::string, std::string> files() const;
    std::set<std::string> folders() const;
    void addFolder(const std::string& path);
    /// "USER Anonymous", "MKD logs", ...
    std::vector<std::string> commands() const;
    /// The next upload ends with this reply instead of success: "452 disk full".
    void failNextUpload(std::string reply);

private:
    struct Connections;

    mutable std::mutex mutex_;
    std::map<std::string, std::string> files_;
    std::set<std::string> folders_{""};
    std::vector<std::string> commands_;
    std::string uploadReply_;
    std::unique_ptr<Connections> connections_;
    std::thread thread_;
};

} // namespace StandIn
