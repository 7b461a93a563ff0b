#pragma once
#include "engine/any.h"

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

/// The events that have no EventID: "CurrencyType", "JADE" or "PanelEvent", "Open", "MailPanel".
struct ScriptEventKey {
    static ScriptEventKey Create(const std::string& kind, const std::string& name,
                                 const std::string& of);

    uint64_t value = 0;
    REFLECT(ScriptEventKey, Create)
};

} // namespace qel
