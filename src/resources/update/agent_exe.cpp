#include "resources/update/agent_exe.h"

#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/files/folders.h"
#include "engine/platform/process.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/console_self.h"
#include "foundation/log/logger.h"
#include "foundation/scene/screen_info.h"
#include "foundation/time/frame_timer.h"
#include "resources/needs.h"
#include "resources/packs/microend_pack.h"
#include "resources/update/turn.h"
#include "resources/update/update_config.h"

namespace Tovu {

void AgentExe::onCreated()
{
    HOTFIX(onCreated);
    if (FileFence::stands()) // a template of the game's must not start programs
        return setEnabled(false);
    Folders own = folders();
    own.temporaryCache += ".agent"; // hot fixes can write into the game's
    setFolders(own);
    Log::Guard([] { folders().makePrivate(); });
    Logger::CreateInstance();
    Log::Set(std::make_shared<TQ::CommonLog>());
    if (!needs::loadSettings()) // for the player's language
        needs::forgetSettings();
    UpdateConfig::ReadBuildSettings();
    ConsoleSelf::CreateInstance();
    ConsoleSelf::SetEnabled(true);
    XTools::TimerMgrObj::CreateInstance();
    screen::setSize({ScreenInfo::default_width, ScreenInfo::default_height});
}

void AgentExe::onStart()
{
    HOTFIX(onStart);
    if (!FileFence::stands())
        update();
}

void AgentExe::update()
{
    if (!takeTurn(CheckUpdateByPC::dataPath(), &turn)) {
        Log::Warning("another agent is about to start the client");
        return Engine::current().quit();
    }
    Log::Guard([] { files::removeUnfinished(CheckUpdateByPC::dataPath()); });
    start(CheckUpdateByPC::Begin([self = Ref(this)](auto type) { self->OnUpdateEnd(type); }));
}

/// The client starts whatever became of the update. Without one the player has to try again.
void AgentExe::OnUpdateEnd(CheckUpdateByPC::Type type)
{
    HOTFIX(OnUpdateEnd, type);
    if (FileFence::stands())
        return;
    std::string folder = CheckUpdateByPC::dataPath(), client = folder + "Client.exe";
    using std::filesystem::perms;
    Log::Guard([&] { // a download is no program yet
        permissions(std::filesystem::path(client), perms::owner_exec,
                    std::filesystem::perm_options::add);
    });
    if (Log::Guard([&] { process::start(client, {"-R"}, folder); }))
        return Engine::current().quit();
    turn.close(); // the player may take his time, or start another agent
    MicroendPack::BeginNetCheck([self = Ref(this)] { self->update(); });
}

} // namespace Tovu
