// The part of StartInit that brings hot fixes and packs up to date.
#include "engine/files/digest.h"
#include "engine/platform/device.h"
#include "engine/platform/platform_bridge.h"
#include "engine/reflection/hotfix.h"
#include "foundation/codes/md5.h"
#include "foundation/codes/name_hash.h"
#include "foundation/log/log.h"
#include "foundation/utility/files.h"
#include "foundation/utility/text.h"
#include "resources/assets/asset_manager.h"
#include "resources/needs.h"
#include "resources/update/early_texts.h"
#include "resources/update/file_cache.h"
#include "resources/update/start_init.h"
#include "resources/update/try_again_task.h"
#include "resources/update/turn.h"
#include "resources/update/update_config.h"
#include "resources/update/version_update.h"

namespace Tovu {

using XTools::Utility::GetUpdateTempPath;
using XTools::Utility::ToMb;

namespace {

/// The hot fix of the settings. It is a program: what is kept is checked at every start.
struct HotfixFile {
    const std::string url = ABServerInfo::current().update_dll_url;
    const std::string md5 = ABServerInfo::current().update_dll_md5;
    const std::string stored = UpdateConfig::local_dll_file();
    const std::string temporary = GetUpdateTempPath(std::to_string(nameHash(stored)));

    /// Deletes one that is not.
    bool isGood(const std::string& path) const
    {
        std::string real = md5OfFile(path).value_or("");
        if (real == md5)
            return true;
        if (!real.empty())
            Log::Error("md5码检验出错!s:{0} l:{1},重新下载!", md5, real);
        Log::Guard([&] { FileCache::FileDelete(path); });
        return false;
    }
    bool take() const
    {
        if (!isGood(temporary))
            return false;
        try {
            files::move(temporary, stored);
        } catch (const std::exception& failure) {
            Log::Error("File.Move({0},{1}) error!", temporary, stored);
            Log::Exception(failure);
            return false;
        }
        return true;
    }
};

} // namespace

/// Shows a version update on the start-up screen.
class StartInit::UIResourcesCheck : public Referable {
public:
    explicit UIResourcesCheck(StartInit& si) : si(&si) {}

    void OnShowUI(const Shared<VersionUpdate>& update);
    void OnDownPatching(const Shared<VersionUpdate>& update);
    void OnShowOpenUrl(const Shared<VersionUpdate>& update);
    void OnRepeatTask(DTATask& task);

private:
    void showDownload(const VersionUpdate& update);

    using Step = VersionUpdate::Step;
    Ref<StartInit> si;
    Step currentStep = Step::Null;

    REFLECT(UIResourcesCheck, si, currentStep)
};

void StartInit::UIResourcesCheck::OnShowUI(const Shared<VersionUpdate>& update)
{
    HOTFIX(OnShowUI, update);
    Step step = update->CurrentStep;
    bool isNew = std::exchange(currentStep, step) != step;
    if (step == Step::InstallPatching)
        si->UpdateSliderAndText(filled(ABServerInfo::current().instalContent,
                                       update->patchunite->current.load(),
                                       update->patchunite->total.load()),
                                -1);
    else if (step == Step::DownPatching)
        isNew ? OnDownPatching(update) : showDownload(*update);
    else if (step == Step::ShowProgramUrl && isNew)
        OnShowOpenUrl(update);
}

void StartInit::UIResourcesCheck::showDownload(const VersionUpdate& update)
{
    double ratio = update.downsize > 0 ? double(update.currentsize) / double(update.downsize) : 0;
    si->UpdateSliderAndText(filled(ABServerInfo::current().resContent, ToMb(update.currentsize),
                                   ToMb(update.downsize), ToMb(int64_t(update.downspeed))),
                            std::max(0.3f, float(ratio)));
}

/// A player who pays for the transfer is asked first.
void StartInit::UIResourcesCheck::OnDownPatching(const Shared<VersionUpdate>& update)
{
    HOTFIX(OnDownPatching, update);
    if (device::network() != device::Network::Carrier) {
        update->isContinue = true;
        return;
    }
    auto& info = ABServerInfo::current();
    si->dialog.Show(info.mobileTitle, filled(info.mobileContent, ToMb(update->downsize)),
                    info.mobileBtn, [update] { update->isContinue = true; });
}

void StartInit::UIResourcesCheck::OnShowOpenUrl(const Shared<VersionUpdate>& update)
{
    HOTFIX(OnShowOpenUrl, update);
    auto& info = ABServerInfo::current();
    si->dialog.Show(info.programTitle, info.programContent, info.programBtn,
                    [url = update->programData.url] { PlatformBridge::current().openUrl(url); });
}

void StartInit::UIResourcesCheck::OnRepeatTask(DTATask& task)
{
    HOTFIX(OnRepeatTask, task);
    auto update = std::dynamic_pointer_cast<VersionUpdate>(task.Current);
    bool isDisk = update && update->isDisk;
    si->showError(isDisk ? early::text(early::noRoom) : ABServerInfo::current().errorContent,
                  [self = Ref(this), task = Ref(&task)] {
                      self->si->renewSettings([self, task] {
                          self->currentStep = Step::Null;
                          task->isRun = true;
                      });
                  });
}

Routine StartInit::BeginCheckUpate(bool isOnlyCheckProgram)
{
    HOTFIX(BeginCheckUpate, isOnlyCheckProgram);
    return checkUpdate(isOnlyCheckProgram);
}

/// By the settings as they are at that moment: the operators may have corrected them, and a hot fix
/// may name others.
static TryAgainTask::Operation beginUpdate(bool isOnlyCheckProgram)
{
    auto& info = ABServerInfo::current();
    if (!info.skipUpdate)
        return VersionUpdate::Start(info.program_url, info.resources_url, info.patch_url,
                                    UpdateConfig::login_channel(), isOnlyCheckProgram);
    auto none = std::make_shared<ASyncOperation>();
    none->isDone = true;
    return none;
}

Routine StartInit::checkUpdate(bool isOnlyCheckProgram)
{
    if (!AssetManager::isMicroend)
        co_await DownFullPach();
    bool isStored = false;
    co_await storeHotfix(&isStored);
    if (isStored && !needs::loadHotfix())
        co_return; // the hot fix opens the packs
    if (!isOnlyCheckProgram)
        ResourcesPack::InitUnite();

    UIResourcesCheck ui(*this);
    DTATask task(
        [isOnlyCheckProgram] { return beginUpdate(isOnlyCheckProgram); },
        [&ui](auto& running) { ui.OnShowUI(std::static_pointer_cast<VersionUpdate>(running)); },
        [&ui](DTATask& failed) { ui.OnRepeatTask(failed); });
    co_await task.Begin();
}

/// Downloads the hot fix that the settings name, if any, unless it is there.
Routine StartInit::storeHotfix(bool* isStored)
{
    for (int failures = 0;;) {
        const HotfixFile file; // the operators may have corrected it
        if (file.url.empty())
            co_return;
        if (!Md5::IsDigest(file.md5))
            co_return Log::Error("update_dll_md5:{0} is no md5", file.md5);
        if (files::isFile(file.stored) && (*isStored = file.isGood(file.stored)))
            co_return;
        File turn;
        co_await waitForTurn(&turn);
        if ((*isStored = file.isGood(file.stored))) // by another start
            co_return;
        auto down = HttpFactory::Down(file.url, file.temporary, 0);
        down->mostBytes = http::mostText;
        while (!down->isDone())
            co_await nextFrame;
        bool hasArrived = down->error.empty();
        if (!hasArrived)
            Log::Error("local_update_dll:{0} error:{1}", file.url, down->error);
        if ((*isStored = hasArrived && file.take()))
            co_return;
        turn.close(); // the player may take his time
        if (!hasArrived || ++failures % 3 == 0)
            co_await waitForRetry(down->isDisk ? early::noRoom : nullptr);
    }
}

} // namespace Tovu
