/*
 * Keeps a local archive equal to the server's, with the md5 digest as the measure.
 * DownFullData::run fetches the server's version line, compares it with the local one and, if they
 * differ, downloads the archive to a temporary path, checks its digest and moves it into place.
 * Decisions and messages go through virtual hooks, which DFD answers on the start-up screen.
 * StartInit::downloadFullData waits for DFD::isDone and not for the routine, as a failed run ends
 * and a button starts another one.
 */
#include "resources/update/full_data.h"

#include "engine/files/digest.h"
#include "engine/platform/device.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/answer.h"
#include "engine/text/parse.h"
#include "engine/time/clock.h"
#include "foundation/codes/md5.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"
#include "foundation/utility/files.h"
#include "foundation/utility/text.h"
#include "resources/needs.h"
#include "resources/packs/package.h"
#include "resources/update/ab_server_info.h"
#include "resources/update/early_texts.h"
#include "resources/update/turn.h"

using Tovu::Version;
using XTools::Utility::GetUpdateTempPath;

void DownFullData::VersionInfo::LoadByFile(const std::string& path)
{
    HOTFIX(LoadByFile, path);
    LoadByText(files::readText(path).value_or(""));
}

void DownFullData::VersionInfo::LoadByBytes(ByteView bytes)
{
    HOTFIX(LoadByBytes, bytes);
    LoadByText(ABServerInfo::ReadText(bytes));
}

// text and md5 are filled together or both left empty, so callers test text alone. A line such as
// "1.2.3" without a tab gives an empty digest and counts as no version, although the version field
// is then set. A file that can't be read arrives here as an empty text.
void DownFullData::VersionInfo::LoadByText(const std::string& text)
{
    HOTFIX(LoadByText, text);
    auto cells = split(text, "\t");
    auto digest = trimmed(cells.size() > 1 ? cells[1] : "");
    version = Version::parse(cells[0]);
    bool isGood = version && Md5::IsDigest(digest);
    this->text = isGood ? text : "";
    md5 = isGood ? digest : "";
}

DownFullData::DownFullData(std::string server_url, std::string server_version_url,
                           std::string local_data, std::string local_version)
    : server_url(std::move(server_url)), server_version_url(std::move(server_version_url)),
      local_data(std::move(local_data)), local_version(std::move(local_version))
{
    HOTFIX_CTOR(this->server_url, this->server_version_url, this->local_data, this->local_version);
}

Routine DownFullData::Start()
{
    HOTFIX(Start);
    return run();
}

Routine DownFullData::run()
{
    VersionInfo current = GetCurrentVersion(), server;
    co_await findVersion(&server);
    if (server.text.empty())
        co_return;
    // The archive is there without a usable version file, as after an install that stopped
    // halfway. Hashing it saves the download; if the version file can't be written, the next start
    // hashes again.
    if (current.text.empty() && md5OfFile(local_data) == server.md5) {
        Log::Guard([&] { files::write(local_version, server.text); });
        co_return OnCurrentIsNew();
    }
    if (current.md5 == server.md5)
        co_return OnCurrentIsNew();
    // Nobody is asked when there is no usable local version: the download then goes ahead.
    bool isWanted = true;
    if (!current.text.empty())
        co_await ask(&DownFullData::OnNewData, &isWanted);
    if (!isWanted)
        co_return;

    File turn; // until the end
    co_await waitForTurn(&turn);
    if (GetCurrentVersion().md5 == server.md5)
        co_return OnCurrentIsNew(); // by another start
    // The path is asked for by digest, so that a part left by an interrupted download is taken up
    // again for the same archive and not mixed with another one.
    std::string target = GetUpdateTempPath(server.md5);
    co_await download(target);
    std::string md5 = md5OfFile(target).value_or("");
    if (md5 != server.md5) {
        // The finished file has no record beside it, so the next download would take it for
        // complete and fail the same check again.
        Log::Guard([&] { files::remove(target); });
        co_return OnMd5CheckError(md5, server.md5);
    }
    install(target, server) ? OnEnd() : OnInstallError();
}

// The hook is called through a member pointer, which still reaches the override. It may answer at
// once, inside the call, or much later from a button; the routine sleeps until then.
Routine DownFullData::ask(Question question, bool* answer)
{
    Answer<bool> given;
    (this->*question)(given);
    co_await given;
    *answer = *given;
}

/// Until there is one or the start goes on without.
Routine DownFullData::findVersion(Ptr<VersionInfo> server)
{
    for (bool again = true; again && server->text.empty();) {
        co_await DownVersionFile(server);
        if (server->text.empty())
            co_await ask(&DownFullData::OnServerNoData, &again);
    }
}

Routine DownFullData::DownVersionFile(Ptr<VersionInfo> server)
{
    HOTFIX(DownVersionFile, server);
    return downVersion(server);
}

// No address, a broken download and a text without a usable version all show in one way:
// server->text stays empty. findVersion goes by that.
Routine DownFullData::downVersion(Ptr<VersionInfo> server)
{
    if (server_version_url.empty())
        co_return;
    auto down = CreateHttpDown(server_version_url, "");
    while (!down->isDone())
        co_await nextFrame;
    if (down->error.empty())
        server->LoadByBytes(down->bytes);
    if (server->text.empty())
        Log::Error("url:{0} error:{1}下载资源版本文件失败!", server_version_url, down->error);
}

// Tries without limit and returns when the file is complete. Each try has the same target and so
// resumes what the last one left. After a failure at 10.0 s the next try starts with the first
// frame at 12.0 s or later.
Routine DownFullData::download(std::string target)
{
    while (true) {
        auto down = CreateHttpDown(server_url, target);
        while (!down->isDone()) {
            OnDownDataing(down);
            co_await nextFrame;
        }
        if (down->error.empty())
            co_return;
        OnDownDataError(down);
        double failed = GetCurrentTime();
        while (GetCurrentTime() < failed + 2)
            co_await nextFrame;
    }
}

// A version file without its archive says nothing, so both must be there or the result is empty.
DownFullData::VersionInfo DownFullData::GetCurrentVersion() const
{
    HOTFIX(GetCurrentVersion);
    VersionInfo info;
    if (files::isFile(local_version) && files::isFile(local_data))
        info.LoadByFile(local_version);
    return info;
}

/// The old archive is whole until the new one takes its place. Between the two lines one without a
/// version file is there, which is known by its digest.
bool DownFullData::install(const std::string& target, const VersionInfo& server) const
{
    return Log::Guard([&] {
        // The version file goes first, or a stop after the move would leave the old digest beside
        // the new archive. If the last write fails, run finds the archive without a version at the
        // next start and knows it by hashing.
        files::remove(local_version);
        files::move(target, local_data);
        files::write(local_version, server.text);
    });
}

namespace Tovu {

using XTools::Utility::ToMb;

static std::string fullData()
{
    return ResourcesPath::LocalBasePath() + ZipPack::fullDataPack;
}

static std::string fullDataVersion()
{
    return fullData() + ZipPack::versionFile;
}

static std::string archiveUrl()
{
    return ABServerInfo::current().complete_data_url;
}

// Swaps the ending: "full.zip" becomes "full" followed by ZipPack::versionFile, while the local
// version file has it behind the whole name. Without a dot, rfind gives npos and the address is
// kept whole.
static std::string versionUrl()
{
    std::string url = archiveUrl();
    return url.empty() ? "" : url.substr(0, url.rfind('.')) + ZipPack::versionFile;
}

StartInit::DFD::DFD(StartInit& startInit, const std::string& url, const std::string& versionUrl)
    : DownFullData(url, versionUrl, fullData(), fullDataVersion()), startInit(&startInit)
{
    HOTFIX_CTOR(startInit, url, versionUrl);
}

void StartInit::DFD::OnNewData(OnAnswer onAnswer)
{
    HOTFIX(OnNewData, onAnswer);
    if (device::network() != device::Network::Carrier)
        return onAnswer(true);
    auto& info = ABServerInfo::current();
    startInit->dialog.Show(info.mobileTitle, info.mobileDataContent, info.mobileDataBtn,
                           [onAnswer] { onAnswer(true); });
}

void StartInit::DFD::OnServerNoData(OnAnswer onAnswer)
{
    HOTFIX(OnServerNoData, onAnswer);
    // An older archive will do. isDone must be set here, as run ends after the false without
    // calling another hook.
    if (files::isFile(local_data)) {
        isDone = true;
        return onAnswer(false);
    }
    startInit->dialog.Show(early::text("更新"), early::text("服务器上没有资源包，请确认之后重试！"),
                           early::text("重试"), [self = Ref(this), onAnswer] {
                               self->readAddresses([onAnswer] { onAnswer(true); });
                           });
}

void StartInit::DFD::OnMd5CheckError(const std::string& local, const std::string& server)
{
    HOTFIX(OnMd5CheckError, local, server);
    std::string text = early::text("md5检测出错!本地:{0} 服务器:{1}，请重新下载!");
    startInit->dialog.Show(early::text("更新"), filled(text, local, server), early::text("重试"),
                           [self = Ref(this)] { self->startAgain(); });
}

void StartInit::DFD::OnInstallError()
{
    HOTFIX(OnInstallError);
    startInit->showError(early::text(early::noRoom), [self = Ref(this)] { self->startAgain(); });
}

// The routine that called the hook has ended by the time the button is pressed, so a new one can
// start. isDone is still false, which keeps downloadFullData waiting.
void StartInit::DFD::startAgain()
{
    readAddresses([self = Ref(this)] { self->startInit->start(self->Start()); });
}

/// The operators may have corrected them.
void StartInit::DFD::readAddresses(std::function<void()> onEnd)
{
    // Both addresses are set before onEnd runs, since the retry that it begins reads them from the
    // members.
    startInit->renewSettings([self = Ref(this), onEnd = std::move(onEnd)] {
        self->server_url = archiveUrl();
        self->server_version_url = versionUrl();
        onEnd();
    });
}

void StartInit::DFD::OnDownDataing(const HttpDown& down)
{
    HOTFIX(OnDownDataing, down);
    startInit->UpdateSliderAndText(filled(ABServerInfo::current().mobileDataDowningContent,
                                          ToMb(down->bytesDownloaded), ToMb(down->size),
                                          ToMb(down->speed)),
                                   down->progress());
}

void StartInit::DFD::OnDownDataError(const HttpDown& down)
{
    HOTFIX(OnDownDataError, down);
    startInit->UpdateSliderAndText(early::text("下载出错，正在重试！") +
                                       (down->isDisk ? early::text(early::noRoom) : down->error),
                                   -1);
}

HttpDown StartInit::DFD::CreateHttpDown(const std::string& url, const std::string& file)
{
    HOTFIX(CreateHttpDown, url, file);
    return file.empty() ? HttpFactory::Down(url, 0) : HttpFactory::Down(url, file, 0);
}

void StartInit::DFD::OnCurrentIsNew()
{
    HOTFIX(OnCurrentIsNew);
    isDone = true;
}

void StartInit::DFD::OnEnd()
{
    HOTFIX(OnEnd);
    isDone = true;
}

double StartInit::DFD::GetCurrentTime()
{
    HOTFIX(GetCurrentTime);
    return Clock::realTime();
}

Routine StartInit::DownFullPach()
{
    HOTFIX(DownFullPach);
    return downloadFullData();
}

/// Only where the package came without its content.
Routine StartInit::downloadFullData()
{
    if (StreamingAssetLoad::IsExistFile(ZipPack::basePack))
        co_return;
    dfd = std::make_shared<DFD>(*this, archiveUrl(), versionUrl());
    start(dfd->Start());
    while (!dfd->isDone)
        co_await nextFrame;
}

} // namespace Tovu
