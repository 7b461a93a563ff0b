// The part of StartInit that scripts call to see new content without a new start.
#include "engine/reflection/hotfix.h"
#include "foundation/build_settings.h"
#include "foundation/resources_path.h"
#include "foundation/time/magic_thread.h"
#include "resources/assets/asset_manager.h"
#include "resources/packs/microend_pack.h"
#include "resources/packs/package.h"
#include "resources/update/http_down.h"
#include "resources/update/start_init.h"

namespace Tovu {
namespace {

// Leaves `error` empty if the pack has arrived. The pointer must stay valid until the routine
// ends; both callers keep the string in their own coroutine.
Routine download(std::string* error)
{
    std::string file = ResourcesPath::LocalTempPath() + ZipPack::debugPack;
    // Removed before the server is checked, so an earlier pack is gone even if none can be
    // fetched.
    files::remove(file);
    *error = "UpdateConfig.debug_http is null";
    // Leaves with the message above; otherwise the result of the download replaces it.
    if (buildSettings.debugServer.empty())
        co_return;
    std::string url = filled("{0}patchs/{1}", buildSettings.debugServer, ZipPack::debugPack);
    auto down = HttpFactory::Down(url, file, 5);
    while (!down->isDone())
        co_await nextFrame;
    *error = down->error;
    if (error->empty())
        co_return;
    files::remove(file);
    ResumableHttpDown::DeleteTempSize(file);
}

// Takes the callback by value, because the routine runs on over later frames.
Routine downloadAlone(std::function<void(std::string)> onEnd)
{
    std::string error;
    co_await download(&error);
    onEnd(error);
}

Routine reload(std::function<void(std::string)> onEnd)
{
    // The packs stay closed during the download. They are opened again even if it failed, and the
    // error is passed on after that.
    ResourcesPack::Release();
    std::string error;
    co_await download(&error);
    if (AssetManager::isMicroend)
        co_await ResourcesPack::InitMicroend(std::make_shared<MicroendPack::InitInfo>());
    else
        ResourcesPack::InitUnite();
    onEnd(error);
}

} // namespace

void StartInit::DownDebugPack(std::function<void(std::string error)> onEnd)
{
    HOTFIX_STATIC(DownDebugPack, onEnd);
    XTools::MagicThread::Instance()->start(downloadAlone(std::move(onEnd)));
}

void StartInit::ReloadDebugPack(std::function<void(std::string error)> onEnd)
{
    HOTFIX_STATIC(ReloadDebugPack, onEnd);
    XTools::MagicThread::Instance()->start(reload(std::move(onEnd)));
}

} // namespace Tovu
