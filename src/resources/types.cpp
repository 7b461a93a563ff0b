#include "resources/types.h"

#include "engine/script/members.h"
#include "resources/assets/lang_mono.h"
#include "resources/gui_hook.h"
#include "resources/update/agent_exe.h"
#include "resources/update/start_init.h"
#include "resources/update/version_update.h"

void registerResourceTypes()
{
    registerTypes({
        &typeOf<Tovu::StartInit>(),
        &typeOf<Tovu::AgentExe>(),
        &typeOf<Tovu::LangMono>(),
        &typeOf<TQ::GUIHOOK>(),
    });
    members::addTypes({&typeOf<Tovu::VersionUpdate::Step>()});
}
