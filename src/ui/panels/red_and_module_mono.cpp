/*
 * Registers the red prompts and module marks below a view with their managers in App, and takes
 * them out again.
 */
#include "ui/panels/red_and_module_mono.h"

#include "app/app.h"
#include "engine/reflection/hotfix.h"

namespace TQ::UI {

template <class T>
static std::vector<Ref<T>> below(const Component& view)
{
    auto found = view.object().allInChildren<T>(true);
    return {found.begin(), found.end()};
}

void RedAndModuleMono::ResetRedPrompt()
{
    HOTFIX(ResetRedPrompt);
    // The old entries must go before the list is replaced; afterwards nothing here would name them
    // for removal.
    RemoveRedPrompt();
    RedPrompts = below<RedPrompt>(*this);
    // The prompts are initialised before the manager gets them.
    for (auto& prompt : RedPrompts)
        prompt->Init();
    App::my->redMgr.AddTypes(RedPrompts);
}

void RedAndModuleMono::ResetModuleOpen()
{
    HOTFIX(ResetModuleOpen);
    RemoveMoudleOpen();
    MoudleOpens = below<ModuleOpen>(*this);
    App::my->moudleOpenMgr->AddTypes(MoudleOpens);
}

void RedAndModuleMono::RemoveRedPrompt()
{
    HOTFIX(RemoveRedPrompt);
    App::my->redMgr.Removes(RedPrompts);
}

void RedAndModuleMono::RemoveMoudleOpen()
{
    HOTFIX(RemoveMoudleOpen);
    App::my->moudleOpenMgr->Removes(MoudleOpens);
}

} // namespace TQ::UI
