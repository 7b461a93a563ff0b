#include "resources/types.h"

#include "resources/assets/lang_mono.h"
#include "resources/gui_hook.h"
#include "resources/update/agent_exe.h"
#include "resources/update/start_init.h"

void registerResourceTypes()
{
    registerTypes({
        &typeOf<Tovu::StartInit>(),
        &typeOf<Tovu::AgentExe>(),
        &typeOf<Tovu::LangMono>(),
        &typeOf<TQ::GUIHOOK>(),
    });
}
