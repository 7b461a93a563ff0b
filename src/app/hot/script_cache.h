#pragma once
#include "engine/reflection/any.h"

namespace qel {

/// A table that the device keeps for a type of the scripts, as the client's own caches are kept:
///
///     local seen = TQ.PlayerCacheData("Hot.Notice") -- of the present player
///     if seen.data.day ~= today then
///         seen.data.day = today
///         seen:Save()
///     end
///
/// TQ.LocalCacheData keeps one for all players. Numbers that are keys come back as texts.
class ScriptCache {
public:
    /// Reads what is there. Throws BadValue for a type that no script defines.
    ScriptCache(const std::string& type, const std::string& whose);

    /// Throws BadValue beyond 256 KB.
    void Save() const;

    AnyMap data;
    REFLECT(ScriptCache, Save, data)

private:
    std::string file;
};

void registerScriptCache();

} // namespace qel
