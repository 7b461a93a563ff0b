#pragma once
#include "app/hot/ref_type.h"
#include "app/hot/res_load.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/routine.h"

namespace qel {

/// Loads the hot-fix assembly, "Data/DyncDll.dll", and puts its methods in place of the client's.
///
/// The assembly is Lua source text that returns its types (engine/script/script_domain.h). What
/// the client looks for in it:
///
///     return {
///       {name = "hot.hotApp", methods = {             -- each of them may be missing
///         {"Init", function(self) end}, {"ReleaseAll", function(self) end},
///         {"isContinue", function(self) return true end}}}, -- false: no update runs
///       {name = "hot.SignFix",
///         attributes = {{"qel.ReplaceType", "TQ.SignModule"}, {"qel.Platform", "Android"},
///                       {"qel.AutoInitAndRelease"}},  -- runs its static Init and Release
///         fields = {{"__Hotfix_SendSign", "qel.Hotfix", static = true}},
///         methods = {
///           {"SendSign", function(self, day)
///             hot.SignFix.__Hotfix_SendSign:Invoke(self, day) -- the replaced body
///           end, static = true, attributes = {{"qel.ReplaceFunction"}}}}},
///     }
///
/// "qel.ReplaceFunction" may name another class, a slot, or both: "__Hotfix_Play_1" is the second
/// overload, "_c__Hotfix_ctor" the constructor.
class hotMgr {
public:
    /// Takes the assembly from the packs unless told otherwise. Does nothing once it is loaded.
    static void Init(Shared<IResLoad> loader = nullptr);
    static void ReleaseAll();
    /// Fetches the debug pack and the assembly anew and tells the player how it went. `onLoaded`
    /// registers what the client has taken from the assembly.
    static Routine Reload(std::function<void()> onLoaded);

    /// Fills a slot with a function of a script, or clears it. Nobody else will clear it.
    static bool ReplaceField(const std::string& type, const std::string& fieldName,
                             Shared<ScriptFunction> method);
    static bool ReplaceFunc(const std::string& type, const std::string& funName,
                            Shared<ScriptFunction> method)
    {
        return ReplaceField(type, "__Hotfix_" + funName, std::move(method));
    }

    static bool isLoaded() { return appdomain != nullptr; }
    static std::span<ScriptType* const> AllTypes();

    static inline RefType refType; // the "hot.hotApp"

private:
    static void load();
    static void stop();
    static void runEntryPoints(std::string_view name);

    static inline Shared<IScriptDomain> appdomain;
    static inline std::set<hotfix::Slot*> Fields; // filled by the loader

    REFLECT(hotMgr, ReplaceField, ReplaceFunc, isLoaded, refType)
};

} // namespace qel
