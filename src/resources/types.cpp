#include "resources/types.h"

#include "resources/agent_exe.h"
#include "resources/gui_hook.h"
#include "resources/lang_mono.h"
#include "resources/start_init.h"

void registerResourceTypes()
{
    registerTypes({
        &typeOf<Tovu::StartInit>(),
        &typeOf<Tovu::AgentExe>(),
        &typeOf<Tovu::LangMono>(),
        &typeOf<TQ::GUIHOOK>(),
    });
}
