/*
 * Brings the client's resources up to the server's version in one coroutine. Start launches it,
 * and runSteps leads from the program list through the patch list and the wait for consent to the
 * download, the digest check and the merge into the live archive. The steps share state through
 * members: down_patch_list says what to fetch, downloaded collects what passed its digest check,
 * and isDone together with CurrentStep tells isOver when to stop. Work begins on the foreground
 * thread and ends on a pool thread, so a watcher must read CurrentStep before the fields that
 * belong to it.
 */
#include "resources/update/version_update.h"

#include "engine/reflection/hotfix.h"
#include "foundation/codes/md5.h"
#include "foundation/log/log.h"
#include "foundation/log/logger.h"
#include "foundation/resources_path.h"
#include "foundation/time/magic_thread.h"
#include "foundation/utility/files.h"
#include "resources/needs.h"
#include "resources/packs/kept_packs.h"
#include "resources/packs/package.h"
#include "resources/packs/packs.h"
#include "resources/update/early_texts.h"
#include "resources/update/program_config.h"
#include "resources/update/turn.h"

namespace Tovu {
namespace {

using XTools::Utility::GetUpdateTempPath;

/// Once everything has arrived they are of use to nobody.
void dropDownloads()
{
    // The guard keeps a failed removal from ending the update that has just succeeded.
    Log::Guard([] { files::remove(GetUpdateTempPath()); });
}

std::string mergedFile()
{
    return GetUpdateTempPath("Installpatchs.awb");
}

// Removes the merged archive and its unfinished form, so that neither a new merge nor the player's
// storage is left with the remains of an old one.
void dropMerged()
{
    Log::Guard([] {
        files::remove(mergedFile());
        files::remove(mergedFile() + PatchUnite::unfinished);
    });
}

/// Translates the format, then fills it.
template <class... Args>
std::string translated(const std::string& format, const Args&... args)
{
    return filled(needs::translate(format), args...);
}

} // namespace

Shared<VersionUpdate> VersionUpdate::Start(const std::string& patchlists_program,
                                           const std::string& patchlists_patch,
                                           const std::string& patch_Suffix,
                                           const std::string& channel, bool isOnlyCheckProgram)
{
    HOTFIX_STATIC(Start, patchlists_program, patchlists_patch, patch_Suffix, channel,
                  isOnlyCheckProgram);
    auto update = std::make_shared<VersionUpdate>(patchlists_program, patchlists_patch,
                                                  patch_Suffix, channel, isOnlyCheckProgram);
    // Begin calls shared_from_this, which works only once a shared pointer owns the object, so it
    // can't be called from the constructor.
    XTools::MagicThread::StartForeground(update->Begin());
    return update;
}

VersionUpdate::VersionUpdate(const std::string& patchlists_program,
                             const std::string& patchlists_patch, const std::string& patch_Suffix,
                             const std::string& channel, bool isOnlyCheckProgram)
    : mPatchlists_program(patchlists_program), mPatchlists_patch(patchlists_patch),
      mPatch_Suffix(patch_Suffix), Channel(channel), isOnlyCheckProgram(isOnlyCheckProgram)
{
    HOTFIX_CTOR(patchlists_program, patchlists_patch, patch_Suffix, channel, isOnlyCheckProgram);
}

Routine VersionUpdate::Begin()
{
    HOTFIX(Begin);
    return run(shared_from_this());
}

// Logs the text before the base class takes it over, so every failure of the run leaves a trace in
// the log.
void VersionUpdate::error_message(const std::string& text)
{
    HOTFIX(error_message, text);
    Logger::LogError("版本更新失败:{0}", text);
    ASyncOperation::error_message(text);
}

/// Whoever waits must hear of every failure.
Routine VersionUpdate::run([[maybe_unused]] Shared<VersionUpdate> held)
{
    // The parameter `held` lives in the coroutine's frame and keeps the object alive until the
    // steps end, even if the caller of Start drops its pointer. An exception from a step becomes
    // an ordinary error here.
    try {
        co_await runSteps();
    } catch (const std::exception& failure) {
        Logger::LogException(failure);
        error_message(failure.what());
    }
}

Routine VersionUpdate::runSteps()
{
    co_await checkProgram();
    if (isOver())
        co_return;
    Bytes list;
    co_await downloadList(mPatchlists_patch, &list);
    if (!error.empty())
        co_return error_message(translated("下载补丁列表失败! error:{0}", error));
    File turn; // until the end
    if (!choosePatches(list, &turn))
        co_return;
    // Another client may install patches during this wait. That is why the list is compared a
    // second time below, against the version read anew by forgetDamaged.
    co_await waitForTurn(&turn);
    co_await forgetDamaged();
    if (!choosePatches(list, &turn)) {
        isAlterResources = true; // by the other one
        co_return;
    }
    // Cleared before the step becomes visible: a watcher that sees DownPatching and sets the flag
    // at once would otherwise have its consent wiped out, and the loop would go on waiting.
    isContinue = false;
    CurrentStep = Step::DownPatching;
    while (!isContinue)
        co_await nextFrame;
    co_await downloadPatches();
    if (isOver())
        co_return;
    // There is no way back to the foreground after this: install sets its results and isDone on
    // the pool thread.
    co_await XTools::backgroundTask;
    install();
}

/// Leaves a failure in `error`.
Routine VersionUpdate::downloadList(std::string url, Ptr<Bytes> list)
{
    // The address is taken by value because the coroutine outlives the call expression. The
    // download fills the first half of the progress: 60% of a list shows as 0.3.
    auto down = HttpFactory::Down(url, 0);
    while (!down->isDone()) {
        progress = down->progress() * 0.5f;
        co_await nextFrame;
    }
    // Written directly and not through error_message, so each caller can put its own words around
    // it. Success leaves it empty, which is what the callers test.
    error = down->error;
    *list = std::move(down->bytes);
}

Routine VersionUpdate::checkProgram()
{
    CurrentStep = Step::DownPathlisting;
    Bytes list;
    co_await downloadList(mPatchlists_program, &list);
    if (!error.empty())
        co_return error_message(filled("下载程序列表失败! error:{0}", error));
    auto row = CheckVersion::InitProgramData(list, Channel);
    if (!row)
        co_return error_message("查找不到对应的频道数据!" + Channel);
    programData = *row;
    if (row->url.empty())
        co_return error_message(translated("补丁列表当中查找程序包失败!channel:{0}", Channel));

    Version local = ProgramConfig::Default().version;
    ProgramConfig::ServerVersion = row->version;
    Log::Warning("server version:{0} {1}", row->version, local);
    // The comparison goes number by number: 1.2.0 is below 1.10 because 2 < 10, and a local 1.2 is
    // below a server's 1.2.0 because its absent build counts as -1.
    if (local < row->version) {
        // The address has to be in place before the step changes, since watchers read the step
        // first.
        program_down_url = row->url;
        CurrentStep = Step::ShowProgramUrl;
        co_return;
    }
    if (local > row->version)
        Log::Warning("localversion:{0} > serverversion:{1} 不需要更新!", local, row->version);
    // Equal versions leave isDone unset unless only the program was asked about, and runSteps then
    // goes on to the patches. A local program newer than the server's gets no patches.
    if (local > row->version || isOnlyCheckProgram)
        isDone = true;
}

/// False if that was all.
bool VersionUpdate::choosePatches(ByteView list, File* turn)
{
    // No value means the list could not be used, which is an error; an empty one means that
    // nothing is missing, which is success.
    auto newer = PatchVersionCheck::Load(list, ResourcesPack::config.version);
    if (!newer) {
        Log::Error("url:{0} error!", mPatchlists_patch);
        error_message(translated("更新失败,请重试!"));
        return false;
    }
    progress = 0.4f;
    down_patch_list = std::move(*newer);
    if (down_patch_list.empty()) {
        // The download folder is shared with other starts, so it is cleared only by the one that
        // holds the turn.
        if (takeTurn(ResourcesPath::LocalBasePath(), turn)) // or another start is at its own
            dropDownloads();
        isDone = true;
        return false;
    }
    // Starts from zero because runSteps comes here twice. Patches of 300 and 200 bytes give 500 at
    // first, and 200 if another client has installed the first one meanwhile.
    downsize = 0;
    for (auto& row : down_patch_list)
        downsize += row.size;
    return true;
}

/// Merged with the newer patches, damaged ones would count as sound from then on.
Routine VersionUpdate::forgetDamaged()
{
    co_await XTools::backgroundTask;
    // Must come before InitUnite, which opens the packs again: the second choosePatches relies on
    // the version found then. The check runs on the pool thread to keep the frames going.
    KeptPacks::ForgetDamagedPatches();
    co_await XTools::foregroundTask;
    ResourcesPack::InitUnite(); // another client may have installed the same patches, too
}

Routine VersionUpdate::downloadPatches()
{
    int64_t totalsize = 0;
    // One patch after another in the order of the list, which `downloaded` and then the merge take
    // over. A patch that sets isDone by failing ends the loop.
    for (size_t i = 0; i < down_patch_list.size() && !isDone; ++i) {
        currentsize = totalsize;
        current_down = down_patch_list[i];
        co_await downloadPatch();
        totalsize += current_down.size;
        currentsize = totalsize;
    }
}

Routine VersionUpdate::downloadPatch()
{
    auto& row = current_down;
    if (row.url.empty())
        co_return error_message(translated("补丁:{0} 下载路径没有配置!", row.version));
    downingfile = mPatch_Suffix + row.url;
    // The digest becomes a file name below, so text of another form must be turned away before it
    // gets into a path.
    if (!Md5::IsDigest(row.md5))
        co_return onBadDigest("");
    std::string file = GetUpdateTempPath(row.md5), real;
    auto down = HttpFactory::Down(downingfile, file, 0);
    // A size of 0 in the list sets no limit.
    if (row.size > 0)
        down->mostBytes = row.size;
    // The bytes of this patch are added to those of the finished ones: after a first patch of 300
    // bytes, 120 bytes of the second show as 420.
    int64_t before = currentsize;
    while (!down->isDone()) {
        currentsize = before + down->bytesDownloaded;
        downspeed = float(down->speed);
        co_await nextFrame;
    }
    // Copied before the error is reported, so whoever hears of the error can already tell whether
    // the disk was the cause.
    isDisk = down->isDisk;
    if (!down->error.empty())
        co_return error_message(
            translated("补丁:{0}:{1} 下载失败! error:{2}", row.version, downingfile, down->error));
    // Fills `real` with the digest found. A file that fails the check is removed, or the next
    // attempt would meet it again under the same name.
    if (row.Md5Check(file, real)) {
        downloaded.push_back({row.version, file});
    } else {
        files::remove(file);
        onBadDigest(real);
    }
}

// An empty `real` means that the list's digest was malformed and nothing was downloaded. The text
// names downingfile, which must be set before.
void VersionUpdate::onBadDigest(const std::string& real)
{
    error_message(translated("补丁:{0} md5效验失败! httpmd5:{1} realmd5:{2} ", downingfile,
                             current_down.md5, real));
}

/// On a pool thread. Whatever happens, the packs are open again before anybody hears of it.
void VersionUpdate::install()
{
    // The merge replaces the live archive, so the packs must let go of it first.
    ResourcesPack::Release();
    try {
        mergePatches();
    } catch (const std::exception& failure) {
        Logger::LogException(failure);
        // Only the merged file goes; the downloaded patches stay in their folder.
        dropMerged(); // the player needs the room
        ResourcesPack::InitUnite();
        isDisk = true;
        return error_message(translated(early::noRoom));
    }
    isAlterResources = true;
    dropDownloads();
    ResourcesPack::InitUnite();
    auto& version = ResourcesPack::config.version;
    // A difference is logged and no more: the patches are in place, and the run still ends as
    // done.
    if (version != downloaded.back().version)
        Log::Error("{0}", translated("更新之后版本与配置版本不匹配!version:{0}->{1}",
                                     version ? toText(*version) : "", downloaded.back().version));
    isDone = true;
}

/// Makes a new archive, which replaces the live one at once. A first patch becomes it as it is.
void VersionUpdate::mergePatches()
{
    std::string live = ResourcesPath::LocalBasePath() + ZipPack::patchPack;
    // With no live archive, one patch is written straight to the live path, while two are merged
    // in the temporary folder and moved. With a live archive even one patch takes the longer way.
    bool isThere = files::isFile(live), isAlone = !isThere && downloaded.size() == 1;
    std::string merged = isAlone ? live : mergedFile();
    dropMerged();
    patchunite = std::make_shared<PatchUnite>();
    // The live archive goes in first, then the patches from old to new as the list has them.
    if (isThere)
        patchunite->AddPatch(live);
    for (auto& patch : downloaded)
        patchunite->AddPatch(patch.file);
    patchunite->total = int32_t(downloaded.size()); // for the player, who has the live one
    CurrentStep = Step::InstallPatching;
    if (isAlone)
        KeptPacks::Seal(live, downloaded[0].file);
    patchunite->Begin(merged);
    // Thrown so that install cleans up and opens the packs again in one place.
    if (!patchunite->error.empty())
        throw std::runtime_error(patchunite->error);
    if (isAlone)
        return;
    // Sealed under the final path while the content is still at the temporary one; after the move
    // there would be nothing left to read there.
    KeptPacks::Seal(live, merged);
    files::move(merged, live);
}

} // namespace Tovu
