#pragma once
#include "engine/scene/routine.h"
#include "resources/update/http_down.h"
#include "resources/update/start_init.h"
#include "resources/update/version.h"

/// Keeps an archive with all content in step with the server's. What the player sees of it is up to
/// the derived class.
class DownFullData : public Referable {
public:
    /// One line: the version and, behind a tab, the archive's digest, which alone counts.
    struct VersionInfo {
        std::string text; // as it was read; empty: none that can be used
        std::optional<Tovu::Version> version;
        std::string md5;

        void LoadByFile(const std::string& path);
        void LoadByBytes(ByteView bytes);
        void LoadByText(const std::string& text);
    };
    using OnAnswer = std::function<void(bool)>;

    DownFullData(std::string server_url, std::string server_version_url, std::string local_data,
                 std::string local_version);
    virtual ~DownFullData() = default;

    Routine Start();

    std::string server_url, server_version_url;
    std::string local_data, local_version;

protected:
    virtual void OnNewData(OnAnswer onAnswer) = 0;      // false: not now
    virtual void OnServerNoData(OnAnswer onAnswer) = 0; // true: try again
    virtual void OnMd5CheckError(const std::string& local, const std::string& server) = 0;
    virtual void OnDownDataing(const Tovu::HttpDown& down) = 0;
    virtual void OnDownDataError(const Tovu::HttpDown& down) = 0;
    virtual void OnInstallError() = 0; // the disk does not take it
    virtual void OnCurrentIsNew() = 0;
    /// Into memory without a file.
    virtual Tovu::HttpDown CreateHttpDown(const std::string& url, const std::string& file) = 0;
    virtual void OnEnd() = 0;
    virtual double GetCurrentTime() = 0; // in seconds

private:
    using Question = void (DownFullData::*)(OnAnswer);

    Routine run();
    Routine ask(Question question, bool* answer);
    Routine findVersion(Ptr<VersionInfo> server);
    Routine DownVersionFile(Ptr<VersionInfo> server);
    Routine downVersion(Ptr<VersionInfo> server);
    Routine download(std::string target);
    VersionInfo GetCurrentVersion() const;
    bool install(const std::string& target, const VersionInfo& server) const;

    REFLECT(DownFullData, server_url, server_version_url, local_data, local_version)
};

namespace Tovu {

/// Shows it on the start-up screen.
class StartInit::DFD final : public DownFullData {
public:
    DFD(StartInit& startInit, const std::string& url, const std::string& versionUrl);

    bool isDone = false; // the start may go on

protected:
    void OnNewData(OnAnswer onAnswer) override;
    void OnServerNoData(OnAnswer onAnswer) override;
    void OnMd5CheckError(const std::string& local, const std::string& server) override;
    void OnDownDataing(const HttpDown& down) override;
    void OnDownDataError(const HttpDown& down) override;
    void OnInstallError() override;
    void OnCurrentIsNew() override;
    HttpDown CreateHttpDown(const std::string& url, const std::string& file) override;
    void OnEnd() override;
    double GetCurrentTime() override;

private:
    void startAgain();
    void readAddresses(std::function<void()> onEnd);

    Ref<StartInit> startInit;

    REFLECT_DERIVED(DFD, DownFullData, startInit, isDone)
};

} // namespace Tovu
