#pragma once
#include "app/markers/module_open.h"
#include "app/markers/red_manager.h"

namespace TQ::UI {

/// The base of views whose red dots and feature-open controls live while the view is shown.
class RedAndModuleMono : public Component {
public:
    /// Binds what stands below the view now, in place of what was bound before.
    void ResetRedPrompt();
    void ResetModuleOpen();
    void RemoveRedPrompt();
    void RemoveMoudleOpen();

    std::vector<Ref<RedPrompt>> RedPrompts;
    std::vector<Ref<ModuleOpen>> MoudleOpens;

    REFLECT_DERIVED(RedAndModuleMono, Component, ResetRedPrompt, ResetModuleOpen, RemoveRedPrompt,
                    RemoveMoudleOpen, RedPrompts, MoudleOpens)
};

} // namespace TQ::UI
