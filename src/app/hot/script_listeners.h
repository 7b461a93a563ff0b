#pragma once
#include "engine/script/members.h"
#include "engine/script/script_domain.h"
#include "engine/ui/ui_event.h"

namespace qel {

/// Lets scripts hear events, timers and controls by the names that the client's own code uses:
///
///     self.module.Event:Subscribe(TQ.EventID.OnRefreshSign, function() ... end)
///     panel.Event:Subscribe(TQ.EventKey.Create('CurrencyType', 'JADE'), function(change) ... end)
///     actor.eventSet:SubscribeAtt('CURRENT_HP', function(hp) ... end)
///     TQ.App.my.mainTimer:Register(0.5, 3, function() ... end)
///     button.onClick:add(function() ... end)
///
/// What they have registered ends with its owner, or with the scripts.
void registerScriptListeners();
void endScriptListeners();
/// Refuses what a typo has made of a function's name, in the line where it stands.
void needFunction(const std::shared_ptr<ScriptFunction>& function);
/// Ends with the scripts, unless it is over by then.
void endWithScripts(std::function<bool()> isOver, std::function<void()> end);
/// The same for what its owner drops when it is over.
template <class T, class End>
void endWithScripts(const std::shared_ptr<T>& owned, End end)
{
    std::weak_ptr weak = owned;
    endWithScripts([weak] { return weak.expired(); },
                   [weak, end] {
                       if (auto present = weak.lock())
                           std::invoke(end, *present);
                   });
}

/// Lets them hear the controls that tell such values.
template <class... Arg>
void addControl()
{
    members::add(
        "add", +[](UiEvent<Arg...>& event, const std::shared_ptr<ScriptFunction>& function) {
            needFunction(function);
            auto listener = event.add([function](Arg... arg) {
                std::array<Any, sizeof...(Arg)> own{Any(arg)...};
                function->call(own);
            });
            endWithScripts(listener, &UiListener::end);
            return listener;
        });
    members::add(
        "removeAll", +[](UiEvent<Arg...>& event) { event.removeAll(); });
}

/// The events that have no EventID: "CurrencyType", "JADE" or "PanelEvent", "Open", "MailPanel" or
/// "ModuleOpen", "TRAIN".
struct ScriptEventKey {
    static ScriptEventKey Create(const std::string& kind, const std::string& name,
                                 const std::string& of);

    uint64_t value = 0;
    REFLECT(ScriptEventKey, Create)
};

} // namespace qel
